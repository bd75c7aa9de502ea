#pragma once

#include "engine/render/Renderer.h"
#include "engine/text/TextLayout.h"
#include "tree/nodes/TileState.h"

namespace game {

// What the player sees of a tile: a lens with an icon, a ring that tells its state, and around it the name, the price
// and how many there are. The lens has a radius of 1 at most, in units of the tree.
class TileFace final : public engine::FlatRenderer {
public:
    struct Content {
        TileState state = TileState::Hidden;
        bool isSelected = false, canPay = false;
        TileDetail detail = TileDetail::Words;
        bool canPayAfterReboot = false;   // and not before
        bool isFarOff = false;            // the level that it waits for
        float radius = 1;
        const engine::Sprite* icon = nullptr;
        engine::Color glass = engine::Color::Hex(0x1d3040);
        std::string name, price, owned;
        bool operator==(const Content&) const = default;
    };
    // On an object of its own, which takes taps as far as the lens reaches.
    static TileFace& AddTo(engine::SceneObject& object, Content content);

    const Content& GetContent() const { return content; }
    void SetContent(Content newContent);

private:
    void Build(std::vector<engine::Shape>& shapes) override;
    void AddDot(std::vector<engine::Shape>& shapes) const;
    void AddLens(std::vector<engine::Shape>& shapes) const;
    void AddPill(std::vector<engine::Shape>& shapes, engine::TextLayout& text, engine::Vector2 place,
                 const engine::Color& fill, const engine::Color& line) const;

    Content content;
    engine::TextLayout name, price, owned;
};

}   // namespace game

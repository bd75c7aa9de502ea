#pragma once

#include "engine/render/Renderer.h"
#include "engine/text/TextLayout.h"
#include "tree/nodes/TileState.h"

namespace engine {
class PatchesCollider;
}

namespace game {

// The look of a tile: a lens with an icon, a ring that tells the tile's state, and around it the name, the price and
// how many the player owns. Lengths are in units of the tree.
class TileFace final : public engine::FlatRenderer {
public:
    static constexpr float NAME_SIZE = 0.36f, GENERATOR_NAME_SIZE = 0.42f;
    // The name of a thing that the player has yet to win.
    static constexpr const char* VEILED_NAME = "<color=#777777>???\?</color>";
    static float WidthOfName(const std::string& name);   // the width at a size of 1
    // Lays a name out above the origin: in one line, a little smaller, or in two. Returns the size of the result.
    static engine::Vector2 FitName(engine::TextLayout& name, engine::TextStyle style, const NameRoom& room);

    struct Content {
        TileState state = TileState::Hidden;
        bool isSelected = false, canPay = false;
        TileDetail detail = TileDetail::Words;
        bool canPayAfterReboot = false;   // the player can pay only after a reboot
        bool isFarOff = false;            // the level that the tile waits for is many levels ahead
        float radius = 1;
        float nameSize = NAME_SIZE;
        std::optional<NameRoom> nameRoom{};   // null keeps the name in one line however long it is
        bool isNameBelow = false;
        const engine::Sprite* icon = nullptr;
        bool showsFigure = false;              // the figure stands in the lens, behind the icon if there is one
        std::optional<engine::Color> clay{};   // the colour of a figure of clay; null for that of the tile's state
        engine::Color glass = engine::Color::Hex(0x1d3040);
        // The light of the item's age. A generator that is owned glows in that light; anything else fades into it once
        // nothing is left to buy. Null for what stays bright.
        std::optional<engine::Color> age{};
        bool isGenerator = false;
        bool isAutomated = false;   // the tree sells automation levels, and the item has some
        bool hasEnded = false;      // the generator earns no more; a sign takes the place of its price
        std::optional<engine::Color> priceColor{};
        std::optional<float> levels{};   // which part of an upgrade's levels is owned: an arc around the lens
        std::string name, price, owned;
        bool operator==(const Content&) const = default;
    };
    // Adds a face to an object, which then takes taps on the lens and on the words around it.
    static TileFace& AddTo(engine::SceneObject& object, Content content);

    // A picture of the item's figure.
    struct Figure {
        uint32_t texture = 0;
        engine::Rect uv;
        bool isOfClay = false;   // white, and takes the colour of the tile's state
    };
    const std::optional<Figure>& GetFigure() const { return figure; }
    void SetFigure(std::optional<Figure> newFigure) { figure = newFigure, MarkChanged(); }

    const Content& GetContent() const { return content; }
    void SetContent(Content newContent);
    // Whether a tap on the name, the price or the count is one on the tile.
    void TakeTapsOnWords(bool areTaken);
    bool HasWords() const override { return true; }

private:
    void Build(std::vector<engine::Shape>& shapes) override;
    void AddDot(std::vector<engine::Shape>& shapes) const;
    void AddLens(std::vector<engine::Shape>& shapes) const;
    void AddLevels(std::vector<engine::Shape>& shapes) const;
    void AddName(std::vector<engine::Shape>& shapes);
    engine::Rect PlaceName();
    engine::Rect PricePill();
    engine::Rect CountPill();
    void PlaceTaps();
    void AddPill(std::vector<engine::Shape>& shapes, engine::TextLayout& text, const engine::Rect& pill,
                 const engine::Color& fill, const engine::Color& line) const;

    Content content;
    std::optional<Figure> figure;
    engine::TextLayout name, price, owned;
    engine::PatchesCollider* taps = nullptr;
};

}   // namespace game

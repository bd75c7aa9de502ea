#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

class ItemInfo;
class PulseUIImage;

// A card as it looks wherever it is seen: in the grid, in an offer, among rewards and in the tree. Each rarity has a
// frame and a back of its own shape and colour. Whoever makes the face tells it what to show.
class CardFace final : public engine::Component {
public:
    enum class Rarity { Common, Rare, Epic };
    // Steady: the card has the copies for its next level. Pulsing: the bank pays for that level, too.
    enum class Glow { None, Steady, Pulsing };

    static CardFace& Add(engine::SceneObject& parent, std::string name, engine::Vector2 size);

    static Rarity RarityOf(const ItemInfo& card);
    static engine::Color ColorOf(Rarity rarity);
    // The shapes of the frame alone, for figures in the world. The first shape is the card's ground.
    static std::vector<engine::Shape> FrameShapes(Rarity rarity, engine::Vector2 size);
    static Glow GlowOf(const ItemInfo& card);
    static const engine::Sprite* LockedArt();   // the picture of a card that the player hasn't found

    void Show(const ItemInfo& card);   // shows the card's frame and picture
    void Show(const engine::Sprite* picture, Rarity rarity = Rarity::Common);
    void SetDimmed(bool isDimmed);
    void SetFramed(bool isFramed);   // without a frame only the picture is left

    // Each of these parts is hidden while it has nothing to show.
    void SetLevel(std::optional<int> level, bool isReady = false);
    void SetTitle(const std::string& text);
    void SetAmount(const std::string& text);
    void SetRelatedIcon(const engine::Sprite* sprite);
    void SetGlow(Glow glow);

    void Shine(engine::Duration delay = {});
    bool IsShining() const { return shining.IsRunning(); }

    // TurnFaceDown lays the card on its face. Reveal fills its back with light, and then turns it over.
    void TurnFaceDown();
    void Reveal(engine::Duration fillDuration, engine::Duration turnDuration);
    bool IsFaceDown() const { return back && back->object().IsActive(); }

    engine::Image* art = nullptr;
    engine::Label *title = nullptr, *amount = nullptr;

private:
    void Build();
    void BuildFrame();

    engine::Vector2 size{0, 0};
    std::optional<Rarity> rarity;
    Glow glow = Glow::None;
    engine::SceneObject* body = nullptr;   // the part of the card that turns
    engine::Image *glowImage = nullptr, *frame = nullptr, *badge = nullptr, *related = nullptr;
    engine::Image *back = nullptr, *backIcon = nullptr;
    engine::Label* levelText = nullptr;
    PulseUIImage* pulsing = nullptr;
    engine::Tween shining;
};

}   // namespace game

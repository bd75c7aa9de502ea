#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"
#include "text/TextCache.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TileFace.h"
#include "ui/kit/HoldToBuy.h"

namespace game {

class NodeZoomButton;
class TileFigure;

// A node that the player buys: life, technology, or an upgrade of either. The first tap selects the tile, the next ones
// buy; a finger that stays on it goes on buying.
class LifeTile final : public NodeBase,
                       public engine::PointerDownHandler,
                       public engine::PointerUpHandler,
                       public engine::PointerEnterHandler,
                       public engine::PointerExitHandler,
                       public engine::PointerClickHandler {
public:
    static constexpr engine::Lasting<float>& autoBuyRate = HoldToBuy::rate;
    // The player has pressed the selected tile, and it sold nothing.
    inline static engine::Event<ItemInfo&> OnPressedAgain;
    engine::Event<> OnTapped;   // by a pointer or a controller, whatever comes of it

    bool hidesIcon = false;                    // something else stands in the tile's lens
    std::optional<engine::Color> otherGlass;   // the colour of the lens; null for that of the item

    void Init(ItemInfo& item) override;
    TileFace& Face() const { return *face; }

    // Does what a tap does. True if the tap bought something.
    bool TileClick(bool isLoud = true);
    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return itemInfo && !itemInfo->locked(); }

    // Shows on a generator what it has earned in the last seconds.
    void ShowIncome(double seconds) override;
    void Refresh() override;
    void SetDetail(TileDetail seen, const Landmark& fromAfar) override;
    void OnBuySuccess() override;
    void OnAutoBuySuccess() override;
    void OnNanoBuySuccess() override;
    void TriggerSonarParticleEffect() override;

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent&) override { LetGo(); }
    void OnPointerEnter(engine::PointerEvent&) override { Hover(true); }
    void OnPointerExit(engine::PointerEvent&) override { Hover(false); }
    void OnPointerClick(engine::PointerEvent& event) override;

    void OnEnable() override;
    void OnDisable() override;
    void OnFixedStep() override;
    void OnFrame() override;

private:
    Way WayHere() const override;
    TileFace::Content Describe();
    TileFace::Content DescribeAutomation();
    void AddWords(TileFace::Content& content);
    void TakeTaps();
    void OfferDetails();
    void Breathe();
    void SendWave(const engine::Color& color, float reach, engine::Duration delay = {});
    void LetGo();
    void Hover(bool isOver);
    void Rest();
    void Select(bool waitsForLevel);
    void Refuse();

    TileFace* face = nullptr;
    TileFigure* figure = nullptr;   // only life, technology and trophies that have a figure; others show their icon
    engine::CircleCollider* lens = nullptr;
    engine::Ref<NodeZoomButton> zoomBtn;   // only generators that were selected have this button
    engine::Tween pressing, growing, breathing, refusing;
    HoldToBuy buying;
    bool isHovered = false;
    bool sellsAutomation = false;   // the tile shows automation levels, and hides if it has none
    TileDetail detail = TileDetail::Words;
    Landmark landmark;
    float untilRefresh = 0;
    double pingsUntil = 0;   // in real time
    engine::Color glass, light;
    ReadableCryCache price;
    BigDoubleCacher owned;
};

}   // namespace game

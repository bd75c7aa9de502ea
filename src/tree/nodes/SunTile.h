#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "tree/views/TapEmptySpace.h"
#include "ui/navigation/IUINode.h"

namespace engine {
class ShapeRenderer;
class TextRenderer;
}   // namespace engine

namespace game {

class ItemInfo;

// A light on the tree, from which the first entropy comes, or the first ideas: each tap on it pays.
class SunTile final : public engine::Component,
                      public IUINode,
                      public engine::PointerClickHandler,
                      public engine::PointerDownHandler,
                      public engine::PointerUpHandler {
public:
    static constexpr float RADIUS = 1.15f;

    TapEmptySpace::ClickerType type = TapEmptySpace::ClickerType::Zovovaruz;   // the other type for a sun is Idea
    std::string beside;   // an item beside which the sun stands, where the tree has room; "" keeps the sun in its place

    // Leads the player to the sun that pays ideas or, before there is one, to the first life that has ideas.
    static void LeadToIdeas();
    // The place of the sun that pays for what a purchase opens; null for all purchases but that of the first idea.
    static std::optional<engine::Vector2> NeededAfter(const ItemInfo& bought);

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::ALL_BUT_SELECT; }

    void OnCreate() override;
    void OnFrame() override;

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;

private:
    struct Face;
    const Face& GetFace() const;
    bool IsTooEarly() const;
    void ShowName();

    engine::Ref<ItemInfo> myItemInfo;   // stands for the sun where a controller steps from item to item
    engine::ShapeRenderer* light = nullptr;
    engine::TextRenderer* name = nullptr;
    engine::Tween pressing;
    float flash = 0;   // how bright the last tap still is
};

}   // namespace game

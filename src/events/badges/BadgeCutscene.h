#pragma once

#include "items/Badge_Info.h"
#include "rewards/boxes/PrizeCutsceneBase.h"

namespace game {

class ItemInfo;

// A badge as a card that comes with its back to the player. It is pressed by "badge".
class Badge3D final : public engine::Component, public engine::PointerClickHandler {
public:
    static Badge3D& AddTo(engine::SceneObject& parent, const engine::Sprite* icon);
    std::function<void()> onClick;

    void Init(engine::Duration duration);
    // The card's back fills with light, then the card turns. `onHalfTurned` is called as its face comes round.
    engine::Routine Reveal(engine::Duration fillDuration, engine::Duration turnDuration,
                           std::function<void()> onHalfTurned);
    engine::Tween Close(engine::Duration duration);

    void OnPointerClick(engine::PointerEvent&) override { onClick(); }

private:
    engine::Color ink;
    engine::SceneObject* turning = nullptr;
    engine::Image *front = nullptr, *back = nullptr, *backBG = nullptr, *backIcon = nullptr, *outline = nullptr;
};

// Shows a badge that was just won. One tap turns it, and tells what it does; the next one puts it away. A tap beside it
// ends everything at once.
class BadgeCutscene final : public PrizeCutsceneBase {
public:
    engine::RoutineHandle Init(ItemInfo& info);   // ends when the player can go on playing
    std::function<void()> onCardClosed;           // the player has looked at both sides of the card
    inline static engine::Event<> OnCutsceneCompleted;

private:
    void Build(engine::SceneObject& contents) override;
    engine::Routine Perform() override;
    void OnBGClicked(std::optional<engine::Ray> ray) override;
    void OnReturn() override;
    engine::Routine ClickOrEnd(std::string prompt);
    void ShowUI();

    engine::Ref<ItemInfo> info;
    engine::Ref<engine::SceneObject> badgeUI;
    Badge3D* card = nullptr;
    bool isCardClicked = false, isBackgroundClicked = false;
};

}   // namespace game

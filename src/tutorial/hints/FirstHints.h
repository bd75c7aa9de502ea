#pragma once

#include "core/BigNumber.h"
#include "tutorial/hints/TutorialHint.h"

// The hints of a new player's first minute. Each goes for good when it has nothing more to say.
namespace game {

// Asks a player who has next to no entropy to tap; the sun glows for them meanwhile.
class TutorialTap final : public engine::Component {
public:
    OwnedHint holder{{.kind = HintRow::Kind::Tap, .term = "tut_tap"}};
    engine::Ref<engine::SceneObject> glow;

    void OnCreate() override;
    void OnFixedStep() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    double timer = -5, timerGlow = 0;   // seconds since the player last gained entropy, and since the start
    double curTime = 0;                 // seconds for which the glow has been pulsing
    BigNumber oldAmount;
};

// Leads to the first purchase: the way to the tree, a press to select the Earth, and one to buy it.
class TutorialBuyItem final : public engine::Component {
public:
    OwnedHint firstStep{{.kind = HintRow::Kind::Buy, .target = "item_earth", .term = "tut_select_earth"}};
    OwnedHint nextStep{{.kind = HintRow::Kind::Buy, .target = "item_earth", .term = "tut_buy_earth"}};

    void OnFrame() override;
};

// Reminds a player who has the Earth, and nothing yet that earns by itself, to go on tapping for the next purchase.
class TutorialKeepTapping final : public engine::Component {
public:
    static constexpr double idleThreshold = 5;
    static constexpr int tapLimit = 30;

    OwnedHint tutHolder{{.kind = HintRow::Kind::Tap, .term = "tut_keep_tapping"}};

    void OnFixedStep() override;

private:
    void ResetIdleTimer();

    double idleTimer = 0;
    BigNumber lastAmount;
    int idleResets = 0;
};

// Points at the button that takes the first level.
class TutorialFirstLevel final : public engine::Component {
public:
    OwnedHint arrow{{.kind = HintRow::Kind::Button, .target = "level"}};

    void OnFixedStep() override;
};

// Notes that the player has found the store: by pulling the dashboard open, or by pressing one of its tabs.
class TutorialHideDashTutOnTap final : public engine::Component {
public:
    static void HideDashTutorial();
    void OnCreate() override;
};

}   // namespace game

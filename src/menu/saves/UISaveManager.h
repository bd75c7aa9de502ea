#pragma once

#include "engine/base/Lasting.h"
#include "menu/saves/SaveRows.h"

namespace game {

class UIRewardHandler;

// The way from the settings to the save manager, and to the account where a service is set up.
class UISaveManager final : public engine::Component {
public:
    inline static engine::Lasting<bool> showTutorialArrowOnNextOpen = false;

    static void AddTo(engine::SceneObject& settings);

    void OnCreate() override;
    void OnFrame() override;

private:
    void AddAccountEntry();
    void Follow(void (*open)());

    engine::Ref<engine::SceneObject> tutorialArrow;
    engine::Ref<UIRewardHandler> rewardHandler;
    engine::Ref<engine::Label> buttonLabel, loginStatus;
    std::optional<std::string> shownEmail;              // none while signed out
    inline static engine::Lasting<OpenReport> report;   // each opening of the settings makes a new entry
};

}   // namespace game

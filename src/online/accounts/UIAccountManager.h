#pragma once

#include "engine/scene/Component.h"

namespace game {

class UIDecisionPanel;

// The panels of a platform's game services: linking, the player's card, saving and loading by hand, and what to do
// about a saved game that is ahead. A component of the UI's root, on such a platform only.
class UIAccountManager final : public engine::Component {
public:
    static UIAccountManager& Account();   // the instance of this scene, made at the first call
    static void AddToSettings(engine::SceneObject& list);

    static void OnPressedLinkAccount();
    static void OnConfirmLinkAccount();
    static void OnConfirmLoadCloudSave();
    static void OnConfirmSaveOverride();   // the player keeps this game, and is told how that went

    void OnCreate() override;

private:
    static void ShowAccountDetails();
    static void OnPressedManualSave();
    static void OnPressedManualLoad();

    void OnSaved(bool succeeded);
    void OnLoadFail();
    void OnSaveConflict();

    bool confirmSaveSuccess = false;   // the player asked for this save, and is told how it went
    bool saveConflictFired = false;
    engine::Ref<UIDecisionPanel> waiting;   // the panel that is shown while a save is loaded
};

}   // namespace game

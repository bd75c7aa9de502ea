#pragma once

#include "engine/base/Ref.h"

namespace engine {
class SceneObject;
}

namespace game {

class UIDecisionPanel;
class UIRewardHandler;

// Opens the panels of the player's account.
class UICrossplay {
public:
    inline static engine::Ref<UIDecisionPanel> view;   // the panel that is open, if one is

    static void Show();              // the panel for signing in, or for a player who is signed in
    static void ShowExplanation();   // what an account is good for, before the sign-in
    static void ShowLogin();
    static void ShowSignedIn();       // shows the account alone
    static void ShowSignedIn_NEW();   // shows the account with its saves
    static bool IsSignedInPanel(const engine::SceneObject& part);

    // Several entries lead to the account. Only the one that the player uses first is rewarded.
    static UIRewardHandler& AddReward(engine::SceneObject& entry);
};

}   // namespace game

#pragma once

#include "online/accounts/PanelPages.h"

namespace game {

// Who is signed in, and what can be done with the account: another password, signing out, deleting it.
class UserAccountSignedInUI final : public PanelPages {
public:
    void OnCreate() override;
    void AddSaves();   // the account's card of the save manager, and the ways to the others

private:
    void BuildChangePassword();
    void OnButton_ManageAccount();
    void AskToSignOut();
    void AskToDelete();

    engine::Ref<engine::SceneObject> signedIn, saves, changePassword;
};

}   // namespace game

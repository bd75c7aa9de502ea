#include "menu/saves/UISaveManager.h"

#include "menu/saves/UISaveParentPanel.h"
#include "online/accounts/UICrossplay.h"
#include "online/rules/accounts/UserAccount.h"
#include "social/community/UIRewardHandler.h"
#include "text/TextEdits.h"
#include "ui/kit/MenuEntry.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

void UISaveManager::AddTo(SceneObject& settings) { Look::AddColumn(settings, "saves", 8).Add<UISaveManager>(); }

void UISaveManager::OnCreate() {
    AddMenuEntry(object(), "w_saves", "ui/saves/local", [this] { Follow(UISaveParentPanel::Open); });
    if (AccountService::IsSetUp()) AddAccountEntry();
}

void UISaveManager::AddAccountEntry() {
    UIButtonBase& entry = AddMenuEntry(object(), "sv_link_save", "ui/saves/account", nullptr);
    buttonLabel = entry.object().FindDescendant("name")->Get<Label>();
    loginStatus = AddPageNote(object(), "w_link_off");
    rewardHandler = UICrossplay::AddReward(entry.object());
    entry.onButtonDown = [this] {
        rewardHandler->GiveReward();
        Follow(UICrossplay::Show);
    };
    if (!std::exchange(*showTutorialArrowOnNextOpen, false)) return;
    tutorialArrow = Look::AddIcon(entry.object().Child(0), FindSprite("ui/saves/here"), 30, Look::HIGHLIGHT).object();
    Breathe(tutorialArrow->Add<CanvasGroup>(), 1, 0.3f, 0.5_s).InRealTime();
}

void UISaveManager::Follow(void (*open)()) {
    if (tutorialArrow) tutorialArrow->Destroy();
    report->Send("manager");
    open();
}

void UISaveManager::OnFrame() {
    if (!loginStatus) return;
    rewardHandler->RefreshBadge();
    auto [signedIn, email] = UserAccount::status();
    std::optional<std::string> now = signedIn ? std::optional(email) : std::nullopt;
    if (std::exchange(shownEmail, now) == now) return;
    Look::SetTerm(*buttonLabel, signedIn ? "w_save_manager" : "sv_link_save");
    Look::SetTerm(*loginStatus, signedIn ? "<sprite=11> " + Utility::Verbatim(email) : "w_link_off");
}

}   // namespace game

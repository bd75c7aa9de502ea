/*
 * Builds the platform's part of the settings and turns the events of GameServiceManager into
 * panels. One UIAccountManager on the UI object listens to these events. The entries mostly ask
 * the player first and then call the service, whose result comes back later as an event.
 * `confirmSaveSuccess` links the two: it marks a save that the player asked for, so that the
 * results of other saves pass in silence. `waiting` holds the panel shown during a load, so that a
 * failure can close it.
 */
#include "online/accounts/UIAccountManager.h"

#include "core/Constants.h"
#include "core/CrashReporter.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "menu/saves/SaveRows.h"
#include "online/rules/platform/GameServiceManager.h"
#include "save/AutoSaver.h"
#include "save/SaveFile.h"
#include "save/SaveSystem.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/MenuEntry.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using Services = GameServiceManager;

namespace {

constexpr const char* WARNING_SIGN = "sprites/ui/warning";

void Trace(const char* event, CrashReporter::Limit limit = CrashReporter::Limit::Counted) {
    CrashReporter::Breadcrumb("platform", event, "", limit);
}

void Tell(const char* header, const char* body, const char* picture = "", const Color& color = Look::DISMISS) {
    ui().ShowDecisionPanel({.headerText = header,
                            .bodyText = body,
                            .spriteURL = picture,
                            .buttonParams = {{.color = color, .text = "w_ok"}}});
}

// The action runs after the question has closed, so that a panel that it opens may stop the game.
UIDecisionPanelButtonParams LateAnswer(const char* term, const Color& color, void (*action)()) {
    return {.color = color,
            .text = term,
            .onButtonDown = [action] { CallLater(ui(), 0_s, action).InRealTime(); },
            .closePanelOnButtonDown = true};
}

void AskFirst(const char* header, const char* body, void (*action)()) {
    ui().ShowDecisionPanel(
        {.headerText = header,
         .bodyText = body,
         .spriteURL = WARNING_SIGN,
         .buttonParams = {LateAnswer("w_yes", Look::BAD, action), {.color = Look::DISMISS, .text = "w_no"}},
         .OKOptionIndex = 1});
}

// Updates its object once a second, even while the game stands still.
class EverySecond : public Component {
public:
    // Started at each enabling, since a routine ends when its object is hidden. Refresh comes
    // before the first wait, so the object doesn't show old contents for a second.
    void OnEnable() override { StartRoutine(Repeat()); }

private:
    virtual void Refresh() = 0;
    Routine Repeat() {
        for (;; co_await RealTime{1_s}) Refresh();
    }
};

class UIUserProfile final : public EverySecond {
public:
    void OnCreate() override {
        icon = Look::AddIcon(object(), nullptr, 64);
        userName = AddPageText(object(), "");
        userID = AddPageNote(object(), "");
        lastSave = Look::AddFact(object(), "sv_last_platform_save", "");
        nextSave = Look::AddFact(object(), "sv_next_platform_save", "");
    }

private:
    void Refresh() override {
        GameServices::User user = Services::GetUser();
        icon->SetSprite(FindSprite(user.picture));
        Look::SetTerm(*userName, Utility::Verbatim(user.name));
        Look::SetTerm(*userID, Format("sv_platform_id", Utility::Verbatim(user.id)));
        const auto& game = Services::lastOpenedGame();
        // One dash stands for no game opened yet, three for a game without a description.
        Look::SetTerm(*lastSave, !game                       ? "-"
                                 : game->description.empty() ? "---"
                                                             : Utility::Verbatim(game->description));
        // A save that is overdue shows as 00:00 instead of a negative time. 754.9 seconds become
        // 754 and show as 12:34; above an hour the minutes simply go on, so 3700 shows as 61:40.
        int seconds = int(std::max(AutoSaver::SecondsUntilDeepSave(), 0.0));
        Look::SetTerm(*nextSave, fmt::format("{:02}:{:02}", seconds / 60, seconds % 60));
    }

    Ref<Image> icon;
    Ref<Label> userName, userID, lastSave, nextSave;
};

// The platform's part of the settings: a button that links the player, or the linked player and what can be done.
class UIConnectAccountButton final : public EverySecond {
public:
    // AddToSettings fills all three. Refresh uses them without a check, so none may be left out.
    Ref<SceneObject> signedOut, signedIn;
    Ref<UISavePopupPanelChild> player;

private:
    void Refresh() override {
        // Asked every second, so the part follows a sign-in or sign-out without listening to an
        // event.
        signedOut->SetActive(!Services::IsAuthenticated());
        signedIn->SetActive(Services::IsAuthenticated());
        GameServices::User user = Services::GetUser();
        player->UpdateHeaderText(Utility::Verbatim(user.name));
        player->SetPicture(user.picture);
    }
};

bool IsNewPlayer() {
    // The other simulations don't have the tree's animals. The record does, and it has just been written.
    const ItemSaveData* flatWorm = SaveSystem::save().mainItems.Find("item_flat_worm"_id);
    // A single sign of progress is enough to make the player an old one. A flat worm that is
    // missing from the record counts as none owned, while one ascend already fails the test, as 1
    // < 1 is false.
    return Constants::mode() != APPLICATION_MODE::ALPHA && !"achievement_singularity"_item->OwnsAnyAmountOf() &&
           !(flatWorm && flatWorm->bigOwned > 0) && "stat_ascend"_item->owned() < 1;
}

SceneObject& UISaveConflict(SceneObject& panel) {
    SceneObject& column = Look::AddColumn(panel, "conflict");
    // Wraps an action so that the conflict panel closes first; the load then opens a waiting panel
    // of its own.
    auto choose = [&column](void (*action)()) {
        return [&column, action] {
            column.GetInParents<UIBasePanel>()->ClosePanel();
            action();
        };
    };
    UISavePopupPanelChild::AddTo(column, "ui/saves/download", {"w_platform_cloud_save", Services::LastOpenedSummary()})
        .AddButton("w_cloud_download", Look::MAIN, choose(UIAccountManager::OnConfirmLoadCloudSave));
    UISavePopupPanelChild::AddTo(column, "ui/saves/upload", {"w_upload_local_save", SaveSummary::OfRunningGame()})
        .AddButton("w_cloud_upload", Look::BAD, choose(UIAccountManager::OnConfirmSaveOverride));
    return column;
}

}   // namespace

// The first call makes the manager and later ones find the same one, so the events are connected
// only once. Before that first call nobody here listens to them.
UIAccountManager& UIAccountManager::Account() { return ui().object().GetOrAdd<UIAccountManager>(); }

void UIAccountManager::OnCreate() {
    Services::OnManualLogin.Connect(this, ShowAccountDetails);
    Services::OnManualLoginFail.Connect(this, [] {
        Trace("login_fail_panel");
        Tell("w_login_fail", "w_network_missing", WARNING_SIGN);
    });
    Services::OnSaveSuccess.Connect(this, [this] { OnSaved(true); });
    Services::OnSaveFail.Connect(this, [this] { OnSaved(false); });
    Services::OnLoadFail.Connect(this, [this] { OnLoadFail(); });
    Services::OnSaveConflict.Connect(this, [this] { OnSaveConflict(); });
}

void UIAccountManager::AddToSettings(SceneObject& list) {
    // Without the platform's service there is neither an entry nor, from here, a manager.
    if (!Services::IsPresent()) return;
    // Called for its effect: the manager must be listening before one of the entries below can
    // start a request.
    Account();
    SceneObject& part = Look::AddColumn(list, "platform");
    part.Add<UIConnectAccountButton>([&](UIConnectAccountButton& button) {
        button.signedOut = AddMenuEntry(part, "w_connect_platform", "ui/saves/platform", OnPressedLinkAccount).object();
        SceneObject& linked = Look::AddColumn(part, "linked");
        button.signedIn = linked;
        button.player = UISavePopupPanelChild::AddTo(linked, "ui/saves/account", {});
        button.player->ShowStatus("w_link_on");
        button.player->AddButton("sv_platform_achievements", Look::DISMISS, Services::ShowPlatformUI);
        AddMenuEntry(linked, "w_account_linked", "ui/saves/account", ShowAccountDetails);
        AddMenuEntry(linked, "sv_platform_save", "ui/saves/upload", OnPressedManualSave);
        AddMenuEntry(linked, "sv_platform_load", "ui/saves/download", OnPressedManualLoad);
        AddMenuEntry(linked, "sv_platform_unlink", "ui/icons/close", Services::SignOut);
    });
}

// -- Linking

void UIAccountManager::OnPressedLinkAccount() {
    Trace("link_prompt");
    ui().ShowDecisionPanel({.headerText = "w_connect_platform",
                            .bodyText = "w_why_link",
                            .spriteURL = "sprites/altsheet/cloudSave",
                            .buttonParams = {LateAnswer("w_link", Look::MAIN, OnConfirmLinkAccount)},
                            .showCloseButton = true});
}

void UIAccountManager::OnConfirmLinkAccount() {
    Trace("link_confirmed", CrashReporter::Limit::Always);
    Services::SignIn(true);
}

void UIAccountManager::ShowAccountDetails() {
    Trace("account_details", CrashReporter::Limit::Always);
    // The answer may come after the panel has opened. UIUserProfile reads the data every second
    // and picks it up by itself.
    Services::RefreshSaveGameMetadata();
    ShowContents({.headerText = "w_account_linked",
                  .buttonParams = {{.color = Look::DISMISS, .text = "w_close", .height = 50}},
                  .pause = false,
                  .showCloseButton = true,
                  .dismissOnBackgroundTouch = true},
                 {"ui/UIUserProfile", MakeContents<UIUserProfile>});
    AutoSaver::AutoSaveImmediate();
}

// -- Saving and loading

void UIAccountManager::OnPressedManualSave() {
    AskFirst("w_save", "w_save_platform_warning", [] {
        // Set before the save starts, so that the mark is there however soon the result comes. The
        // local save is made first, and the platform's follows it.
        Account().confirmSaveSuccess = true;
        SaveSystem::SaveGame();
        Services::SaveGame();
    });
}

void UIAccountManager::OnConfirmSaveOverride() {
    // Marked again, because OnSaveConflict has cleared the mark before offering this choice.
    Account().confirmSaveSuccess = true;
    Services::OnConfirmSaveOverride();
}

void UIAccountManager::OnSaved(bool succeeded) {
    // Reads and clears the mark in one step. After a save by hand the first result opens a panel,
    // and that of an autosave after it finds false and says nothing.
    if (!std::exchange(confirmSaveSuccess, false)) return;
    succeeded ? Tell("sv_save_game", "sv_game_saved", "", Look::MAIN)
              : Tell("sv_save_game", "sv_platform_failed", WARNING_SIGN);
}

void UIAccountManager::OnPressedManualLoad() { AskFirst("w_load", "w_load_platform_warning", OnConfirmLoadCloudSave); }

void UIAccountManager::OnConfirmLoadCloudSave() {
    // Reached from the settings and from the conflict panel. The panel has no button, and is kept
    // so that OnLoadFail can close it.
    Account().waiting = ui().ShowDecisionPanel(
        {.headerText = "w_loading", .bodyText = "w_load_from_server", .spriteURL = "sprites/ui/recycling"});
    Services::LoadGame();
}

void UIAccountManager::OnLoadFail() {
    // A load can also fail without a panel from here; the message comes in either case.
    if (waiting) waiting->ClosePanel();
    Tell("w_load", "sv_platform_failed", WARNING_SIGN);
}

void UIAccountManager::OnSaveConflict() {
    // A conflict ends the save just as a success or failure does, so the mark is cleared here too.
    // Otherwise a later autosave would be reported as the player's own.
    bool wasAsked = std::exchange(confirmSaveSuccess, false);
    // Only a new player gets the choice, and only once. The first conflict finds
    // `saveConflictFired` false, sets it and goes on to the panel; the next finds true and stops
    // here. For others the || ends early and leaves the flag alone. They hear of the conflict only
    // if they asked for the save.
    if (!IsNewPlayer() || std::exchange(saveConflictFired, true)) {
        if (wasAsked) Tell("sv_save_game", "sv_platform_is_ahead", WARNING_SIGN);
        return;
    }
    ShowContents({.headerText = "w_cloud_conflict", .bodyText = "sv_conflict_text", .buttonParams = {DismissButton()}},
                 {"ui/UISaveConflict", UISaveConflict});
}

}   // namespace game

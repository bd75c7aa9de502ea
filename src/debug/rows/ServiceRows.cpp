/*
 * Fills the Services page with switches and buttons for the backend stage, cloud sessions,
 * experiments, preferences and player profiles. Most of the work is done by the service classes,
 * and the helpers here turn their calls into rows and answers. Rows that show a state ask for it
 * through a function, so the text follows the service and not the last press. Resetting the GUID
 * and clearing preferences act at once, and their panels only tell what has been done.
 */
#include "core/PlayerPrefsUtil.h"
#include "debug/rows/Rows.h"
#include "debug/rules/ServiceTools.h"
#include "engine/base/EnumNames.h"
#include "gallery/widgets/OtherEditions.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "online/rules/platform/GameServiceManager.h"
#include "social/profile/PlayerProfileCardDetailUI.h"
#include "social/profile/ProfilePanels.h"
#include "social/rules/race/MultiplayerController.h"
#include "text/TextEdits.h"
#include "tutorial/steps/Tutorial_Manager.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game::DebugTables {

namespace {

using Server::Endpoint;

// The one button is given no action, so the panel cannot hold anything back. Callers do their work
// first and then show it.
void Confirm(const char* header, const char* body, const char* picture = "") {
    ui().ShowDecisionPanel({.headerText = header,
                            .bodyText = body,
                            .spriteURL = picture,
                            .buttonParams = {{.color = Look::BAD, .text = "w_ok", .placeInRow = true, .height = 80}}});
}

// The name is captured by value, because the row outlives the string it was built from.
Row Experiment(const std::string& group) {
    return Row::Button("Group " + group, [group] {
        ServiceTools::SetExperiment(group);
        // The tutorial is told after the group is set, so that it reads the new value. Without a
        // tutorial manager the group is set all the same.
        if (Tutorial_Manager::instance) Tutorial_Manager::instance->UpdateFromRemote();
    });
}

// Two such rows behave like a choice of one. Each is on while its stage is the current one, and
// pressing it switches to that stage even if it is on already, so a stage is left only by choosing
// the other.
Row Stage(const char* label, Endpoint::Mode stage) {
    return Row::Switch(
        label, [stage] { return Endpoint::CurrentMode() == stage; }, [stage] { ServerDebugMenu::SwitchTo(stage); });
}

void ResetGuid() {
    ServiceTools::ResetGuid();
    Confirm("GUID RESET", "You must completely close the game and restart to reconnect and generate a new account.",
            "sprites/ui/exit");
}

void ClearPlayerPrefs() {
    // This takes away the whole store of preferences, among them the playtest-name that DeviceText
    // shows. The save after it writes the emptied store.
    PlayerPrefsUtil::DeleteAll();
    PlayerPrefsUtil::Save();
    DebugAnswer::Say("All preferences are cleared");
    Confirm("Player Prefs", "Player Prefs all cleared.");
}

void NextPlatformMode() {
    using enum GameServiceManager::DebugMode;
    // A reference, so that the assignment changes the setting itself. Presses go from Off to
    // Connected, to NotConnected and back to Off.
    GameServiceManager::DebugMode& mode = GameServiceManager::debugMode;
    mode = mode == Off ? Connected : mode == Connected ? NotConnected : Off;
}

// A false result is taken to mean that this build has no such panel.
void OpenBridge() {
    if (!OpenStorageBridgeTest()) DebugAnswer::Miss("such panel in production");
}

const DebugGroup accounts(DebugPage::Services, "Accounts and cloud saves", []() -> Rows {
    return {
        Stage("Production stage", Endpoint::Mode::Prod),
        Stage("Development stage", Endpoint::Mode::Dev),
        Row::Button("Expire the token", ServiceTools::CloudSaveForceTokenExpiry),
        Row::Button("Expire the session", ServiceTools::CloudSaveForceSessionExpired),
        Row::Button("Storage bridge", OpenBridge).Closing(),
        Row::Button("Platform", NextPlatformMode).Saying([] {
            return fmt::format("Pretend a platform: {}", engine::NameOf(*GameServiceManager::debugMode));
        }),
        Row::Line([] { return Endpoint::IsSetUp() ? Utility::Verbatim(Endpoint::url()) : "This stage has no host"; })};
});

const DebugGroup backend(DebugPage::Services, "Backend and this machine", []() -> Rows {
    return {Logging("Log the calls", BackendGateway::PrintCalls), Row::Button("Reset GUID", ResetGuid).Closing(),
            Row::Button("Clear preferences", ClearPlayerPrefs).Closing()};
});

// Off is sent as a group name like A and B and has no branch of its own here. The line below the
// buttons shows the value that the remote configuration holds.
const DebugGroup experiments(DebugPage::Services, "Experiments", []() -> Rows {
    return {Experiment("A"), Experiment("B"), Experiment("Off"), Row::Line([] {
                return "AB Testing Experiment set to: " +
                       Utility::Verbatim(RemoteConfigManager::GetValue(RemoteConfigManager::ONBOARD_MISSIONS));
            })};
});

const DebugGroup players(DebugPage::Services, "Profiles", []() -> Rows {
    return {Row::Button("Message to testers", ProfilePanels::ShowPlayerMessage).Closing(),
            Row::Switch("Avatars", MultiplayerController::bShowAvatars, MultiplayerController::ToggleAvatarState),
            Row::Button("Turn the open card", With<PlayerProfileCardDetailUI>(
                                                  "open card of a player", &PlayerProfileCardDetailUI::ToggleStatus))};
});

}   // namespace

}   // namespace game::DebugTables

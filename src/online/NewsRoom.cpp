// The news, the desktop's notifications, and what the service's variables switch on in the trees.

#include "achievements/moments/AchievementShows.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "core/Room.h"
#include "online/guests/TreeGuests.h"
#include "online/news/GameNewsButton.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "online/rules/news/GameNewsManager.h"
#include "online/rules/news/PatchNotesController.h"
#include "online/rules/notifications/NotificationManager.h"
#include "online/rules/notifications/PushNotificationManager.h"
#include "online/rules/telemetry/PolicyOption.h"
#include "save/migration/SaveMigration.h"
#include "social/community/FeedbackManager.h"
#include "social/community/UIShowFeedbackForm.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameView.h"
#include "ui/kit/Look.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

bool IsInMain() { return GameScene::Simulation() == SimulationOrigin::MainSimulation; }

// The player's option and the service's switch both end here, so the two can't turn notifications
// off in different ways.
void SwitchNotifications(bool on) {
    if (on) NotificationManager::GetInstance().EnableNotifications();
    else NotificationManager::GetInstance().DisableNotifications();
}

void Open(const Mortal& run) {
    PolicyOption::OnNotificationsChanged.Connect(&run, SwitchNotifications);
    // This reaches only the manager. The player's own choice in PolicyOption isn't written here,
    // so the toggle in the settings keeps showing it.
    RemoteConfigManager::OnNotificationsSwitchedOff.Connect(&run, [] { SwitchNotifications(false); });
    OnNewVersion.Connect(&run, [] { PatchNotesController::newVersion = true; });
    // Registration waits for the login, and the result that comes with it isn't needed.
    BackendLogin::OnLoggedIn.Connect(&run, [](const LoginResult&) { PushNotificationManager::Register(); });
}

void AddToScene(SceneObject& world) {
    if (IsInMain()) world.Add<GameNewsManager>();
    // Connected in each simulation, unlike the news manager above, and on behalf of the scene's
    // object rather than the run.
    AchievementShows::OnReviewWanted.Connect(
        &world, [] { UnaskedPanels::Open(UIShowFeedbackForm::AskForReview, {}, Weight::Offered); });
}

void AddToHud(Hud& hud) {
    if (!IsInMain()) return;
    AddNewsButton(*hud.views);
    // The feedback entry is left out of production builds, while the news button is there in both.
    if (!Constants::IsProduction()) FeedbackManager::AddTo(*hud.views);
}

void FirstFrame() {
    if (IsInMain()) NotificationManager::GetInstance().InitializeFromMain();
}

void TreeIsBuilt() {
    // The view may be null, and then no guests are added.
    if (GameView* tree = GameController::GetView(GameViewID::TREE))
        AddTreeGuests(tree->object(), GameScene::Simulation());
}

void AddNotificationsButton(SceneObject& list) {
    Toggle& toggle = Look::AddToggle(list, "settings_notifications");
    // Set silently so that showing the stored choice doesn't count as a change by the player. The
    // handler below does the same: otherwise a click would set the option, the option would set
    // the toggle, and the toggle would set the option again.
    toggle.SetOnSilently(PolicyOption::IsNotifications());
    toggle.OnChanged.Connect(&toggle, PolicyOption::SetNotifications);
    // The privacy panel, which opens above the settings, has the same switch.
    PolicyOption::OnNotificationsChanged.Connect(&toggle, [&toggle](bool on) { toggle.SetOnSilently(on); });
}

// The hooks that concern only the main simulation check for it themselves, so they are registered
// without a condition.
const RegisterRoom room("news", {.open = Open,
                                 .addToScene = AddToScene,
                                 .addToHud = AddToHud,
                                 .firstFrame = FirstFrame,
                                 .treeIsBuilt = TreeIsBuilt,
                                 .addToSettings = AddNotificationsButton});

}   // namespace

}   // namespace game

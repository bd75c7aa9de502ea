// Boosts, golden things that fly by, and the interludes that pay for them.

#include "boosts/Interlude.h"
#include "boosts/PolicyView.h"
#include "boosts/boost/BoostPanels.h"
#include "boosts/boost/BoostViews.h"
#include "boosts/prizes/FloaterRewardSpawner.h"
#include "boosts/prizes/FlyingPrizeView.h"
#include "boosts/prizes/QuantumCharges.h"
#include "boosts/prizes/ShootingStars.h"
#include "boosts/prizes/SuperchargeShow.h"
#include "boosts/rules/ADController.h"
#include "boosts/rules/Boost.h"
#include "boosts/rules/Supercharge.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/Room.h"
#include "core/Simulation.h"
#include "core/SimulationTraits.h"
#include "economy/BoostTime.h"
#include "economy/ShootingStarController.h"
#include "events/rules/EventRun.h"
#include "missions/kit/MissionRouting.h"
#include "online/rules/notifications/NotificationManager.h"
#include "presentation/audio/AudioController.h"
#include "rewards/rules/DailyRewards.h"
#include "rewards/rules/Grants.h"
#include "tree/hud/Hud.h"
#include "tree/views/EarthController.h"
#include "tree/views/GameView.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/kit/AchievementGates.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

void Open(const Mortal& run) {
    NotificationManager::ask->boostMinutesLeft = [](SimulationOrigin simulation) {
        return BoostTime::Of(simulation).MinutesLeft();
    };
    // The lambda keeps the lock itself, hence `mutable`. It holds `showRuns` from the ad's opening
    // until its end, so that code which checks that lock, such as the universe rank-up, doesn't
    // start a show behind the ad.
    ADController::OnAdOpened.Connect(&run, [show = Lock::Hold()](bool isOpen) mutable {
        show = isOpen ? showRuns.Take() : nullptr;
        if (isOpen) AudioController::getSingleton().AdStart();
        else AudioController::getSingleton().AdFinished();
    });
}

// -- Rules

void Start(Simulation& simulation) {
    ADBoostButton::CalculateBoost();
    // Grants come as a duration, but the boost is counted in minutes: 1800 seconds become 30.
    Grants::OnIncomeBoost.Connect(&simulation, [](Duration time) { ADBoostButton::Grant(time.Seconds() / 60); });
    // Only simulations with cards start the charges. That is why Step() and AddToScene() ask for
    // the instance and do nothing about charges when there is none.
    if (RunningTraits().hasCards) SuperChargeDino::Start();
}

void Step(double seconds) {
    ADBoostButton::CalculateBoost();
    if (SuperChargeDino* charges = SuperChargeDino::instance()) charges->Step(seconds);
}

void End() {
    // This value is global and would outlive the simulation that has earned it.
    Constants::BOOST_PRODUCTION = 0;
    SuperChargeDino::End();
}

// -- Shows

// Shows the quantum charge that flies across the tree. While there is none, a panel says what to look out for.
void CenterOnTheCharge() {
    const Floater_Reward_Spawner* floater = Floater_Reward_Spawner::instance();
    GameView* tree = GameController::GetView(GameViewID::TREE);
    // Without a tree or a spawner there is nothing to show and nothing to explain, so the request
    // is dropped.
    if (!tree || !floater) return;
    if (floater->reward) return tree->PanTo(Vector2(floater->reward->WorldPosition()), 0.5f);
    // The game isn't paused behind this panel, so a charge can still turn up while the player
    // reads.
    ui().ShowDecisionPanel({.headerText = "w_quantum_charge",
                            .bodyText = "quantum_charge_waits",
                            .spriteURL = "sprites/uiNobake/icon_quantum_charge",
                            .spriteHeight = 110,
                            .buttonParams = {{.color = Look::MAIN, .text = "w_gotit"}},
                            .pause = false,
                            .dismissOnBackgroundTouch = true});
}

void AddToScene(SceneObject& world) {
    ShowBoostPanels(world);
    // Runs for each scene that is built, but Install() leaves a provider that is already set in
    // place.
    InterludeProvider::Install();
    // An item whose info is opened in the tree counts as read, so the interludes prefer others.
    // The info may also be null, which NoteAsRead() ignores.
    GameViewTechTree::OnInfoChanged.Connect(&world, InterludeProvider::NoteAsRead);
    // The mutation spawner belongs to two simulations only, while the floater below is added to
    // every scene that gets here.
    if (GameScene::IsMainSim() || GameScene::IsDinosaurSim()) world.AddChild("Charges").Add<MutationSpawner>();
    if (SuperChargeDino::instance()) world.Add<SuperChargeShow>();
    world.AddChild("Floater").Add<Floater_Reward_Spawner>([](Floater_Reward_Spawner& spawner) {
        spawner.flying = FlyingPrizeView::OfTheTree();
        // In an event, the spawner runs only while the event is being played and isn't over.
        // Elsewhere its own default for `isRunning` stays.
        if (GameScene::IsEventScene()) spawner.isRunning = [] { return EventRun::Playing() && !EventRun::IsOver(); };
    });
    MissionRouting::OnQuantumChargeWanted.Connect(&world, CenterOnTheCharge);
    DailyRewards::onClaimPrize.Connect(&world, [](int day) {
        // Only a day whose reward is a boost opens the boost's panel. Other claims pass without a
        // reaction here.
        if (DailyRewards::instance().GetReward(day).kind == Reward::Kind::Boost) ADBoostButton::ShowActiveBoost();
    });
}

void AddToHud(Hud& hud) {
    SceneObject& button = UIWatchVideo::AddTo(*hud.left).object();
    // A new player sees the button after the garden's tutorial, or together with the Varadodiz that can pay for a
    // boost.
    Gate isMet = GameScene::IsMainSim()
                     ? Gates::Any(Gates::Named("Varadodiz bank"), Gates::Achieved("ftue_garden_tut_started"))
                     : Gates::Named("Beyond boost");
    // A running boost shows the button even before its gate is met, so that a boost from a reward
    // can be seen by a new player, too.
    ShowWhile(button, Gates::Any(isMet, ADBoostButton::isBoosted));
}

void AddToSettings(SceneObject& list) { Look::AddButton(list, "w_privacy", Look::DISMISS, PolicyView::ShowAdTerms); }

// These hooks are the room's only link to the game. `load` ignores the save file it is given,
// because the migration concerns the boost time's player preferences.
const RegisterRoom room("boosts", {.open = Open,
                                   .load = [](SaveFile&) { BoostTime::MigratePlayerPrefs(); },
                                   .start = Start,
                                   .step = Step,
                                   .end = End,
                                   .addToScene = AddToScene,
                                   .addToHud = AddToHud,
                                   .addToSettings = AddToSettings});

// -- The Earth shows the boost, and stars fly past it

void AddToEarth() {
    GameView* earth = GameController::GetView(GameViewID::EARTH);
    // The Earth's view may be missing, and then there is nothing to attach the stars and the
    // boost's display to.
    if (!earth) return;
    StarLane::AddTo(earth->object());
    ShowHideOnBoost::AddTo(earth->object(), EarthController::RADIUS);
}

// A room of its own, since it is limited to the main simulation, while the boosts above are
// registered without such a limit. Stepping and resetting the stars therefore happens only there.
const RegisterRoom starsRoom("shooting stars",
                             {.simulations = {SimulationOrigin::MainSimulation},
                              .step = ShootingStarController::Step,
                              .end = ShootingStarController::Reset,
                              .addToHud = [](Hud& hud) { UIBoostDisplay::AddTo(hud.mainContents->object()); },
                              .firstFrame = AddToEarth});

}   // namespace

}   // namespace game

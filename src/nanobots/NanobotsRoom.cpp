// Nanobots, which tap and buy for the player, and the assistants that came before them.

#include "core/GameController.h"
#include "core/Room.h"
#include "core/Simulation.h"
#include "core/TuningSwitches.h"
#include "economy/Calculator.h"
#include "economy/TapIncome.h"
#include "engine/base/Clocks.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "nanobots/assistants/AssistantController.h"
#include "nanobots/bodies/AscensionTile_Nanobot.h"
#include "nanobots/bodies/NanobotBodies.h"
#include "nanobots/bodies/NanobotBuyFill.h"
#include "nanobots/hud/NanobotButton.h"
#include "nanobots/hud/RechargeOffer.h"
#include "nanobots/levels/AutomationBuyMode.h"
#include "nanobots/rules/AssistantGroup.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotClock.h"
#include "nanobots/rules/SimulationBuyers.h"
#include "presentation/audio/AudioController.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

namespace game {

namespace {

struct Workers {
    AutomationManager fleet;
    AutoTapper autoTapper;
};
std::optional<Workers> workers;

void Start(Simulation& simulation) {
    AssistantGroup::managerMode = ASSISTANT_MODE::EARNER;
    workers.emplace();
    boostTimer().Setup();
    Achievement::OnEarned.Connect(&simulation, [](Achievement& earned) {
        if (earned.Key() == "ach_second_singularity"_id) AutomationManager::UnlockAutomationInitially();
    });
}

// The fleet works first, for what the run has left; then the timer takes this step off the run.
void Step(double seconds) {
    if (!workers) return;
    workers->fleet.Step(seconds);
    double timeScale = engine::clocks().TimeScale();
    workers->autoTapper.Step(timeScale > 0 ? seconds / timeScale : seconds);
    boostTimer().Step(seconds);
}

// --- Shows

// Several nanobots may be done in the same frame: only one of their sounds is played then.
void Play(SoundId sound) { AudioController::getSingleton().PlayOneOfMany(sound); }

void PlayActivationAudio() {
    Play("nanostart"_sound);
    Play("nanoswitch"_sound);
    NanobotSkinCatalog::PlayRandomActiveStartAudio();
}

void PlayModeSwitchAudio() {
    Play("nanoswitch"_sound);
    NanobotSkinCatalog::PlayRandomActiveSwitchAudio();
}

// If all nanobots buy, the view changes to the tree, unless a sequence has the camera.
void ShowBuyersAtWork() {
    const AutomationManager& fleet = workers->fleet;
    if (UIManager::IsInputEnabled && fleet.isAutomationOn && fleet.nanobotsTapping == 0)
        GameController::LoadView(GameViewID::TREE, fleet.Buyer().GetFirstNanobotBuyTarget());
}

void GreetFirstNanobot(const Purchase& purchase) {
    if (purchase.item->type != "a_nanobot_0"_id || purchase.inBackground || TuningSwitches::isFullAuto) return;
    ui().ShowDecisionPanel({.headerText = "a_nano_header",
                            .bodyText = "a_nanobot_unlock_key",
                            .spriteURL = "sprites/uiNoBake/NanoPopupImage",
                            .spriteHeight = 180,
                            .buttonParams = {DismissButton("w_ok")},
                            .showCloseButton = true});
}

void AddToScene(engine::SceneObject& world) {
    engine::SceneObject& home = world.AddChild("| Nanobots |");
    home.Add<NanobotTapperBodies>();
    home.Add<NanobotBuyController>();
    home.Add<NanobotBuyFill>();
    home.Add<AssistantController>();

    BoostTimerManager::OnStarted.Connect(&home, [] {
        PlayActivationAudio();
        ShowBuyersAtWork();
    });
    BoostTimerManager::OnModeSwitched.Connect(&home, [] {
        PlayModeSwitchAudio();
        ShowBuyersAtWork();
    });
    AutomationManager::OnDeactivated.Connect(&home, [] {
        Play("nanoend"_sound);
        NanobotSkinCatalog::PlayRandomActiveEndAudio();
    });
    BoostTimerManager::OnRechargeWanted.Connect(&home, WouldYouLikeToRecharge);
    Calculator::OnPurchase.Connect(&home, GreetFirstNanobot);
    BuyPass::OnBought.Connect(&home, [](ItemInfo& item) {
        if (item.lifeTile) item.lifeTile->OnAutoBuySuccess();
    });
    BeyondAutomationManager::OnRankedUp.Connect(&home, [](ItemInfo&) { Play("planet_rankUpMinor"_sound); });
    MesoAutomationManager::OnScienceCollected.Connect(&home, [](ItemInfo&) { Play("collectMutagen"_sound); });
}

void End() {
    workers.reset();
    AutomationManager::isAutomationBuyModeOn = TapIncome::doNanobotsTap = false;
}

void AddToHud(Hud& hud) {
    BoostTimer::AddTo(*hud.left);
    if (GameScene::IsMainSim()) AddAutomationBuyMode(hud);
}

// The timer is stored with each save, so that it is as old as the save's note of when the player was last seen.
const RegisterRoom room("nanobots", {.close = [] { boostTimer().Store(); },
                                     .store = [](SaveFile&) { boostTimer().Store(); },
                                     .start = Start,
                                     .step = Step,
                                     .beforeReboot = [] { boostTimer().EndRun(); },
                                     .end = End,
                                     .addToScene = AddToScene,
                                     .addToHud = AddToHud,
                                     .treeIsBuilt = AscensionTile_Nanobot::DressTiles});

}   // namespace

}   // namespace game

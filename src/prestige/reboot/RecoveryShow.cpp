#include "prestige/reboot/RecoveryShow.h"

#include "chamber/crash/ChamberRepair.h"
#include "chamber/crash/CrashScreens.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "game/Preloader.h"
#include "game/TransitionUI.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/engine/UIAscensionCanisterBank.h"
#include "prestige/rules/RealityReboot.h"
#include "tree/camera/CameraHandler.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameViewAscension.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"

using namespace engine;

namespace game {

using namespace EngineLook;

namespace {

constexpr Duration BETWEEN_TRANSFERS = 1.5_s;

Lasting<RoutineHandle> running;

double PartOf(const Cry& pay, const Canister& canister) { return pay.GetField(SlotOf(canister.pays)).ToDouble(); }

// Bits come out of their compiler, or out of the engine while there is none.
void Transfer(const Canister& canister, double amount) {
    ItemInfo& source =
        AscensionCanisters::IsUnlocked(canister.type) ? ItemInfo::FindItem(canister.compiler) : *"a_ascension"_item;
    if (source.lifeTile) source.lifeTile->OnBuySuccess();
    const Camera& eye = GameController::camHandler->cam();
    Vector2 place(eye.WorldToScreen(source.position)), above(eye.WorldToScreen({0, 2.6f, 0}));
    ui().Popups->ShowFloatingPopup(fmt::format("<size=200%><b>{} +{}", canister.signOut, Readable(amount)), above,
                                   // The text stays until the next transfer shows its own text in this place.
                                   {.duration = BETWEEN_TRANSFERS, .vDist = 60});
    UIAscensionCanisterBank::Find(canister.type)->ShowTransfer(amount, place, 1_s);
}

Routine StartRecoveryCR(Cry pay) {
    Lock::Hold show = showRuns.Take();
    bool isFirstCrash = AssendReset::pendingBrokenChamber || AssendReset::pendingNanobotTutorial;
    InputHold input = ui().HoldInput();
    if (AssendReset::pendingBrokenChamber) ui().black->SetColor(BLACK);
    co_await NextFrame();
    for (const Canister& canister : Canisters())
        UIAscensionCanisterBank::Find(canister.type)->Withhold(PartOf(pay, canister));
    co_await Until{[] { return Preloader::bLoadComplete && !TransitionUI::HidesScene(); }};
    if (AssendReset::pendingBrokenChamber) {
        input.End();
        ui().black->SetColor(CLEAR);
        co_await ChamberRepair::Play();
        input = ui().HoldInput();
    }

    GameController::LoadView(GameViewID::ASCENSION);
    // After the first crash the player sees nothing of the HUD but the banks, while those are filled.
    std::optional<FirstCrashVisuals::BankSlide> banks;
    if (isFirstCrash) banks.emplace().Slide(true);
    AudioController& audio = AudioController::getSingleton();
    audio.PlaySfx("computerOn"_sound);
    audio.EffectsOff();
    audio.StopBgm();
    CallLater(*GameController::instance(), 3_s, [&audio] { audio.PlayBgm("bgm06"_sound); });
    CameraHandler& camera = *GameController::camHandler;
    GameView& view = *GameController::CurrentView();
    camera.SetZoom(view.fov * 0.8f);
    if (auto* engine = dynamic_cast<GameViewAscension*>(&view)) engine->ComeOutOfTheDark();

    co_await BETWEEN_TRANSFERS;
    for (const Canister& canister : Canisters()) {
        if (PartOf(pay, canister) <= 0) continue;
        Transfer(canister, PartOf(pay, canister));
        co_await BETWEEN_TRANSFERS;
    }
    co_await 0.6_s;
    if (banks) co_await banks->Slide(false);
    banks.reset();
    camera.ZoomTo(view.fov, 2);
    bool isLessonNext = AssendReset::pendingNanobotTutorial && !"a_nanobot_0"_item->OwnsAnyAmountOf();
    if (isLessonNext) co_await engine::RealTime{2.5_s};
    AssendReset::HandOverToNanobotTutorial();
    if (!isFirstCrash) co_return;
    // The first nanobot's tutorial begins half a second from now. It shows the HUD when it ends.
    CallLater(*GameController::instance(), isLessonNext ? 1_s : Duration(), [] {
        if (!AscensionUI::TutorialNavigationLocked) ui().hudCanvasGroup->FadeIn(2_s);
    });
}

}   // namespace

void Recovery::Start(const Cry& pay) {
    if (!IsRecoveryRunning()) running = GameController::instance()->StartRoutine(StartRecoveryCR(pay));
}

bool Recovery::IsRecoveryRunning() { return running->IsRunning(); }

}   // namespace game

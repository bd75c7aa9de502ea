/*
 * Plays the crash as one chain of routines, from the question to the player up to the reload of
 * the game. The chain itself runs on a persistent object, while the show in the chamber is started
 * on the GameController and can end with the scene. That show builds a stage and passes it to one
 * routine per act, which share its parts and must run in order, because an act starts from the
 * glitch, charge and colours that the last one left. `hasPlayed` tells the outer chain whether the
 * show got to its end, and without it there is no reboot. The crash screen hangs on the persistent
 * object too, so it covers the reload until the new scene can be seen.
 */
#include "chamber/crash/FirstCrash.h"

#include "chamber/crash/FirstCrashPresentation.h"
#include "chamber/rules/FutureBreach.h"
#include "chamber/semblance/SemblanceSpeech.h"
#include "chamber/view/ChamberView.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "core/MemoryStatsLogger.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/sound/AudioSource.h"
#include "game/Preloader.h"
#include "game/TransitionUI.h"
#include "presentation/audio/AudioController.h"
#include "prestige/reboot/RecoveryShow.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/CinemaController.h"
#include "tree/cinema/StageHold.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "tree/gardens/rules/GardenTable.h"
#include "tree/views/GameViewAscension.h"
#include "ui/kit/Look.h"
#include "ui/kit/WindowCanvas.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

using Stage = FirstCrashPresentation;
using enum GameViewID;

constexpr float CHARGE_TIME = 13.4f, CUT_TIME = 1.3f;

AudioController& Audio() { return AudioController::getSingleton(); }

// How many of `count` things that go one after the other have gone by now.
int CountAt(float progress, int count) { return std::min(int(std::ceil(progress * float(count))), count); }

// The nodes share 3.5 s, however many there are. With eight, one lights every 0.4375 s and the
// charge climbs by 0.03125 up to 0.25, where GlitchTheGardens takes over. With none, the loop is
// skipped and nothing is divided by zero.
Routine LightTheNodes(Stage* stage) {
    constexpr Duration ALL = 3.5_s;
    stage->effects->SetGlitch(0);
    stage->camera->SetOrbit(9, 0);
    Audio().StopBgm();
    Audio().PlaySfx("computerReboot"_sound);
    stage->effects->StartCharge();
    for (int i = 0, count = stage->nodes->Count(); i < count; ++i) {
        stage->nodes->LightNode(i);
        stage->effects->SetCharge(0.25f * float(i + 1) / float(count));
        co_await (ALL * (1.0 / count));
    }
}

// If the garden can't be shown now, the picture stays in the chamber.
Routine CutToGarden(Stage* stage, GameViewID id) {
    // The garden has to be loaded before its view is looked up. If there is still no view,
    // LoadView is left out and the check after the next frame ends the cut.
    GameController::instance()->Get<GardenLoader>()->LoadGardenNow(id);
    Ref<GameView> garden = GameController::GetView(id);
    if (garden) GameController::LoadView(id);
    CinemaController::CheckAndCloseAchievmentsPopups();
    Audio().PlaySfx("glitch1"_sound, 0.45f);
    stage->effects->SetGlitch(0.6f);
    co_await NextFrame();
    // Nothing has been changed on the camera yet, so leaving here needs no way back. The caller
    // still blacks out the pair and raises the charge.
    if (GameController::currentViewID != id) co_return;

    // A destructor does the return, so it also happens when the routine is destroyed halfway
    // through the cut. The rotation is noted before BeginGardenCut can change it. As `wireframe`
    // is declared later, it ends first, while the garden is still the view.
    struct WayBack {
        Vector3 rotation = Rig().GetRotation();
        ~WayBack() {
            if (world().IsTearingDown()) return;
            Rig().SetRotation(rotation);
            GameController::LoadView(GARDEN_SIMULACRUM);
        }
    } wayBack;
    stage->camera->BeginGardenCut();
    FirstCrashVisuals::GardenWireframe wireframe(garden->object(), Rig().cam());
    co_await EachFrame(CUT_TIME, [&](float t) {
        stage->camera->ApplyGardenCamera();
        wireframe.SetProgress(t / CUT_TIME);
    });
    // EachFrame stops short of the full time, so the finished wireframe is set by hand and gets
    // one frame to be seen.
    wireframe.SetProgress(1);
    co_await NextFrame();
}

// Garden number n in the table's order, counted from 0 among those marked for the crash, goes with
// the nodes 2n and 2n + 1. The charge after the gardens is 0.37, 0.49, 0.61 and so on; after a
// fourth it is 0.73, just below the 0.75 at which Overload begins.
Routine GlitchTheGardens(Stage* stage, double chargeStart) {
    stage->camera->SetOrbit(9, 1.95f);
    int pair = 0;
    for (const GardenInfo& garden : GardenTable()) {
        if (!garden.isInFirstCrash) continue;
        co_await EachFrame(CUT_TIME, [&](float t) {
            // The charge comes from the clock and not from `t`, which starts again at 0 for each
            // garden. It isn't updated during the cut, and on the return it goes on from where the
            // clock has got to.
            stage->semblance->SetRuzizudedCharge(float(clocks().RealTime() - chargeStart), CHARGE_TIME);
            stage->nodes->DistortNodes(2 * pair, t);
            stage->effects->SetGlitch(0.08f + 0.22f * t / CUT_TIME);
        });
        co_await CutToGarden(stage, garden.view);
        stage->nodes->BlackoutNodePair(2 * pair);
        // The count goes up here, after both uses of `pair` for this garden, and so also moves the
        // next garden to the next two nodes.
        stage->effects->SetCharge(0.25f + 0.12f * float(++pair));
    }
}

// Takes the semblance's charge to its end while the walls and nodes turn red. `chargeStart` must
// be the same moment that GlitchTheGardens was given, or the charge would jump.
Routine Overload(Stage* stage, double chargeStart) {
    constexpr float TIME = 3;
    stage->semblance->ShowWireframeRuzizuded();
    auto charge = [&] { stage->semblance->SetRuzizudedCharge(float(clocks().RealTime() - chargeStart), CHARGE_TIME); };
    {
        // The inner block limits the card's lifetime to the three seconds of the overload; it is
        // gone before the sounds stop.
        Transient card(Template::Find("ui/UINewLifeSingularity").Make(ui().object()));
        stage->camera->SetOrbit(15, 1.5f);
        stage->effects->StartSiren();
        Rig().SetZoom(40);
        Rig().ZoomTo(70, TIME);
        int redPanels = 0, redNodes = 0;
        co_await EachFrame(TIME, [&](float t) {
            float part = t / TIME;
            charge();
            // A loop and not a single step, because a slow frame may have to colour several at
            // once. The counters keep what is already red from being set again. After 1 s with
            // eight nodes, CountAt gives ceil(8 / 3) = 3 red nodes.
            while (redPanels < CountAt(part, stage->walls->PanelCount()))
                stage->walls->SetPanelColor(redPanels++, {1.8f, 0.015f, 0.005f, 1});
            while (redNodes < CountAt(part, stage->nodes->Count())) stage->nodes->SetNodeRed(redNodes++);
            stage->nodes->SetLines(1, 1 + t);
            stage->effects->SetGlitch(0.35f + 0.45f * part);
            stage->effects->Shake(part, false, 0.2_s);
            stage->effects->SetCharge(0.75f + 0.25f * part);
        });
    }
    stage->effects->StopSounds();
    // A short moment without the stage's sounds before the explosion. The charge must go on here,
    // as this is still part of its time.
    co_await EachFrame(0.12f, [&](float) { charge(); });
}

// Swaps the whole semblance for the fractured one under a white flash, which hides the change of
// nodes, background and light made before the loop.
Routine Explode(Stage* stage) {
    constexpr float TIME = 0.75f;
    CrashEffects& effects = *stage->effects;
    Audio().PlaySfx("glitch2"_sound);
    Audio().PlaySfx("StarLootboxExplosion"_sound);
    effects.GlitchResolutionOverride = 200;
    effects.SetGlitch(0.8f);
    effects.Shake(5, true, 1.2_s);
    stage->nodes->HideNodesAndLines();
    stage->semblance->ShowFracturedRuzizuded();
    stage->Chamber->ForceSwapBGMat();
    effects.SetVignette({1, 0, 0, 0.9f});
    effects.SetBloom(0);
    Vector3 middle = stage->Chamber->ruzizudedHolder->WorldPosition();
    co_await EachFrame(TIME, [&](float t) {
        // The white rises in a straight line for 0.1 s, stays full until 0.18 s, because
        // smoothstep is 0 up to there, and then fades until 0.75 s.
        ui().black->SetColor(WHITE.WithAlpha(t < 0.1f ? t / 0.1f : 1 - glm::smoothstep(0.18f, TIME, t)));
        effects.ExplosionFlare(middle, Clamp(t / 0.35f), 1 - t / TIME);
        effects.LensPulse(1 - Clamp(2 * t));
    });
    // The last step comes before TIME is reached, so a trace of white, of the pulse and of the
    // flare would remain without these end values.
    ui().black->SetColor(CLEAR);
    effects.LensPulse(0);
    effects.ExplosionFlare(middle, 1, 0);
    stage->semblance->HideRuzizudedGlows();
}

// Lets the room die down: the orbit stops and the vignette turns from red to black in the first
// second, while the panels go dark one by one over both.
Routine ShutDown(Stage* stage) {
    constexpr float TIME = 2;
    Audio().PlaySfx("Reality_Shutdown"_sound);
    Rig().ZoomTo(40, TIME);
    // Read once before the loop, because the loop overwrites it. Reading it inside would slow down
    // a speed that is already slowed. From 15, the speed at 0.5 s is 7.5.
    float speed = stage->camera->OrbitSpeed();
    int darkPanels = 0;
    co_await EachFrame(TIME, [&](float t) {
        stage->camera->SetOrbit(speed * (1 - Clamp(t)), 0);
        stage->effects->SetVignette(Mix({1, 0, 0, 0.9f}, BLACK, Clamp(t)));
        while (darkPanels < CountAt(t / TIME, stage->walls->PanelCount()))
            stage->walls->SetPanelColor(darkPanels++, BLACK);
        stage->effects->SetGlitch(0.8f + 0.2f * t / TIME);
    });
    // Sets the exact end state, which the loop only comes near to, and prepares the hidden nodes
    // for the repair.
    stage->ShowWreck();
}

}   // namespace

// A call does nothing while a crash is running or when there is no GameController. `running` is
// set before the routine starts, so that a second call finds it.
void FirstCrashRunner::StartFirstCrash(bool showConfirmation) {
    if (running || !GameController::instance()) return;
    running = world().Persistent().Add("First crash sequence").Add<FirstCrashRunner>();
    running->StartRoutine(running->StartFirstCrashCR(showConfirmation));
}

// A refusal and a failed save both skip the show and the reboot, and go straight to the clean-up.
// `running` is emptied before the object goes, so a new crash can be started from then on.
Routine FirstCrashRunner::StartFirstCrashCR(bool showConfirmation) {
    bool goesOn = true;
    if (showConfirmation) co_await Confirm(&goesOn);
    if (goesOn && !SaveSystem::SaveBeforeLeaving()) {
        SaveFileIO::TellThatSavingFails();
        goesOn = false;
    }
    // What plays in the scene belongs to the scene, and ends with it.
    if (goesOn) co_await GameController::instance()->StartRoutine(PlayInScene(this));
    // Stays false when the scene ended the show early; the game then goes on without a reload.
    if (hasPlayed) co_await RebootAndReload();
    running = nullptr;
    // There is a canvas only if the crash screen was shown. Otherwise the object can go at once.
    if (crashCanvas) MemoryStatsLogger::DestroyAndSweepAfterFrame(&object(), "postFirstCrashReveal");
    else object().Destroy();
}

// Shows the news and then the question, and leaves true in `isConfirmed` only if both were
// accepted.
Routine FirstCrashRunner::Confirm(bool* isConfirmed) {
    UIBasePanel::CloseAllPanels();
    // The pointer leads into the frame of StartFirstCrashCR. The Ref keeps a button pressed after
    // the runner's end from writing there.
    auto confirm = [runner = Ref(this), isConfirmed] {
        if (runner) *isConfirmed = true;
    };
    UIDecisionPanelParams news{.headerText = "k_complete_experiment_1_popup",
                               .bodyText = "k_complete_experiment_1_popup_desc",
                               .buttonParams = {SemblanceButton("w_ok", Look::DISMISS, confirm)},
                               .enableButtonDelay = UIBasePanel::UNASKED_DELAY,
                               .showRuzizudedPopup = true};
    UIDecisionPanelParams question{
        .bodyText = "k_validate_data_1_popup_desc",
        .buttonParams = {SemblanceButton("w_later", Look::DISMISS), SemblanceButton("w_yes", Look::MAIN, confirm)},
        .OKOptionIndex = 1,
        .showCloseButton = true,
        .dismissOnBackgroundTouch = true,
        .enableButtonDelay = UIBasePanel::UNASKED_DELAY,
        .showRuzizudedPopup = true};
    for (UIDecisionPanelButtonParams& button : question.buttonParams) button.placeInRow = true;
    // The answer is reset for each panel, so that the "ok" to the news doesn't count as a "yes" to
    // the question. Closing the news in another way skips the question.
    for (const UIDecisionPanelParams* panel : {&news, &question}) {
        *isConfirmed = false;
        co_await ShowAndWait(*panel);
        if (!*isConfirmed) break;
    }
}

// Runs on the GameController, so it reaches the runner through a Ref. The holds are locals and are
// given back when the routine ends or is destroyed.
Routine FirstCrashRunner::PlayInScene(Ref<FirstCrashRunner> runner) {
    StageHold theatre;
    HudHold hud = ui().HideHud();
    Lock::Hold singularity = CinemaController::IsSingularityRunning.Take();
    Lock::Hold cutscene = ChamberGlitches::cutsceneInProgress.Take();
    CinemaController::CheckAndCloseAchievmentsPopups();
    GameViewMapRoom& chamber = *GameViewMapRoom::Fetch();
    // A missing piece or skipped cutscenes leave out the show but not the crash: `hasPlayed` is
    // still set below, and the reboot follows without a crash screen.
    std::optional<std::string> missing = Stage::MissingPiece(chamber);
    if (missing) LogError("Terminus Chamber is missing its {} reference.", *missing);

    std::optional<Stage> stage;
    if (!missing && !Constants::SkipCutscenes) {
        GameController::LoadView(GARDEN_SIMULACRUM);
        chamber.TryFocusOnBackgroundCHT(0.25f, false);
        // The stage notes the camera's pose when it is built and returns to it at its end, so a
        // movement under way must be finished first.
        Rig().CompleteSmoothMovement();
        stage.emplace(chamber);
        co_await LightTheNodes(&*stage);
        double chargeStart = clocks().RealTime();
        co_await GlitchTheGardens(&*stage, chargeStart);
        co_await Overload(&*stage, chargeStart);
        co_await Explode(&*stage);
        co_await ShutDown(&*stage);
        // Copied to the runner because the stage ends with this routine, before the reload.
        runner->chamberCamera = stage->camera->CurrentPose();
        singularity.reset();
        co_await runner->StartRoutine(runner->ShowCrashScreen());
    }
    runner->hasPlayed = true;
}

// Canvas and loops are put on the runner's own object. That lets them outlast the scene, and lets
// RebootAndReload find the loops there to fade them.
Routine FirstCrashRunner::ShowCrashScreen() {
    crashCanvas = AddWindowCanvas(object().AddChild("First crash canvas"), 32767).object();
    SceneObject& screen = Template::Find("ui/UINewLifeSingularityCrash").Make(*crashCanvas);
    UIGlitchOverlay::AddTo(screen, 2, 3);
    Audio().StopBgm();
    PlayLoop(object(), "FirstCrashRestartGlitch"_sound, 1);
    SceneObject& restartText = *screen.FindDescendant("restart text");
    restartText.SetActive(false);
    screen.Get<CanvasGroup>()->SetAlpha(0);
    FadeTo(*screen.Get<CanvasGroup>(), 1, 0.1_s).Ease(InOutBounce).InRealTime();
    co_await engine::RealTime{1.5_s};
    Audio().PlaySfx("computerBeep"_sound);
    restartText.SetActive(true);
    PlayLoop(object(), "computerReboot"_sound, 1, 0.45f);
    co_await engine::RealTime{1_s};
}

// Crashes and reloads the game behind the crash screen, then waits for the new scene before it
// takes the screen away.
Routine FirstCrashRunner::RebootAndReload() {
    {
        InputHold input = ui().HoldInput();
        AutoSavePause autoSave = SaveSystem::PauseAutoSave();
        world().Active().Keep(clocks().StandStill());
        FutureBreach::Crash();
        // The clocks stand still now, so this wait has to count real time.
        co_await engine::RealTime{0.3_s};
        // A transition already under way must end before the reload starts; the second wait is for
        // the reload itself.
        co_await Until{[] { return !TransitionUI::IsUnderWay(); }};
        GameViewAscension::ForgetCamera();   // the pay comes out of the engine's middle
        TransitionUI::ReloadWithoutPresentation("main");
        co_await Until{[] { return !TransitionUI::IsUnderWay(); }};
    }
    if (!GameController::instance()) world().Load("loader");   // the saved game starts as it always does
    // Whoever shows the recovery sets `recoveryViewReady`. If no recovery runs, there is nothing
    // to wait for.
    co_await Until{[this] { return recoveryViewReady || !Recovery::IsRecoveryRunning(); }};
    // Behind this screen the loader fades, if there is one, and the chamber comes out of the dark.
    co_await Until{[] {
        CameraHandler* eye = GameController::camHandler.Get();
        return !FindLoaded<Preloader>() && (!eye || eye->cam().effects.fade.a == 0);
    }};
    // Without a crash screen there is nothing to hide and no loop to fade.
    if (!crashCanvas) co_return;
    crashCanvas->SetActive(false);
    std::vector<AudioSource*> loops = object().GetAllInChildren<AudioSource>();
    co_await EachFrame(0.8f, [&](float t) {
        // Taking the smaller value keeps a quiet loop from getting louder at the start. One at
        // 0.45 stays there until the curve falls below it, shortly after 0.4 s.
        for (AudioSource* loop : loops) loop->SetVolume(std::min(loop->Volume(), 1 - glm::smoothstep(0.f, 0.8f, t)));
    });
}

}   // namespace game

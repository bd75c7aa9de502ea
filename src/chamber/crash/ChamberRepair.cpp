/*
 * Runs the repair show as one long routine: Play builds the stage, then awaits the button, the
 * flickering panels, the nanobots, the talk and the two halves of the upgrade in turn. The
 * animated steps compute their picture from the seconds since they began, and set end values again
 * after the loop, so that the result doesn't hang on the last frame's time. Input and the cutscene
 * lock are held for the show alone; the stage lives on while Explore waits for the player to
 * leave. TryLeaveFirstCrashChamber reaches that wait through OnLeaveWanted.
 */
#include "chamber/crash/ChamberRepair.h"

#include "chamber/crash/CrashScreens.h"
#include "chamber/crash/FirstCrash.h"
#include "chamber/crash/FirstCrashPresentation.h"
#include "chamber/crash/NanobotRescue.h"
#include "chamber/crash/RepairSparks.h"
#include "chamber/rules/FutureBreach.h"
#include "chamber/semblance/SemblanceSpeech.h"
#include "chamber/view/ChamberView.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "engine/animation/Animator.h"
#include "presentation/audio/AudioController.h"
#include "prestige/reboot/RecoveryShow.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/cinema/StageHold.h"
#include "tree/hud/Hud.h"

using namespace engine;

namespace game {

namespace {

using Stage = FirstCrashPresentation;
using glm::smoothstep;

// Only Explore listens, so a wish to leave during the show itself is not remembered.
Event<> OnLeaveWanted;

// Sounds that a timed loop plays once each, when their time has come.
class Cues {
public:
    struct Cue {
        float time;
        SoundId sound;
        float volumeAndPitch = 1;
    };
    // The cues must be sorted by time: PlayUpTo stops at the first one that isn't due.
    Cues(std::initializer_list<Cue> inOrder) : cues(inOrder) {}

    void PlayUpTo(float time) {
        // A long frame plays everything it has skipped: in Rescue a jump from 1.9 s to 4.6 s plays
        // three cues at once.
        for (; next < cues.size() && cues[next].time <= time; ++next)
            AudioController::getSingleton().PlaySfx(cues[next].sound, cues[next].volumeAndPitch,
                                                    cues[next].volumeAndPitch);
    }

private:
    std::vector<Cue> cues;
    size_t next = 0;
};

// The button counts a tap from the first moment on, and slides in all the same.
Routine WaitForRecover(StageHold* theatre) {
    constexpr float SLIDING = 0.6f;
    // The flag is shared with the button's callback, so it stays valid whichever of the two ends
    // first.
    auto isPressed = std::make_shared<bool>(false);
    CanvasRect& button = FirstCrashVisuals::CreateRecoverButton(ui().object(), [isPressed] { *isPressed = true; });
    Transient blocker(*button.object().Parent());
    theatre->LetPlayerAnswer();
    auto slide = [&button](float t) { button.SetAnchoredPosition({0, -90 + 160 * smoothstep(0.f, SLIDING, t)}); };
    co_await EachFrame(SLIDING, slide);
    slide(SLIDING);
    Rig().SetZoom(40);
    co_await Until{[isPressed] { return *isPressed; }};
    theatre->TakeInput();
}

// The old panels flicker back, one after the other.
Routine Restore(Stage* stage) {
    constexpr float TIME = 4;
    auto show = [stage](float t) {
        stage->effects->SetGlitch(1 - Clamp(t / 3));
        stage->effects->SetVignette(Mix(BLACK, CrashEffects::NormalVignette(), t / TIME));
        stage->effects->SetBloom(t / TIME);
        for (int i = 0, count = stage->walls->PanelCount(); i < count; ++i) {
            // The panels start over 3.4 s and settle 0.45 s after their start, so the last is lit
            // before the 4 s are over. Of 10 panels number 5 starts at 1.7 s and is steady from
            // 2.15 s.
            float age = t - 3.4f * float(i) / float(count);
            if (age >= 0.45f || (age > 0 && int(24 * age) % 2 == 1)) stage->walls->RestorePanel(i);
            else stage->walls->SetPanelColor(i, BLACK);
        }
    };
    stage->camera->SetOrbit(4, 0);
    co_await EachFrame(TIME, show);
    show(TIME);
    co_await 0.4_s;
}

Routine Rescue(Stage* stage) {
    constexpr float TIME = 6.5f, ARRIVED = 2, LEAVING = 4.5f, DEGREES_A_SECOND = 32;
    Rig().ZoomTo(50, TIME);
    NanobotRescue fleet(*stage->Chamber, DEGREES_A_SECOND, ARRIVED, TIME - LEAVING);
    Cues cues{{0, "nanostart"_sound},
              {ARRIVED, "Reality_Simulation_Level_Node_Unlock_Appear"_sound},
              {LEAVING, "GeodeEssence"_sound},
              {LEAVING, "nanoend"_sound}};
    float speed = stage->camera->OrbitSpeed();
    bool isMended = false;
    co_await EachFrame(TIME, [&](float t) {
        cues.PlayUpTo(t);
        if (t < ARRIVED) return fleet.FlyBotsIn(t / ARRIVED);
        // The second value runs from 2 s to 3 s, the first only then, from 3 s to 4.5 s.
        stage->semblance->RepairRuzizuded(Clamp((t - 3) / 1.5f), Clamp(t - ARRIVED));
        // By the time they leave, the bots have turned 32 * 2.5 = 80 degrees. FlyBotsOut is given
        // the same angle, so they go from where they are.
        if (t < LEAVING) return fleet.OrbitBots(DEGREES_A_SECOND * (t - ARRIVED));
        if (!std::exchange(isMended, true)) stage->Chamber->RestoreBGMat();
        stage->camera->SetOrbit(speed * (1 - smoothstep(LEAVING, TIME, t)), 0);
        // A strong teal vignette flashes up as the bots leave and fades to the normal one in 0.8
        // s; the background is restored in its first frame.
        stage->effects->SetVignette(
            Mix({0.05f, 0.85f, 0.7f, 0.85f}, CrashEffects::NormalVignette(), Clamp((t - LEAVING) / 0.8f)));
        fleet.FlyBotsOut((t - LEAVING) / (TIME - LEAVING), DEGREES_A_SECOND * (LEAVING - ARRIVED));
    });
    stage->semblance->RepairRuzizuded(1, 1);
    fleet.FlyBotsOut(1, DEGREES_A_SECOND * (LEAVING - ARRIVED));
    stage->camera->SetOrbit(0, 0);
    stage->effects->SetVignette(CrashEffects::NormalVignette());
    co_await 0.3_s;
}

Routine Speak(StageHold* theatre, const char* words, const char* answer) {
    theatre->LetPlayerAnswer();
    co_await ShowAndWait(SemblanceSays(words, answer));
    theatre->TakeInput();
}

// Rebuilds the chamber: first the wall changes, then the nodes come. The hardware unfolds during both.
class Upgrade {
public:
    explicit Upgrade(Stage& stage)
        : stage(stage), hardwareTime(2 * stage.Chamber->hardwareUpgradeClip->State()->length) {}

    Routine ChangeTheWall() {
        constexpr float SPREADING = 1.25f;
        CrashCamera::Pose from = stage.camera->CurrentPose();
        // The remainder takes the short way round: from a pitch of 350 it turns by 35 degrees, not
        // by -325.
        float turn = std::remainder(25 - from.rotation.x, 360.f), half = wallTime / 2;
        stage.walls->BeginPhase2Lighting();
        co_await EachFrame(wallTime, [&](float t) {
            Rig().SetZoom(std::lerp(from.fov, 90.f, InOutQuad(Clamp(t / 3))));
            // The pitch goes to 25 in the first half and to -25 in the second, where BringTheNodes
            // picks it up. The orbit is handed over in the same way, at 12 + 13.2 = 25.2 degrees a
            // second.
            stage.camera->SetCameraPitch(t < half ? from.rotation.x + turn * smoothstep(0.f, half, t)
                                                  : 25 - 50 * smoothstep(half, wallTime, t));
            stage.walls->MoveOldPanels(smoothstep(0.f, SPREADING, t), t - SPREADING, 2, 0.6f);
            Unfold(t);
            stage.camera->SetOrbit(12 + 13.2f * smoothstep(0.f, wallTime, t), 0);
        });
        stage.walls->MoveOldPanels(1, 2.6f, 2, 0.6f);
    }

    Routine BringTheNodes() {
        constexpr float TIME = 7.1f, PAUSE = 1.1f, BETWEEN_NODES = 0.22f;
        CrashNodes& nodes = *stage.nodes;
        int restored = 0;
        auto show = [&](float t) {
            float arrived = smoothstep(PAUSE, TIME, t);
            Rig().SetZoom(90 - 20 * arrived);
            stage.camera->SetCameraPitch(25 * arrived - 25);
            // A loop, not a single test: after a slow frame several nodes may be due, and each
            // gets its particles just once.
            while (restored < nodes.Count() && t >= BETWEEN_NODES * float(restored))
                EmitNodeParticles(stage.Chamber->object(), nodes.PlaceOf(restored++));
            for (int i = 0; i < nodes.Count(); ++i)
                nodes.ScaleOriginalNode(i, smoothstep(0.f, 1.6f, t - BETWEEN_NODES * float(i)));
            nodes.SetLines(Clamp(t / 4.1f), 1);
            nodes.RevealNewNodes(Clamp((t - PAUSE) / 3), Clamp((t - PAUSE) / 6));
            // Time goes on from the wall's end, so the hardware and its sounds continue without a
            // break.
            Unfold(wallTime + t);
            stage.walls->FadeHolosphere(arrived);
            stage.camera->SetOrbit(25.2f * (1 - smoothstep(0.f, TIME, t)), 0);
        };
        co_await EachFrame(TIME, show);
        show(TIME);
    }

private:
    static constexpr float HARDWARE_START = 3;

    void Unfold(float time) {
        cues.PlayUpTo(time);
        float progress = Clamp((time - HARDWARE_START) / hardwareTime);
        stage.walls->LightPhase2Panels(progress);
        stage.walls->SetHardware(progress);
        stage.semblance->GrowUpgradeGlows(progress);
    }

    Stage& stage;
    // The wall phase ends 2.1 s before the hardware does: a clip of 3 s gives 6 s of unfolding and
    // a wall phase of 6.9 s, with the hardware done at 9 s. hardwareTime must stay declared before
    // wallTime and cues, which are computed from it.
    float hardwareTime, wallTime = HARDWARE_START + std::max(0.f, hardwareTime - 2.1f);
    Cues cues{{0, "panelLoad"_sound, 0.65f},
              {1.25f, "panelUnload"_sound, 0.65f},
              {HARDWARE_START, "Quill_SFX_StartUpNoiseAndRandom"_sound},
              {HARDWARE_START + hardwareTime / 2, "Quill_SFX_StartUpNoiseAndRandom"_sound}};
};

// Lets the player look around. Of the HUD only the chamber's own parts are shown.
Routine Explore() {
    Hud& hud = *ui().Find<Hud>();
    FirstCrashVisuals::HudScope scope(ui().hudCanvasGroup->object(),
                                      {&hud.engineTooltips->object(), hud.object().FindDescendant("chamber left")});
    Lock::Hold noWayBack = StageHold::noWayBack.Take();
    bool isLeft = false;
    ScopedConnection leaving = OnLeaveWanted.Connect([&isLeft] { isLeft = true; });
    // Whoever has looked around for a while may miss the way out.
    SceneObject& exit = *hud.object().FindDescendant("leave chamber");
    Tween pulsing = ScaleTo(exit, 1.08f, 0.7_s).Ease(InOutSine).Delay(10_s).PingPong().InRealTime();
    while (!isLeft && GameController::currentViewID == GameViewID::GARDEN_SIMULACRUM) co_await NextFrame();
    // The tween may stop at any size, so the scale is put back by hand.
    pulsing.Cancel();
    exit.SetScale(1);
}

}   // namespace

bool ChamberRepair::TryLeaveFirstCrashChamber() {
    OnLeaveWanted.Raise();
    return Recovery::IsRecoveryRunning();
}

Routine ChamberRepair::Play() {
    GameViewMapRoom& chamber = *GameViewMapRoom::Fetch();
    FirstCrashRunner* crash = FirstCrashRunner::Running();
    if (Constants::SkipCutscenes || Stage::MissingPiece(chamber)) {
        // Without a show the crash is still told that the view is ready, and the breach is
        // completed all the same.
        if (crash) crash->recoveryViewReady = true;
        co_return FutureBreach::CompleteFutureBreachPt1();
    }
    // Declared outside the block so that it outlives the holds and is still there in Explore.
    std::optional<Stage> stage;
    {
        StageHold theatre;
        Lock::Hold cutscene = ChamberGlitches::cutsceneInProgress.Take();
        GameController::LoadView(GameViewID::GARDEN_SIMULACRUM);
        ui().hudCanvasGroup->Hide();
        ui().hud->SetState(HudState::Unloaded, Duration());
        chamber.RebuildSphere(true);
        stage.emplace(chamber);
        stage->ShowWreck();
        stage->semblance->ShowFracturedRuzizuded();
        stage->semblance->ResetRecoveryGlows();
        // The show starts from the camera that the crash left, so the picture doesn't jump. The
        // crash is told that the view is ready only after that.
        if (crash && crash->chamberCamera) stage->camera->MatchCamera(*crash->chamberCamera);
        if (crash) crash->recoveryViewReady = true;

        co_await WaitForRecover(&theatre);
        co_await Restore(&*stage);
        co_await Rescue(&*stage);
        co_await Speak(&theatre, "k_new_tc_1", "w_ok");
        co_await Speak(&theatre, "k_new_tc_2", "w_ok");
        co_await Speak(&theatre, "k_new_tc_3", "w_yes");
        Upgrade upgrade(*stage);
        co_await upgrade.ChangeTheWall();
        co_await upgrade.BringTheNodes();
        FutureBreach::CompleteFutureBreachPt1();
        co_await NextFrame();   // the save is written in this frame
        stage->Finish();
        // The chamber takes over the zoom that the show ended with, 70 after BringTheNodes.
        chamber.fov = Rig().Fov();
        co_await 1.5_s;
        co_await Speak(&theatre, "k_new_tc_4", "w_ok");
        ui().hud->SetState(HudState::Minimized, Duration());
    }
    co_await Explore();
}

}   // namespace game

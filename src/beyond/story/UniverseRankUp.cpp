/*
 * Plays the long scenes around a change of universe as routines whose handle is kept in `running`.
 * A rank-up flies the camera away from a body until the screen is white and tells the rank's
 * checkpoint, if it has one. After that it either enters the Beyond, or shuts down the old
 * universe, shows the prizes and begins the next rank. Two more entry points reuse these parts,
 * one for a flight that was cut off and one for the cutscenes of the last rank. Holds on the HUD,
 * input and popups are local objects of the routines, so they end with their scopes.
 */
#include "beyond/story/UniverseRankUp.h"

#include "beyond/sky/camera/UniverseRankUpCutsceneOverride.h"
#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/labels/BeyondOverlayController.h"
#include "beyond/sky/lines/SpaceLineArt.h"
#include "beyond/story/StoryTransitions.h"
#include "core/GameController.h"
#include "engine/motion/Turns.h"
#include "items/Achievement.h"
#include "presentation/audio/AudioController.h"
#include "rewards/boxes/LootBoxController.h"
#include "rewards/boxes/RewardTiles.h"
#include "simulations/SideController.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/CameraReticule.h"
#include "tree/cinema/IntroScript.h"
#include "tree/cinema/ScreenHold.h"
#include "tree/cinema/StageHold.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/Turns.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/AutoRotationMaintainer.h"
#include "ui/kit/Look.h"
#include "ui/navigation/GamepadNavExperiment.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

GameViewBeyondGarden& SkyGarden() { return *GameViewBeyondGarden::instance; }

// Holds the solar garden for a flight: no labels, no guide lines, and no other control of the camera.
class SkyHold {
public:
    SkyHold() { Set(true); }
    ~SkyHold() {
        // SkyGarden() dereferences the instance, and a routine may be ended when the garden is
        // already gone, so this check has to come first.
        if (!GameViewBeyondGarden::instance || world().IsTearingDown()) return;
        // Turns and pans that the flight has queued would otherwise go on after the player has the
        // camera back.
        SkyGarden().GetSolarCamera().CancelAllQueued();
        Set(false);
    }
    SkyHold(const SkyHold&) = delete;

private:
    static void Set(bool isHeld) {
        BeyondOverlayController::allowOverlay() = !isHeld;
        GameViewBeyondGarden::SetInUniverseRankUp(isHeld);
        SkyGarden().bDisableSyncTarget = isHeld;
    }

    // As a member, it is taken before the constructor's body runs and given back after the
    // destructor's, also on the early return there.
    SpaceLineArtHider lines = SpaceLineArt::AcquireHider();
};

void Circle(float degrees = 45) { SkyGarden().GetSolarCamera().QueueRotation(Euler({0, degrees, 0}), 1, true); }

// Lets the camera sway to and fro before a body's day side.
Routine Sway() {
    // The cosine starts at full speed: 24 at 0 s, 0 at 5 s, -24 at 10 s and 24 again at 20 s. The
    // loop has no end of its own, so whoever starts it must stop it, as Fly() does.
    constexpr float FASTEST = 24, PERIOD = 20;
    for (double time = 0;; time += clocks().RealDeltaTime()) {
        Circle(FASTEST * float(std::cos(time * 2 * glm::pi<double>() / PERIOD)));
        co_await NextFrame();
    }
}

Tween Cover(const Color& color, Duration duration) { return ColorTo(*ui().black, color, duration).InRealTime(); }

}   // namespace

void UniverseRankUp::OnCreate() {
    constexpr int FIRST_FAR_TARGET = 11;   // the Kuiper belt
    // Marks the far bodies so that ZoomOut() doesn't pull the camera nearer to them than it
    // already is. Ranks without a spawned body are skipped, and an override that is already there
    // keeps its other settings.
    for (int rank = FIRST_FAR_TARGET; rank <= Beyond::LAST_RANK + 1; ++rank) {
        auto body = SkyGarden().spawnerDict.find(Beyond::TargetOf(rank));
        if (body != SkyGarden().spawnerDict.end())
            body->second->object().GetOrAdd<UniverseRankUpCutsceneOverride>().disableCutsceneZoomIn = true;
    }
}

// -- From one universe to the next

void UniverseRankUp::TriggerBeyondUniverseRankUp(int showRankDebug) {
    if (IsRunning() || showRuns) return;
    if (showRankDebug > 0) LogWarning("WARN: testing universe rank up for rank {}", showRankDebug);
    // The garden is loaded before the rank-up takes the bodies away, so it goes on showing what was owned at that
    // moment.
    GameController::LoadView(GameViewID::SOLAR);
    GameViewTechTree::SetCurrentInfo(nullptr);
    // Taken before RankUp(), so that a prize queued by it stays back until ShowPrizes() lets go of
    // the hold.
    PrizeQueue::Hold star = PrizeQueue::HoldBack();
    Beyond::Passage passage = showRankDebug > 0 ? Beyond::Preview(showRankDebug) : Beyond::RankUp();
    running = StartRoutine(BeyondExtinctionCR(passage, std::move(star)));
}

Routine UniverseRankUp::BeyondExtinctionCR(Beyond::Passage passage, PrizeQueue::Hold star) {
    AudioController::getSingleton().PlayBgmInterlude("bgm11"_sound);
    {
        // The holds of this block are released at its closing brace, before BeginRank() is
        // awaited. The `co_return` for the last rank releases them, too.
        StageHold stage;
        ui().hudCanvasGroup->FadeOut(0.5_s);   // faster than the stage does it
        // Optional, because this hold ends before the prizes are shown, while the others last
        // until the end of the block.
        std::optional<RotationHold> rotation(std::in_place);
        HudHold hud = ui().HideHud();
        Lock::Hold noPopups = RewardCardUI::DisableCardPopup.Take();
        stage.LetPlayerAnswer();
        co_await Fly(passage);

        if (Beyond::CheckpointOf(passage.rank)) {
            co_await Cover(Look::NIGHT, 2_s).Ease(OutQuad);   // the story is told at night, not on the white screen
            co_await TellCheckpoint(passage.rank);
        } else {
            co_await RealTime{1_s};
        }
        // After the last rank there is no shutdown, no round of prizes here and no BeginRank().
        // The hold on the star is a parameter of this routine, so it ends with it.
        if (passage.isLast) {
            co_await RealTime{0.5_s};
            UIManager::EnterBeyond();
            co_return;
        }
        co_await Cover(BLACK, 1_s);
        co_await TransitionUIBeyondShutDown::Load();
        GameStateManager::TriggerGSMRefresh();
        // The flight has left the camera far outside, so its distance is put back while the old
        // universe is being replaced.
        SkyGarden().SetCamDistance(SkyGarden().Setup().defaultCameraRadius);

        rotation.reset();
        co_await ShowPrizes(std::move(star), passage.prestigeLevel);

        // ShowPrestigeCardProgress() has made this cover clear if the passage brought a prestige
        // card.
        ui().black->SetColor(BLACK);
        co_await RealTime{2_s};
        co_await TransitionUIBeyond::Load();
    }
    co_await SideController::BeginRank();
}

// The flight ends on a white screen.
Routine UniverseRankUp::Fly(Beyond::Passage passage) {
    SkyHold sky;
    // Input is held while the camera settles, let go for the card alone, and held again from the
    // card's completion to the end of the flight.
    InputHold input = ui().HoldInput();
    Tarn::Quill::Gamepad::PresentationHold keys([] {
        if (UINewLifeController::newLifeInstance) UINewLifeController::newLifeInstance->TryClickOK();
    });
    co_await RealTime{1_s};

    CameraHandlerTarget* target = SkyGarden().FindTargetOf(Beyond::TargetOf(passage.rank));
    // An override may sit on a parent of the target. Without a target or an override this is null,
    // and the flight leaves nothing out.
    Ref differences = target ? target->object().GetInParents<UniverseRankUpCutsceneOverride>() : nullptr;
    if (target) target->ApplyCamSettingsAdvanced(0, true, -1, true);
    else LogWarning("Universe Rank Up: (WARN): targetGO is null! {}", Beyond::TargetOf(passage.rank));
    ui().reticule->Hide();
    bool circles = !differences || !differences->disableCutsceneRotation;
    RoutineHandle swaying = circles ? StartRoutine(Sway()) : RoutineHandle();

    Ref card = UINewLifeController::Create();
    card->Init(LocalizedUiText::Get(passage.title), LocalizedUiText::Format("s_objective_complete", passage.rank));
    co_await RealTime{2_s};
    input.End();
    card->EnableInput();
    // The reference turns null when the card is destroyed, so a card that vanishes early can't
    // leave the routine waiting forever.
    co_await Until{[card] { return !card || card->isComplete; }};

    AudioController::getSingleton().PlaySfx("UniverseRankUp"_sound);
    input = ui().HoldInput();
    co_await Until{[card] { return !card; }};
    ui().hudCanvasGroup->Hide();   // the card's end has shown the HUD again
    swaying.Stop();
    // One last turn is queued in place of the sway, which has asked for a new one in each frame.
    if (circles) Circle();
    co_await ZoomOut(passage.rank, differences.Get());
}

Routine UniverseRankUp::ZoomOut(int rank, UniverseRankUpCutsceneOverride* differences) {
    constexpr double RUN_UP = 6000, PAST_THE_PLANETS = 1.2e7, PAST_THE_GALAXIES = 5.333845e16, LEAST_FACTOR = 30;
    constexpr Duration WHOLE = Duration::Seconds(beyondRankUpZoomDuration);
    auto zoomTo = [](double distance) { SkyGarden().SetTargetZoomToSpecificDistance(distance, true); };

    // The tweens and the delayed call below are bound to this child, not to the component, so that
    // they belong to this one flight.
    Transient props(object().AddChild("flight"));
    SceneObject& flight = *object().FindChild("flight");
    Transient warp(AddStreaks(GameController::camHandler->cam().object()));
    SceneObject& streaks = *GameController::camHandler->cam().object().FindChild("streaks");
    streaks.SetActive(false);
    CallLater(flight, WHOLE * 0.5, [&streaks] { streaks.SetActive(true); }).InRealTime();
    // Of the 9 seconds, the white starts to come at 7.65 and is full at 8.46, so the screen is
    // covered before the zoom stops. The streaks appear at 4.5.
    Drive(flight, WHOLE * 0.09, [](float t) { ui().black->SetColor(WHITE.WithAlpha(t)); })
        .Ease(InExpo)
        .Delay(WHOLE * 0.85)
        .InRealTime();

    if (!differences || !differences->disableCameraPanUp)
        SkyGarden().GetSolarCamera().QueueEulerLerp({76, 0, 0}, {1, 0, 0}, 0.2f * beyondRankUpZoomDuration);
    if (differences && differences->disableCutsceneRotation && differences->doRotationLaterInstead) Circle();

    double start = GameController::camHandler->GetCameraZoomTarget();
    // Normally the flight first goes to 6000, even if that is nearer. With the flag, a start at
    // 10000 stays there: `middle` equals `start`, the run-up gets no time and the long zoom takes
    // all 9 seconds.
    double middle = differences && differences->disableCutsceneZoomIn ? std::max(start, RUN_UP) : RUN_UP;
    // The end is at least 30 times the middle, so that a far body still gets a visible flight:
    // from 1e6 it goes to 3e7 instead of 1.2e7.
    double end = std::max(rank > Beyond::LAST_RANK_WITHOUT_PRESTIGE ? PAST_THE_GALAXIES : PAST_THE_PLANETS,
                          middle * LEAST_FACTOR);
    double runUp = middle == start ? 0 : 0.1;   // its part of the flight
    co_await Drive(flight, WHOLE * runUp, [=](float t) { zoomTo(std::lerp(start, middle, double(t))); })
        .Ease(Linear)
        .InRealTime();
    // The distance grows by the same factor in equal times, which looks like a steady speed at
    // every scale. From 6000 to 1.2e7 the factor is 2000, so halfway through the camera is at
    // about 268000.
    co_await Drive(flight, WHOLE * (1 - runUp), [=](float t) { zoomTo(middle * std::pow(end / middle, t)); })
        .Ease(Linear)
        .InRealTime();
}

// The routine takes its passage by value: it goes on after this call has returned, when the
// caller's object may be gone.
void UniverseRankUp::TellRestOf(const Beyond::Passage& passage) { running = StartRoutine(TellRest(passage)); }

Routine UniverseRankUp::TellRest(Beyond::Passage passage) {
    PrizeQueue::Hold star = PrizeQueue::HoldBack();
    // The star waits from the first frame on. Once the tree stands, the HUD makes way, also between the parts.
    co_await Until{[] { return GameController::CurrentView() != nullptr; }};
    StageHold stage;
    RotationHold rotation;
    Lock::Hold noPopups = RewardCardUI::DisableCardPopup.Take();
    stage.LetPlayerAnswer();
    // A fade that is still running would go on clearing the black that is set next.
    CancelTweens(ui().black->object());   // the tree was coming out of the dark
    ui().black->SetColor(BLACK);
    if (!Beyond::IsCheckpointTold()) co_await TellCheckpoint(passage.rank);
    co_await ShowPrizes(std::move(star), passage.prestigeLevel);
    ui().black->SetColor(BLACK);
    co_await TransitionUIBeyond::Load();
    // Not awaited, so the holds are released while the tree is still coming out of the dark.
    FadeTo(*ui().black, 0, 2_s).InRealTime();
}

Routine UniverseRankUp::TellCheckpoint(int rank) {
    std::optional<int> checkpoint = Beyond::CheckpointOf(rank);
    if (!checkpoint) co_return;
    co_await TransitionUIBeyondCheckPoint::Load(*checkpoint);
    // Reached only when the screen is gone, so a show that is cut off earlier doesn't end the
    // checkpoint.
    Beyond::EndCheckpoint();
}

Routine UniverseRankUp::ShowPrizes(PrizeQueue::Hold star, int prestigeLevel) {
    // The hold has to go first, since the wait below ends only when no prize is waiting any more.
    // The prestige card comes after all of them.
    star.reset();
    Lock::Hold prizes = PrizeQueue::belongToShow.Take();
    co_await Until{[] { return !PrizeQueue::IsWaiting(); }};
    if (prestigeLevel > 0) co_await ShowPrestigeCardProgress(prestigeLevel);
}

Routine UniverseRankUp::ShowPrestigeCardProgress(int level) {
    ScreenHold dark;   // ui().black would cover the panel, too
    dark.Effects().fade = BLACK;
    ui().black->SetColor(CLEAR);
    LootBoxController::GivePrestigeCard(level);
    co_await Until{[] { return !UIBasePanel::HasActivePanels(); }};
}

Routine UniverseRankUp::WarpVortexCR(Duration duration, float targetAngle) {
    ScreenHold screen;
    // Dividing by the picture's size turns pixels into a share of the picture: 960 of 1920 becomes
    // 0.5.
    screen.Effects().vortex.center = ui().hud->WorldArea().Center() / GameController::camHandler->cam().PictureSize();
    for (double passed = 0; passed < duration.Seconds(); passed += clocks().RealDeltaTime()) {
        // The angle grows evenly: for 90 degrees in 2 seconds it is 22.5 after half a second. With
        // no duration the loop is never entered, so nothing is divided by zero.
        screen.Effects().vortex.angle = targetAngle * float(passed / duration.Seconds());
        co_await NextFrame();
    }
}

// -- The last rank

void UniverseRankUp::PlayBeyondCutscene(const ItemInfo& completed, HudHold hud) {
    // Checked before TakeCutsceneOf(), so that no cutscene is taken while another show would keep
    // it from being played.
    if (IsRunning()) return;
    if (Beyond::Cutscene due = Beyond::TakeCutsceneOf(completed); due != Beyond::Cutscene::None)
        running = StartRoutine(TellLastRank(due, std::move(hud)));
}

Routine UniverseRankUp::TellLastRank(Beyond::Cutscene cutscene, HudHold hud) {
    constexpr int EDGE = 16, ENDING = 17;   // checkpoints
    bool isEnding = cutscene == Beyond::Cutscene::Ending;
    const char* achievement = isEnding ? "ab_end" : "ab_edge";
    Achievement::DisableAutoCheck(achievement);
    co_await Until{[] { return GameController::CurrentView() != nullptr; }};
    // A HUD hold that was handed over means that this is the end of a show already under way.
    // Without one, the cutscene has to wait for its turn.
    if (!hud) co_await TakeTurn(Weight::Pressed);

    StageHold stage;
    RotationHold rotation;
    CancelTweens(ui().black->object());   // at the start of a visit, the tree is coming out of the dark
    co_await Cover(BLACK, 1_s);
    co_await RealTime{1_s};
    stage.LetPlayerAnswer();
    co_await TransitionUIBeyondCheckPoint::Load(isEnding ? ENDING : EDGE);
    co_await RealTime{1.5_s};
    // The automatic check was switched off at the start, so the achievement is marked here, once
    // the story has been told.
    Achievement::Mark(achievement);
    if (isEnding) Beyond::SetEndingDue(false);
    co_await FadeTo(*ui().black, 0, 1_s).InRealTime();
}

}   // namespace game

/*
 * Opens the full-screen stories of the Beyond, each on a new object of its own in the UI scene.
 * The rank and checkpoint stories pick their lines by number from a dialog collection and hand
 * them to Play, while the shutdown runs its own timed routine. Each Load returns the handle of the
 * running routine, so a caller can wait for the end.
 */
#include "beyond/story/StoryTransitions.h"

#include "beyond/rules/Beyond.h"
#include "missions/rules/MissionController.h"
#include "presentation/audio/AudioController.h"
#include "text/DialogCollection.h"
#include "text/LocalizedUiText.h"
#include "tree/cinema/StageHold.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/TextEffects.h"

using namespace engine;

namespace game {

namespace {

template <class Screen>
Screen& AddScreen(const char* name) {
    return ui().scene().Add(name).Add<Screen>();
}

}   // namespace

RoutineHandle TransitionUIBeyond::Load() {
    MissionController& missions = *MissionController::GetMissionController();
    // The same number picks the dialog and fills the objective's heading, so the two match.
    int rank = int(missions.rankLevel);
    std::pair objective(LocalizedUiText::Format("s_objective_number", rank),
                        LocalizedUiText::Get(missions.currentRank().title));
    return AddScreen<TransitionUIBeyond>("story of the rank")
        .Play({.lines = LinesOf(DialogCollection::Load("dialogs/beyond_ranks"), rank), .objective = objective});
}

// Closing the screen is what ends the story in the rules of the Beyond.
void TransitionUIBeyond::OnClosed() { Beyond::EndStory(); }

RoutineHandle TransitionUIBeyondCheckPoint::Load(int checkPointIndex) {
    return AddScreen<TransitionUIBeyondCheckPoint>("checkpoint")
        .Play({.lines = LinesOf(DialogCollection::Load("dialogs/beyond_checkpoints"), checkPointIndex)});
}

RoutineHandle TransitionUIBeyondShutDown::Load() {
    auto& screen = AddScreen<TransitionUIBeyondShutDown>("shutdown");
    // The routine runs on the very screen that it destroys as its last step.
    return screen.StartRoutine(screen.Run());
}

Routine TransitionUIBeyondShutDown::Run() {
    static constexpr const char* LINES[] = {"s_story_compiling", "s_story_compiling1", "s_story_compiling2",
                                            "s_story_compiling3", "s_story_compiling5"};
    AudioController& audio = AudioController::getSingleton();
    SceneObject& night = AddStoryScreen(object());
    SceneObject& icon = AddCubeAI(night);
    {
        // Game time stands still until the end of this block, so the waits and tweens inside it
        // use real time; in game time they would not move on.
        Lock::Hold pause = clocks().StandStill();
        ScaleTo(icon, 1, 0.6_s).Ease(InBack).InRealTime();
        FadeTo(*Get<CanvasGroup>(), 1, 0.5_s).InRealTime();
        audio.PlaySfx("preloadWakeup"_sound);
        audio.PlaySfx("preloadhmm"_sound);
        co_await RealTime{1_s};

        float height = 20;
        for (const char* line : LINES) {
            Label& label = Look::AddText(night, "");
            label.SetColor(Look::IDEAS);
            Look::Align(label, TextAlign::Center);
            // Takes the present height and lowers it by 30 for the next line, so the five lines
            // stand at 20, -10, -40, -70 and -100.
            label.rect().PlaceAt(CENTER, {0, std::exchange(height, height - 30)}, {420, 24});
            Typewriter& writer = label.object().Add<Typewriter>();
            writer.timeBetweenChars = 0.02_s;
            // Waits for the text to be written out, so the lines appear one after another.
            co_await writer.Show(LocalizedUiText::Get(line), 0.03_s);
        }

        co_await RealTime{0.8_s};
        audio.PlaySfx("preloadWakeup"_sound);
        co_await RealTime{0.3_s};
        ScaleTo(icon, 0, 0.6_s).Ease(InBack).InRealTime();
        co_await RealTime{1_s};
    }
    // The game already runs again behind this fade. The wait after it is longer than the fade, so
    // the screen is invisible when it is destroyed.
    FadeTo(*Get<CanvasGroup>(), 0, 0.6_s).InRealTime();
    co_await RealTime{1_s};
    object().Destroy();
}

}   // namespace game

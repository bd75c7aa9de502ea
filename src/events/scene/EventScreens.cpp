#include "events/scene/EventScreens.h"

#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "engine/scene/Scene.h"
#include "events/rules/EventRun.h"
#include "game/GameControllerBase.h"
#include "game/TransitionUI.h"
#include "missions/kit/PrizePopup.h"
#include "missions/rules/MissionController.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveSystem.h"
#include "save/SavedValue.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/kit/Look.h"
#include "ui/kit/TextEffects.h"
#include "ui/navigation/GamepadNavExperiment.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

static SavedValue<bool> owesIntro("eventOwesIntro");

static StoryNight NightOfEvent() {
    const LTEData* event = EventRun::Playing();
    return event ? StoryNight{event->night[0], event->night[1]} : StoryNight{};
}

// -- Opening and closing

RoutineHandle TransitionUIEventIntro::Load(EventStoryChapter chapter) {
    bool isIntro = chapter == EventStoryChapter::INTRO;
    const Lte_PrefabData& content = *EventRun::Content();
    Script script{.lines = LinesOf(isIntro ? content.startScene : content.endScene, 0),
                  .afterIcon = 0.8,
                  .beforeLine = 0.03,
                  .afterLine = 0.2,
                  .beforeObjective = 0.5,
                  .textDelay = 0.01,
                  .advanceSfx = "lte_startround"_sound,
                  .acceptSfx = "nanoswitch"_sound,
                  .night = NightOfEvent()};
    if (isIntro) {
        script.objective.emplace(Utility::CapitalizeAllLetter(LocalizedUiText::Get("w_explore")),
                                 Utility::CapitalizeFirstLetter(LocalizedUiText::Get(EventRun::Playing()->subjectTxt)));
    }
    AudioController::getSingleton().PlayBgmInterlude("bgm06"_sound);
    auto& screen = world().Active().Add("story of the event").Add<TransitionUIEventIntro>();
    screen.chapter = chapter;
    return screen.Play(std::move(script));
}

void TransitionUIEventIntro::TellIntro() {
    if (EventRun::IsFresh()) {
        owesIntro = true;
        SaveSystem::QueueSave();
    }
    if (owesIntro) Load(EventStoryChapter::INTRO);
}

void TransitionUIEventIntro::OnFadingOut() {
    MissionController& missions = *MissionController::GetMissionController();
    if (chapter == EventStoryChapter::OUTRO)
        UIDurireUnlock::InitEventComplete(missions.RequiredMissionGroups() - missions.currentRank().collected);
}

void TransitionUIEventIntro::OnClosed() {
    owesIntro = false;
    SaveSystem::QueueSave();
    AudioController& audio = AudioController::getSingleton();
    audio.PlayBgmInterlude(audio.GetIDForBgm());
}

// -- The next challenge level

static Label& AddLine(SceneObject& parent, const std::string& text, float size, const Color& color, float height) {
    Label& label = Look::AddTitle(parent, text);
    TextStyle style = label.Style();
    style.size = size;
    style.color = color;
    label.SetStyle(style);
    label.rect().PlaceAt(CENTER, {0, height}, {500, size * 1.4f});
    return label;
}

void TransitionUIEnhanceEvent::Load(const std::string& sceneName) {
    auto& screen = world().Persistent().Add("next challenge level").Add<TransitionUIEnhanceEvent>();
    screen.StartRoutine(screen.Run(sceneName));
}

Routine TransitionUIEnhanceEvent::Run(std::string sceneName) {
    Tarn::Quill::Gamepad::PresentationHold controller([this] { isAccepted = true; });
    SceneObject& night = AddStoryScreen(object(), NightOfEvent());
    SceneObject& cube = AddCubeAI(night);
    RollIn(AddLine(night, "", 30, Look::HIGHLIGHT, 250), "seg_challenge_mode");
    world().Active().Keep(clocks().StandStill());
    ScaleTo(cube, 1, 0.6_s).Ease(InBack).InRealTime();
    FadeTo(*Get<CanvasGroup>(), 1, 0.3_s).InRealTime();
    AudioController::getSingleton().PlaySfx("preloadWakeup"_sound);
    AudioController::getSingleton().PlaySfx("preloadhmm"_sound);
    co_await RealTime{0.8_s};

    GameControllerBase::ForgetTreeCameras(SimulationOrigin::Event);
    TransitionUI::ReloadWithoutPresentation(sceneName);
    co_await Until{[] { return !TransitionUI::IsUnderWay(); }};
    // The new scene has opened all locks, but the player doesn't see it yet.
    auto keepsWorldAway = Tarn::Quill::Gamepad::GamepadNavExperiment::CreateModalLock();
    co_await RealTime{0.8_s};
    AudioController::getSingleton().PlaySfx("preloadWakeup"_sound);
    co_await ScaleTo(cube, 0, 0.6_s).Ease(InBack).InRealTime();
    if (EventRun::Playing() && !EventRun::IsFresh()) co_await ShowLevel(night);
    co_await FadeTo(*Get<CanvasGroup>(), 0, 0.6_s).InRealTime();
    object().Destroy();
}

Routine TransitionUIEnhanceEvent::ShowLevel(SceneObject& night) {
    int level = EventRun::ChallengeLevel();
    SceneObject& layer = AddRect(night, "level").object();
    layer.Add<CanvasGroup>().SetAlpha(0);
    Look::AddLens(layer, "sign", FindSprite(EventRun::Playing()->spriteURL), EventRun::Playing()->accent, 120)
        .rect()
        .PlaceAt(CENTER, {0, 130}, {120, 120});
    Label& counter = AddLine(layer, std::to_string(level - 1), 64, Look::LIFE, 10);
    AddLine(layer, Format("seg_times_production", Calculator::CalculateEnhancementEffect(0)), 19, Look::TEXT, -60);
    AddLine(layer, Format("seg_times_cost", Calculator::CalculateEnhancementMult(0)), 19, Look::TEXT, -90);
    FadeTo(*layer.Get<CanvasGroup>(), 1, 0.6_s).InRealTime();
    co_await RealTime{2.6_s};

    counter.SetText(std::to_string(level));
    counter.object().SetScale(1.5f);
    ScaleTo(counter.object(), 1, 0.4_s).Ease(OutBack).InRealTime();
    co_await RealTime{1.5_s};

    isAccepted = false;
    SceneObject& button = Look::AddButton(layer, "w_accept", Look::MAIN, [this] { isAccepted = true; }).object();
    button.name = "accept";
    RectOf(button).PlaceAt(CENTER, {0, -170}, {200, 52});
    co_await Until{[this] { return isAccepted || input().WasPressed(Key::Enter); }};

    layer.SetActive(false);
    AddLine(night, fmt::format("{} +{}", eventCurrencyText, EventRun::GetRewardAmountEnhanceSim(level - 1)), 56,
            Look::HIGHLIGHT, 40);
    AddLine(night, "seg_score_won", 19, Look::TEXT, -24);
    AudioController::getSingleton().PlaySfx("lte_reward_appear"_sound);
    co_await RealTime{2.4_s};
}

}   // namespace game

#include "game/TransitionUI.h"

#include "core/MemoryStatsLogger.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "game/MemoryPressure.h"
#include "game/Preloader.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/audio/AudioController.h"
#include "text/Localization.h"
#include "text/TextEdits.h"
#include "tree/cinema/StageHold.h"
#include "ui/kit/Look.h"
#include "ui/kit/TextEffects.h"
#include "ui/kit/WindowCanvas.h"

using namespace engine;

namespace game {

namespace {

constexpr const char* FALLBACK_SCENE = "main";
constexpr Duration READY_LIMIT = 30_s;   // then the player gets to see what there is

// Where a transition leads: its name, a heading, the scene, and a sign from the pictures for texts.
struct Target {
    std::string_view name, heading, scene;
    int sign = 102;
    Color ring = Look::LIFE;
};
constexpr Target TARGETS[] = {
    {"main", "w_primary_sim", "main"},
    {"mainloadtest", "w_primary_sim", "mainloadtest"},
    {"reality", "w_simulation_archived", "main", 0, Look::ENTROPY},
    {"legacy_protocol", "", "main", 86, Look::IDEAS},
    {"lte_template", "w_mesozoic", "lte_template", 12, Look::DINOSAURS},
    {"lte_beyond", "w_beyond", "lte_beyond", 32, Look::BEYOND},
    {"lte_architects_lounge_vip", "w_architects_lounge", "lte_architects_lounge_vip", 4, Look::HIGHLIGHT},
    {"reboot", "w_shutdown_sim", "reboot", 0, Look::ENTROPY},
    {"EventGame", "w_exploration_hub", "EventGame", 95, Look::METABITS},
    {"", "Upgrading universe...", ""},   // goes nowhere, and only covers the screen for a while
};

Target FindTarget(const std::string& name) {
    auto found = std::ranges::find(TARGETS, std::string_view(name), &Target::name);
    return found == std::end(TARGETS) ? Target{name, "", name} : *found;
}

std::string HeadingOf(const Target& target) {
    if (target.heading.empty()) return "";
    const std::string& text = localization().Get(target.heading);
    if (text.empty()) return std::string(target.heading);
    return Utility::CapitalizeFirstLetter(Utility::TryFormatString(text, "stat_ascend"_item->OwnedInt()));
}

}   // namespace

// -- The screen

static void BuildScreen(SceneObject& screenObject, const Target& target, const TransitionUI::Options& options) {
    AddWindowCanvas(screenObject, 1000);
    screenObject.Add<CanvasGroup>().SetAlpha(0);
    Image& night = AddRect(screenObject, "bg").object().Add<Image>();
    night.SetStyle({.top = Color::Hex(0x070d16), .bottom = Color::Hex(0x0d2630)});

    SceneObject& words = Look::AddColumn(screenObject, "words", 10);
    auto* column = words.Get<VerticalLayout>();
    column->SetSizes(StackLayout::Sizes::Preferred, StackLayout::Sizes::Preferred);
    column->SetAlignment(CENTER);
    if (!options.hideIcon) {
        Image& lens = Look::AddLens(words, "icon", FindInlineSprite(target.sign), target.ring, 120);
        lens.object().SetScale(0);
        ScaleTo(lens.object(), 1, 0.6_s).Ease(OutBack).InRealTime();
    }
    Label& title = Look::AddTitle(words, "");
    TextStyle style = title.Style();
    style.size = 34;
    title.SetStyle(style);
    Label& subtitle = Look::AddText(words, "");
    subtitle.SetColor(Look::NOTE);
    title.object().name = "heading";
    subtitle.object().name = "subheading";
    RollIn(title, options.heading.empty() ? HeadingOf(target) : options.heading);
    RollIn(subtitle, options.subTextStr);
    if (options.invertColors) {
        night.SetStyle({.top = WHITE, .bottom = WHITE.Times(0.9f)});
        for (Label* label : {&title, &subtitle}) label->SetColor(Look::NIGHT);
    }
}

// -- From scene to scene

bool TransitionUI::Load(const std::string& sceneName, const Options& options) {
    return Begin(sceneName, options, true);
}

bool TransitionUI::ReloadWithoutPresentation(const std::string& sceneName) {
    return Begin(sceneName, {.waitForComplete = true}, false);
}

bool TransitionUI::Begin(const std::string& name, const Options& options, bool isPresented) {
    if (current) {
        LogWarning("The way to \"{}\" is refused: another scene is coming in", name);
        return false;
    }
    GameController::CancelPendingViewLoad();
    Target target = FindTarget(name);
    SceneObject& home = world().Persistent().Add("transition");
    if (isPresented) BuildScreen(home, target, options);
    home.Add<TransitionUI>([&](TransitionUI& transition) {
        transition.sceneName = target.scene;
        transition.waitForComplete = options.waitForComplete;
        transition.isPresented = isPresented;
        current = transition;
    });
    return true;
}

void TransitionUI::OnStart() { StartRoutine(Go()); }

Routine TransitionUI::Go() {
    auto sound = [this](SoundId id) {
        if (isPresented) AudioController::getSingleton().PlaySfx(id);
    };
    // The pauses let the player look. Without a presentation there is nothing to look at, and they take no time.
    auto pause = [this](Duration duration) { return engine::RealTime{isPresented ? duration : Duration()}; };
    double start = clocks().RealTime();
    std::string from = Analytics::getScreen();
    if (!sceneName.empty()) Preloader::bLoadComplete = Preloader::bStartViewReady = false;
    CanvasGroup* screen = Get<CanvasGroup>();
    {
        Lock::Hold still = clocks().StandStill();
        if (screen) FadeTo(*screen, 1, 0.3_s).InRealTime();
        sound("preloadWakeup"_sound);
        sound("preloadhmm"_sound);
        co_await pause(0.8_s);
        // While nothing of the world is seen, the machine has its time for the change.
        Lock::Hold cover = screen ? Screen::hidesWorld.Take() : nullptr;
        co_await SwapScene();
        if (!sceneName.empty()) still.reset();   // the new scene builds its tree in game time
        co_await pause(0.8_s);
        sound("preloadWakeup"_sound);
        if (waitForComplete) {
            double limit = clocks().RealTime() + READY_LIMIT.Seconds();
            co_await Until{[limit] { return Preloader::IsSceneReady() || clocks().RealTime() > limit; }};
            if (!Preloader::IsSceneReady())
                LogWarning("\"{}\" isn't ready yet; the player sees what there is", sceneName);
        }
        cover.reset();   // whatever comes only with the first pictures is there when the screen lifts
        // The words go before the screen does: behind it there may be a panel with texts of its own.
        auto takeAway = [this](const char* words) {
            if (SceneObject* text = object().FindDescendant(words))
                FadeTo(text->Add<CanvasGroup>(), 0, 0.3_s).Delay(0.5_s).InRealTime();
        };
        takeAway("subheading");
        co_await pause(0.2_s);
        takeAway("heading");
        if (SceneObject* icon = object().FindDescendant("icon")) ScaleTo(*icon, 0, 0.6_s).Ease(InBack).InRealTime();
        co_await pause(0.8_s);
    }
    LogInfo("\"{}\" was there after {:.1f} s", sceneName, clocks().RealTime() - start);
    if (hasArrived) Analytics::LogLoadingComplete(clocks().RealTime() - start, from, Analytics::getScreen());
    if (screen) {
        isLifting = true;
        screen->SetBlocksPointer(false);
        FadeTo(*screen, 0, 0.6_s).InRealTime();
    }
    co_await pause(0.8_s);
    if (waitForComplete)
        MemoryStatsLogger::DestroyAndSweepAfterFrame(&object(),
                                                     "postTransition:" + (sceneName.empty() ? "unknown" : sceneName));
    else object().Destroy();
}

static constexpr const char* BRIDGE = "__TransitionBridge";

// The old scene goes before the next one comes, so that the two are never in memory together. Between them is an empty
// one, whose camera shows black.
static void CrossTheBridge() {
    Scene& outgoing = world().Active();
    Scene& bridge = world().Create(BRIDGE);
    bridge.Add("TransitionBridgeCamera").Add<Camera>([](Camera& camera) {
        camera.order = -100;
        camera.layers = 0;
        camera.backgroundColor = BLACK;
    });
    world().SetActive(bridge);
    world().Unload(outgoing);
}

// The next scene comes, whatever happens meanwhile.
static void Try(std::string_view fault, const std::function<void()>& step) try {
    step();
} catch (const std::exception& e) {
    LogWarning("[TransitionUI] {} {}", fault, e.what());
}
static void TryLogMemoryPoint(const std::string& label) {
    Try("Memory logging failed.", [&] { MemoryStatsLogger::LogPoint(label); });
}

Routine TransitionUI::SwapScene() {
    if (sceneName.empty()) co_return;
    Lock::Hold mark = IsSceneTransitionInProgress.Take();
    // After a change that failed, the player is on the bridge already, or in an empty scene without a name.
    if (std::string outgoing = world().Active().Name(); !outgoing.empty() && outgoing != BRIDGE) {
        TryLogMemoryPoint("preSceneUnload:" + outgoing);
        CrossTheBridge();
        co_await NextFrame();
        TryLogMemoryPoint("postSceneUnload:" + outgoing);
    }
    Try("Memory sweep failed; continuing the scene load.",
        [&] { MemoryPressureResponder::ReleaseCachesAndSweep("betweenScenes:" + sceneName); });
    for (const std::string& name : {sceneName, std::string(FALLBACK_SCENE)}) {
        std::shared_ptr<SceneLoad> load = world().LoadInBackground(name);
        if (load) co_await load;
        if (load && !load->HasFailed()) break;
        hasArrived = false;
        if (name == FALLBACK_SCENE) {
            LogError("[TransitionUI] The fallback scene itself failed to load; no recovery possible.");
            waitForComplete = false;
            break;
        }
        LogWarning("[TransitionUI] Falling back to '{}' after '{}' failed to load.", FALLBACK_SCENE, name);
    }
}

}   // namespace game

/*
 * Builds the tuning panel and keeps its texts, colours and position up to date. Spawn puts a
 * canvas with a Tuner and the panel into the scene, and OnCreate fills handle and body once. The
 * rows hold no values of their own: each leaves callbacks in one of two lists, and OnFrame runs
 * one list in every frame and the other every 0.2 seconds or when something has changed. Button
 * presses act on the shared tuning settings directly and only ask for an early refresh.
 */
#include "tuning/panel/TuningUI.h"

#include "boosts/rules/Boost.h"
#include "core/BigTimeSpan.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "core/TuningSwitches.h"
#include "debug/menu/DebugMenu.h"
#include "debug/menu/DebugWidgets.h"
#include "economy/Calculator.h"
#include "economy/Garden.h"
#include "economy/TimeManager.h"
#include "engine/base/EnumNames.h"
#include "engine/render/Screen.h"
#include "text/CurrencyTexts.h"
#include "text/DurationTexts.h"
#include "text/ReadableNumbers.h"
#include "tuning/panel/SceneStage.h"
#include "tuning/rules/live/PlaytestLogger.h"
#include "tuning/rules/live/Tuner.h"
#include "tuning/rules/live/TuningTime.h"
#include "ui/kit/WindowCanvas.h"

using namespace engine;

namespace game {

namespace {

// BODY_WIDTH is also the distance that the panel slides, so the width and the hidden position
// change together.
constexpr float HANDLE_WIDTH = 74, BODY_WIDTH = 180, ROW_HEIGHT = 20, SPACING = 2, MARGIN = 6, TEXT_SIZE = 11;
constexpr Color ON = Look::MAIN, OFF = Look::DISMISS, HEADING = Color::Hex(0x1d3247);

bool IsOpenAtStart() { return PlayerPrefsUtil::GetInt(TuningUI::PrefKey_tuningUI) == 1; }

void SetOpenAtStart(bool isOpen) {
    PlayerPrefsUtil::SetInt(TuningUI::PrefKey_tuningUI, isOpen);
    PlayerPrefsUtil::Save();
}

void MakeSmall(Label& label, bool isCentered) {
    TextStyle style = label.Style();
    style.size = TEXT_SIZE;
    style.wraps = false;
    label.SetStyle(style);
    if (isCentered) Look::Align(label, TextAlign::Center);
}

// The width stays as the caller places it, and only the height follows the content. That is why
// handle and body are placed with a height of 0.
SceneObject& AddPlate(SceneObject& parent, std::string name) {
    SceneObject& plate = Look::AddColumn(parent, std::move(name), SPACING);
    plate.Add<Image>().SetStyle({.top = Look::GLASS, .bottom = Look::NIGHT, .radius = Look::CHIP_RADIUS});
    plate.Get<VerticalLayout>()->SetPadding(Margins::All(MARGIN));
    plate.Add<SizeFitter>().SetFits(false, true);
    return plate;
}

// Needs a living Tuner. Refresh holds the texts back while there is none, so their callbacks can
// use this without asking.
DebugAutomation& Player() { return Tuner::instance->debugAutomation; }

}   // namespace

// --- Opening and closing

void TuningUI::CheckForAutoSpawn() {
    // DEBUG mode brings the panel in any case. In other modes it takes both the stored preference
    // and the override.
    if ((IsOpenAtStart() && Constants::ZUR_DEBUG_OVERRIDE) || Constants::mode() == APPLICATION_MODE::DEBUG) Spawn();
    if (Constants::mode() == APPLICATION_MODE::ALPHA)
        TuningTime::ApplyDebugTimeScale(GameScene::IsEventScene() ? BigNumber(1) : *Constants::ALPHA_TIME_SCALE);
}

void TuningUI::Spawn() {
    // Preference and skipped seconds are written before the check for an open panel, so a repeated
    // call still resets them.
    SetOpenAtStart(true);
    PlayerPrefsUtil::DeleteKey(TuningTime::SECONDS_SKIPPED);
    if (instance) return;
    if (Tuner::instance) Destroy(*Tuner::instance);   // the tuner that has played without a panel
    SceneObject& canvas = AddWindowCanvas(world().Active().Add("TuningUI"), DebugMenu::CANVAS_ORDER - 2).object();
    // The Tuner sits on the canvas and is added before the panel, whose callbacks read
    // Tuner::instance.
    canvas.Add<Tuner>().stage = &SceneStage::Instance();
    BuildScope building;
    // Starts 180 to the right of the edge, so the body is out of view. The handle hangs at -74 on
    // the panel's left side and stays in sight.
    AddRect(canvas, "tuning panel").PlaceAt(RIGHT, {BODY_WIDTH, 0}, {BODY_WIDTH, 0}).object().Add<TuningUI>();
}

void TuningUI::Cleanup() {
    SetOpenAtStart(false);
    // The parent is the canvas, so the Tuner on it goes together with the panel. The reference is
    // emptied first, so that a following Spawn finds no panel.
    if (instance) std::exchange(instance, nullptr)->object().Parent()->Destroy();
}

bool TuningUI::IsAltSimShown() { return PlayerPrefsUtil::GetInt(PrefKey_tuningUIAltSim) == 1; }
// Stores the choice only. An open panel shows or hides the switch at its next refresh.
void TuningUI::ToggleAltSim() { PlayerPrefsUtil::SetInt(PrefKey_tuningUIAltSim, !IsAltSimShown()); }

void TuningUI::OnCreate() {
    instance = this;
    AddHandle();
    AddBody();
}

// --- The sections of the panel

void TuningUI::AddHandle() {
    SceneObject& handle = AddPlate(object(), "tuning handle");
    RectOf(handle).PlaceAt(LEFT, {-HANDLE_WIDTH, 0}, {HANDLE_WIDTH, 0});
    SceneObject& slide = AddButton(handle, "tuning", [this] { Slide(); }, [] { return "<"; });
    // Slide turns this text around, so the path has to match the way the button is built.
    openArrow = slide.FindChild("Top/text");
    AddRunningText(
        handle, [] { return "x" + MakeReadableNumber(*Constants::DEBUG_TIME_SCALE, {.compact = true}); }, true);
    SceneObject& speed = Look::AddRow(handle, "speed", SPACING);
    // The constant answers are there for the colour alone: "slower" keeps the OFF tint and
    // "faster" the ON tint.
    AddButton(speed, "slower", TuningTime::DecreaseDebugTimeScale, [] { return "-"; }, [] { return false; });
    AddButton(speed, "faster", TuningTime::IncreaseDebugTimeScale, [] { return "+"; }, [] { return true; });
    AddRunningText(handle, [] { return BigDoubleUtil::FormatTimeSeconds(FullAutoRun::RunAge()); }, true);
}

void TuningUI::AddBody() {
    body = AddPlate(object(), "tuning body");
    RectOf(*body).PlaceAt(LEFT, {0, 0}, {BODY_WIDTH, 0});
    list = Look::AddList(*body, "tuning list", SPACING);
    // FitBody sets the preferred height of this element in every frame, which limits how much of
    // the list is seen at once.
    list->Parent()->Add<LayoutElement>();

    AddRunningText(*list, [] { return "Total time " + Utility::FormatTimeSpan(TimeManager::instance().totalTime()); });
    SceneObject& top = Look::AddRow(*list, "top", SPACING);
    AddSwitch(top, "Relaunch", IsOpenAtStart, SetOpenAtStart);
    AddButton(top, "Close tuning", Cleanup, [] { return "Close"; });

    AddManualSection(AddSection(*list, "Manual", true));
    AddAutomationSection(AddSection(*list, "Automation", false));
    SceneObject& ranks = AddSection(*list, "Sim Ranks", false);
    using enum TuningRanks::Sim;
    for (auto [name, sim] :
         {std::pair{"Lock", Lock}, {"Badges", Event}, {"Dino", Dino}, {"Beyond", Beyond}, {"Reboots", Primary}})
        AddRank(ranks, name, sim);
    AddGardenBreakdown(AddSection(*list, "Stats", false));
}

void TuningUI::AddManualSection(SceneObject& section) {
    SceneObject& skips = Look::AddRow(section, "skips", SPACING);
    for (auto [name, seconds] : {std::pair{"+1 min", 60}, {"+1 hour", 3600}, {"+1 day", 86400}})
        AddButton(skips, name, [seconds = seconds] { TuningTime::SkipTime(seconds); });
    if (GameScene::IsMainSim()) AddAutoPlay(section);
    AddButton(section, "Reset Tuning Times", TuningTime::ResetCounters);
}

void TuningUI::AddAutoPlay(SceneObject& section) {
    AddText(section, [] { return Player().IsActive() ? "Auto Play (press to cancel)" : "Auto Play"; });
    SceneObject& plays = Look::AddRow(section, "auto play", SPACING);
    for (int hours : {1, 4, 8, 12}) {
        // During a run all four buttons cancel, whatever their hours. Otherwise "4 HR" skips 4 *
        // 3600 = 14400 seconds.
        auto play = [hours] { Player().IsActive() ? Player().StopSim() : Player().Skip(hours * 3600); };
        AddButton(plays, fmt::format("{} HR", hours), play);
    }
}

void TuningUI::AddAutomationSection(SceneObject& section) {
    using Matrix = TuningAutomation_PredictionMatrix;
    // Both callbacks keep a reference to the flag itself and not a copy, so a flag passed here has
    // to outlive the panel.
    auto addFlag = [&](const char* name, bool& flag) {
        AddSwitch(section, name, [&flag] { return flag; }, [&flag](bool on) { flag = on; });
    };
    AddSwitch(section, "AutoSim", FullAutoRun::IsFullAutoEnabled, Tuner::ApplyAutoSimState);
    // Cutscenes follow this switch in both directions: turning it off shows them again, even if
    // the button below had turned them off before. Without words the label stays "Buy All", and
    // only the tint tells the state.
    AddButton(
        section, "Buy All", [] { Constants::SkipCutscenes = (TuningSwitches::buysAll = !TuningSwitches::buysAll); }, {},
        [] { return *TuningSwitches::buysAll; });
    addFlag("Buy Reality Engine Nodes", DebugAutomation::reBuyModeEnabled);
    // The tint follows the skipping and not the cutscenes, so "Cutscenes OFF" is shown in the ON
    // colour.
    AddButton(
        section, "Cutscenes", [] { Constants::SkipCutscenes = !Constants::SkipCutscenes; },
        [] { return Constants::SkipCutscenes ? "Cutscenes OFF" : "Cutscenes ON"; },
        [] { return *Constants::SkipCutscenes; });
    if (GameScene::IsMainSim()) addFlag("Auto Claim Missions", Constants::AutoClaimMissions);
    AddSwitch(
        section, "2X BOOST", [] { return ADBoostButton::BoostStatus() == ADBoostButton::BoostType::BOOST; },
        Tuner::SetExactTwoXBoost);
    AddSwitch(section, "Prediction Matrix Auto", Matrix::IsAutoPredictionMatrixEnabled,
              Matrix::SetAutoPredictionMatrix);
    addFlag("Tick Upgrades Auto", TuningAutomation_TickUpgrades::AutoTickUpgrades);
    addFlag("Fast Reboots", TuningSwitches::fastReboots);

    // The setter ignores the wanted value, because the player offers a toggle. The refresher below
    // hides the whole button unless the preference shows it.
    SceneObject& altSim =
        AddSwitch(section, "Alt Sim", [] { return Player().IsActive(); }, [](bool) { Player().ToggleAltSim(); });
    refreshers.push_back([&altSim] { altSim.SetActive(IsAltSimShown()); });
    if (Constants::mode() != APPLICATION_MODE::ALPHA)
        AddButton(section, "Upload Data", [] { PlaytestLogger::Instance().Upload(); });
}

void TuningUI::AddRank(SceneObject& section, const char* name, TuningRanks::Sim sim) {
    SceneObject& row = Look::AddRow(section, name, SPACING);
    AddText(row, [=] { return fmt::format("{} lv. {:.0f}", name, TuningRanks::Of(sim)); });
    auto add = [&](const char* sign, float width, void (*action)(TuningRanks::Sim)) {
        SceneObject& button =
            AddButton(row, fmt::format("{} {}", name, sign), [=] { action(sim); }, [=] { return sign; });
        // Replaces the flexible width that AddButton has just set. With a fixed minimum and no
        // share of the rest, the buttons leave the remaining row to the level text.
        button.Get<LayoutElement>()->SetMin({width, -1}).SetFlexible({0, -1});
    };
    add("+1", 28, TuningRanks::Increment);
    add("Reset", 42, TuningRanks::Reset);
}

void TuningUI::AddGardenBreakdown(SceneObject& section) {
    constexpr int FIRST_SIGN = 88;   // the signs of the gardens follow each other
    for (size_t i = 0; i < GARDENS; ++i) {
        AddText(section, [garden = Garden(i)] {
            // Each garden is measured against the income in its own currency, so the shares of
            // idea gardens and of the others add up separately. 30 of 200 shows as 15%. The total
            // counts as at least 1, which avoids a division by zero but makes the shares of a tiny
            // income too small: 0.5 of 0.5 shows as 50%.
            CurrencyType currency = EarnsIdeas(garden) ? CurrencyType::IDEA : CurrencyType::ZEZ;
            BigNumber all = Max(Calculator::CalculateAddedIncome(1).GetField(SlotOf(currency)), 1);
            return fmt::format("<sprite={}>{} ({:.0f}%)", FIRST_SIGN + int(garden), engine::NameOf(garden),
                               100 * (Calculator::GardenIncomePerSecond(garden) / all).ToDouble());
        });
    }
}

// --- Parts of a section

SceneObject& TuningUI::AddSection(SceneObject& parent, const std::string& name, bool isOpen) {
    SceneObject& heading = Look::AddRow(parent, name + " heading", SPACING);
    SceneObject& content = Look::AddColumn(parent, name + " section", SPACING);
    content.SetActive(isOpen);
    // The button stands in the heading, outside the content it hides, so a closed section can be
    // opened again. Callers get the content, so their rows fold away with it.
    SceneObject& button = AddButton(
        heading, name, [&content] { content.SetActive(!content.IsActive()); },
        [name, &content] { return fmt::format("<b>{}</b>  {}", name, content.IsActive() ? "Hide" : "Show"); });
    button.Get<UIButtonBase>()->SetTint(HEADING);
    return content;
}

void TuningUI::AddText(SceneObject& parent, Words words, bool isCentered, bool isRunning) {
    Label& label = DebugLook::AddLine(parent, Look::TEXT);
    MakeSmall(label, isCentered);
    // A preferred width of 0 with a flexible share lets the row decide the width, so a changing
    // text doesn't push its neighbours about.
    label.object().Add<LayoutElement>().SetMin({0, -1}).SetPreferredWidth(0).SetFlexible({1, -1});
    (isRunning ? everyFrame : refreshers).push_back([&label, words] {
        // Texts in closed sections are not worked out at all. They catch up at the first refresh
        // after opening, which the press on the heading brings forward.
        if (label.IsActive()) label.SetText(words());
    });
}

SceneObject& TuningUI::AddButton(SceneObject& parent, const std::string& name, std::function<void()> action,
                                 Words words, std::function<bool()> isOn) {
    UIButtonBase& button = DebugLook::AddButton(parent, name, [this, action] {
        action();
        // Makes the refresh due in the next frame, so that the effect of a press shows at once and
        // not up to 0.2 seconds later.
        nextRefresh = 0;
    });
    button.object().GetOrAdd<LayoutElement>().SetFlexible({1, -1});
    SceneObject& top = *button.object().FindChild("Top");
    top.Get<LayoutElement>()->SetMin({0, ROW_HEIGHT}).SetPreferred({-1, ROW_HEIGHT});
    top.Get<HorizontalLayout>()->SetPadding({.left = 2, .right = 2});
    Label& label = *top.FindChild("text")->Get<Label>();
    MakeSmall(label, true);
    if (words) refreshers.push_back([&label, words] { label.SetText(words()); });
    if (isOn) {
        // The last state shown lives inside the callback, hence mutable. It starts empty, which
        // equals neither true nor false, so the first refresh sets a tint in any case; later ones
        // do so only after a change.
        refreshers.push_back([&button, isOn, shown = std::optional<bool>()]() mutable {
            if (std::exchange(shown, isOn()) != isOn()) button.SetTint(isOn() ? ON : OFF);
        });
    }
    return button.object();
}

SceneObject& TuningUI::AddSwitch(SceneObject& parent, const std::string& name, std::function<bool()> isOn,
                                 std::function<void(bool)> set) {
    // The switch remembers nothing: a press reads the current state and sets its opposite, so a
    // value changed elsewhere is respected.
    return AddButton(parent, name, [=] { set(!isOn()); }, [=] { return name + (isOn() ? " ON" : " OFF"); }, isOn);
}

// --- In every frame

void TuningUI::OnFrame() {
    constexpr double ControlRefreshInterval = 0.2;
    bool isFullAuto = FullAutoRun::IsFullAutoEnabled();
    // A change of full automation refreshes the controls without waiting. The interval counts real
    // time, so the game's speed doesn't alter it.
    if (std::exchange(lastFullAutoUiState, isFullAuto) != isFullAuto || clocks().RealTime() >= nextRefresh) {
        nextRefresh = clocks().RealTime() + ControlRefreshInterval;
        Refresh(refreshers);
    }
    Refresh(everyFrame);
    FitBody();
}

void TuningUI::Refresh(const Refreshers& due) {
    // The callbacks read the Tuner and the current simulation, so nothing is refreshed while
    // either is missing.
    if (!Tuner::instance || GameScene::Simulation() == SimulationOrigin::Invalid) return;
    for (const auto& refresh : due) refresh();
}

// Puts the body beside the handle, as high as its rows, as far as the window has room.
void TuningUI::FitBody() {
    // In a parent 600 high, room is 588, and a list of 700 rows' height is cut to 576. The padding
    // of the body, 6 above and below, makes up the difference.
    float room = RectOf(*object().Parent()).Height() - 2 * MARGIN;
    float rows = std::min(RectOf(*list).Height(), room - 2 * MARGIN);
    list->Parent()->Get<LayoutElement>()->SetPreferredHeight(rows);
    // The body hangs on the panel, which moves with the handle, so only the correction is set.
    // With a room of 588 and a body of 288 the leeway is 150: a handle at 100 needs no shift, and
    // one at 200 shifts the body by -50 to keep it inside the window. A body that fills the room
    // has no leeway and stays centred.
    float leeway = std::max(room - RectOf(*body).Height(), 0.f) / 2, handle = RectOf(object()).AnchoredPosition().y;
    RectOf(*body).SetAnchoredPosition({0, std::clamp(handle, -leeway, leeway) - handle});
}

void TuningUI::Slide() {
    isVisible = !isVisible;
    // Position 0 shows the body, and BODY_WIDTH puts it back beyond the edge. Real time keeps the
    // movement independent of the game's speed.
    sliding = MoveAnchoredXTo(RectOf(object()), isVisible ? 0 : BODY_WIDTH, 0.25_s).Ease(OutBack).InRealTime();
    // Half a turn about the vertical axis mirrors "<", so the arrow points the other way while the
    // panel is out.
    glm::quat turn = glm::angleAxis(glm::radians(isVisible ? 180.f : 0.f), Vector3(0, 1, 0));
    turning = RotateTo(*openArrow, turn, 0.25_s).Ease(OutBack).InRealTime();
}

void TuningUI::OnDrag(PointerEvent& event) {
    // The pointer counts in screen pixels and the panel in canvas units, so the position goes
    // through a fraction of the height: 750 of 1000 pixels is 0.75, and in a parent 600 high that
    // gives 0.25 * 600 = 150 from the middle. The limits keep the handle's middle within the
    // window, and x is left as Slide has set it.
    float part = std::clamp(event.position.y / float(screen().height), 0.01f, 0.99f);
    CanvasRect& panel = RectOf(object());
    panel.SetAnchoredPosition({panel.AnchoredPosition().x, (part - 0.5f) * RectOf(*object().Parent()).Height()});
}

}   // namespace game

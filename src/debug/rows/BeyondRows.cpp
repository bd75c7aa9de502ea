/*
 * Offers the rows of the Beyond page in four groups: constellations, dispatch, rank and sky. Each
 * group hands over a function that makes its rows, and Only limits them to Beyond, except for the
 * zoom row, which is added afterwards. Fields and the choice write into the Lasting texts at the
 * top, and buttons read these when pressed, so typing a rank does nothing by itself; the pinch
 * speed, though, is applied while it is typed.
 */
#include "beyond/ForTesters.h"
#include "beyond/rules/Beyond.h"
#include "beyond/rules/DispatchManager.h"
#include "beyond/sky/debug/DebugVis.h"
#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/looks/Sizers.h"
#include "beyond/sky/orbits/RotationMotionAboutAxis.h"
#include "beyond/story/UniverseRankUp.h"
#include "core/BigNumber.h"
#include "debug/rows/Rows.h"
#include "debug/rules/BeyondDebugController.h"
#include "debug/rules/BeyondJumpSaves.h"
#include "debug/rules/ModeGates.h"
#include "debug/saves/BeyondJumpUI.h"
#include "engine/system/Application.h"
#include "items/ItemLiterals.h"
#include "save/TimerManager.h"
#include "simulations/rows/SideStore.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ScrollViews.h"

using namespace engine;

namespace game::DebugTables {

namespace {

using Controller = BeyondDebugController;

Lasting<std::string> typedRank = "10", chosenConstellation, typedPinch;

// Needs a garden: the pointer is followed unchecked, so a row that can show outside Beyond has to
// test the instance first.
GameViewBeyondGarden& Garden() { return *GameViewBeyondGarden::instance; }
float& TrueSize() { return Garden().Get<SolarGardenCelestialBodyResizeManager>()->globalSizeU; }

void ShowFlight(UniverseRankUp& story) {
    std::optional<int> rank = Controller::ReadInputWhichRank(*typedRank);
    // An empty optional compares less than a number, so this one test turns away unreadable input
    // as well as ranks of 0 and below.
    if (rank > 0) story.TriggerBeyondUniverseRankUp(*rank);
}

void ResetProgress() {
    Beyond::ResetProgress();
    UIManager::EnterBeyond();
}

void EndDispatchBoost() {
    if (TimerManager::TimerExists(DispatchBoost::TIMER)) TimerManager::AddTime(DispatchBoost::TIMER, 1_s);
}

// The caller chooses the writer, which gets the running game as a save file together with that
// file's own rank. The path is told only if the writer reports success.
void DumpSnapshot(bool (*write)(const BeyondJumpSaveFile& file, int saveRank)) {
    BeyondJumpSaveFile now = BeyondJumpSaveFile::OfRunningGame();
    if (write(now, now.saveRank)) DebugAnswer::ShowPath("The snapshot is in", application().dataFolder);
}

void SetPinchSpeed() {
    std::optional<BigNumber> speed = BigNumber::Parse(Trim(*typedPinch));
    // This runs at each change of the field, so half typed text comes by here; what is no finite
    // number leaves the speed as it was.
    if (speed && speed->IsFinite()) Garden().ZoomSpeedPinch = float(speed->ToDouble());
}

// Shows or hides the axes of all spinning bodies and of the planets' plane.
void ToggleAxes() {
    // The manager itself is the state of the switch. The visualizers made below sit with it on one
    // object, so destroying that object removes them together.
    if (DebugVisManager::Instance) return DebugVisManager::Instance->object().Destroy();
    DebugVisManager::DebugEntry rule{.matchCase = DebugVisConstants::RotationMotionAboutAxis,
                                     .entry = {.visColorA = Look::LIFE,
                                               .visColorB = Look::IDEAS,
                                               .visColorC = Look::NOTE,
                                               .debugLength = 60,
                                               .debugLength2 = 40,
                                               .genericDebugFlagA = true}};
    // Hidden bodies are included, as they may be shown later. The list is taken once: a body made
    // after this gets its axis at the next switching on.
    for (auto* spin : Garden().object().GetAllInChildren<RotationMotionAboutAxis>(Inactive::Include))
        rule.applyTo.push_back(spin->object());
    SceneObject& axes = Garden().Setup().eulerDistanceTarget->AddChild("axes");
    axes.Add<DebugVisManager>().debugList = {rule};
    axes.Add<EclipticVisualizer>().copyPosition = true;
    axes.Add<AxesVisualizer>().local = false;
}

// Keeps on the screen where the column of the store stands, and where each of its sections begins.
void ToggleStorePositions() {
    static Ref<SceneObject> shown;
    // Nothing clears shown after this, so the next press relies on a Ref to a destroyed object
    // being false.
    if (shown) return shown->Destroy();
    auto* store = FindLoaded<SideStore>(Inactive::Include);
    auto* column = store ? store->object().GetInChildren<ScrollRectDashboard>(Inactive::Include) : nullptr;
    if (!column) return DebugAnswer::Miss("store");
    shown = AddRect(ui(), "store positions").Fill().object();
    // The lambda keeps y between its calls, hence mutable: each call goes 40 further down, from
    // -40 for the first line to -240 for the sixth.
    auto addLine = [y = 0.f](const std::string& text, std::function<float()> position) mutable {
        Label& line = Look::AddPlain(*shown, Look::NOTE_SIZE, Look::HIGHLIGHT);
        line.rect().PlaceAt(TOP_LEFT, {50, y -= 40}, {250, 40});
        line.takesPointer = false;
        RefreshEvery(line.object(), {}, [&line, text, position] { line.SetText(text + fmt::to_string(position())); });
    };
    addLine("scrollPos.y: ", [column] { return column->Offset(); });
    for (auto [text, id] : {std::pair("celestialStore: ", "celestial"),
                            {"kuiperStore: ", "kuiper"},
                            {"milkyWayStore: ", "milky way"},
                            {"intergalacticStore: ", "intergalactic"},
                            {"trophyStore: ", "trophies"}}) {
        // The id gives the name of the child to look for, so kuiper becomes "kuiper section". The
        // child is found once, and its offset is read at each refresh.
        SceneObject* section = column->Content().object().FindChild(std::string(id) + " section");
        addLine(text, [column, section] { return column->OffsetOf(RectOf(*section)); });
    }
}

std::string LinesDrawn() {
    const VisibleLineDebugger& lines = VisibleLineDebugger::TryCreateDebugger();
    return fmt::format("Pieces drawn: {} of trails, {} of line art", lines.workTrails, lines.workSpaceLines);
}

const DebugGroup constellations(DebugPage::Beyond, "Constellations", [] {
    return Only(BEYOND, {Row::Choice("Constellation", Controller::OpenConstellations, chosenConstellation),
                         Cheat("Finish it", [] { Controller::UnlockConstellation(*chosenConstellation); }),
                         Cheat("Finish those of ranks", [] { Controller::UnlockAllConstellations(true); }),
                         Cheat("Finish all", [] { Controller::UnlockAllConstellations(false); }),
                         Cheat("50 fragments", [] { "stat_constellation_currency"_item->ModifyOwned(50); })});
});

const DebugGroup dispatch(DebugPage::Beyond, "Dispatch", [] {
    return Only(BEYOND, {Row::Button("Complete dispatch missions", Cheats::CompleteDispatchMissions),
                         Row::Button("End dispatch boost", EndDispatchBoost)});
});

const DebugGroup rank(DebugPage::Beyond, "Rank", [] {
    Rows rows = {Row::Field("Rank", typedRank),
                 Row::Button("Set rank", [] { Controller::SetRank(*typedRank); }),
                 Row::Button("Show its flight", With<UniverseRankUp>("flight", ShowFlight)).Closing(),
                 Row::Button("Snapshot as JSON", [] { DumpSnapshot(BeyondJumpSaveController::WriteBeyondJumpJson); }),
                 Row::Button("The same, named automatic",
                             [] { DumpSnapshot(BeyondJumpSaveController::WriteBeyondAutoJumpJson); }),
                 Row::Button("Back to rank 1", ResetProgress).Closing(),
                 Row::Button("Purge and thank", BeyondBetaTest::PurgeAndThank).Closing()};
    // Added before Only is applied, so this row too is limited to Beyond.
    if (Constants::Feature_BetaOrDebug())
        rows.push_back(Row::Button("Jump back", BeyondJumpUI::ShowJumpPanel).Closing());
    return Only(BEYOND, std::move(rows));
});

const DebugGroup sky(DebugPage::Beyond, "Sky", [] {
    // The field starts from the garden's present speed whenever the rows are made; without a
    // garden the last text stays.
    if (GameViewBeyondGarden::instance) typedPinch = fmt::to_string(Garden().ZoomSpeedPinch);
    auto toggleZoom = [] {
        if (GameViewBeyondGarden::instance) Garden().SetDisableZoomLimit(!Garden().GetDisableZoomLimit());
    };
    // Names what a press would do, not the present state: with the limit off it offers to relock.
    auto zoomLabel = [] {
        if (!GameViewBeyondGarden::instance) return "[Toggle Unlock Max Zoom - not in Beyond]";
        return Garden().GetDisableZoomLimit() ? "Relock Zoom Limit" : "Unlock Zoom Limit";
    };
    // Several of these rows use Garden() unchecked, which is why they are limited to Beyond. The
    // sizes are switched by 1 - x, which presumes 0 or 1: 0 becomes 1, and 1 becomes 0.
    Rows rows = Only(BEYOND, {Row::Switch(
                                  "True sizes", [] { return TrueSize() > 0; }, [] { TrueSize() = 1 - TrueSize(); }),
                              Row::Switch(
                                  "Axes", [] { return bool(DebugVisManager::Instance); }, ToggleAxes),
                              Row::Switch(
                                  "Camera plot", [] { return Garden().useSolarCameraDebugPlot; },
                                  [] { Garden().useSolarCameraDebugPlot ^= true; }),
                              Row::Button("Positions in the store", ToggleStorePositions),
                              Row::Field("Pinch speed", typedPinch, SetPinchSpeed), Row::Line(LinesDrawn)});
    // Put in front after Only has done its work, so the row is offered outside Beyond as well; its
    // label and its action therefore test for the garden themselves.
    rows.insert(rows.begin(), Row::Button("Zoom limit", toggleZoom).Saying(zoomLabel));
    return rows;
});

}   // namespace

}   // namespace game::DebugTables

/*
 * Lays out a page of interface widgets with fixed sample values, so that their looks can be
 * compared without a running game. BuildParts makes one long list and calls the functions above it
 * in the order in which the sections appear. AddGrid gives a section its cells, and the later
 * panels share one grid of large cells. Many buttons get no action, since their looks are the
 * point; the ones in the panel and the tool widgets do respond.
 */
#include "engine/canvas/SplitView.h"
#include "gallery/Gallery.h"
#include "ui/kit/QuillFillBar.h"
#include "ui/kit/ToolWidgets.h"

using namespace engine;

namespace game {

// Takes the bare name, so "life" finds "ui/icons/life".
static const Sprite* Icon(const char* name) { return FindSprite(fmt::format("ui/icons/{}", name)); }

// Adds a grid. Cells that find no room in a row go on in the next.
static SceneObject& AddGrid(SceneObject& page, const char* name, Vector2 cell) {
    // The caller sets one size for the cells of a grid, so it has to fit the largest thing that
    // goes into them.
    SceneObject& object = AddRect(page, name).object();
    GridLayout& grid = object.Add<GridLayout>();
    grid.SetCellSize(cell);
    grid.SetSpacing(20);
    grid.SetAlignment(TOP);
    return object;
}

static void AddLenses(SceneObject& page) {
    struct State {
        const char *name, *note;
        Color ring;
        float size;
    };
    // The largest lens is 96 wide, which fits into the 112 of a cell; the rest of the height is
    // for the name and the note.
    SceneObject& grid = AddGrid(page, "lenses", {112, 148});
    // The first entry names its type and the others are converted to it, so their values have to
    // follow the order of the fields in State.
    for (const State& state : {State{"Owned", "earns", Look::LIFE, 80},
                               {"Complete", "at rest", Look::LIFE, 60},
                               {"Can be bought", "breathes", Look::AFFORDABLE, 80},
                               {"Selected", "its card is open", Look::HIGHLIGHT, 96},
                               {"Not yet", "price in grey", Color::Hex(0x4d6577), 80},
                               {"Behind a level", "with its lock", Look::BEYOND, 80}}) {
        SceneObject& column = Look::AddColumn(grid, "lens", 4);
        // With preferred sizes the lens keeps its own diameter and isn't stretched to the cell.
        column.Get<VerticalLayout>()->SetSizes(StackLayout::Sizes::Preferred, StackLayout::Sizes::Preferred);
        // The lenses are from 60 to 96 high. Aligned at the bottom, their names still stand on one
        // line across a row.
        column.Get<VerticalLayout>()->SetAlignment(BOTTOM);
        Look::AddLens(column, state.name, Icon("life"), state.ring, state.size);
        Look::AddName(column, state.name);
        Look::AddNote(column, state.note);
    }
}

static void AddButtons(SceneObject& page) {
    SceneObject& row = AddGrid(page, "buttons", {150, 48});
    Look::AddButton(row, "Grow one", Look::MAIN, nullptr);
    Look::AddButton(row, "Later", Look::DISMISS, nullptr);
    Look::AddButton(row, "Reboot reality", Look::REBOOT, nullptr);
    Look::AddButton(row, "Delete", Look::BAD, nullptr);
    Look::AddButton(row, "Next level", Look::LEVEL, nullptr);
    // Shows the same style as the first button in its disabled state, for comparison.
    Look::AddButton(row, "Not now", Look::MAIN, nullptr).Button()->SetInteractable(false);
}

static void AddBars(SceneObject& page) {
    SceneObject& row = AddGrid(page, "bars", {150, 60});
    // The grid dictates the size of its direct children, so the bar goes into a cell of its own,
    // where it can be smaller. Horizontal bars are 150 by 16, the round ones a square of 60. The
    // bar is returned so that a call can add a background or a highlight.
    auto add = [&](FillMethod method, int segments, int origin) -> Quill::UI::QuillFillBar& {
        CanvasRect& rect = AddRect(AddRect(row, "cell"), "bar").PlaceAt(CENTER, {0, 0}, {150, 16});
        if (method != FillMethod::Horizontal) rect.SetSize(Vector2(60));
        auto& bar = rect.object().Add<Quill::UI::QuillFillBar>();
        // A fill of 0.65 ends inside a segment and not on a border: it makes 6.5 of 10 segments,
        // 3.25 of 5 and 5.2 of 8. That shows how a partly filled segment looks.
        bar.SetFill({.method = method, .amount = 0.65f, .origin = origin});
        bar.SetSegments(segments);
        bar.SetSegmentSpacing(3);
        bar.SetColor(Look::HIGHLIGHT);
        return bar;
    };
    add(FillMethod::Horizontal, 1, 0);
    add(FillMethod::Horizontal, 10, 0).SetSegmentBackground(true);
    add(FillMethod::Horizontal, 5, 1).SetFillHighlight(0.4f, 1, 0.7f);
    add(FillMethod::Radial360, 1, 2).SetFillHighlight(0.4f, 1, 0.7f);
    add(FillMethod::Radial360, 8, 2).SetSegmentBackground(true);
}

static void AddStore(SceneObject& page) {
    SceneObject& list = Look::AddList(page, "store", 8);
    // Names, amounts and prices are ready-made texts. Nothing is calculated from them, so they can
    // be changed freely to try other lengths.
    for (auto [name, note, price] : {std::tuple{"Trilobite", "12 owned · 640K / s", "140M"},
                                     {"Sponge", "31 owned · 1.2M / s", "11.4M"},
                                     {"Jellyfish", "3 owned · 48K / s", "62M"},
                                     {"Eukaryotic cell", "96 owned · 38.4K / s", "8.9M"},
                                     {"Prokaryotic cell", "48 owned · 12K / s", "3.2M"},
                                     {"Fish", "none yet", "1.3B"}}) {
        Look::StoreRow row = Look::AddStoreRow(list, name, note, Icon("life"));
        Look::AddChip(row.object, fmt::format("<sprite=0> {}", price), Look::MAIN);
    }
}

static void AddSettings(SceneObject& page) {
    Image& glass = Look::AddGlass(page, "settings");
    VerticalLayout& layout = glass.object().Add<VerticalLayout>();
    layout.SetPadding(Margins::All(20));
    layout.SetSpacing(12);
    // Controls take the full width of the panel but keep their own height.
    layout.SetSizes(StackLayout::Sizes::Stretched, StackLayout::Sizes::Preferred);
    Look::AddSlider(glass.object(), "Sounds").SetValueSilently(0.7f);
    Look::AddSlider(glass.object(), "Music").SetValueSilently(0.4f);
    Look::AddToggle(glass.object(), "Full screen").SetOn(true);
    Look::AddToggle(glass.object(), "Short numbers");
    // The names cover accents, Japanese characters and Arabic, which runs from right to left, so
    // gaps in the font or the layout show up here.
    Look::AddDropDown(glass.object(), "Language").SetOptions({"English", "Deutsch", "Français", "日本語", "العربية"});
    Look::AddTextField(glass.object(), "Name field", "What shall we call you?");
    Look::AddLine(glass.object());
    Look::AddFact(glass.object(), "Each earns", "1.24K / s", Look::ENTROPY);
    Look::AddFact(glass.object(), "Next milestone", "31 / 50");
    // Matches the milestone above: 31 / 50 = 0.62. Change both together.
    Look::AddBar(glass.object(), Look::HIGHLIGHT).SetFillAmount(0.62f);
}

// Adds two panes whose border can be dragged: a foldout with numbers, and a menu.
static void AddToolWidgets(SceneObject& page) {
    SceneObject& glass = Look::AddGlass(page, "tools").object();
    SplitView& split = SplitView::AddTo(glass, "panes", SplitView::Side::Left, 250);
    // Dragging the border can't make the pane narrower than this; it starts at 250.
    split.leastWidth = 130;
    split.FixedPane().Add<Image>().SetStyle(Look::RowGlass());
    SceneObject& column = Look::AddColumn(split.FixedPane(), "fields");
    RectOf(column).Fill(Margins::All(14));
    // Fields go into the foldout's content and not into the foldout itself, so that they fold away
    // with it.
    SceneObject& numbers = *Look::AddFoldout(column, "price", "Price").content;
    // A very large number shows how the field copes with amounts that don't fit as plain digits.
    Look::AddNumberField(numbers, "entropy", "Entropy").SetValueSilently(2.5e20);
    Look::AddNumberField(numbers, "count", "Count", true).SetValueSilently(12);

    SceneObject& button = Look::AddButton(split.OtherPane(), "Menu", Look::DISMISS, nullptr).object();
    RectOf(button).PlaceAt(TOP, {0, -14}, {100, 48});
    // The menu is added to the glass and not to a pane, so it doesn't belong to either side of the
    // split.
    ContextMenu& menu = Look::AddContextMenu(glass, "menu");
    for (const char* entry : {"Copy", "Paste", "Delete"}) Look::AddMenuEntry(menu, entry, entry, nullptr);
    // The captured names are references to objects in the scene, so the handler still reaches them
    // after this function has returned. The position is worked out at the press, because the
    // button moves when the border is dragged.
    button.Get<UIButtonBase>()->onButtonDown = [&] { menu.ShowAt(RectOf(button).AreaOnScreen().Center()); };
}

void Gallery::BuildParts(SceneObject& page) {
    // The canvas comes first, since the widgets below are laid out inside it.
    AddPageCanvas(page);
    SceneObject& list = Look::AddList(page, "parts", 24);
    // The outer margins go on the list's parent and the inner padding on the list itself. The 76
    // at the top keeps the upper part of the page free.
    RectOf(*list.Parent()).Fill({.left = 26, .right = 12, .top = 76});
    list.Get<VerticalLayout>()->SetPadding({.top = 14, .bottom = 30});
    AddLenses(list);
    AddButtons(list);
    AddBars(list);
    SceneObject& cells = AddGrid(list, "panels", {390, 400});
    AddStore(cells);
    AddSettings(cells);

    // The panel gets a cell of its own to live in, so it takes its place in the grid beside the
    // store and the settings.
    SceneObject& room = AddRect(cells, "room").object();
    Panel panel(room, "away", 360);
    panel.Icon(Icon("time")).Title("While you were away");
    panel.Text(
        "Life went on for 7 hours and 12 minutes and earned <b><color=#ffeb04>248.6 million</color></b> entropy.");
    // The handler keeps its own copy of the panel, because the local variable is gone by the time
    // the button is pressed.
    panel.Button("Collect", Look::MAIN, [panel] { panel.Close(); });
    AddToolWidgets(cells);
}

}   // namespace game

/*
 * Shows a tree file as items on a canvas that can be panned and zoomed, with a pane at the side
 * for choosing files, running commands and editing the selected item. Open and Run change the
 * hierarchy and then call ShowItems, which builds the previews anew and has Select and ShowLines
 * fill in the rest. Edits go straight to the hierarchy's items, which the previews read again in
 * Show. Opening another file or leaving goes through SecureWork, so that uncommitted changes
 * aren't lost without a question. The hierarchy's journal writes to the report in the pane.
 */
#include "authoring/editor/TreeFilesView.h"

#include "authoring/editor/AlertWindow.h"
#include "authoring/rules/files/RandomTree.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/FilesOfFolders.h"
#include "engine/text/Font.h"
#include "events/rules/EventPictures.h"
#include "items/ItemSpriteResolver.h"
#include "items/ItemSprites.h"
#include "items/SheetRegistry.h"
#include "text/Localization.h"

using namespace engine;
namespace fs = std::filesystem;

namespace game::AITreeGen {

using LTE::Editor::SceneObjectNode;
using LTE::Editor::SceneObjectTree;

namespace {

constexpr float PANE_WIDTH = 350;
constexpr float UNIT = 20;   // units of the canvas for one of the world

// The world has y upwards and the canvas downwards: the position (1.5, 2) lands at (30, -40).
// OnDrag does the reverse.
Vector2 OnCanvas(const Vector3& position) { return Vector2(position.x, -position.y) * UNIT; }

std::vector<fs::path> TreeFilesIn(const fs::path& content) {
    std::set<fs::path> files = FilesOfFolders(content / "events", "tree.txt");
    std::error_code none;
    // With an error code, a missing folder yields an empty walk instead of an exception.
    for (const fs::path& file : fs::recursive_directory_iterator(content / "trees", none)) {
        if (file.extension() == ".txt") files.insert(file);
    }
    return {files.begin(), files.end()};
}

// Items take their simulation, and so their atlas, from the folder of their file.
const Sprite* IconOf(ItemDefinition item, const std::string& folder) {
    item.origin = folder == "dinosaurs" ? SimulationOrigin::Dinosaurs
                  : folder == "beyond"  ? SimulationOrigin::Beyond
                                        : SimulationOrigin::MainSimulation;
    // The list is built whole before the loop starts, so the four lookups run even if the first
    // finds a picture; the order decides which one wins.
    for (const Sprite* icon :
         {ItemSpriteResolver::TryResolve(item.spriteReference),
          EventIconLoader::LoadAtlasSprite(folder, item.UseDisplayType()),
          ItemSpriteResolver::TryResolve(DefaultSprite(item)), SheetRegistry::TryGetOverrideSprite(item.spriteIndex)}) {
        if (icon) return icon;
    }
    return Kit::Icon(item.IsGenerator() ? "generator" : item.category == CategoryType::TROPHY ? "trophy" : "research");
}

}   // namespace

// -- An item

class TreeFilesView::Preview final : public Component {
public:
    Ref<Item> item;

    static Preview& AddTo(SceneObject& layer, Item& item, const std::string& folder) {
        constexpr float SHARE_OF_LENS = 0.6f, LETTERS = 0.42f * UNIT;
        SceneObjectNode::Preview look = item.Refresh();
        // A look of size 2 gives a lens of 2 * 20 * 0.6 = 24 canvas units. The label's height is
        // scaled the same way, so it keeps its distance from the lens.
        float size = look.size * UNIT * SHARE_OF_LENS;
        SceneObject& object = Surface::AddThing(layer, item.name).SetSizeDelta(Vector2(size)).object();
        Preview& preview = object.Add<Preview>();
        preview.item = item;
        preview.ring =
            look.frame == SceneObjectNode::Preview::Frame::Trophy ? Look::BEYOND : Look::LIFE.WithAlpha(0.6f);
        preview.lens = &Look::AddLens(object, "lens", IconOf(*item.info, folder), preview.ring, size);
        if (look.hasGlitchHandle)
            Look::AddIcon(object, Kit::Icon("glitch"), 16, Look::IDEAS).rect().SetAnchors(TOP_RIGHT);

        Label& label = AddRect(object, "label")
                           .PlaceAt(CENTER, {0, look.labelHeight * UNIT * SHARE_OF_LENS}, {0, 0})
                           .object()
                           .Add<Label>();
        label.SetStyle({.font = Font::Find("Quicksand"),
                        .size = LETTERS * look.labelScale,
                        .color = look.labelColor,
                        .bold = true,
                        .align = TextAlign::Center,
                        .anchor = TextAnchor::Middle,
                        .wraps = false,
                        .tags = false});
        // A long name can reach over neighbouring items. If it took the pointer, OnPointerDown
        // would find this preview above the label and grab the wrong item.
        label.takesPointer = false;
        preview.label = &label;
        preview.title = look.label;
        return preview;
    }

    // Reads the item afresh, so a drag, a new name or a switch shows up without building the
    // preview again. Items that are switched off stay visible, though faint, and can be selected
    // and switched on again.
    void Show(bool isSelected) {
        Surface::Place(RectOf(object()), OnCanvas(item->position));
        object().GetOrAdd<CanvasGroup>().SetAlpha(item->isActive ? 1 : 0.3f);
        ImageStyle style = lens->Style();
        style.border = isSelected ? Look::HIGHLIGHT : ring;
        style.glow = Look::HIGHLIGHT.WithAlpha(isSelected ? 0.6f : 0);
        lens->SetStyle(style);
        const std::string& term = localization().Get(item->info->UseDisplayType());
        label->SetText(!title.empty() ? title : !term.empty() ? term : item->name);
    }

private:
    Image* lens = nullptr;
    Label* label = nullptr;
    std::string title;
    Color ring;
};

// -- The pane

TreeFilesView& TreeFilesView::AddTo(SceneObject& parent, AlertWindow& alert, Kit::Action leave) {
    BuildScope building;
    SceneObject& whole = AddRect(parent, "tree files view").object();
    SceneObject& ground = AddRect(whole, "ground").object();
    TreeFilesView& view = ground.Add<TreeFilesView>();
    view.alert = &alert;
    view.surface = &Surface::AddTo(ground);
    view.linesLayer = &view.surface->AddLayer("lines");
    view.itemsLayer = &view.surface->AddLayer("items");

    CanvasRect& side =
        AddRect(whole, "side").SetAnchors(BOTTOM_LEFT, TOP_LEFT).SetPivot(LEFT).SetSizeDelta({PANE_WIDTH, 0});
    SceneObject& pane = Kit::AddPane(side.object(), "files-pane");
    SceneObject& page = Kit::AddPage(AddRect(pane, "panel").Fill({.top = 10}).object(), "The game's trees");
    Look::AddCloseButton(pane, [&view, leave] { view.SecureWork(leave); });
    view.AddFileChoices(page);
    view.AddCommands(page);
    view.AddSelection(page);
    view.report = &Kit::AddWords(page, "report", "");
    view.hierarchy.journal.OnLine.Connect([&report = *view.report](const std::string& line) {
        constexpr size_t MOST_BYTES = 6000;   // the most that the report shows; the program's log has every line
        if (report.Text().size() < MOST_BYTES)
            report.SetText(report.Text() + std::string(FirstCharacters(line, MOST_BYTES)) + '\n');
    });
    return view;
}

void TreeFilesView::AddFileChoices(SceneObject& page) {
    files = TreeFilesIn(otherContent->empty() ? ContentFolder() : *otherContent);
    std::vector<std::string> names{"None"};
    // Since "None" takes option 0, option n stands for files[n - 1], which FileAt counts on. A
    // path that ends in beyond/tree.txt is shown as beyond/tree.
    for (const fs::path& file : files) names.push_back(file.parent_path().filename() / file.stem());

    DropDown &first = Kit::AddChoice(page, "tree", "Tree"), &second = Kit::AddChoice(page, "tree2", "Second tree");
    second.SetOptions(names);
    second.OnChanged.Connect(this, [this](int chosen) { secondFile = FileAt(chosen); });
    // Added after the second choice has its options, so a random tree can be picked as the first
    // one only. With 3 files it is option 4, the one that is greater than files.size().
    names.push_back("A random one");
    first.SetOptions(names);
    first.OnChanged.Connect(this, [this, &first](int chosen) {
        first.SetValueSilently(openOption);   // the old choice stays if the author cancels
        SecureWork([this, &first, chosen] {
            first.SetValueSilently(openOption = chosen);
            bool isRandom = size_t(chosen) > files.size();
            Open(isRandom ? LTE_Tree("random", BuildRandomTree()) : LTE_Tree::Open(FileAt(chosen)));
        });
    });
}

fs::path TreeFilesView::FileAt(int option) const {
    return option > 0 && size_t(option) <= files.size() ? files[size_t(option) - 1] : "";
}

void TreeFilesView::AddCommands(SceneObject& page) {
    SceneObject& grid = AddRect(page, "commands").object();
    GridLayout& layout = grid.Add<GridLayout>();
    layout.SetCellSize({150, 34});
    layout.SetSpacing(6);
    layout.SetColumns(2);
    auto add = [&](const char* name, const char* text, Kit::Action command, const Color& color = Look::DISMISS) {
        Kit::AddButton(grid, name, text, [this, command] { Run(command); }, color);
    };
    auto call = [this](void (SceneObjectTree::*command)()) { return [this, command] { (hierarchy.*command)(); }; };
    auto print = [this](std::string (LTE_Tree::*list)() const) {
        // Without a tree this logs an empty line, which Run trims away and counts as nothing to
        // report.
        return [this, list] { hierarchy.journal.Log("{}", hierarchy.tree ? (*hierarchy.tree.*list)() : ""); };
    };
    add("import", "Import", call(&SceneObjectTree::Import));
    add("commit", "Commit", call(&SceneObjectTree::Commit), Look::MAIN);
    add("compare", "Compare", call(&SceneObjectTree::Compare));
    add("xfer", "Transfer prices", call(&SceneObjectTree::Xfer));
    add("hide-ascend-lines", "No reboot lines", call(&SceneObjectTree::HideAscendLines));
    add("remove-module-reqs", "No modules", call(&SceneObjectTree::RemoveModuleReqs));
    add("print-major-glitches", "List glitches", call(&SceneObjectTree::PrintMajorGlitches));
    add("print-info", "List items", print(&LTE_Tree::PrintInfo));
    add("temp-search", "List old pictures", print(&LTE_Tree::TempSearch));
}

void TreeFilesView::AddSelection(SceneObject& page) {
    selection = &Look::AddColumn(page, "selection");
    nameField = &Kit::AddField(*selection, "item-name", "Id of the selected item");
    Kit::AcceptKeysOnly(*nameField);
    nameField->OnChanged.Connect(this, [this](const std::string& name) {
        if (selected) selected->name = name, selected->Track();
        Select(selected.Get());
    });
    // Lines are matched by name, so a half-typed id would cut them off; they wait for the end of
    // the edit.
    nameField->OnEndEdit.Connect(this, [this] { ShowLines(); });
    activeSwitch = &Kit::AddSwitch(*selection, "item-active", "Keep it in the tree");
    activeSwitch->OnChanged.Connect(this, [this](bool isOn) {
        if (selected) selected->isActive = isOn;
        Select(selected.Get());
    });
    selection->SetActive(false);
}

// -- Commands

void TreeFilesView::SecureWork(Kit::Action goOn) {
    // goOn runs at once, after an answer, or not at all if the author cancels or the commit fails.
    // Whoever calls this must leave its state untouched until then.
    if (!hierarchy.HasUncommittedChanges()) return goOn();
    auto discard = [this, goOn] {
        Open(hierarchy.tree);
        goOn();
    };
    auto commit = [this, goOn] {
        std::string error;
        hierarchy.TryCommit(error) ? goOn() : alert->ShowAlert("Not committed", error, "Close");
    };
    alert->ShowAlert("Uncommitted changes", fmt::format("{} doesn't have them yet.", hierarchy.tree->name), "Cancel");
    alert->AddChoice("alert-button-discard", "Discard", Look::BAD, discard).object().MoveToBack();
    alert->AddChoice("alert-button-save", "Commit", Look::MAIN, commit);
}

void TreeFilesView::Open(std::optional<LTE_Tree> tree) {
    hierarchy.tree = std::move(tree);
    hierarchy.children.clear();
    if (hierarchy.tree) hierarchy.Import();
    // Cleared after Import, so what that logged doesn't stay in the report.
    report->SetText("");
    ShowItems();
    if (previews.empty()) return;
    // The view opens on the item that is nearest to the middle of all.
    Vector3 middle(0);
    for (const Preview* preview : previews) middle += preview->item->position / float(previews.size());
    const Preview* central = std::ranges::min(
        previews, {}, [&](const Preview* each) { return glm::distance(each->item->position, middle); });
    // Puts the central item in the middle of the part that the pane leaves free: in a window of
    // 1600 by 900 that is ((1600 + 350) / 2, 450) = (975, 450). The item's place isn't multiplied
    // by a scale, so this counts on the new PanZoom having scale 1.
    view = {(surface->rect().Size() + Vector2(PANE_WIDTH, 0)) * 0.5f - OnCanvas(central->item->position)};
    surface->SetView(view);
}

void TreeFilesView::Run(const Kit::Action& command) {
    report->SetText("");
    hierarchy.tree2 = LTE_Tree::Open(secondFile);
    command();
    if (Trim(report->Text()).empty()) report->SetText("There is nothing to report.");
    ShowItems();
}

// -- Showing the items

void TreeFilesView::ShowItems() {
    Kit::Empty(*itemsLayer);
    previews.clear();
    // A tree called beyond/tree has its icons looked up in beyond; the random one has no folder
    // and falls under the main simulation.
    std::string folder = hierarchy.tree ? fs::path(hierarchy.tree->name).parent_path() : "";
    for (const auto& item : hierarchy.children) previews.push_back(&Preview::AddTo(*itemsLayer, *item, folder));
    // Generators are drawn last, or the lenses around them would cut their long names.
    for (Preview* preview : previews) {
        if (preview->item->info->IsGenerator()) preview->object().MoveToFront();
    }
    Select(selected.Get());
    ShowLines();
}

// Calls Show for every preview, so the old selection loses its border too. The two controls are
// set silently, or their handlers would call Select again.
void TreeFilesView::Select(Item* item) {
    selected = item;
    for (Preview* preview : previews) preview->Show(preview->item == item);
    selection->SetActive(item);
    if (!item) return;
    Kit::Follow(*nameField, item->name);
    activeSwitch->SetOnSilently(item->isActive);
}

void TreeFilesView::ShowLines() {
    // The keys point into the items' names and last as long as this call. If two items share a
    // name, emplace keeps the place of the first.
    std::unordered_map<std::string_view, Vector2> places;
    for (const auto& item : hierarchy.children) places.emplace(item->name, OnCanvas(item->position));
    size_t count = 0;
    for (const auto& item : hierarchy.children) {
        for (const Req& req : item->info->required) {
            if (!places.contains(req.id) || req.id == item->name) continue;
            if (count == lines.size())
                lines.push_back(&Surface::AddThing(*linesLayer, "line").object().Add<LineView>());
            // Lines are used again in order, since dragging comes here at each step: with 10 on
            // the layer and 7 needed, 7 are moved and the last 3 discarded below.
            LineView& line = *lines[count++];
            line.SetEnds(places[req.id], OnCanvas(item->position));
            line.SetColor(Look::NOTE.WithAlpha(IsDrawn(req.type) ? 0.7f : 0.3f));
            line.SetDashed(!IsDrawn(req.type));
        }
    }
    for (; lines.size() > count; lines.pop_back()) Kit::Discard(lines.back()->object());
}

// -- The pointer

Vector2 TreeFilesView::CanvasPointOf(Vector2 screenPoint) const {
    return view.UIToPanZoomPoint(surface->WindowPointOf(screenPoint));
}

void TreeFilesView::OnPointerDown(PointerEvent& event) {
    const Preview* preview = event.over && event.IsPrimary() ? event.over->GetInParents<Preview>() : nullptr;
    dragged = preview ? preview->item : nullptr;
    // For an item this is the pointer's distance from its middle, so it doesn't jump to the
    // pointer when dragged; for the ground it is the canvas point that was pressed.
    grabbed = CanvasPointOf(event.position) - (dragged ? OnCanvas(dragged->position) : Vector2(0));
    if (dragged) Select(dragged.Get());
}

void TreeFilesView::OnDrag(PointerEvent& event) {
    Vector2 way = CanvasPointOf(event.position) - grabbed;
    if (!dragged) {
        // The way is in canvas units and the view's position in window units. At scale 2, a
        // pointer that moves 30 is 15 away on the canvas, so the view moves by 30 and the grabbed
        // point is under the pointer again.
        view.position += way * view.scale;
        return surface->SetView(view);
    }
    // Files have positions in tenths. Adding 0 turns -0 into 0.
    Vector2 place = glm::round(Vector2(way.x, -way.y) / UNIT * 10.0f) / 10.0f + 0.0f;
    // A place of (33.4, -46.2) on the canvas rounds to (1.7, 2.3) in the world. The depth is kept.
    dragged->position = {place, dragged->position.z};
    dragged->Track();
    Select(dragged.Get());
    ShowLines();
}

void TreeFilesView::OnScroll(PointerEvent& event) {
    view.ZoomOut(-event.wheel.y, surface->WindowPointOf(event.position));
    surface->SetView(view);
}

}   // namespace game::AITreeGen

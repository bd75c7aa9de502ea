#include "authoring/editor/CanvasOverlays.h"

#include "engine/base/EnumNames.h"
#include "engine/canvas/FlowLayout.h"

using namespace engine;

namespace game::AITreeGen {

NodeTextField::NodeTextField(TextField& field, NodeEditor& editor, Node* (NodeEditor::*edited)() const,
                             std::string NodeRecord::* text, bool closesEdit)
    : field(&field), text(text) {
    field.OnChanged.Connect([&editor, edited, text](const std::string& typed) {
        if (Node* node = (editor.*edited)()) editor.EditText(*node, text, typed);
    });
    if (closesEdit) field.OnEndEdit.Connect([&editor] { editor.undo.SnapshotAfterChange(); });
}

void CanvasOverlays::Build() {
    SceneObject& column = Look::AddColumn(object(), "top", 4);
    RectOf(column).Fill({.top = 6});
    AddToolbar(column);
    SceneObject& line = Look::AddRow(column, "status line");
    Image& backdrop = line.Add<Image>();
    backdrop.SetStyle(
        {.top = Look::NIGHT.WithAlpha(0.85f), .bottom = Look::NIGHT.WithAlpha(0.85f), .radius = Look::CHIP_RADIUS});
    backdrop.takesPointer = false;
    status = &Kit::AddOneLine(line, "status", Look::NOTE_SIZE, Look::NOTE);
    status->takesPointer = false;
    Look::Align(*status, TextAlign::Center);
    Kit::OnHint.Connect(this, [this](const std::string& text) { hint = text, ShowStatus(); });
    AddInfoBox();
    AddSnackBar();
}

void CanvasOverlays::AddToolbar(SceneObject& column) {
    topBar = &Look::AddRow(column, "top-bar", 16);
    topBar->Add<Image>().SetStyle(Look::Glass(Look::BUTTON_RADIUS));
    topBar->Get<HorizontalLayout>()->SetPadding(Margins::All(8));
    SceneObject& tools = AddRect(*topBar, "toolbar").object();
    tools.Add<FlowLayout>().SetSpacing(4);
    tools.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});

    Kit::AddTool(tools, "save", "Save the project", [this] { core().DoSave(); });
    undoButton = &Kit::AddTool(tools, "undo", "Undo (Ctrl+Z)", [this] { editor().undo.DoUndo(); });
    redoButton = &Kit::AddTool(tools, "redo", "Redo (Ctrl+Shift+Z)", [this] { editor().undo.DoRedo(); });
    using enum NodeEditor::Align;
    for (NodeEditor::Align align : {Left, Right, Top, Bottom}) {
        std::string side = ToLower(NameOf(align));
        Kit::AddTool(tools, "align-" + side, "Line the selected nodes up at the " + side,
                     [this, align] { editor().AlignSelectedNodes(align); });
    }
    for (const char* name : {"distribute-horizontally", "distribute-vertically"})
        Kit::Enable(Kit::AddTool(tools, name, "Nodes can't be distributed", nullptr), false);
    Kit::AddTool(tools, "center-view", "Reset the view", [this] { editor().view = {}; });

    SceneObject& ways = Look::AddRow(*topBar, "ways", 4);
    Kit::AddTool(ways, "tree-files", "Edit the game's own trees", [this] { core().ShowTreeFiles(true); });
    Kit::AddTool(ways, "leave", "Back to the game", [this] { core().Leave(); });
}

void CanvasOverlays::AddInfoBox() {
    infoBox = &Kit::AddCard(object(), "node-info-box");
    infoBox->Get<Image>()->SetStyle(Look::Glass(Look::BUTTON_RADIUS));
    RectOf(*infoBox).SetAnchors(BOTTOM_LEFT, BOTTOM_RIGHT).SetPivot(BOTTOM).SetAnchoredPosition({0, 6});
    infoBox->Add<SizeFitter>().SetFits(false, true);

    SceneObject& kind = Look::AddColumn(*infoBox, "kind", 4);
    kind.Get<VerticalLayout>()->SetSizes(StackLayout::Sizes::Preferred, StackLayout::Sizes::Preferred);
    kind.Get<VerticalLayout>()->SetAlignment(CENTER);
    kind.Add<LayoutElement>().SetPreferredWidth(84);
    infoImage = &NodeFace::AddTo(kind, "node-info-box-image", 64);
    infoType = &Kit::AddWords(kind, "node-info-box-type", "");

    SceneObject& texts = Look::AddColumn(*infoBox, "texts", 6);
    infoTitle = {Kit::AddField(texts, "node-info-box-title", ""), editor(), &NodeEditor::InfoNode, &Node::title};
    infoDescription = {Kit::AddField(texts, "node-info-box-desc", "", 2), editor(), &NodeEditor::InfoNode,
                       &Node::description};
}

void CanvasOverlays::AddSnackBar() {
    snackBar = &Look::AddChip(object(), "", Look::DISMISS);
    snackBar->object().name = "snack-bar";
    snackBar->takesPointer = false;
    SceneObject& chip = *snackBar->object().Parent();
    RectOf(chip).PlaceAt(TOP, {0, -96}, {0, 0});
    chip.Add<SizeFitter>();
    chip.SetActive(false);
}

void CanvasOverlays::SnackBarNotice(const std::string& message) {
    SceneObject& chip = *snackBar->object().Parent();
    snackBar->SetText(message);
    chip.SetActive(true);
    CallLater(*snackBar, 1.5_s, [&chip] { chip.SetActive(false); }).InRealTime();
}

void CanvasOverlays::Refresh() {
    Kit::Enable(*undoButton, editor().undo.CanUndo());
    Kit::Enable(*redoButton, editor().undo.CanRedo());
    ShowStatus();
    const Node* node = editor().InfoNode();
    infoBox->SetActive(node);
    if (!node) return;
    infoImage->object().SetActive(node->picture != nullptr);
    infoImage->Show(*node);
    infoType->SetText(node->type == Node::Type::None ? "" : NameOf(node->type));
    infoTitle.Show(*node);
    infoDescription.Show(*node);
}

void CanvasOverlays::ShowStatus() {
    if (!hint.empty()) status->SetText(hint);
    else if (bench().projects.CurrentName().empty()) status->SetText("No project is open. Create one before you draw.");
    else if (editor().Nodes().empty())
        status->SetText("A right click adds a node. Drag from its blue dot to connect it.");
    else status->SetText(bench().projects.CurrentName());
}

}   // namespace game::AITreeGen

/*
 * Keeps the picture of the node tree in step with the editor's data, on a surface with separate
 * layers for lines, nodes and marks. Build makes the layers and the marks first, because the other
 * methods use their pointers unchecked. Refresh then brings the node views, the lines and the hide
 * button up to date from the editor, in that order. The pointer's marks are driven from outside
 * through ShowNewConnection and ShowSelectionBox, and ConnectionOf leads from an object on the
 * canvas back to the connection it draws.
 */
#include "authoring/editor/NodeCanvas.h"

using namespace engine;

namespace game::AITreeGen {

void NodeCanvas::Build() {
    surface = &Surface::AddTo(object());
    connectionsLayer = &surface->AddLayer("connections");
    nodesLayer = &surface->AddLayer("nodes");
    SceneObject& above = surface->AddLayer("marks");

    newConnection = &Surface::AddThing(above, "new connection").object().Add<LineView>();
    newConnection->SetColor(Look::IDEAS);
    // The line's end follows the pointer, so it must not catch the pointer events meant for what
    // lies beneath it.
    newConnection->takesPointer = false;
    ShowNewConnection(nullptr, {});

    selectionBox = &Surface::AddThing(above, "selection-box");
    Image& box = selectionBox->object().Add<Image>();
    box.SetStyle({.top = Look::HIGHLIGHT.WithAlpha(0.08f),
                  .bottom = Look::HIGHLIGHT.WithAlpha(0.08f),
                  .border = Look::HIGHLIGHT});
    box.takesPointer = false;
    ShowSelectionBox({});

    hideButton = &Kit::AddTool(above, "connection-hide-show", "Hide or show this line",
                               [this] { editor().ToggleHideSelectedConnection(); });
    hideButton->face->SetStyle(Look::Glass(Look::CHIP_RADIUS));
    RectOf(hideButton->object()).SetAnchors(CENTER).SetPivot(TOP_LEFT).SetSizeDelta({28, 28});
}

void NodeCanvas::OnAfterFrame() {
    ToolPart::OnAfterFrame();
    surface->SetView(editor().view);
}

void NodeCanvas::Refresh() {
    RefreshNodes();
    RefreshLines();
    RefreshHideButton();
}

void NodeCanvas::RefreshNodes() {
    // The map's keys are bare addresses. Views whose node has gone are dropped before the loop
    // below, or a new node at a reused address would find the old view.
    std::erase_if(views, [](const auto& entry) {
        if (!entry.second->node) Kit::Discard(entry.second->object());
        return !entry.second->node;
    });
    for (const auto& node : editor().Nodes()) {
        NodeView*& view = views[node.get()];
        if (!view) view = &NodeView::AddTo(*nodesLayer, *node, editor());
        view->Refresh();
    }
}

void NodeCanvas::RefreshLines() {
    // Lines are reused by position, not by connection. With five lines shown and three connections
    // left, objects 0 to 2 are set anew and the last two are discarded.
    size_t count = 0;
    for (const auto& node : editor().Nodes()) {
        for (const Connection& connection : node->requiredConnections) ShowLine(count++, *node, connection);
    }
    for (; lines.size() > count; lines.pop_back()) Kit::Discard(lines.back().first->object());
}

// The line's arrow points from the required node to the one that requires it.
void NodeCanvas::ShowLine(size_t index, const Node& from, const Connection& connection) {
    // RefreshLines counts the index up from 0, so it is at most the size of the list, and equality
    // is the one case in which a line must be added.
    if (index == lines.size())
        lines.emplace_back(&Surface::AddThing(*connectionsLayer, "connection").object().Add<LineView>(), connection);
    auto& [line, shown] = lines[index];
    shown = connection;
    const Node& required = *editor().FindNode(connection.requiredNodeUid);
    // The selected connection is told by its address, so it has to be the very element in the
    // node's own list. A line also lights up when both of its nodes are selected.
    bool isLit = &connection == editor().SelectedConnection() || (from.isSelected && required.isSelected);
    line->SetEnds(required.CenterPoint(), from.CenterPoint());
    line->SetColor(isLit ? Look::HIGHLIGHT : Look::NOTE.WithAlpha(connection.isHidden ? 0.45f : 0.8f));
    line->SetDashed(connection.isHidden);
}

void NodeCanvas::RefreshHideButton() {
    const Connection* selected = editor().SelectedConnection();
    hideButton->object().SetActive(selected);
    if (!selected) return;
    // Half the sum of the two positions is the point midway. For nodes at (0, 0) and (200, 100)
    // that is (100, 50), and the button's top left corner goes to (116, 34).
    Vector2 corners =
        editor().FindNode(selected->fromNodeUid)->position + editor().FindNode(selected->requiredNodeUid)->position;
    Surface::Place(RectOf(hideButton->object()), corners * 0.5f + Vector2(16, -16));
    hideButton->sign->Get<Image>()->SetSprite(Kit::Icon(selected->isHidden ? "show" : "connection-hide-show"));
}

// The result points at the copy kept in the list of lines, so it holds only until a refresh adds,
// drops or overwrites lines.
const Connection* NodeCanvas::ConnectionOf(const SceneObject* object) const {
    auto found = std::ranges::find(lines, object, [](const auto& line) { return &line.first->object(); });
    return found == lines.end() ? nullptr : &found->second;
}

void NodeCanvas::ShowNewConnection(const Node* from, Vector2 to) {
    newConnection->object().SetActive(from);
    if (from) newConnection->SetEnds(from->CenterPoint(), to);
}

void NodeCanvas::ShowSelectionBox(std::optional<Rect> box) {
    selectionBox->object().SetActive(box.has_value());
    if (box) Surface::Place(selectionBox->SetSizeDelta(box->Size()), box->Center());
}

}   // namespace game::AITreeGen

/*
 * Turns pointer and keys into edits of the node tree. A press chooses a gesture, dragging carries
 * it on, and the release finishes it; `gesture`, `grabbed` and `pressedNode` carry the state
 * between these events. Every gesture ends in EndGesture, which also takes the snapshot for undo.
 * Build must have run before any event arrives, since the handlers use the canvas and the menu
 * unchecked.
 */
#include "authoring/editor/CanvasInput.h"

#include "authoring/editor/AlertWindow.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

// In a long frame, a key may have been let go again.
bool IsHeld(Key key) { return input().IsDown(key) || input().WasReleased(key); }

bool CanMultiSelect() { return IsHeld(Key::LeftShift); }
bool IsCommandHeld() { return IsHeld(Key::LeftControl) || IsHeld(Key::LeftCommand); }
bool CanDeselect() { return IsCommandHeld() || IsHeld(Key::LeftAlt); }

// Searches upwards from what the pointer is over, so parts of a node's view count as the node. A
// view that has lost its node counts as nothing.
const NodeView* NodeViewUnder(const PointerEvent& event) {
    const NodeView* view = event.over ? event.over->GetInParents<NodeView>() : nullptr;
    return view && view->node ? view : nullptr;
}

}   // namespace

void CanvasInput::Build(SceneObject& menuLayer) {
    canvas = &AddTo<NodeCanvas>(object(), core());
    menu = &Look::AddContextMenu(menuLayer, "menu");
    auto add = [this](const char* name, const char* text, Kit::Action action) {
        return &Look::AddMenuEntry(*menu, name, text, std::move(action)).object();
    };
    // The view may have been zoomed since the menu was opened.
    auto addNode = [this](Node::Type type) { editor().NewNode(type, CanvasPointOf(menuPoint)); };
    add("new-generator-node", "New generator", [addNode] { addNode(Node::Type::Generator); });
    add("new-research-node", "New research", [addNode] { addNode(Node::Type::Research); });
    // Kept, so that ShowMenu can hide the entry. The action checks the selection again, because
    // `front` needs at least one node.
    setStartEntry = add("set-start-node", "Make it the start", [this] {
        if (!editor().SelectedNodes().empty()) editor().SetStart(*editor().SelectedNodes().front());
    });
    add("clear-all-nodes", "Clear all nodes", [this] { editor().DeleteEverything(); });
}

Vector2 CanvasInput::WindowPointOf(Vector2 screenPoint) const {
    return canvas->GetSurface().WindowPointOf(screenPoint);
}

// Goes from the screen to the window and from there, through the view's pan and zoom, to the
// canvas where the nodes lie.
Vector2 CanvasInput::CanvasPointOf(Vector2 screenPoint) const {
    return editor().view.UIToPanZoomPoint(WindowPointOf(screenPoint));
}

// -- The pointer

void CanvasInput::OnPointerDown(PointerEvent& event) {
    // A second button may be pressed during a drag: the gesture under way is ended before the new
    // one begins.
    EndGesture();
    menu->Hide();
    grabbed = CanvasPointOf(event.position);
    const NodeView* view = NodeViewUnder(event);
    // Any other button on a node counts as a press on the background, so panning can start
    // anywhere.
    if (view && event.IsPrimary()) PressNode(*view, event);
    else PressBackground(event);
}

void CanvasInput::PressNode(const NodeView& view, const PointerEvent& event) {
    Node& node = *view.node;
    bool isOnHandle = view.IsHandle(event.over.Get());
    gesture = isOnHandle ? Gesture::DraggingNewConnection : Gesture::DraggingNodes;
    node.lerpTime = 0;
    editor().DeselectSelectedConnection();
    // A plain press on a node that is already selected keeps the others, so that the group can be
    // dragged together. A press on a handle drops them, even with shift.
    if (isOnHandle || (!CanDeselect() && !node.isSelected && !CanMultiSelect())) editor().DeselectAllNodes();
    CanDeselect() ? editor().DeselectNode(node) : editor().SelectNode(node);
    editor().ShowNodeInfoBox(&node);
    // Both conditions are needed: the first click of a double click may have hit another node.
    if (std::exchange(pressedNode, &node) == &node && event.clicks > 1) editor().ExpandSelection();
    // Comes last, when it is settled which nodes are selected.
    editor().GrabSelected(grabbed);
}

void CanvasInput::PressBackground(const PointerEvent& event) {
    // Forgotten here, so that a click on a node, one beside it and one on it again don't pass for
    // a double click.
    pressedNode = nullptr;
    gesture = event.IsPrimary() ? Gesture::DraggingSelectionBox : Gesture::Panning;
    if (event.IsPrimary() && !CanMultiSelect()) editor().DeselectAllNodes();
    if (const Connection* line = canvas->ConnectionOf(event.over.Get())) editor().SelectConnection(*line);
    else editor().DeselectSelectedConnection();
}

void CanvasInput::OnDrag(PointerEvent& event) {
    Vector2 point = CanvasPointOf(event.position);
    switch (gesture) {
        case Gesture::None: break;
        // The difference is in canvas units, so the scale turns it into window units: 5 at a scale
        // of 2 moves the view by 10. `grabbed` stays as it is, because the next point is computed
        // with the moved view.
        case Gesture::Panning: editor().view.position += (point - grabbed) * editor().view.scale; break;
        case Gesture::DraggingNewConnection: canvas->ShowNewConnection(pressedNode.Get(), point); break;
        case Gesture::DraggingNodes:
            // With such a key held, the press took the node out of the selection, and the others
            // shouldn't move.
            if (!CanDeselect()) editor().DragSelected(point);
            break;
        case Gesture::DraggingSelectionBox:
            // The box may be drawn in any direction, so its corners are sorted: from (8, 2) to (3,
            // 6) gives (3, 2) and (8, 6).
            Rect box{glm::min(grabbed, point), glm::max(grabbed, point)};
            canvas->ShowSelectionBox(box);
            editor().SelectWithin(box, CanMultiSelect());
    }
}

void CanvasInput::OnPointerUp(PointerEvent& event) {
    const NodeView* target = NodeViewUnder(event);
    // The first node may have vanished during the drag. Letting go over empty canvas connects
    // nothing.
    if (gesture == Gesture::DraggingNewConnection && pressedNode && target)
        editor().TryToConnect(*pressedNode, *target->node);
    // The button that pans opens the menu if it was let go without dragging. This has to be asked
    // before EndGesture clears the gesture.
    if (gesture == Gesture::Panning && !event.IsPrimary() && !event.isDragging) ShowMenu(event.position);
    EndGesture();
}

void CanvasInput::EndGesture() {
    gesture = Gesture::None;
    canvas->ShowNewConnection(nullptr, {});
    canvas->ShowSelectionBox({});
    // Taken once at the end instead of during the drag, so that a long drag isn't split into many
    // steps.
    editor().undo.SnapshotAfterChange();
}

void CanvasInput::OnScroll(PointerEvent& event) {
    editor().view.ZoomOut(-event.wheel.y, WindowPointOf(event.position));
}

void CanvasInput::ShowMenu(Vector2 screenPoint) {
    // Kept as a screen point; the entries for new nodes convert it when they are chosen.
    menuPoint = screenPoint;
    setStartEntry->SetActive(editor().SelectedNodes().size() == 1);
    menu->ShowAt(screenPoint);
}

// -- The keys

void CanvasInput::OnFrame() {
    // Runs under an alert as well; only the hot keys wait until it is closed.
    editor().UpdateNodes(float(clocks().RealDeltaTime()));
    if (!core().alert->IsShown()) HotKeysCheck();
}

void CanvasInput::HotKeysCheck() {
    if (input().WasPressed(Key::Escape)) {
        EndGesture();
        menu->Hide();
        editor().DeselectAllNodes();
        editor().DeselectSelectedConnection();
    }
    // While a text field has the focus, these keys edit its text and must not delete nodes.
    if ((input().WasPressed(Key::Delete) || input().WasPressed(Key::Backspace)) && !TextField::IsAnyFocused())
        editor().DeleteSelection();
    // Control or command with Z undoes, and with the left shift key as well it redoes.
    if (input().WasPressed(Key::Z) && IsCommandHeld())
        CanMultiSelect() ? editor().undo.DoRedo() : editor().undo.DoUndo();
}

}   // namespace game::AITreeGen

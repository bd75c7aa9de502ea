#pragma once

#include "authoring/editor/Core.h"
#include "authoring/editor/NodeView.h"

namespace game::AITreeGen {

// A field for one of a node's texts. What is typed into it until the author leaves it is one step for undo.
class NodeTextField {
public:
    NodeTextField() = default;
    NodeTextField(engine::TextField& field, NodeEditor& editor, Node* (NodeEditor::*edited)() const,
                  std::string NodeRecord::* text, bool closesEdit = true);

    void Show(const Node& node) const { Kit::Follow(*field, node.*text); }

private:
    engine::TextField* field = nullptr;
    std::string NodeRecord::* text = nullptr;
};

// What lies over the canvas between the panes: the toolbar, a line of status, the box of the node that was pressed
// last, and short notices.
class CanvasOverlays final : public ToolPart {
public:
    void Build();

    engine::SceneObject& TopBar() const { return *topBar; }
    void SnackBarNotice(const std::string& message);

private:
    void AddToolbar(engine::SceneObject& column);
    void AddInfoBox();
    void AddSnackBar();
    void Refresh() override;
    void ShowStatus();

    engine::SceneObject *topBar = nullptr, *infoBox = nullptr;
    UIButtonBase *undoButton = nullptr, *redoButton = nullptr;
    engine::Label *status = nullptr, *infoType = nullptr, *snackBar = nullptr;
    std::string hint;
    NodeFace* infoImage = nullptr;
    NodeTextField infoTitle, infoDescription;
};

}   // namespace game::AITreeGen

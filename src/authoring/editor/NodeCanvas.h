#pragma once

#include "authoring/editor/Core.h"
#include "authoring/editor/NodeView.h"
#include "authoring/editor/Surface.h"

namespace game::AITreeGen {

// Shows the editor's nodes and lines on a surface, and what the pointer is drawing there.
class NodeCanvas final : public ToolPart {
public:
    void Build();

    const Surface& GetSurface() const { return *surface; }
    const Connection* ConnectionOf(const engine::SceneObject* object) const;   // null unless it is a line

    void ShowNewConnection(const Node* from, engine::Vector2 to);   // the line is hidden without a node
    void ShowSelectionBox(std::optional<engine::Rect> box);

    void OnAfterFrame() override;

private:
    void Refresh() override;
    void RefreshNodes();
    void RefreshLines();
    void ShowLine(size_t index, const Node& from, const Connection& connection);
    void RefreshHideButton();

    Surface* surface = nullptr;
    engine::SceneObject *connectionsLayer = nullptr, *nodesLayer = nullptr;
    std::unordered_map<const Node*, NodeView*> views;
    std::vector<std::pair<LineView*, Connection>> lines;
    LineView* newConnection = nullptr;
    engine::CanvasRect* selectionBox = nullptr;
    UIToggleButton* hideButton = nullptr;
};

}   // namespace game::AITreeGen

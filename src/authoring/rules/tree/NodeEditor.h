#pragma once

#include "authoring/rules/tree/PanZoom.h"
#include "authoring/rules/tree/Undo.h"
#include "engine/base/Event.h"

namespace game {
class Journal;
}

namespace game::AITreeGen {

// The canvas of the editor, without anything to see: its nodes, their requirements, what is selected, and its history.
// Whoever changes a node directly calls MarkChanged, and the shows follow.
class NodeEditor {
public:
    Undo undo{*this};
    PanZoom view;

    NodeEditor() = default;
    NodeEditor(const NodeEditor&) = delete;

    uint64_t Revision() const { return revision; }
    void MarkChanged() { ++revision; }

    // -- Nodes

    const std::vector<std::unique_ptr<Node>>& Nodes() const { return nodes; }
    std::vector<NodeRecord> Records() const;
    Node* FindNode(int32_t uid) const;       // null if there is none
    Node* GetNodeByUid(int32_t uid) const;   // null, with a warning, if there is none
    Node* GetNodeByTitle(std::string_view title) const;
    bool FoundDuplicateKey(const Node& node) const;
    int32_t StartUid() const { return startUid; }

    // Adds the node without the connections of its record. If the x of `startPos` isn't 0, it glides from there to its
    // place.
    Node& AddNode(NodeRecord record, engine::Vector2 startPos = {0, 0});
    int32_t GenerateUID(std::string_view title) const;
    void DeleteNodes(std::vector<Node*> leaving);   // the others are numbered anew
    void RefreshNodeOrder();
    void SetStart(Node& node);
    void ClearAllNodes();
    void RebuildNodes(const std::vector<NodeRecord>& records, Journal& journal);   // replaces all nodes

    void UpdateNodes(float seconds);   // lets the nodes glide
    void CancelAllLoading();

    // -- Requirements

    // A node that is connected gets no lower order than the one that it requires: if it has one, the two exchange their
    // orders, and the answer is true.
    bool ConnectNodes(const Connection& connection);
    Connection* FindConnection(int32_t fromNodeUid, int32_t requiredNodeUid) const;
    void DeleteConnectionOnNode(int32_t fromNodeUid, int32_t requiredNodeUid);
    void SetConnectionState(int32_t fromNodeUid, int32_t requiredNodeUid, bool isHidden);

    // -- The selection, and what the author does to it (NodeEditorEdits.cpp)

    const std::vector<Node*>& SelectedNodes() const { return selectedNodes; }   // in the order of their selection
    void SelectNode(Node& node);
    void DeselectNode(Node& node);
    void DeselectAllNodes();
    void ExpandSelection();   // adds the nodes that require a selected one
    void SelectWithin(const engine::Rect& box, bool keepsOthers);

    Connection* SelectedConnection() const;
    void SelectConnection(const Connection& connection);
    void DeselectSelectedConnection();

    // The node in the box on the canvas, and the one in the panel beside it. Null for none.
    Node* InfoNode() const { return infoNode.Get(); }
    Node* PanelNode() const { return panelNode.Get(); }
    void ShowNodeInfoBox(Node* node);
    void ShowInNodePanel(Node* node);
    void ShowInNodePanelAgain() { ShowInNodePanel(lastPanelNode.Get()); }   // the node that was last there, if any

    void GrabSelected(engine::Vector2 pointer);
    void DragSelected(engine::Vector2 pointer);
    enum class Align : uint8_t { Top, Bottom, Left, Right };
    void AlignSelectedNodes(Align align);   // moves their centres into line with the node that is furthest that way

    // These edits are recorded for undo. An edit of a text stays open until somebody closes it.
    Node& NewNode(Node::Type type, engine::Vector2 position);
    void EditText(Node& node, std::string NodeRecord::* field, const std::string& text);
    void EditType(Node& node, Node::Type type);
    // Lets the second node require the first, in the place of a requirement the other way round.
    void TryToConnect(Node& fromNode, Node& toNode);
    void ToggleHideSelectedConnection();
    void DeleteSelection();
    void DeleteEverything();

private:
    std::vector<Node*> AllNodes() const;
    void AddToSelection(Node& node);
    int32_t NextOrder() const;

    std::vector<std::unique_ptr<Node>> nodes;
    std::unordered_map<int32_t, Node*> byUid;
    std::vector<Node*> selectedNodes;
    std::optional<Connection> selectedConnection;
    engine::Ref<Node> infoNode, panelNode, lastPanelNode;
    int32_t startUid = 0;
    uint64_t revision = 1;
};

}   // namespace game::AITreeGen

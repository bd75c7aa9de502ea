#pragma once

#include "authoring/rules/tree/Node.h"

namespace game::AITreeGen {

class NodeEditor;

// The history of a canvas: which nodes and lines came and went, and what became of types, texts and places. Prices,
// effects, orders and alignments are not in it.
class Undo {
public:
    static constexpr size_t MAX_UNDOS = 128;

    explicit Undo(NodeEditor& editor) : editor(editor) {}

    // An edit is one step from its first opening until it is closed, however many keys or moves lie between. An edit of
    // another node closes it first, and so does whatever else is recorded, undone or redone.
    void SnapshotBeforeChange(Node& node);
    void SnapshotBeforeChange(std::span<Node* const> nodes);
    void SnapshotAfterChange();

    // What is added is recorded afterwards, anything else before it happens. With `toBuffer` the change waits for the
    // next one, and is one step with it.
    void RecordAdd(const Node& node);
    void RecordAdd(const Connection& connection, bool exchangedOrders);   // of the two nodes
    void RecordDelete(std::span<Node* const> nodes);                      // records the nodes with all their lines
    void RecordDelete(const Connection& connection, bool toBuffer = false);
    void RecordEdit(const Connection& connection);

    bool CanUndo() const { return applied > 0 || !edited.empty(); }
    bool CanRedo() const { return applied < steps.size() && edited.empty(); }
    void DoUndo();
    void DoRedo();
    void ClearUndos();

private:
    struct Change {
        enum class Type : uint8_t { AddNode, DeleteNode, EditNode, AddConnection, DeleteConnection, EditConnection };

        Type type;
        NodeRecord prevNodeState{}, newNodeState{};   // a node that is added or deleted is in `prevNodeState`
        Connection connection{};
        bool exchangedOrders = false;          // the two nodes of an added connection exchanged them
        std::vector<Connection> lostLines{};   // lines that went with the node, and are in no other change
    };
    using Step = std::vector<Change>;

    void Record(Change change);
    void AddStep(Step step);
    void Apply(Change& change, bool isRedo);
    void SetNodeThere(Change& change, bool isThere);
    std::vector<Connection> LinesAt(const std::set<int32_t>& uids) const;
    void SetThere(const Connection& connection, bool isThere);

    NodeEditor& editor;
    std::vector<Step> steps;
    size_t applied = 0;   // how many steps are in force; the rest were undone
    Step buffer;
    std::vector<std::pair<engine::Ref<Node>, NodeRecord>> edited;   // what nodes were when the edit was opened
};

}   // namespace game::AITreeGen

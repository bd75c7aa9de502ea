#include "authoring/rules/tree/NodeEditor.h"

#include "authoring/rules/Journal.h"
#include "engine/base/RandomBetween.h"

using namespace engine;

namespace game::AITreeGen {

// -- Finding nodes

std::vector<NodeRecord> NodeEditor::Records() const {
    std::vector<NodeRecord> records;
    for (const auto& node : nodes) records.push_back(node->ShallowCopy());
    return records;
}

std::vector<Node*> NodeEditor::AllNodes() const {
    std::vector<Node*> all;
    for (const auto& node : nodes) all.push_back(node.get());
    return all;
}

Node* NodeEditor::FindNode(int32_t uid) const {
    auto found = byUid.find(uid);
    return found == byUid.end() ? nullptr : found->second;
}

Node* NodeEditor::GetNodeByUid(int32_t uid) const {
    Node* node = FindNode(uid);
    if (!node) LogWarning("Didn't find Node uid: {}", uid);
    return node;
}

Node* NodeEditor::GetNodeByTitle(std::string_view title) const {
    auto found = std::ranges::find_if(nodes, [&](const auto& node) { return node->title == title; });
    if (found != nodes.end()) return found->get();
    LogWarning("Didn't find Node title: {}", title);
    return nullptr;
}

bool NodeEditor::FoundDuplicateKey(const Node& node) const {
    return std::ranges::any_of(nodes,
                               [&](const auto& other) { return other.get() != &node && other->key == node.key; });
}

// -- Adding and deleting

int32_t NodeEditor::GenerateUID(std::string_view title) const {
    constexpr uint32_t MOST_CLASHES = 99;
    for (uint32_t clashes = 0; clashes < MOST_CLASHES; ++clashes) {
        auto uid = int32_t(uint32_t(NameHash(title)) + clashes);
        if (!FindNode(uid)) return uid;
        LogInfo("didFindClash title: {}", title);
    }
    LogWarning("GenerateUID() Too many tries. Gave up");
    return 0;
}

int32_t NodeEditor::NextOrder() const {
    int32_t highest = 0;
    for (const auto& node : nodes) highest = std::max(highest, node->order);
    return highest == std::numeric_limits<int32_t>::max() ? highest : highest + 1;
}

Node& NodeEditor::AddNode(NodeRecord record, Vector2 startPos) {
    if (record.uid == 0) record.uid = GenerateUID(record.title);
    if (record.color == CLEAR) record.color = {RandomBetween(0, 1), RandomBetween(0, 0.5), RandomBetween(0, 1)};
    if (record.order == Node::NEXT_ORDER) record.order = NextOrder();
    record.requiredConnections.clear();

    Node& node = *nodes.emplace_back(std::make_unique<Node>());
    static_cast<NodeRecord&>(node) = std::move(record);
    node.toPos = node.position;
    if (startPos.x != 0) node.position = startPos, node.lerpTime = 1;
    byUid.emplace(node.uid, &node);
    DeselectAllNodes();
    return node;
}

void NodeEditor::DeleteNodes(std::vector<Node*> leaving) {
    if (leaving.empty()) return;
    std::ranges::sort(leaving);
    auto isLeaving = [&](Node* node) { return std::ranges::binary_search(leaving, node); };
    std::erase_if(selectedNodes, isLeaving);
    std::erase_if(nodes, [&](const auto& node) { return isLeaving(node.get()); });
    byUid.clear();
    for (const auto& node : nodes) byUid.emplace(node->uid, node.get());
    for (const auto& node : nodes)
        std::erase_if(node->requiredConnections,
                      [&](const Connection& line) { return !FindNode(line.requiredNodeUid); });
    if (!SelectedConnection()) DeselectSelectedConnection();
    RefreshNodeOrder();
}

void NodeEditor::RefreshNodeOrder() {
    std::ranges::stable_sort(nodes, {}, [](const auto& node) { return node->order; });
    int32_t order = 0;
    for (const auto& node : nodes) {
        if (node->order == 1) startUid = node->uid;
        node->order = ++order;
    }
    MarkChanged();
}

// The tree begins at the node with the order 1, so the one that had it takes the other's.
void NodeEditor::SetStart(Node& node) {
    startUid = node.uid;
    auto first = std::ranges::find(nodes, 1, [](const auto& each) { return each->order; });
    if (first != nodes.end()) (*first)->order = node.order;
    node.order = 1;
    MarkChanged();
}

void NodeEditor::ClearAllNodes() {
    DeleteNodes(AllNodes());
    startUid = 0;
    view = {};
}

void NodeEditor::RebuildNodes(const std::vector<NodeRecord>& records, Journal& journal) {
    ClearAllNodes();
    for (const NodeRecord& record : records) AddNode(record);
    for (const NodeRecord& record : records) {
        for (const Connection& line : record.requiredConnections) {
            if (FindConnection(line.fromNodeUid, line.requiredNodeUid))
                journal.Warn("Found duplicate connections on {}", record.title);
            else if (FindNode(line.fromNodeUid) && FindNode(line.requiredNodeUid)) ConnectNodes(line);
            else journal.Warn("{} requires a node that isn't there; the link is left out", record.title);
        }
    }
}

void NodeEditor::UpdateNodes(float seconds) {
    constexpr float PULL = 4;   // a node glides this many times the way that is left, a second
    for (const auto& node : nodes) {
        if (node->lerpTime <= 0) continue;
        node->lerpTime -= seconds;
        node->position = glm::mix(node->position, node->toPos, std::clamp(seconds * PULL, 0.0f, 1.0f));
        MarkChanged();
    }
}

void NodeEditor::CancelAllLoading() {
    for (const auto& node : nodes) node->isLoadingDescription = node->isLoadingImage = false;
    MarkChanged();
}

// -- Requirements

bool NodeEditor::ConnectNodes(const Connection& connection) {
    Node *from = GetNodeByUid(connection.fromNodeUid), *required = GetNodeByUid(connection.requiredNodeUid);
    if (!from || !required) return false;
    bool exchangesOrders = from->order < required->order;
    if (exchangesOrders) std::swap(from->order, required->order);
    from->requiredConnections.push_back(connection);
    MarkChanged();
    return exchangesOrders;
}

Connection* NodeEditor::FindConnection(int32_t fromNodeUid, int32_t requiredNodeUid) const {
    Node* from = FindNode(fromNodeUid);
    if (!from) return nullptr;
    auto found = std::ranges::find(from->requiredConnections, requiredNodeUid, &Connection::requiredNodeUid);
    return found == from->requiredConnections.end() ? nullptr : &*found;
}

void NodeEditor::DeleteConnectionOnNode(int32_t fromNodeUid, int32_t requiredNodeUid) {
    Node* from = GetNodeByUid(fromNodeUid);
    if (!from) return;
    std::erase_if(from->requiredConnections,
                  [&](const Connection& line) { return line.requiredNodeUid == requiredNodeUid; });
    DeselectSelectedConnection();
}

void NodeEditor::SetConnectionState(int32_t fromNodeUid, int32_t requiredNodeUid, bool isHidden) {
    Connection* connection = FindConnection(fromNodeUid, requiredNodeUid);
    if (!connection) return LogWarning("Didn't find connection from {} to {}", fromNodeUid, requiredNodeUid);
    connection->isHidden = isHidden;
    MarkChanged();
}

}   // namespace game::AITreeGen

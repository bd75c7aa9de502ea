#include "authoring/rules/files/SceneObjectTree.h"

#include "authoring/rules/files/TreeText.h"
#include "engine/base/TakeOut.h"
#include "items/ItemDefs.h"

using namespace engine;

namespace game::LTE::Editor {

namespace {

auto* FindRow(auto& rows, const std::string& id) {
    auto found = std::ranges::find(rows, id, &ItemDefinition::type);
    return found == rows.end() ? nullptr : &*found;
}

auto* LastLevelReq(auto& item) {
    auto found = std::ranges::find(item.required.rbegin(), item.required.rend(), "primary_lock_level", &Req::id);
    return found == item.required.rend() ? nullptr : &*found;
}

std::string Mismatches(const TreeRow& a, const TreeRow& b) {
    auto textOf = [](const std::vector<Req>& reqs, size_t i) {
        return i < reqs.size() ? fmt::format("{} {}", reqs[i].id, reqs[i].need) : "NONE 0";
    };
    std::string report;
    auto [both, either] = std::minmax({a.required.size(), b.required.size()});
    for (size_t i = 0; i < either; ++i) {
        if (i >= both || !IsSameReq(a.required[i], b.required[i]))
            report += fmt::format("{} mismatch: {} {}\n", a.type, textOf(a.required, i), textOf(b.required, i));
    }
    return report;
}

}   // namespace

// -- A node

void SceneObjectNode::Init(const TreeRow& item) {
    name = item.type;
    position = item.position;
    info = item;
}

SceneObjectNode::Preview SceneObjectNode::Refresh() {
    constexpr int MARKED_PICTURE = 245;
    if (logEvents) LogInfo("{}.refresh", name);
    if (!info) return {};
    info->type = name;
    Preview preview{.hasGlitchHandle = info->category == CategoryType::GLITCH, .label = info->title};
    if (info->IsGenerator() || info->category == CategoryType::TROPHY) {
        preview.frame = info->IsGenerator() ? Preview::Frame::Generator : Preview::Frame::Trophy;
        preview.size = 5;
        preview.labelHeight = -3.8f;
        preview.labelScale = info->IsGenerator() ? 1.9f : 1;
        preview.labelColor = WHITE;
    }
    if (info->spriteIndex == MARKED_PICTURE) preview.labelColor = {1, 0, 1};
    return preview;
}

void SceneObjectNode::Track() {
    if (!info) return;
    if (info->position != position && logEvents) LogInfo("{} pos changed", info->type);
    info->position = position;
    info->type = name;
}

// -- Between the file and the nodes

std::vector<SceneObjectNode*> SceneObjectTree::Nodes() const {
    std::vector<SceneObjectNode*> nodes;
    for (const auto& child : children) {
        if (child->isActive && child->info) nodes.push_back(child.get());
    }
    return nodes;
}

bool SceneObjectTree::HasUncommittedChanges() const {
    std::vector<TreeRow> rows;
    for (const SceneObjectNode* node : Nodes()) rows.emplace_back(*node->info).position = node->position;
    return tree && !tree->Holds(rows);
}

bool SceneObjectTree::TryBuildCommitSnapshot(std::vector<TreeRow>& snapshot, std::string& error) const {
    auto fail = [&](std::string why) { return error = std::move(why), snapshot.clear(), false; };
    snapshot.clear();
    error.clear();
    if (!tree) return fail("Tree can't be null. Commit aborted.");
    for (const auto& node : children) {
        if (!node->isActive) continue;
        if (!node->info) return fail("The authoring hierarchy contains a node with no ItemInfo. Commit aborted.");
        const std::string& id = node->info->type;
        if (Trim(id).empty())
            return fail("The authoring hierarchy contains a node with an empty stable ID. Commit aborted.");
        if (FindRow(snapshot, id))
            return fail(
                fmt::format("Duplicate node stable ID '{}'. Commit aborted without changing the tree asset.", id));
        snapshot.emplace_back(*node->info).position = node->position;
    }
    return !snapshot.empty() ||
           fail(fmt::format("The authoring hierarchy contains no nodes. Commit aborted to avoid wiping '{}'.",
                            tree->name));
}

bool SceneObjectTree::TryCommit(std::string& error) {
    std::vector<TreeRow> snapshot;
    if (TryBuildCommitSnapshot(snapshot, error)) error = tree->Store(std::move(snapshot));
    return error.empty();
}

void SceneObjectTree::Commit() {
    std::string error;
    if (TryCommit(error)) journal.Log("Committed {} items to {}", tree->nodes().size(), tree->name);
    else journal.Fail("{}", error);
}

void SceneObjectTree::Import() {
    if (!tree) return (void)journal.Fail("Hey, there's no tree. Aborting.");
    std::map<std::string, SceneObjectNode*> byId;
    for (SceneObjectNode* node : Nodes()) {
        if (!byId.emplace(node->info->type, node).second)
            journal.Warn("Duplicate itemInfoID found: {}", node->info->type);
    }
    for (const TreeRow& item : tree->nodes()) {
        auto known = byId.find(item.type);
        journal.Log("{} {}", known == byId.end() ? "Creating" : "Updating", item.type);
        if (known == byId.end()) children.emplace_back(std::make_unique<SceneObjectNode>())->Init(item);
        else known->second->info = item;
    }
    std::erase_if(children, [&](const auto& node) {
        if (!node->isActive || !node->info || FindRow(tree->nodes(), node->info->type)) return false;
        return journal.Log("Removing {}", node->info->type), true;
    });
}

// -- Between two trees

bool SceneObjectTree::HasTrees(bool both) { return (tree && (tree2 || !both)) || journal.Fail("Tree can't be null"); }

std::vector<TreeRow> SceneObjectTree::FirstOfEachId(const LTE_Tree& from, std::string_view name) {
    std::vector<TreeRow> rows;
    for (const TreeRow& row : from.nodes()) {
        if (FindRow(rows, row.type)) journal.Warn("{} already contains key: {}", name, row.type);
        else rows.push_back(row);
    }
    return rows;
}

void SceneObjectTree::Xfer() {
    if (!HasTrees(true)) return;
    std::vector<TreeRow> sources = FirstOfEachId(*tree, "tree"), targets = FirstOfEachId(*tree2, "tree 2");
    for (const TreeRow& source : sources) {
        if (TreeRow* target = FindRow(targets, source.type)) Transfer(source, *target);
    }
    if (std::string fault = tree2->Store(std::move(targets)); !fault.empty()) journal.Fail("{}", fault);
}

void SceneObjectTree::Transfer(const TreeRow& from, TreeRow& to) {
    for (auto [field, name] : {std::pair(&TreeRow::baseCost, "baseCost"), {&TreeRow::baseIncomeRate, "baseIncome"}}) {
        if (from.*field == to.*field) continue;
        journal.Log("{} {}: {} {}", from.type, name, (from.*field).ToString(), (to.*field).ToString());
        to.*field = from.*field;
    }
    if (LastLevelReq(from) && LastLevelReq(to)) LastLevelReq(to)->need = LastLevelReq(from)->need;
}

void SceneObjectTree::Compare() {
    if (!HasTrees(true)) return;
    std::vector<TreeRow> firsts = FirstOfEachId(*tree, "tree"), seconds = FirstOfEachId(*tree2, "tree 2");
    std::string report;
    for (const TreeRow& first : firsts) {
        if (const TreeRow* second = FindRow(seconds, first.type)) report += Mismatches(first, *second);
    }
    journal.Log("{}", report);
}

// -- Requirements

void SceneObjectTree::HideAscendLines() {
    if (!HasTrees(false)) return;
    for (SceneObjectNode* node : Nodes()) {
        for (Req& req : node->info->required) {
            if (req.id == "stat_ascend" && std::exchange(req.type, ConnectionType::NONE) != ConnectionType::NONE)
                journal.Log("Hiding ascend req for {}", node->name);
        }
    }
    Commit();
}

void SceneObjectTree::RemoveModuleReqs() {
    if (!HasTrees(false)) return;
    for (SceneObjectNode* node : Nodes()) {
        if (node->info->category == CategoryType::ASCENSION) continue;
        for (const Req& req : TakeOut(node->info->required, [](const Req& req) { return req.id.starts_with("a_"); }))
            journal.Log("{} requires: {}", node->info->type, req.id);
    }
    Commit();
}

void SceneObjectTree::PrintMajorGlitches() {
    if (!HasTrees(false)) return;
    std::string list;
    for (const SceneObjectNode* node : Nodes()) {
        const TreeRow& item = *node->info;
        if (!item.IsGenerator() && item.category != CategoryType::TROPHY) continue;
        const std::string* statistic = ItemDefs::FactoryStatIDs().Find(item.type);
        for (const Req& req : item.required) {
            if (!req.id.starts_with("glitch_")) continue;
            if (statistic) {
                list += fmt::format("{}\t{}\t{}\n", req.id, item.type, *statistic);
                break;
            }
            journal.Log("no factory stat for {}", item.type);
        }
    }
    journal.Log("{}", list);
}

}   // namespace game::LTE::Editor

#include "authoring/rules/tree/EditorEventLoader.h"

#include "authoring/rules/Workbench.h"
#include "core/BigDoubleUtil.h"

namespace game::AITreeGen {

namespace {

// The category of each type of node, in the order of the types.
constexpr std::array CATEGORIES = {CategoryType::UPGRADE, CategoryType::RESEARCH, CategoryType::TROPHY,
                                   CategoryType::NONE};
constexpr std::string_view TAP_MULT = "effect_zez_tap", TAP_ADD = "effect_zez_offer";

}   // namespace

std::vector<ProjectFile> EditorEventLoader::GetEvents() const {
    std::vector<ProjectFile> projects;
    for (const auto& [name, event] : legacyEvents) projects.push_back(event.project);
    return projects;
}

bool EditorEventLoader::OpenProject(const std::string& name, const std::function<void()>& beforeReplacing) {
    const LegacyLTE* event = legacyEvents.Find(name);
    if (!event) return bench.journal.Warn("There is no event {} to open", name);
    beforeReplacing();
    std::string sheetId = bench.settings.sheetId;
    bench.settings = event->project.settings;
    bench.settings.sheetId = sheetId;
    bench.editor.RebuildNodes(event->project.nodes, bench.journal);
    bench.files.LeaveFolder();
    return true;
}

Node::Type EditorEventLoader::GetNodeType(const ItemDefinition& item) {
    auto found = std::ranges::find(CATEGORIES, item.category);
    return found == CATEGORIES.end() ? Node::Type::None : Node::Type(found - CATEGORIES.begin());
}

CategoryType EditorEventLoader::CategoryFromNodeType(const NodeRecord& node) { return CATEGORIES[size_t(node.type)]; }

NodeCost EditorEventLoader::ToNodeCost(const Cry& amount) {
    return {
        BigDoubleUtil::Downcast(amount.a), BigDoubleUtil::Downcast(amount.b), amount.c, amount.d, amount.e, amount.f};
}

Cry EditorEventLoader::FromNodeCost(const NodeCost& cost) {
    return {cost.a, cost.b, cost.c, cost.d, cost.e, cost.f, 0, 0};
}

std::vector<Req> EditorEventLoader::ReqsFromConnections(const std::vector<Connection>& connections) const {
    std::vector<Req> reqs;
    for (const Connection& line : connections) {
        if (const Node* required = bench.editor.GetNodeByUid(line.requiredNodeUid))
            reqs.push_back({bench.FullKeyOf(*required), line.requiredCount,
                            line.isHidden ? ConnectionType::NONE : ConnectionType::NORM});
    }
    return reqs;
}

std::vector<Effect> EditorEventLoader::EffsFromNodeEffects(const std::vector<NodeEffect>& effects) const {
    std::vector<Effect> converted;
    for (const NodeEffect& effect : effects) {
        const Node* target = bench.editor.FindNode(effect.targetUid);
        std::string id = target ? bench.FullKeyOf(*target) : std::string(CheckConstUids(effect.targetUid));
        if (!id.empty()) converted.push_back({id, effect.prodBoost});
    }
    return converted;
}

std::vector<NodeEffect> EditorEventLoader::NodeEffectsFromEffects(const std::vector<Effect>& effects) {
    std::vector<NodeEffect> converted;
    for (const Effect& effect : effects) {
        int32_t uid = GetConstUids(effect.id);
        converted.push_back({uid == NodeEffect::NO_TARGET ? NameHash(effect.id) : uid, effect.production});
    }
    return converted;
}

int32_t EditorEventLoader::GetConstUids(std::string_view id) {
    return id == TAP_MULT ? TAP_MULT_UID : id == TAP_ADD ? TAP_ADD_UID : NodeEffect::NO_TARGET;
}

std::string_view EditorEventLoader::CheckConstUids(int32_t uid) {
    return uid == TAP_MULT_UID ? TAP_MULT : uid == TAP_ADD_UID ? TAP_ADD : "";
}

}   // namespace game::AITreeGen

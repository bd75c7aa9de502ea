#pragma once

#include "authoring/rules/tree/ProjectFile.h"
#include "engine/base/OrderedMap.h"
#include "items/ItemDefinition.h"

namespace game::AITreeGen {

class Workbench;

// One of the game's own events, as a project.
struct LegacyLTE {
    std::string name;
    ProjectFile project;
};

// Opens the game's own events as projects, and says how their items and the editor's nodes correspond. Nothing fills
// `legacyEvents` yet, and nothing is written back.
class EditorEventLoader {
public:
    static constexpr int32_t TAP_MULT_UID = 2, TAP_ADD_UID = 3;   // stand for the effects on taps

    explicit EditorEventLoader(Workbench& bench) : bench(bench) {}

    engine::OrderedMap<std::string, LegacyLTE> legacyEvents;
    std::vector<ProjectFile> GetEvents() const;
    // Puts the event onto the canvas, as ProjectFileIO::TryOpenProject does. The sheet's id stays as it was.
    bool OpenProject(const std::string& name, const std::function<void()>& beforeReplacing);
    void SaveProject(const std::vector<NodeRecord>&) {}

    static Node::Type GetNodeType(const ItemDefinition& item);
    static CategoryType CategoryFromNodeType(const NodeRecord& node);
    static NodeCost ToNodeCost(const Cry& amount);
    static Cry FromNodeCost(const NodeCost& cost);

    std::vector<Req> ReqsFromConnections(const std::vector<Connection>& connections) const;
    // Leaves out effects without a target.
    std::vector<Effect> EffsFromNodeEffects(const std::vector<NodeEffect>& effects) const;
    static std::vector<NodeEffect> NodeEffectsFromEffects(const std::vector<Effect>& effects);
    // The uid that stands for an effect on taps; NO_TARGET for any other id.
    static int32_t GetConstUids(std::string_view id);
    // The effect on taps for which a uid stands; "" for any other uid.
    static std::string_view CheckConstUids(int32_t uid);

    // --- Called by nobody today

    void PrepareEvents() {}
    static int64_t ToUnixTime(engine::TimePoint utc) { return int64_t(std::floor(utc.UnixSeconds())); }

private:
    Workbench& bench;
};

}   // namespace game::AITreeGen

#pragma once

#include "authoring/rules/services/Errands.h"
#include "authoring/rules/tree/Node.h"

namespace engine {
class Json;
}

namespace game::AITreeGen {

class Workbench;

// The client of the spreadsheet in which a tree is balanced; docs/authoring.md has its requests. Each request is about
// the sheet and the tree that the project names, and ends in one call of `done`, unless it is cancelled.
class TuningSheetService {
public:
    struct Outcome {
        bool isGood;
        std::string message;   // never with the access code in it
    };
    using Done = std::function<void(const Outcome&)>;

    // The values that a node takes from its row. Where the row has none, the node keeps its own.
    struct TuningNode {
        std::optional<std::string> tooltip;
        std::optional<NodeCost> cost, production;
    };

    explicit TuningSheetService(Workbench& bench) : bench(bench) {}

    static bool IsSetUp();   // the settings name an address
    bool IsSyncing() const { return underWay > 0; }

    void StartPullRequest(Done done);
    void StartPushRequest(Done done);   // only calls the sheet: no node is sent
    void Cancel();

    void SyncPulledNodes(const std::map<std::string, TuningNode>& rows);   // `rows` by the full keys of their nodes
    static const char* ConnectionTypeFromString(std::string_view word);    // the word for the export's "lineType"

private:
    engine::Routine Call(bool isPush, Done done);
    void TakeRows(const engine::Json& data);

    Workbench& bench;
    int underWay = 0;
    Errands errands;
};

}   // namespace game::AITreeGen

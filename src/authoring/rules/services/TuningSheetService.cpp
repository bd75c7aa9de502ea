#include "authoring/rules/services/TuningSheetService.h"

#include "authoring/rules/Workbench.h"
#include "core/Settings.h"
#include "engine/net/Address.h"
#include "engine/net/Http.h"
#include "engine/system/Browser.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

constexpr const char *SHEET_ADDRESS = "tuning_sheet", *ACCESS_CODE = "tuning_sheet_code";

std::string QueryFor(const ProjectSettings& project) {
    return fmt::format("tool=true&sheetId={}&eventName={}", EscapeForUrl(project.sheetId),
                       EscapeForUrl(project.treeName));
}

HttpRequest RequestFor(const ProjectSettings& project, bool isPush) {
    HttpRequest request{.url = fmt::format("{}?pass={}&{}", Setting(SHEET_ADDRESS), EscapeForUrl(Setting(ACCESS_CODE)),
                                           QueryFor(project)),
                        .timeLimit = 60_s,
                        .maxReplyBytes = 8 << 20};
    if (!isPush) return request;
    request.method = "POST";
    request.headers = {{"Content-Type", "application/json"}};
    request.body = "{}";
    return request;
}

// The sheet's answer may quote the request, with the access code in it.
std::string WithoutCode(std::string text) {
    const std::string& code = Setting(ACCESS_CODE);
    return code.empty() ? text : ReplaceAll(ReplaceAll(std::move(text), EscapeForUrl(code), "..."), code, "...");
}

// Throws what went wrong, on the way or in the sheet.
Json DataOf(const HttpResponse& response, const std::string& sheetId) {
    if (response.result != RequestResult::Success) throw std::runtime_error(response.error);
    Json reply = ParseJson(response.body);
    LogInfo("{}", WithoutCode(reply["eventName"].Text()));
    if (reply["data"].IsNull()) throw std::runtime_error("data is null");
    std::string error = reply["data"]["error"].Text();
    if (!error.empty()) throw std::runtime_error(fmt::format("Sheet Id ({}): {}", sheetId, error));
    return reply["data"];
}

}   // namespace

bool TuningSheetService::IsSetUp() { return !Setting(SHEET_ADDRESS).empty(); }

void TuningSheetService::StartPullRequest(Done done) {
    LogInfo("Requesting data from... {}?{}", WithoutSecrets(Setting(SHEET_ADDRESS)), QueryFor(bench.settings));
    errands.Start(Call(false, std::move(done)));
}

void TuningSheetService::StartPushRequest(Done done) {
    if (bench.settings.sheetId.empty()) return done({false, "No Sheet Id set in project's setting"});
    errands.Start(Call(true, std::move(done)));
}

void TuningSheetService::Cancel() {
    errands.StopAll();
    underWay = 0;
}

Routine TuningSheetService::Call(bool isPush, Done done) {
    std::string sheetId = bench.settings.sheetId;
    auto exchange = std::make_shared<HttpExchange>(RequestFor(bench.settings, isPush));
    ++underWay;
    co_await exchange;
    --underWay;
    bench.editor.MarkChanged();   // the spinner of the project's panel stops, whoever began the call
    Outcome outcome{true, isPush ? "The sheet was called." : "Finished syncing"};
    try {
        Json data = DataOf(exchange->Response(), sheetId);
        if (!isPush) TakeRows(data);
    } catch (const std::runtime_error& error) {
        outcome = {false, WithoutCode(error.what())};
        bench.journal.Warn("{}", outcome.message);
    }
    done(outcome);
}

// All rows are read before any is applied: a reply with a fault changes nothing.
void TuningSheetService::TakeRows(const Json& data) {
    if (data["nodes"].IsNull()) throw std::runtime_error("data.data.nodes is null");
    std::map<std::string, TuningNode> rows;
    for (const Json& row : NodesOf(data)) {
        auto [entry, isNew] = rows.try_emplace(row["key"].Text());
        auto& [key, node] = *entry;
        if (!isNew) throw std::runtime_error(fmt::format("The sheet has the key {} twice", key));
        if (!row["tooltip"].IsNull()) node.tooltip = row["tooltip"].Text();
        if (!row["cost"].IsNull()) node.cost = ReadCost(row["cost"]);
        if (!row["production"].IsNull()) node.production = ReadCost(row["production"]);
    }
    SyncPulledNodes(rows);
}

void TuningSheetService::SyncPulledNodes(const std::map<std::string, TuningNode>& rows) {
    std::set<std::string> taken;
    for (const auto& node : bench.editor.Nodes()) {
        auto row = rows.find(bench.FullKeyOf(*node));
        if (row == rows.end() || !taken.insert(row->first).second) continue;
        node->description = row->second.tooltip.value_or(node->description);
        node->cost = row->second.cost.value_or(node->cost);
        node->production = row->second.production.value_or(node->production);
    }
    bench.editor.MarkChanged();
}

const char* TuningSheetService::ConnectionTypeFromString(std::string_view word) {
    return ToLower(word) == "none" ? "0" : ToLower(word) == "thick" ? "2" : "1";
}

}   // namespace game::AITreeGen

#pragma once

#include "core/BigNumber.h"
#include "tuning/rules/autosim/ReportDefinition.h"

namespace game {

class ItemInfo;

// The benchmarks of somebody's playtest, with the rows that were noted for them.
struct PlaytestReport {
    explicit PlaytestReport(const ReportDefinition& def);

    std::map<std::string, Benchmark> benchmarks;   // those of earlier runs count as met
    std::vector<std::vector<std::string>> events;
    std::string name;   // the user's name on this machine, until somebody sets another
};

// Keeps the report of a playtest: one for the main simulation, and a new one whenever an event is entered or left.
// There is no spreadsheet to send it to yet, so no row is noted and nothing is uploaded.
class PlaytestLogger {
public:
    static PlaytestLogger& Instance();   // made at the first call
    static bool IsEventMode();

    void OnSceneLoaded();
    void OnItemBought(const ItemInfo&) {}
    void OnReset() {}
    void Upload() {}
    static const std::string& GetUploadSheetId();

    std::vector<std::string> CreateArray();   // a row with the present state of the game

    std::string savedName;
    std::optional<PlaytestReport> report;

    // --- Called by nobody today

    void UploadTo(std::string_view /*sheetId*/, std::string_view /*sortOn*/, int /*max*/,
                  const std::function<void()>& /*onSuccess*/, const std::function<void()>& /*onFailure*/) {}
    static void OnSuccess() { engine::LogInfo("Data Uploaded successfully."); }
    static void OnFailure() { engine::LogInfo("Data Failed to upload."); }
    // The name that was typed is not kept: all rows get the one among the preferences.
    void OnSaveName(const std::string& name);

private:
    void BeginReport(std::string name);

    bool lastEventMode = false;
    double lastPurchase = 0;   // the time played at the last row
};

}   // namespace game

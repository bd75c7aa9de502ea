#pragma once

namespace game::SaveFileParserUtil {

// The report of a tool, a line for each entry. It stays in memory until somebody prints it or writes it to a file.
class TaskLog {
public:
    int numTotal = 0, numLog = 0, numWarn = 0, numError = 0;

    void Log(std::string_view msg);
    void LogWarning(std::string_view msg);
    void LogError(std::string_view msg);
    void LogLineRaw(std::string_view msg);   // counts in the total only, and is never mirrored
    void LogCounts();

    // From now on each entry also goes to the program's log.
    void SetMirrorToEngineLog(bool bSetMirror) { bMirrorToEngineLog = bSetMirror; }

    bool IsEmpty() const { return log.empty(); }
    const std::string& ToString() const { return log; }
    bool WriteToFile(const std::filesystem::path& filename) const;

    // --- For tests and tools

    void PrintToEngineLog(bool bForceAsError) const;   // as one message, as grave as its gravest entry

private:
    void LogImpl(engine::LogLevel level, std::string_view severity, std::string_view msg);

    std::string log;
    bool bMirrorToEngineLog = false;
};

}   // namespace game::SaveFileParserUtil

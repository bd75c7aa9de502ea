/*
 * Gathers a tool's messages in one string and counts them by severity. Log, LogWarning and
 * LogError each raise their own counter and go through LogImpl, which writes the prefix and leaves
 * the text, the newline and the total to LogLineRaw.
 */
#include "save/tools/TaskLog.h"

#include "engine/system/Files.h"

using engine::LogLevel;

namespace game::SaveFileParserUtil {

void TaskLog::Log(std::string_view msg) {
    ++numLog;
    LogImpl(LogLevel::Info, "", msg);
}

void TaskLog::LogWarning(std::string_view msg) {
    ++numWarn;
    LogImpl(LogLevel::Warning, "WARN: ", msg);
}

void TaskLog::LogError(std::string_view msg) {
    ++numError;
    LogImpl(LogLevel::Error, "ERROR: ", msg);
}

void TaskLog::LogImpl(LogLevel level, std::string_view severity, std::string_view msg) {
    log += severity;
    LogLineRaw(msg);
    if (bMirrorToEngineLog) engine::WriteLog(level, std::string(msg));
}

void TaskLog::LogLineRaw(std::string_view msg) {
    ++numTotal;
    log += msg;
    log += '\n';
}

void TaskLog::LogCounts() {
    // The counts are formatted before Log raises them, so this line leaves itself out: after a
    // single warning it reads "Total Logged: 1, Logs: 0, Warns: 1, Errors: 0".
    Log(fmt::format("Total Logged: {}, Logs: {}, Warns: {}, Errors: {}", numTotal, numLog, numWarn, numError));
}

bool TaskLog::WriteToFile(const std::filesystem::path& filename) const {
    std::string fault;
    if (engine::WriteFile(filename, log, &fault)) return true;
    engine::LogError("error writing log to file '{}': {}", filename.string(), fault);
    return false;
}

void TaskLog::PrintToEngineLog(bool bForceAsError) const {
    LogLevel level = bForceAsError || numError > 0 ? LogLevel::Error : numWarn > 0 ? LogLevel::Warning : LogLevel::Info;
    engine::WriteLog(level, log);
}

}   // namespace game::SaveFileParserUtil

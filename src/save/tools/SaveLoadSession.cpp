/*
 * Prints each error as soon as it is added and keeps it, so that PrintErrors can repeat the list
 * later. Reading and writing have one static session each.
 */
#include "save/tools/SaveLoadSession.h"

namespace game {

void SaveLoadError::Print(bool forceLogError) const {
    engine::LogLevel level = forceLogError ? engine::LogLevel::Error : logType;
    engine::WriteLog(level, key.empty() ? message : fmt::format("{}, key='{}'", message, key));
    // Neither forceLogError nor logType touches this line: the words of an exception are logged as
    // an error.
    if (!exception.empty()) engine::WriteLog(engine::LogLevel::Error, exception);
}

SaveLoadSession& SaveLoadSession::GetReadSession() {
    static SaveLoadSession session(true);
    // All callers share the one object, so fetching it again also empties the list for whoever
    // still holds the earlier reference.
    session.errors.clear();
    return session;
}

SaveLoadSession& SaveLoadSession::GetWriteSession() {
    static SaveLoadSession session(false);
    session.errors.clear();
    return session;
}

void SaveLoadSession::LogExceptionError(std::string key, std::string message, const std::exception& fault) {
    Add({.key = std::move(key), .message = std::move(message), .exception = fault.what()});
}

void SaveLoadSession::PrintErrors() const {
    for (const SaveLoadError& error : errors) error.Print();
}

void SaveLoadSession::Add(SaveLoadError error) {
    error.isRead = isRead;
    error.Print();
    errors.push_back(std::move(error));
}

}   // namespace game

#pragma once

#include "engine/base/Log.h"

namespace game {

struct SaveLoadError {
    std::string key, message;
    engine::LogLevel logType = engine::LogLevel::Error;
    bool isRead = true;
    std::string exception{};   // the words of what was thrown, if anything was

    void Print(bool forceLogError = false) const;
};

// Collects what goes wrong while a tool reads or writes a save, so that it can be told again at the end.
class SaveLoadSession {
public:
    static SaveLoadSession& GetReadSession();   // each call begins anew

    void LogError(std::string key, std::string message) { Add({std::move(key), std::move(message)}); }
    void LogExceptionError(std::string key, std::string message, const std::exception& fault);

    bool HadErrors() const { return !errors.empty(); }
    int CountErrors() const { return int(errors.size()); }
    void PrintErrors() const;

    // --- Called by nobody today

    static SaveLoadSession& GetWriteSession();

private:
    explicit SaveLoadSession(bool isRead) : isRead(isRead) {}
    void Add(SaveLoadError error);

    bool isRead;
    std::vector<SaveLoadError> errors;
};

}   // namespace game

#include "online/rules/backend/BackendTypes.h"

#include "engine/base/Log.h"

namespace game {

std::string_view BackendError::CodeName() const {
    using enum BackendErrorCode;
    switch (Error) {
        case Unknown: break;
        case ConnectionError: return "ConnectionError";
        case InvalidParams: return "InvalidParams";
        case AccountNotFound: return "AccountNotFound";
        case UnknownError: return "UnknownError";
        case NameNotAvailable: return "NameNotAvailable";
        case NotAuthenticated: return "NotAuthenticated";
        case InvalidSessionTicket: return "InvalidSessionTicket";
        case UsersAlreadyFriends: return "UsersAlreadyFriends";
    }
    return "Unknown";
}

std::string BackendError::GenerateErrorReport() const { return fmt::format("{}: {}", CodeName(), Message); }

void BackendError::Log(std::string_view before) const {
    using enum BackendErrorCode;
    bool isNotNow = Type == ErrorType::NotLoggedIn || Type == ErrorType::PlayerInactive;
    bool isMistyped =
        Error == InvalidParams || Error == AccountNotFound || Error == NameNotAvailable || Error == UsersAlreadyFriends;
    engine::LogLevel level = isNotNow || isMistyped ? engine::LogLevel::Info : engine::LogLevel::Error;
    engine::WriteLog(level, fmt::format("{}{}", before, GenerateErrorReport()));
}

}   // namespace game

#pragma once

#include "engine/base/Lasting.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

class HomeService;

// Addresses that the home service answers as a web service would: see ServerMono::Send.
namespace HomeRoutes {
inline constexpr std::string_view SCHEME = "home:";
inline constexpr const char* GLOBAL_VARIABLES = "home:/global-vars-get";
inline constexpr const char* TIME = "home:/global-datetime-get";
inline constexpr const char* REMOTE_CONFIG = "home:/remote-config";
inline constexpr const char* REDEEM_CODE = "home:/api/public/redeem-code";
// And the code of a language: those for testers.
inline constexpr std::string_view LATEST_PATCH_NOTES = "home:/api/public/patch-notes/latest/";
inline constexpr std::string_view NOTES = "home:/notes/";   // and the name of a file or folder of content/service/notes
}   // namespace HomeRoutes

// Carries requests to the home service and its answers back to the main thread.
class HomeLink {
public:
    struct Request {
        std::string name;     // of its type, or its address
        std::string caller;   // a player's id
        engine::Duration timeLimit;
        std::function<void(HomeService&)> work;                         // may run on the service's thread
        std::function<void(const std::optional<BackendError>&)> then;   // once, in a later frame
    };
    static void Send(Request request);

    // From here on the service has a thread of its own. Where time is simulated it has none, and answers in the next
    // frame.
    static void UseThread();
    static void Close();

    // What tests can change: the folder that stands for content/service, before the first request.
    inline static engine::Lasting<std::filesystem::path> contentFolder;
    // They also decide how a request fares. One that fails isn't served; one whose answer is late is.
    struct Trouble {
        std::optional<BackendErrorCode> error = {};
        engine::Duration delay = {};
    };
    inline static engine::Lasting<std::function<Trouble(std::string_view requestName)>> trouble;
};

}   // namespace game

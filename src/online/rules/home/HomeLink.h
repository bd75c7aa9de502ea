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
// The notes for testers. The code of a language follows the address.
inline constexpr std::string_view LATEST_PATCH_NOTES = "home:/api/public/patch-notes/latest/";
// Notes of the game. The name of a file or folder of content/service/notes follows the address.
inline constexpr std::string_view NOTES = "home:/notes/";
}   // namespace HomeRoutes

// Carries requests to the home service and its answers back to the main thread.
class HomeLink {
public:
    struct Request {
        std::string name;     // the request's type or address
        std::string caller;   // a player's id
        engine::Duration timeLimit;
        std::function<void(HomeService&)> work;                         // may run on the service's thread
        std::function<void(const std::optional<BackendError>&)> then;   // once, in a later frame
    };
    static void Send(Request request);

    // The games of other players may use the service's file, too: the settings name one by its path. A plain name is a
    // file in the data folder, where the player is alone.
    static bool IsShared();

    // Gives the service a thread of its own from now on. Where time is simulated, it has none and answers in the next
    // frame.
    static void UseThread();
    static void Close();

    // Tests can put another folder in the place of content/service, before the first request.
    inline static engine::Lasting<std::filesystem::path> contentFolder;
    // Tests can also let a request fail, which then isn't served, or delay its answer.
    struct Trouble {
        std::optional<BackendErrorCode> error = {};
        engine::Duration delay = {};
    };
    inline static engine::Lasting<std::function<Trouble(std::string_view requestName)>> trouble;
};

}   // namespace game

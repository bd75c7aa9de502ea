#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/scene/Component.h"

namespace engine {
enum class RequestResult : uint8_t;
}

namespace game {

namespace Server {

// Texts by name with which content is switched on and off without a new version of the game: the schedule of events,
// contests, links. They come from the home service, and there are none until it has answered.
class GlobalVars {
public:
    using Map = std::map<std::string, std::string, std::less<>>;

    inline static engine::Lasting<Map> vars;
    static std::string Get(std::string_view key);                           // "" when it is missing
    static bool IsOn(std::string_view key) { return Get(key) == "true"; }   // "True" is off

    static void GetGlobalVars();
    static void OnGotGlobalVars(std::optional<Map> data);   // without data the old variables stay

    inline static engine::Event<> onGotGlobalVars;
    inline static engine::Event<engine::RequestResult, const std::string&> onFailedToGetGlobalVars;
};

// Asks for the service's clock, without a login.
class Timer {
public:
    static void StartGetRequest();

    inline static engine::Event<engine::TimePoint> onGotServerDataTime;   // in local time
    inline static engine::Event<const std::string&> onFailToGetServerDateTime;
};

}   // namespace Server

// Asks for the global variables soon after its scene has begun, and again for as long as there is no connection.
class StartServer : public engine::Component {
public:
    void OnStart() override;

private:
    void InitServer();
};

}   // namespace game

#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "online/rules/together/TapBatch.h"

namespace engine {
class Json;
enum class RequestResult : uint8_t;
}   // namespace engine

namespace game::Server {

// All players tap towards a common goal, by plain requests to "live_api_host". No event of the game uses it yet.
class ClickTest {
public:
    struct ClickTestSettingsData {
        double clickBatchSendRate = 0, pollRate = 0;   // seconds of game time
        double totalClicks = 0, clickGoal = 0;

        static ClickTestSettingsData FromJson(const engine::Json& json);
    };

    inline static engine::Lasting<std::optional<ClickTestSettingsData>> settings;
    inline static engine::Lasting<SharedTaps> taps;
    inline static engine::Lasting<bool> canPoll = true,
                                        pause = false;   // canPoll = false ends the polls; pause skips them
    inline static engine::Event<> gotClickTestSettingsCallbacks;
    inline static engine::Event<engine::RequestResult, const std::string&> failedGetClickTestSettingsCallback;

    // Asks for the settings; with them the polls and posts begin, in place of those of an earlier call.
    static void BeginClickTestLiveOp(std::string userId);
    static void Click() { taps->Click(); }
};

}   // namespace game::Server

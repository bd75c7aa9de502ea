#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "online/rules/together/TapBatch.h"

namespace game::Server {

// All players tap one rock towards a common goal. This class uses a websocket; ClickTest does the same by plain
// requests.
class Rock {
public:
    struct RockSettingsData {
        double clickBatchSendRate = 0, pollRate = 0;   // seconds; a poll rate of 0 sends no pings
        double totalClicks = 0, clickGoal = 0, maxClicksPerSecond = 0;
    };

    inline static engine::Lasting<std::optional<RockSettingsData>> settings;   // none until the server has sent them
    inline static engine::Lasting<SharedTaps> taps;
    inline static engine::Event<> gotRockSettingsCallbacks, failedGetRockSettingsCallback;

    static void Connect();   // does nothing while "live_websocket_host" isn't set
    static void Disconnect();
    static bool isConnected();

    static void Click() { taps->Click(); }
    static void Update(double seconds);   // once a frame: pings, and sends the taps
};

}   // namespace game::Server

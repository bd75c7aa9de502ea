#pragma once

// How long ago a player last did something in an event. The time is that of their statistic: minutes since 1970.
namespace game::Activity {

constexpr double TIME_AWAY_SLEEP_MODE = 480;

int StampOfNow();   // the value for a player who is playing now

enum class AVATAR_ACTIVE_STATE { PLAYING, AFK, SLEEP, NOT_IN_MATCH };
AVATAR_ACTIVE_STATE StateOf(double lastActiveTimeStamp);
std::string GetActiveStatusString(double lastActiveTimeStamp);

}   // namespace game::Activity

#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "hunts/rules/CalendarWindow.h"

// Components that show or hide their object by the date. A component that has hidden its object doesn't look again
// until something else shows the object.
namespace game {

struct CalendarConfig {
    CalendarWindow window;
    bool dontShowFTUE = false;   // only for players who are past the first tetrapod
    bool useUTC = true;          // false: the days are those of the player's time zone
    bool grantPieDay = false;    // the achievement of Pi Day goes to whoever looks at the object for 25 seconds
};

// Shows its object only within the window.
class Calendar_Hide final : public engine::Component {
public:
    void LoadConfig(const CalendarConfig& from) { config = from; }

    void OnEnable() override;
    void OnDisable() override { waitToGrantPiDay.Cancel(); }

    // --- Called by nobody today

    void SaveConfig(CalendarConfig& into) const { into = config; }

private:
    CalendarConfig config;
    std::optional<CalendarWindow::Dates> dates;   // the dates at the component's first look; they don't change
    engine::Tween waitToGrantPiDay;
};

}   // namespace game

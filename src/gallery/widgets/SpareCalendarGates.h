#pragma once

#include "engine/scene/Component.h"
#include "hunts/rules/CalendarWindow.h"

namespace game {

// Hides its object within a span of dates.
class Calendar_Hide_After_Date final : public engine::Component {
public:
    CalendarWindow window;

    void OnStart() override;
};

// Shows its object from a day of the year on.
class Calender_Show_After_Date final : public engine::Component {
public:
    unsigned startMonth = 1, startDay = 1;
    bool newYear = false;   // in December, the date means that day of the coming year

    void OnStart() override;
};

}   // namespace game

#pragma once

// A profile has one statistic for the badges of each event.
namespace game::ProfileBadges {

struct Row {
    std::string statistic;
    std::vector<std::string> items;   // one for each tier; the picture of the first stands for all
};
const std::vector<Row>& Table();

// How many badges the value of an event's statistic stands for. It has two digits for each of the three tiers: the
// number of badges plus 1.
int Count(int value);

}   // namespace game::ProfileBadges

#pragma once

#include "engine/base/Color.h"

namespace game {

// One of the seven mass extinctions in the event about them: a trophy that empties the bank and ends a generator.
struct Extinction {
    std::string_view id, generator;
    int percentLost;   // the share of all species
    engine::Color color;
    const char *dangerTerm, *messageTerm;
    bool isUndecided = false;   // the extinction is still going on, so its card ends with "???"

    static const Extinction* Find(std::string_view id);
    static const Extinction* ThatEnds(std::string_view generator);
    static int GetExtinctionValue(std::string_view id);   // percent that is lost; 100 for any other item
};

// The items whose reveals change the planet: the first brings stage 1, and so on.
std::span<const std::string_view> ItemsOfStages();
int StageReached();

}   // namespace game

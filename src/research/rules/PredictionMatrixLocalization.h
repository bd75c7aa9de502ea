#pragma once

#include "engine/base/Color.h"
#include "engine/base/Time.h"

// How the prediction matrix writes its times, speeds and multipliers.
namespace game::PredictionMatrixLocalization {

const std::string& Max();   // the word in place of a number that has no limit

std::string FormatDuration(engine::Duration duration);      // two parts, with the full names of their units
std::string FormatCountdown(engine::Duration duration);     // two short parts
std::string FormatExactly(engine::Duration duration);       // all parts: "1d 0h 0m 0s"
engine::Duration WholeSeconds(engine::Duration duration);   // rounded up, as all three do it

std::string FormatSpeedMultiplier(double speed);
std::string FormatSpeed(double speed, const engine::Color& highlight);
std::string FormatMultiplier(double multiplier);   // on a card: "x1.063"
std::string FormatBoost(double boost);             // in a comparison: "2x"
std::string Colored(std::string_view text, const engine::Color& color);

}   // namespace game::PredictionMatrixLocalization

#pragma once

#include "items/EventData.h"

// The mass extinctions of the running event, as its record has them.
namespace game::Extinctions {

// The extinction with this id, and the one that ends this generator; null if there is none.
const Extinction* Find(std::string_view id);
const Extinction* ThatEnds(std::string_view generator);
int GetExtinctionValue(std::string_view id);   // percent that is lost; 100 for any other item

}   // namespace game::Extinctions

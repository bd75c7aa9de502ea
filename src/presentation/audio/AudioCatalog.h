#pragma once

#include "engine/base/OrderedMap.h"
#include "presentation/audio/SfxInfo.h"

namespace game {

// Every sound and piece of music that the build has rendered from content/sounds, by id, in the order of the scores.
using AudioCatalog = engine::OrderedMap<std::string, SfxInfo>;

AudioCatalog& audioCatalog();

}   // namespace game

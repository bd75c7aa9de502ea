#pragma once

#include "chamber/rules/SingularityPhase.h"

namespace engine {
class SceneObject;
}

namespace game {

// A head of the semblance stands around its origin and looks along z. Its height is about twice this radius.
constexpr float HEAD_RADIUS = 4.4f;

// The head of a phase in that phase's colours, breathing.
engine::SceneObject& AddHead(engine::SceneObject& parent, SingularityPhase phase);

}   // namespace game

#pragma once

#include "engine/scene/Component.h"

namespace game {

// Tells how long a run to the singularity took. The first run has nothing to be measured against, and passes in
// silence.
class RunTimeNote final : public engine::Component {
public:
    void OnCreate() override;
};

}   // namespace game

#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace game {

// Lets go of what can be loaded again: after a switch of the language, and when memory runs short.
class MemoryPressureResponder {
public:
    static constexpr double kMinSecondsBetweenResponses = 45;

    static void Install(const engine::Mortal& run);
    static void ReleaseCachesAndSweep(const std::string& reason);
    inline static engine::Event<> OnRelease;   // for rooms that keep caches of their own
};

// Stands on a heavy panel, and sweeps when that is closed.
class SweepOnDestroy : public engine::Component {
public:
    void OnDestroy() override;
};

}   // namespace game

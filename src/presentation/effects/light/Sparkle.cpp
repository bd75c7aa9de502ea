/*
 * Runs an endless routine, from enabling to disabling, that waits, jumps to a random place and
 * twinkles there.
 */
#include "presentation/effects/light/Sparkle.h"

#include "engine/base/RandomPlaces.h"
#include "engine/motion/Turns.h"

using namespace engine;

namespace game {

Routine Sparkle::RoutineCR() {
    object().SetScale(0);
    while (true) {
        co_await RealTime{Duration::Seconds(engine::random().Range(MinWaitTime, MaxWaitTime))};
        object().SetPosition(RandomInDisc() * radius);
        auto size = float(engine::random().Range(MinScale, MaxScale));
        twinkling = Drive(*this, Duration::Seconds(2 * ScaleTime), [this, size](float t) {
            // The scale is 0 at both ends and `size` halfway, so the jump to the next place is not
            // seen.
            object().SetScale(size * (1 - std::abs(2 * t - 1)));
            object().SetRotation(AboutAxis(Y_AXIS, 360 * t));
        });
        co_await twinkling;
    }
}

void Sparkle::OnDisable() {
    StopRoutines();
    twinkling.Cancel();
}

}   // namespace game

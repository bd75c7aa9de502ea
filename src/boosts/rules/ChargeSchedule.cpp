/*
 * Times the charges and draws their gardens: Step counts up to a wait that it draws anew whenever
 * it runs out, and ChooseGarden may draw the same closed garden twice.
 */
#include "boosts/rules/ChargeSchedule.h"

#include "engine/base/Random.h"

namespace game {

bool ChargeSchedule::Step(double seconds) {
    timer += seconds;
    if (timer <= spawnDuration) return false;
    timer = 0;
    spawnDuration = engine::random().Range(25, 100);
    return true;
}

std::optional<size_t> ChargeSchedule::ChooseGarden(size_t count, const std::function<bool(size_t)>& isOpen) {
    // Without gardens there are no draws, so Range isn't asked for an empty range.
    for (int draws = count > 0 ? 10 : 0; draws > 0; --draws) {
        auto drawn = size_t(engine::random().Range(0, int(count)));
        if (isOpen(drawn)) return drawn;
    }
    return {};
}

}   // namespace game

/*
 * Runs a callback when the component is enabled, after each interval counted in fixed steps, and
 * when the language changes; each run starts the interval anew.
 */
#include "ui/kit/Refresher.h"
#include "text/Localization.h"

using namespace engine;

namespace game {

void Refresher::OnEnable() {
    untilNext = interval;
    refresh();
}

void Refresher::OnFixedStep() {
    untilNext -= Clocks::FIXED_STEP;
    if (untilNext <= 0) OnEnable();
}

void RefreshEvery(SceneObject& object, Duration interval, std::function<void()> refresh) {
    object.Add<Refresher>([&](Refresher& refresher) {
        refresher.interval = interval.Seconds();
        refresher.refresh = std::move(refresh);
        localization().OnLanguageChanged.Connect(&refresher, [&refresher] {
            // A hidden one is skipped, as OnEnable refreshes it once it is shown.
            if (refresher.IsActive()) refresher.OnEnable();
        });
    });
}

}   // namespace game

/*
 * Both signs poll: at each frame they copy `precent` to the ring's fill or the bar's width, so a
 * caller just sets the field.
 */
#include "gallery/widgets/ProgBars.h"

#include "core/Constants.h"
#include "engine/base/Clocks.h"
#include "engine/motion/Turns.h"

namespace game {

void ProgBarRadial::OnFrame() {
    if (fg) fg->SetFillAmount(float(precent));
    if (!fullSpeed) return;
    fullSpeed->object().SetActive(precent >= 2);
    if (precent < 2) return;
    double speed = Constants::BOOST_PRODUCTION > 0 ? 210 : 50;
    fullSpeed->object().SetRotation(fullSpeed->object().Rotation() *
                                    engine::AboutAxis(engine::Z_AXIS, float(-speed * engine::clocks().DeltaTime())));
}

void ProgBarWorldSpace::OnFrame() {
    // A size of 0.8 at half progress gives 0.4, and a larger product stops at 1.
    if (scalePivot) scalePivot->SetScale({std::clamp(float(size * precent), 0.0f, 1.0f), 1, 1});
}

}   // namespace game

/*
 * Brings progress displays up to date in each frame from plain fields, so a new value shows
 * without a call.
 */
#include "ui/kit/ProgBars.h"

#include "core/Constants.h"
#include "engine/base/Clocks.h"

namespace game {

static glm::quat TurnedBy(double degrees) { return glm::angleAxis(glm::radians(float(degrees)), glm::vec3(0, 0, 1)); }

void ProgBarRadial::OnFrame() {
    if (fg) fg->SetFillAmount(float(precent));
    if (!fullSpeed) return;
    fullSpeed->object().SetActive(precent >= 2);
    if (precent < 2) return;
    double speed = Constants::BOOST_PRODUCTION > 0 ? 210 : 50;
    // The minus turns it clockwise: 210 degrees a second make 4.2 in a frame of 0.02 seconds.
    fullSpeed->object().SetRotation(fullSpeed->object().Rotation() * TurnedBy(-speed * engine::clocks().DeltaTime()));
}

void ProgBarWorldSpace::OnFrame() {
    if (scalePivot) scalePivot->SetScale({std::clamp(float(size * precent), 0.0f, 1.0f), 1, 1});
}

void UISpinner::OnFrame() {
    // The remainder keeps the angle small before TurnedBy narrows it to float, where a long
    // running time would make the turning coarse.
    if (icon) icon->SetRotation(TurnedBy(std::fmod(engine::clocks().Time() * spinMod * 100, 360)));
}

}   // namespace game

/*
 * Flips the consent for targeted ads at a press, then picks the icon from the policy's answer, not
 * a copy.
 */
#include "gallery/widgets/AdConsent.h"

#include "online/rules/telemetry/PolicyOption.h"

using namespace engine;

namespace game {

void AdConsent::ButtonPress() {
    PolicyOption::SetTargetAdvertisements(!PolicyOption::IsTargetAdvertisements());
    SetGraphic();
}

void AdConsent::SetGraphic() {
    if (icon) icon->SetSprite(PolicyOption::IsTargetAdvertisements() ? txtOn : txtOff);
}

}   // namespace game

#include "events/money/MoneyLever.h"

#include "engine/motion/Turns.h"
#include "events/money/MoneyMachine.h"
#include "presentation/audio/AudioController.h"

using namespace engine;

namespace game {

void MoneyLever::SetAngle(float degrees) {
    angle = degrees;
    pivot->SetRotation(Euler({-angle, 0, 0}));
}

float MoneyLever::GetMaxRot() const { return spawner->IsReady() ? maxRot : lockedMaxRot; }

void MoneyLever::ResetLever(Duration dur, Duration delay) {
    SetAngle(maxRot);
    rising = DriveValue(*this, maxRot, minRot, dur, [this](float degrees) { SetAngle(degrees); }).Delay(delay);
}

void MoneyLever::OnBeginDrag(PointerEvent& event) {
    rising.Cancel();
    startY = event.position.y;
    startRotX = angle;
    isTriggering = false;
    if (spawner->IsReady()) return;
    AudioController::getSingleton().PlaySfx("locked"_sound);
    spawner->FlashNotReady();
}

void MoneyLever::OnDrag(PointerEvent& event) {
    if (rising.IsRunning()) return;   // the deposit has taken the lever out of the player's hand
    SetAngle(std::clamp(startRotX + (startY - event.position.y) * sensitivity, minRot, GetMaxRot()));
    if (angle <= triggerRot || std::exchange(isTriggering, true)) return;
    AudioController::getSingleton().PlaySfx("moneyLever"_sound);
    spawner->TriggerDeposit(this);
}

// The lever of a full machine stays where it was let go.
void MoneyLever::LetGo() {
    if (!spawner->IsReady() && !rising.IsRunning()) SetAngle(minRot);
}

// Whoever leaves the room in the middle of a pull lets the lever go.
void MoneyLever::OnDisable() {
    if (pivot && spawner) LetGo();
}

}   // namespace game

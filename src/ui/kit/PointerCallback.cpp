#include "ui/kit/PointerCallback.h"

using namespace engine;

namespace game {

void BaseButtonWorldSpace::OnPointerClick(PointerEvent& event) {
    // Nobody means a button that has come below the hand since the last click.
    if (auto act = onButtonDown; act && event.IsPrimary() && !event.isStray) act();
}

}   // namespace game

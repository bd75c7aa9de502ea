#include "ui/kit/PointerCallback.h"

using namespace engine;

namespace game {

void BaseButtonWorldSpace::OnPointerClick(PointerEvent& event) {
    if (auto act = onButtonDown; act && event.IsPrimary()) act();
}

}   // namespace game

#include "ui/kit/UISpinner.h"

#include "engine/base/Clocks.h"
#include "engine/motion/Turns.h"

namespace game {

void UISpinner::OnFrame() {
    if (icon)
        icon->SetRotation(
            engine::AboutAxis(engine::Z_AXIS, float(std::fmod(engine::clocks().Time() * spinMod * 100, 360))));
}

}   // namespace game

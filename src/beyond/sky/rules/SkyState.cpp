/*
 * Makes the shared state on demand, whenever the static Ref is empty.
 */
#include "beyond/sky/rules/SkyState.h"

using namespace engine;

namespace game {

SkyState& skyState() {
    static Ref<SkyState> state;
    if (!state) state = world().Active().Add("Sky state").Add<SkyState>();
    return *state;
}

}   // namespace game

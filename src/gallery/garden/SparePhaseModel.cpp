/*
 * Lends `logic` to the integration component beside it while enabled; `logic` must not change
 * meanwhile, since unloading goes by its pointer.
 */
#include "gallery/garden/SparePhaseModel.h"
#include "events/garden/PhaseModel.h"

using namespace engine;

namespace game {

void LTEM_IncomeLogicComponent::OnEnable() {
    if (auto* integration = Get<LteModelSubControllerIntegration>()) integration->LoadLogic(logic);
}

void LTEM_IncomeLogicComponent::OnDisable() {
    if (auto* integration = Get<LteModelSubControllerIntegration>()) integration->UnloadLogic(logic.get());
}

}   // namespace game

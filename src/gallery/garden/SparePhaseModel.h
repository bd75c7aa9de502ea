#pragma once

#include "engine/scene/Component.h"
#include "events/rules/GardenProgress.h"

namespace game {

// Puts another logic in charge for as long as it is enabled.
class LTEM_IncomeLogicComponent final : public engine::Component {
public:
    std::shared_ptr<ILTEMLogic> logic;

    void OnEnable() override;
    void OnDisable() override;
};

}   // namespace game

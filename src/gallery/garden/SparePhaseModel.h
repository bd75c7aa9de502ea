#pragma once

#include "engine/scene/Component.h"
#include "events/rules/GardenProgress.h"

namespace game {

// While this component is enabled, its `logic` decides how far the event's garden has grown.
class LTEM_IncomeLogicComponent final : public engine::Component {
public:
    std::shared_ptr<ILTEMLogic> logic;

    void OnEnable() override;
    void OnDisable() override;
};

}   // namespace game

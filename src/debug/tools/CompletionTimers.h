#pragma once

#include "engine/base/Lasting.h"
#include "engine/scene/Component.h"

namespace game {

class Cry;

// Says above each tile of the main simulation how long its price takes to earn.
class CompletionTimers final : public engine::Component {
public:
    inline static engine::Lasting<bool> debugShowCompletionTimers = false;

    static std::string TimeLeft(const Cry& cost, const Cry& incomePerSecond);   // "" without a price or an income

    void OnFixedStep() override;

private:
    std::map<std::string, engine::Ref<engine::SceneObject>> labels;   // by item
    double untilNext = 0;
};

}   // namespace game

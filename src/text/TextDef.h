#pragma once

#include "ads/rules/ADBoostButton.h"
#include "core/GameScene.h"

namespace game::TextDef {

// The icon that incomes carry while they are boosted; "" when they aren't.
inline std::string getBoostStatus() {
    ADBoostButton::BoostType boost = ADBoostButton::BoostStatus();
    if (boost == ADBoostButton::BoostType::NONE) return "";
    bool isOverdrive = boost == ADBoostButton::BoostType::OVERDRIVE;
    if (GameScene::IsDinosaurSim()) return isOverdrive ? " <sprite=13>" : " <sprite=12>";
    return isOverdrive ? " <sprite=5>" : " <sprite=6>";
}

}   // namespace game::TextDef

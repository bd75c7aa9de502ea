/*
 * Recolours the first mesh renderer below its object if the achievement is already unlocked when
 * the component starts. A later unlock shows only once SetMap is called.
 */
#include "beyond/sky/looks/MarsTerraformState.h"

#include "items/Achievement.h"
#include "presentation/effects/materials/Dissolve.h"
#include "tree/nodes/NodeLabels.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void MarsTerraformState::OnStart() {
    if (Achievement::findAchievement("achievement_terraform").isAchievementUnlocked()) SetMap();
}

void MarsTerraformState::SetMap() const {
    // Includes inactive objects, so that the colours can be set while the renderer is hidden.
    auto& ground = object().GetInChildren<MeshRenderer>(Inactive::Include)->overrides;
    ground.Set("_Low", Color::Hex(0x3f7d3a));
    ground.Set("_High", Color::Hex(0xb9945a));
    ground.Set("_Patches", Color::Hex(0x1d5fa8, 0.5f));
    ground.Set("_Air", Color::Hex(0x7ab8ff, 0.6f));
}

}   // namespace game

#pragma once

#include "menu/saves/UISavePopupPanel.h"

namespace engine {
class SceneObject;
}

// The save manager: a card for each place in which copies of the game lie.
namespace game::UISaveParentPanel {

void Open();
void OpenAdvancedLocal();   // opens the manager without the account's card

// One card. It follows the sign-in and the network by itself, and leads to its list.
void AddCard(engine::SceneObject& panel, UISavePopupPanel::SaveType type);

}   // namespace game::UISaveParentPanel

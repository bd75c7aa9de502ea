#pragma once

namespace game {

struct MissionGroup;

// The panel that says which missions a prize still waits for. Its rows show their progress while it is open.
namespace UnlockDetailUI {
void ShowPopup(MissionGroup& group, bool bGamepadTriggered = false);
}

}   // namespace game

#pragma once

#include "tree/nodes/Ghost.h"

namespace game {

class ItemInfo;

// The way into the first reboot, for a player who has never seen the reality engine.
class PrestigeManager {
public:
    // Asks whether to leave the first world for a larger one. Once at a time.
    static void TriggerFirstPrestige();
    static void TriggerFirstReboot();

    static void RebootWarning();   // tells that the simulation is at its limit
    // Warns that life on land takes more computing power. If the player goes on, buys the item and claims its mission.
    static void TetrapodRebootConfirmation(ItemInfo& info);
};

// Makes its object a glitch that explains itself when it is tapped.
class PopupEarlyReboot final : public Ghost {
public:
    void OnCreate() override;

private:
    void TileClick() override { PrestigeManager::RebootWarning(); }
};

}   // namespace game

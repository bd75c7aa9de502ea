#pragma once

namespace game {

// Offers to play an absence out instead of paying its plain income.
class AutomationController {
public:
    static bool Exists();   // in the main simulation, for whoever may use the debug tools
    // Shows a panel while it plays, and then what was bought.
    static void PopOffline(double offlineTime);
};

}   // namespace game

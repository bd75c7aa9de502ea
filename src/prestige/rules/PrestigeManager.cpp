/*
 * Opens the reboot sequence and logs that it was opened, but does nothing for a player who has
 * already prestiged the main simulation.
 */
#include "prestige/rules/PrestigeManager.h"

#include "economy/Calculator.h"
#include "online/rules/telemetry/Analytics.h"
#include "prestige/rules/AssendReset.h"

namespace game {

void PrestigeManager::TriggerFirstPrestige() {
    if (Calculator::HasPrestigedMainSim()) return;
    Analytics::LogFirstReboot("first_reboot_open");
    AssendReset::ShowRebootSequence("tut_oceanlife_popup_title", "tut_oceanlife_popup_body",
                                    "sprites/altsheet/oceanlife");
}

}   // namespace game

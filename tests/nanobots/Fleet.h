#pragma once

#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotClock.h"

namespace game {

inline void Own(std::string_view id, double count = 1) { ItemInfo::FindItem(id).SetOwned(count); }

inline void OwnNanobots(int count) {
    for (int i = 0; i < count; ++i) AutomationManager::GetNanobotItem(i)->SetOwned(1);
}

inline AutomationManager& fleet() { return *AutomationManager::I; }

}   // namespace game

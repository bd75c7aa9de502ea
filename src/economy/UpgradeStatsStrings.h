#pragma once

namespace game {

class ItemInfo;

// What permanent upgrades do, in words.
class UpgradeStatsStrings {
public:
    static std::string GetRealityEngineTooltip(const ItemInfo&) { return ""; }
};

}   // namespace game

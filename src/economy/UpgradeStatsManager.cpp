#include "economy/UpgradeStatsManager.h"

#include "items/ItemInfo.h"

namespace game {

BigNumber UpgradeStatsEntropyGen::GetMultiplierValueReadOnly(const ItemInfo& item, const Effect& effect) const {
    return Pow(BigNumber(effect.production), item.BigOwned());
}

UpgradeStatsManager& upgradeStats() {
    static UpgradeStatsManager manager;
    return manager;
}

}   // namespace game

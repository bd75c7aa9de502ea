#include "save/SaveFile.h"

#include "core/GameScene.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"
#include "save/SaveTexts.h"
#include "save/migration/SaveMigration.h"

namespace game {

namespace {

const std::string SAVE_NUMBER = "saveNumber";

// How many there ever were. For some items a statistic counts them, which outlives reboots.
double TimesEverBought(const ItemInfo& item) {
    bool isCounted = item.IsGenerator() || item.category == CategoryType::TROPHY;
    const std::string* id = isCounted ? ItemDefs::FactoryStatIDs().Find(item.type) : nullptr;
    const ItemInfo* statistic = id ? ItemInfo::FindItemOrNull(*id) : nullptr;
    return statistic ? statistic->owned() : item.dVar4;
}

double Flag(bool value) { return value ? 1 : 0; }

}   // namespace

ItemSaveData::ItemSaveData(const ItemInfo& item)
    : bigOwned(item.BigOwned()), progress(item.progress), automationLevel(item.automationLevel) {
    dVar1 = Flag(item.didShowCutscene);
    bool isShared = ItemDefs::IsMetaVar(item);
    if (GameScene::IsBeyond() && !isShared) {
        bool isDispatch = item.category == CategoryType::DISPATCH;
        if (item.nodeType == NodeType::MANAGER && item.category == CategoryType::UPGRADE)
            progress = std::floor(progress);
        if (isDispatch) dVar1 = item.levels.size() >= 3 ? item.levels[2] : 0;
        double state = isDispatch && !item.levels.empty() ? item.levels[0] : 0;
        dVars = {state, double(item.maxLevelReached), Flag(item.didShowCutscene), double(item.currentLevelReached)};
    } else if (GameScene::IsDinosaurSim() && !isShared) {
        dVars = {item.dVar4};
    } else {
        dVars = {TimesEverBought(item), item.dVar3};
        // How many missions to the stars came back is also counted through all ranks.
        if (isShared && item.maxLevelReached > 0) dVars.push_back(item.maxLevelReached);
    }
}

SaveFile SaveFile::Fresh() {
    SaveFile save;
    for (const SavedValue<bool>* conversion : CONVERSIONS) save.customVars.Set(conversion->Key(), "true");
    return save;
}

int64_t SaveFile::SaveNumber() const {
    constexpr int64_t MOST = int64_t(1) << 53;   // whatever a file says, there is room for higher numbers
    const std::string* number = customVars.Find(SAVE_NUMBER);
    return number ? std::clamp<int64_t>(SaveFileParserUtil::ConvertSavePairToInt(SAVE_NUMBER, *number), 0, MOST) : 0;
}

void SaveFile::SetSaveNumber(int64_t number) { customVars.Set(SAVE_NUMBER, SaveText(number)); }

}   // namespace game

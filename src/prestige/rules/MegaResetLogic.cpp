#include "prestige/rules/MegaResetLogic.h"

#include "items/ItemDefs.h"
#include "level/rules/PlayerLevel.h"
#include "online/rules/telemetry/Analytics.h"
#include "prestige/rules/LegacyProtocolConversion.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "save/SaveTexts.h"
#include "text/NumberFormat.h"

namespace game {

namespace {

ItemInfo& SimSpeedUpgrade() { return *"rebirth_simspeed"_item; }
ItemInfo& ResetCount() { return *"stat_main_simulation_reset_count"_item; }

void WriteOwned(SaveFile& record, const ItemInfo& item, BigNumber owned) {
    for (SaveFile::Items* items : {&record.metaVars, &record.mainItems})
        if (ItemSaveData* entry = items->Find(item.type)) entry->bigOwned = owned;
    if (record.customVars.Find(item.type)) record.customVars.Set(item.type, SaveText(owned));
}

// What the reset earns stands in the converted record only: the player has both or neither.
MegaResetLogic::Result Reset(const char* backupTitle, const ItemInfo& earned) {
    bool hasBackup = SaveSystem::SaveGameAndWait() && SaveFileIO::MakeSaveBackupCopy(backupTitle, true);
    if (!hasBackup) engine::LogError("The backup \"{}\" can't be written; the reset goes on", backupTitle);
    SaveFile record = LegacyProtocolConversion::DoActualLegacyProtocolConversion(SaveSystem::save());
    WriteOwned(record, earned, earned.BigOwned() + 1);
    if (!SaveSystem::ReplaceSave(std::move(record))) {
        engine::LogError("The save of the reset simulation can't be written; the game goes on as it was");
        return {false, MegaResetLogic::WriteFailed};
    }
    return {true, hasBackup ? MegaResetLogic::None : MegaResetLogic::BackupFailed};
}

}   // namespace

bool MegaResetLogic::IsRewardAvailable(WhichReward) {
    return !SimSpeedUpgrade().IsErrorItem() && !SimSpeedUpgrade().OwnsAnyAmountOf();
}

MegaResetLogic::State MegaResetLogic::PickCorrectState() {
    if (IsLegacyProtocolInitialized()) return State::AlreadyClaimed;
    return PlayerLevel::currentLevel() >= MegaReset_RequiredSimLevel ? State::Unlocked : State::Locked;
}

MegaResetLogic::Result MegaResetLogic::PerformLegacyProtocol(WhichReward reward) {
    if (!IsRewardAvailable(reward)) return {false, RewardUnavailable};
    Analytics::RaiseLegacyProtocol();
    Result result = Reset("BeforeLegacyProtocol", SimSpeedUpgrade());
    didJustMegaReset = result.success;
    return result;
}

MegaResetLogic::Result MegaResetLogic::PerformMainSimulationReset() {
    Analytics::RaiseResetMainSimulation();
    Result result = Reset("BeforeResetPrimarySimulation", ResetCount());
    lastResetErrorCode = result.code;
    lastResetErrorMessage =
        result.code == None ? "" : fmt::format("failed to reset primary simulation; error code {}", result.code);
    if (result.code != None) engine::LogError("{}", *lastResetErrorMessage);
    return result;
}

void MegaResetLogic::TryHandleIfJustInitializedLegacyProtocol() {
    if (!SimSpeedUpgrade().OwnsAnyAmountOf() || ResetCount().OwnsAnyAmountOf()) return;
    ResetCount().SetOwned(1);
    engine::LogInfo("updated STAT_RESET_MAIN_SIMULATION_COUNT to 0->1 because of prior Legacy Protocol");
}

std::string MegaResetLogic::ReplaceMegaResetText(const std::string& text) {
    return FormatText(text, "{0}", "{1}", MegaReset_RequiredSimLevel);
}

}   // namespace game

/*
 * Starts the main simulation anew in two ways, as the Legacy Protocol or as a plain reset. Both
 * run through Reset, which claims what is open, saves, makes a backup, converts the save, adds one
 * to the earned item and puts the new record in place. They differ in the item that is raised, in
 * their texts and in what they note about the result.
 */
#include "prestige/rules/MegaResetLogic.h"

#include "engine/base/EnumNames.h"
#include "items/ItemDefs.h"
#include "level/rules/PlayerLevel.h"
#include "missions/rules/PrimaryMissionController.h"
#include "online/rules/telemetry/Analytics.h"
#include "prestige/rules/LegacyProtocolConversion.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "save/SaveTexts.h"
#include "stores/rules/Synthesizer.h"
#include "text/NumberFormat.h"

namespace game {

namespace {

ItemInfo& SimSpeedUpgrade() { return *"rebirth_simspeed"_item; }
ItemInfo& ResetCount() { return *"stat_main_simulation_reset_count"_item; }

// Changes entries that exist and adds none, so the conversion must have kept the item in at least
// one of the three maps for the new count to be stored. Custom variables hold the count as text.
void WriteOwned(SaveFile& record, const ItemInfo& item, BigNumber owned) {
    for (SaveFile::Items* items : {&record.metaVars, &record.mainItems})
        if (ItemSaveData* entry = items->Find(item.type)) entry->bigOwned = owned;
    if (record.customVars.Find(item.type)) record.customVars.Set(item.type, SaveText(owned));
}

struct Kind {
    const char *backupTitle, *backupFailed, *writeFailed;
};
constexpr Kind LEGACY_PROTOCOL{"BeforeLegacyProtocol", "Rebirth: failed to make BeforeLegacyProtocol save backup!",
                               "Failed to WriteNextSave after mega reset logic!"};
constexpr Kind PLAIN_RESET{"BeforeResetPrimarySimulation", "Reset Primary Simulation: failed to make a save backup",
                           "Failed to WriteNextSave after simulation reset logic!"};

// What the reset earns stands in the converted record only: the player has both or neither. A reset goes on without its
// backup, and the game goes on as it was if the new save can't be written.
MegaResetLogic::Result Reset(const Kind& kind, const ItemInfo& earned) {
    // What the player has earned and not taken yet would go with the synthesizer and the missions. Missions also pay
    // between two worlds and behind a show, where nobody can claim them.
    FreeRiduviInit::Claim(false);
    // Claims come before the save and the conversion, so that what they pay is in both the backup
    // and the new record.
    if (PrimaryMissionController* missions = primaryMissions())
        for (MissionsV2::Mission* mission : missions->ClaimableMissions()) missions->Runtime().ConfirmClaim(*mission);
    // No backup is made if saving fails, as it might hold an older state. Either failure is
    // reported in the same way.
    bool hasBackup = SaveSystem::SaveGameAndWait() && SaveFileIO::MakeSaveBackupCopy(kind.backupTitle, true);
    if (!hasBackup) engine::LogError("{}", kind.backupFailed);
    SaveFile record = LegacyProtocolConversion::DoActualLegacyProtocolConversion(SaveSystem::save());
    // The live item is only read: with a count of 2 the record gets 3, and the item itself still
    // says 2 if the write below fails.
    WriteOwned(record, earned, earned.BigOwned() + 1);
    if (!SaveSystem::ReplaceSave(std::move(record))) {
        engine::LogError("{}", kind.writeFailed);
        return {false, MegaResetLogic::WriteFailed};
    }
    // A missing backup gives a code other than None along with success, so whether the reset took
    // place must be read from success.
    return {true, hasBackup ? MegaResetLogic::None : MegaResetLogic::BackupFailed};
}

}   // namespace

// The answer is the same for each reward. Since the conversion keeps the upgrade, a protocol that
// succeeded closes the way to a second one.
bool MegaResetLogic::IsRewardAvailable(WhichReward) {
    return !SimSpeedUpgrade().IsErrorItem() && !SimSpeedUpgrade().OwnsAnyAmountOf();
}

MegaResetLogic::State MegaResetLogic::PickCorrectState() {
    // This is asked before the level, so that a player who has begun anew below the required level
    // sees the protocol as claimed and not as locked.
    if (IsLegacyProtocolInitialized()) return State::AlreadyClaimed;
    return PlayerLevel::currentLevel() >= MegaReset_RequiredSimLevel ? State::Unlocked : State::Locked;
}

MegaResetLogic::Result MegaResetLogic::PerformLegacyProtocol(WhichReward reward) {
    if (!IsRewardAvailable(reward)) {
        engine::LogWarning("WARN: choosen reward not available! {}", engine::NameOf(reward));
        return {false, RewardUnavailable};
    }
    Analytics::RaiseLegacyProtocol();
    Result result = Reset(LEGACY_PROTOCOL, SimSpeedUpgrade());
    // A failed attempt sets this to false, too.
    didJustMegaReset = result.success;
    return result;
}

MegaResetLogic::Result MegaResetLogic::PerformMainSimulationReset() {
    Analytics::RaiseResetMainSimulation();
    Result result = Reset(PLAIN_RESET, ResetCount());
    // Code and message are written on each reset, so an old error doesn't outlast a later reset
    // without one.
    lastResetErrorCode = result.code;
    lastResetErrorMessage =
        result.code == None ? "" : fmt::format("failed to reset primary simulation; error code {}", result.code);
    if (result.code != None) engine::LogError("{}", *lastResetErrorMessage);
    return result;
}

void MegaResetLogic::TryHandleIfJustInitializedLegacyProtocol() {
    // Acts only if the upgrade is owned and no reset was counted. The count of 1 set below makes
    // later calls return here, and a higher count is left alone.
    if (!SimSpeedUpgrade().OwnsAnyAmountOf() || ResetCount().OwnsAnyAmountOf()) return;
    ResetCount().SetOwned(1);
    engine::LogInfo("updated STAT_RESET_MAIN_SIMULATION_COUNT to 0->1 because of prior Legacy Protocol");
}

std::string MegaResetLogic::ReplaceMegaResetText(const std::string& text) {
    // The first two arguments are the placeholders themselves, so those stay in the text, and the
    // level is the third argument.
    return FormatText(text, "{0}", "{1}", MegaReset_RequiredSimLevel);
}

}   // namespace game

/*
 * Carries an older save through the conversion in two halves, with the stage between them. At load
 * ConvertOrResume turns old progress into bank, items and notes of what is still owed;
 * CompleteConversion later hands out what the player's reboots or estimated level justify, then
 * saves. PrepareBackup has to come before ConvertOrResume, which marks the save as converted, and
 * a marked save is no longer copied. Items change by direct counts, so TellTheEconomy must follow
 * before a rate or an estimate is relied on.
 */
#include "oldsaves/rules/RealityRebootConversion.h"

#include "chamber/semblance/rules/SemblancePriorities.h"
#include "core/Constants.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Log.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "oldsaves/rules/ConversionTables.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/telemetry/Analytics.h"
#include "prestige/rules/LevelUnlocks.h"
#include "prestige/rules/RealityEngineRespec.h"
#include "prestige/rules/ResearchChips.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "save/Serializer.h"
#include "save/migration/SaveMigration.h"
#include "save/tools/SaveKeys.h"
#include "text/LocalizedUiText.h"

namespace game {

using Conversion = RealityRebootConversion;
using enum ConversionStage;
using SaveConversion::SetStage;

namespace {

// Two hours of income, which UpdateResetPurchases adds to the bank when it judges which nodes the
// player could have paid for.
constexpr double INCOME_SECONDS_FOR_NODES = 7200;

// Worked out from the stage at each ConvertOrResume, so a game that was closed before the cap gets
// it after the next load.
engine::Lasting<bool> capTime = false;

const ConversionTables& tables() { return ConversionTables::Loaded(); }

std::filesystem::path BackupFile() {
    return SaveFileIO::ConvertSaveFileTitleToSaveFilename("BeforeRealityRebootSaveConversion");
}

bool Owns(std::string_view id) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(id);
    return item && item->OwnsAnyAmountOf();
}

void SetOwned(std::string_view id, double amount) {
    if (ItemInfo* item = ItemInfo::FindItemOrNull(id)) item->SetOwned(amount);
}

// An item that only the old game sold is known from the record alone.
bool WasOwned(const ConversionTables::ConversionBuy& buy) {
    // The record holds the count as text. A missing entry, or one that doesn't parse, counts as 0
    // and so as not owned.
    const std::string* text = SaveSystem::save().customVars.Find(buy.oldId);
    return Owns(buy.oldId) || (text && BigNumber::Parse(*text).value_or(0) > 0);
}

// A save without the mark that has rebooted into the present reality engine needs no conversion.
bool IsOld() { return !rebootConverted && !(Owns("stat_ascend"_id) && Owns("a_entrobit_compiler"_id)); }

void TellTheEconomy() {
    // Counts first, then the upgrade stats, then the rate that is worked out from them. In another
    // order the rate could be cached from counts that no longer hold.
    ItemInfo::InvalidateCaches();
    upgradeStats().MarkStale();
    Calculator::SetRateCache();
    Calculator::CallOnUpdate();
}

// --- Items that the player is still to get are noted among the states of the save.

std::string DueKey(std::string_view id) { return fmt::format("rebootConvDue_{}", id); }
// Only the presence of the key matters, not the 1. The note stays with the save until Settle
// removes it, so an animal can be owed over many loads.
void Owe(std::string_view id) { SaveSystem::statesDictionary().Set(DueKey(id), 1); }
bool IsOwed(std::string_view id) { return SaveSystem::statesDictionary().Has(DueKey(id)); }
void Settle(std::string_view id) { SaveSystem::statesDictionary().Remove(DueKey(id)); }

// --- The initial conversion

std::optional<ConversionTables::Target> FindGrant(bool hadRebooted) {
    // After a reboot, the first owned entry of the table that carries entrobits decides the grant,
    // so the order of the table matters. Only when there is none do the targets below decide.
    if (hadRebooted) {
        for (const auto& buy : tables().conversionBuys)
            if (WasOwned(buy) && buy.entrobits > 0) return {{buy.oldId, buy.entrobits, buy.ideabits}};
    }
    const auto& targets = hadRebooted ? tables().postSingTargets : tables().preSingTargets;
    // Searches from the end, so the last target that fits wins, and one without a type fits
    // everybody. With the types "", A and B in that order, a player who owns only A fails B and
    // gets the grant of A.
    auto last = std::find_if(targets.rbegin(), targets.rend(),
                             [](const auto& target) { return target.type.empty() || Owns(target.type); });
    return last == targets.rend() ? std::nullopt : std::optional(*last);
}

void ConvertMetabits(bool hadRebooted) {
    std::optional<ConversionTables::Target> grant = FindGrant(hadRebooted);
    // Without a grant the bank stays as it was, and none of the items below is given.
    if (!grant) return;
    Cry bank = Calculator::bank();
    // These two currencies are replaced, not added to; the others keep what the old save held.
    bank.d = grant->entrobits;
    bank.g = grant->ideabits;
    Calculator::SetBank(bank);
    for (const char* id : {"a_ascension"_id, "achievement_reality_machine"_id, "a_entrobit_compiler"_id})
        SetOwned(id, 1);
    if (grant->ideabits > 0) SetOwned("a_ideabit_compiler"_id, 1);
}

// Gives the item and everything that it requires. The bank pays only if it has more than the price in every currency.
void BuyOrForce(std::string_view id) {
    ItemInfo* item = ItemInfo::FindItemOrNull(id);
    if (!item || item->IsErrorItem() || item->owned() >= 1) return;
    // Marked as owned before the requirements are followed, so items that require each other can't
    // recurse for ever. An item that is owned already ends the walk there, and its own
    // requirements aren't looked at.
    item->SetOwned(1);
    if (Cry cost = item->cost(); Calculator::bank() > cost) Calculator::SetBank(Calculator::bank() - cost);
    for (const Req& req : item->required) BuyOrForce(req.id);
}

void ConvertRealityEnginePurchases() {
    // The successors are gathered before the loop below sets counts to 0, because WasOwned reads
    // those same counts.
    std::vector<std::string> successors;
    for (const auto& buy : tables().conversionBuys)
        if (WasOwned(buy)) successors.push_back(buy.newId);
    for (auto& [id, item] : ItemInfo::items())
        if (item->category == CategoryType::ASCENSION && Conversion::IsNotIgnoredType(id)) item->SetOwned(0);
    for (const std::string& id : successors) BuyOrForce(id);
    TellTheEconomy();
}

// Runs after the reality engine's purchases, so prices are held against what these have left in
// the bank. The middle list is only set aside: UpdateResetPurchases looks at the owed nodes again.
// Nothing is deducted here, so a bank of 100 lets two nodes at 80 both stay.
void AdjustOwnedNodes() {
    for (const std::string& id : tables().resetPurchasesFor) SetOwned(id, 0);
    for (const std::string& id : tables().resetPurchasesIfNotAfford) {
        // Only the price counts: the item is owned, and most can't be bought twice.
        if (!Owns(id) || Calculator::CanPlayerAffordPrice(ItemInfo::FindItem(id).cost())) continue;
        SetOwned(id, 0);
        Owe(id);
    }
    for (auto& [id, item] : ItemInfo::items())
        if (item->IsSimScoreLocked() && !item->MetSimScoreRequirement() && item->category != CategoryType::STORE)
            item->SetOwned(0);
}

// A prize is withheld at -1, and due at 0.
void UnlockRebootPrizes() {
    auto isWithheld = [](const char* id) { return ItemInfo::FindItem(id).owned() == -1; };
    auto release = [&](std::initializer_list<const char*> ids, const char* prize) {
        // Once released, none of the ids is at -1 any more, so a later call neither resets the
        // counts nor logs the prize again.
        if (std::ranges::none_of(ids, isWithheld)) return;
        for (const char* id : ids) SetOwned(id, 0);
        Analytics::LogGotRebootPrize(prize);
    };
    release({"ach_you_were_here"_id}, "all");
    // The beta prize is still withheld at this point because its own release comes last. If that
    // moved up, beta players would fail this check and miss the two prizes inside.
    if (isWithheld("ach_reboot_beta"_id)) {
        if (Owns("stat_feliformes"_id)) release({"store_cos_earth_gold"_id}, "more_sing_gold");
        if (Owns("stat_sing"_id) || Owns("achievement_singularity"_id))
            release({"store_icon_reboot_reward_2"_id}, "more_sing");
    }
    if (Owns("a_ideaSpeed_doubler_2"_id)) release({"ach_neutrino"_id, "a_neutrino_relic"_id}, "neutrino");
    if (PlayerStatistics::IsBetaPlayer()) release({"ach_reboot_beta"_id}, "beta");
}

// The conversion counts as a reboot.
void ConvertProgress() {
    ItemInfo& ascensions = *"stat_ascend"_item;
    // Both are read before they change: the next line adds a reboot and ConvertMetabits overwrites
    // the bank. A player with 3 reboots is converted as one who had rebooted, and convAscensions
    // becomes 4; with none it becomes 1, which CompleteConversion takes as never rebooted.
    double reboots = ascensions.owned(), metabits = Calculator::bank().d;
    ascensions.ModifyOwned(1);
    Conversion::convAscensions = ascensions.OwnedInt();
    // The animals are noted first, while the old counts are still untouched by the steps that set
    // items to 0.
    for (const auto& animal : tables().storeConversions)
        if (WasOwned(animal)) Owe(animal.newId);
    ConvertMetabits(reboots > 0);
    ConvertRealityEnginePurchases();
    AdjustOwnedNodes();
    UnlockRebootPrizes();
    TellTheEconomy();
    Analytics::LogSaveConverted(metabits, reboots);
    // Set last, so this stage means that each step above has run.
    SetStage(InitialConversion);
}

// --- The completion

bool IsOpenedByLevels(const ItemInfo& item) {
    using enum CategoryType;
    constexpr CategoryType KINDS[] = {UPGRADE, RESEARCH, UPGRADE_TECH, RESEARCH_TECH, GLITCH};
    return item.HasSimLevelReq() && std::ranges::count(KINDS, item.category) > 0;
}

// For a player who never rebooted: gives what the estimated level opens. The limit is inclusive,
// so at an estimate of 20 an item that requires 20 is given and one that requires 21 is not.
// BuyOrForce may also bring in requirements that this loop would have passed over.
void UnlockPredictedSimLevel() {
    int projected = PlayerLevel::CalculateEstimatedLevelIn(1);
    for (auto& [id, item] : ItemInfo::items()) {
        if (!IsOpenedByLevels(*item) || item->GetRequiredSimScore() > projected) continue;
        BuyOrForce(id);
        item->PassSimLevelGate();   // not OpenBySimLevel, which would also end the chapter of a glitch
    }
    ResearchChips::AllocatePlayerLevelPoints(projected);
    Conversion::CheckStore(projected);
}

// Each node that the whole sum could pay comes back. Nothing is spent.
void UpdateResetPurchases() {
    // The estimate needs a fresh rate, since the caller has just given out items. With 50 in the
    // bank and 200 to be earned, nodes at 240 and at 250 both come back, and one at 260 doesn't.
    TellTheEconomy();
    Cry estimate = Calculator::CalculateAddedIncome(INCOME_SECONDS_FOR_NODES, true) + Calculator::bank();
    for (const std::string& id : tables().resetPurchasesIfNotAfford) {
        if (IsOwed(id) && ItemInfo::FindItem(id).cost() <= estimate) SetOwned(id, 1);
        // Settled whether or not the node came back, so this is its only second chance.
        Settle(id);
    }
}

}   // namespace

void Conversion::PrepareBackup(const SaveFile& record) {
    std::error_code ignored;
    // A copy that exists is never overwritten, so the first one stays. If the check itself fails,
    // it counts as no copy and a new one is written.
    if (!IsOld() || std::filesystem::is_regular_file(BackupFile(), ignored)) return;
    std::string fault;
    if (!SaveFileIO::WriteSaveBytes(BackupFile(), Quillon::Serializer::ToByteArray(record), fault))
        throw std::runtime_error(LocalizedUiText::Format("save_no_copy_to_convert", fault));
}

void Conversion::ConvertOrResume() {
    if (IsOld()) {
        convertedSave = true;
        // Without this item there is no progress to convert: the save is marked below, but the
        // stage isn't moved to Started.
        if (Owns("stat_fish"_id)) SetStage(Started);
    }
    rebootConverted = true;
    // Started was either set just now or left by an earlier load. The mark alone would not bring
    // an unfinished conversion back here; the stage does.
    if (stage() == Started) ConvertProgress();
    // Read after ConvertProgress, so it is true for a save converted a moment ago as well as for
    // one that was closed before its completion.
    capTime = stage() == InitialConversion;
    CheckStore(PlayerLevel::currentLevel());
}

void Conversion::CapTime() {
    if (!std::exchange(*capTime, false)) return;
    TimeManager& time = TimeManager::instance();
    time.totalTimeCurSim = time.offlineTimeCurSim = {};
    engine::LogInfo("[TimeManager] Capped time. totalTimeCurSim={}, offlineTimeCurSim={}",
                    SaveFileParserUtil::DurationText(time.totalTimeCurSim),
                    SaveFileParserUtil::DurationText(time.offlineTimeCurSim));
}

void Conversion::CompleteConversion() {
    if (!SaveConversion::AwaitsCompletion()) return;
    CapTime();   // here for a player who wasn't away long enough to be welcomed
    // The conversion itself added one, so 1 means that the player had never rebooted.
    if (bool hadRebooted = convAscensions > 1; hadRebooted) {
        // Nodes are bought before the estimate, so that their effect on income counts when the
        // owed nodes are judged. The other branch gives its items first for the same reason.
        SimulatedRealityEngine::BuyRealityNodes();
        UpdateResetPurchases();
        UnlockUpToEstimatedLevel();
    } else {
        UnlockPredictedSimLevel();
        UpdateResetPurchases();
    }
    TellTheEconomy();
    // The stage is set before the save so that the file holds both the items and the finished
    // stage. Listeners are told last, when all of this is settled.
    SetStage(ConversionComplete);
    SaveSystem::SaveGame();
    SaveConversion::OnCompleted.Raise();
}

void Conversion::BeginPopups() { ResearchChips::AllocatePlayerLevelPoints(-1); }

void Conversion::FinishPopups() {
    SetStage(PopupsShown);
    SaveSystem::QueueSave();
}

bool Conversion::IsNotIgnoredType(std::string_view id) { return RealityEngineRespec::MayBeTakenBack(id); }

void Conversion::CheckStore(double level) {
    for (const auto& animal : tables().storeConversions) {
        // An id that no item has is skipped, and its note remains.
        ItemInfo* item = IsOwed(animal.newId) ? ItemInfo::FindItemOrNull(animal.newId) : nullptr;
        if (!item) continue;
        bool isReached =
            item->MetDinoRankRequirement() && item->MetBeyondRankRequirement() && level >= item->GetRequiredSimScore();
        if (isReached && !item->OwnsAnyAmountOf()) item->SetOwned(1);
        // Settles an animal that the player got in another way, too. One that needs level 30 stays
        // owed at 25, and is given and settled at the first call with 30 or more.
        if (item->OwnsAnyAmountOf()) Settle(animal.newId);
    }
}

int SimulatedRealityEngine::BuyRealityNodes() {
    // Switched on for the whole run of purchases; the old values are put back afterwards, not
    // simply set to false.
    bool skipped = std::exchange(*Constants::SkipCutscenes, true),
         wasBoring = std::exchange(*Constants::BORING_MODE, true);
    int purchaseCount = 0;
    for (const std::string& id : SemblenceCalcOrder::Loaded().ascensionList) {
        ItemInfo* item = ItemInfo::FindItemOrNull(id);
        // The lock is read just before each purchase, so a node can be opened by one bought
        // earlier in the list. There is a single pass: a node that comes before its requirement is
        // missed.
        if (item && !item->locked())
            purchaseCount += Calculator::BuyItem({.item = item, .sound = false, .inBackground = true});
    }
    Constants::SkipCutscenes = skipped;
    Constants::BORING_MODE = wasBoring;
    return purchaseCount;
}

bool RealityRebootSavePatcher::FetchAndApplyBeforeRealityRebootSave() {
    std::error_code ignored;
    if (!std::filesystem::exists(BackupFile(), ignored)) return false;
    if (SaveRestore::RestoreSave(BackupFile())) return true;
    engine::LogError("[RealityRebootSavePatcher] Error during FetchAndApplySave: {}", BackupFile().string());
    return false;
}

}   // namespace game

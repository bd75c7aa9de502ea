/*
 * Compares what a reboot would pay with the rule of the chosen persona, carries the reboot out and
 * spends the pay on nodes of the reality engine. The steps hand over through `state`: NoteReboot
 * sets Ascending, HandleAscension sets InRealityEngine, and BuyRealityEngineNodesSim buys and then
 * sets WaitForBase or ends the run. In between, savedRE names the node that is saved for;
 * HandleAscension chooses it anew, and IsPersonaReady weighs its cost against the pay.
 */
#include "chamber/semblance/rules/SemblancePriorities.h"
#include "core/BigDoubleUtil.h"
#include "core/Constants.h"
#include "core/CsvWriter.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemMatchers.h"
#include "level/rules/PlayerLevel.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/LevelUnlocks.h"
#include "prestige/rules/RealityReboot.h"
#include "prestige/rules/ResearchChips.h"
#include "tuning/rules/OwnedChambers.h"
#include "tuning/rules/autosim/AutoSim.h"
#include "tuning/rules/autosim/TuningLog.h"

using namespace engine;

// When an AutoSim reboots, and what it buys in the reality engine.
namespace game {

// --- When to reboot

Cry AutoSim::BankOnReset() {
    using enum AscensionCanisters::Type;
    // Entropy goes into d and Idea into g, so that the pay can be compared with a node's cost.
    return Cry::MakeD(BigDoubleUtil::Downcast(AscensionCanisters::BitsOnReboot(Entropy))) +
           Cry::MakeG(BigDoubleUtil::Downcast(AscensionCanisters::BitsOnReboot(Idea)));
}

bool AutoSim::IsTimeToReboot() {
    if (rebootTest) return rebootTest();
    // Is asked before the other conditions, even if they decide alone: for ToppedLast each call
    // counts a round and remembers the pay, and a skipped call would falsify both.
    bool isReady = IsPersonaReady();
    // The first reboot comes with the fish, or as soon as the game allows one.
    if (!Calculator::HasPrestigedMainSim() && (hitFish || AssendReset::CanReboot())) return true;
    // The persona's wish isn't enough: the canisters must also hold more fills than the threshold,
    // and an equal number doesn't do.
    return isReady && AscensionCanisters::GetCombinedFillCount() > AscensionCanisters::GetFillsToReboot();
}

bool AutoSim::IsPersonaReady() {
    const ItemInfo* saved = ItemInfo::FindItemOrNull(savedRE);
    bool paysForSaved = saved && saved->cost() <= BankOnReset();
    // With the default limit of 0 a single round without a purchase is enough, as 1 > 0.
    bool isStuck = roundsWithoutPurchase > settings.maxRoundsWithoutPurchase;
    switch (settings.rebootPersona) {
        case RebootPersona::Curated:
        case RebootPersona::Hare: return paysForSaved;
        case RebootPersona::Tortoise: return isStuck;
        case RebootPersona::TimeChamber: return AreLongestOwnedTimeChambersMaxed();
        case RebootPersona::CuratedTortoise: return paysForSaved || isStuck;
        case RebootPersona::CuratedChamber: return paysForSaved || AreLongestOwnedTimeChambersMaxed();
        case RebootPersona::ToppedLast: return IsToppedLastGrowthReady();
    }
    return false;
}

// Has side effects: each call compares the pay with that of the call before, not with the highest
// so far, and counts the calls without growth. With the fraction 0.01 and a previous pay of 100,
// 102 is growth and 100.5 is not. Growth in either kind of bits sets the counter back, and so does
// the first call, which has nothing to compare with.
bool AutoSim::IsToppedLastGrowthReady() {
    Cry pay = BankOnReset();
    std::optional<Cry> before = std::exchange(toppedLastPrev, pay);
    auto hasGrown = [&](double Cry::* bits) {
        double previous = (*before).*bits;
        return previous <= 0 ? pay.*bits > 0
                             : pay.*bits >= previous * (1 + settings.toppedLastMeaningfulGrowthFraction);
    };
    if (!before || hasGrown(&Cry::d) || hasGrown(&Cry::g)) {
        roundsWithoutChamberGrowth = 0;
        return false;
    }
    // With the default settings and a prestige count of 3 the patience is 20 + 2 * 3 = 26, so the
    // 27th call in a row without growth answers true. From a count of 90 on, the cap of 200 holds.
    int patience = settings.maxRoundsWithoutChamberGrowth +
                   settings.roundsWithoutChamberGrowthPerPrestige * Calculator::GetMainSimPrestigeCount();
    return ++roundsWithoutChamberGrowth > std::min(patience, settings.maxRoundsWithoutChamberGrowthCap);
}

// --- From one world to the next

void AutoSim::InitReboot() {
    stage->Reboot(true);
    NoteReboot();
}

void AutoSim::NoteReboot() {
    state = SimState::Ascending;
    SimRound record = Record();
    record.Purchase = {ReportDefinition::REBOOT};
    if (report) report->OnReset(Calculator::GetMainSimPrestigeCount(), record);
}

void AutoSim::HandleAscension() {
    ideaTap = false;
    roundsWithoutPurchase = 0;
    // Without a previous pay the next IsToppedLastGrowthReady sets its counter to 0, so the new
    // world begins with full patience.
    toppedLastPrev.reset();
    // An empty path makes the next append choose a file name again.
    realityEnginePurchaseCsvPath.clear();
    LogInfo("SIM: {}. ASCCENSION {}", round, Calculator::GetMainSimPrestigeCount() + 1);
    ResearchChips::AllocatePlayerLevelPoints(-1);
    // Must come before GetFirstRE, which keeps a target that is already there.
    savedRE.clear();
    GetFirstRE();
    state = SimState::InRealityEngine;
}

void AutoSim::GetFirstRE() {
    if (!savedRE.empty() || !Calculator::HasPrestigedMainSim()) return;
    if (PotentialPurchase best = OptimalNextRE(true)) savedRE = best.target->type;
}

// --- The reality engine

PotentialPurchase AutoSim::OptimalNextRE(bool anyCost) {
    const SemblencePriorityConfig& config = SemblenceCalcOrder::Loaded().config;
    RealityEngineAdvisor advisor = config.Advisor();
    advisor.stackPriorityLimit = config.stackPriorityLimit;
    PotentialPurchase next = advisor.GetPotentialPurchase({.anyCost = anyCost, .start = settings.startAt});
    // Counts how often in a row the choice equals lastTarget; another choice, or none, sets it
    // back to 0.
    consecutiveTarget = next && next.target->type == lastTarget ? consecutiveTarget + 1 : 0;
    return next;
}

bool AutoSim::AdditionalREFilter(const ItemInfo& item) const {
    constexpr int OFTEN = 9;
    // Up to a count of 9 everything passes; from 10 on lastTarget is refused, and other items
    // still pass.
    return consecutiveTarget <= OFTEN || item.type != lastTarget;
}

void AutoSim::BuyRealityEngineNodesSim(std::string_view source) {
    BuyReRound(source);
    // Only a COMPLETE run goes on into a new universe; in the other modes the run is over after
    // the purchases.
    if (simMode != AutoMode::COMPLETE) return EndSim();
    state = SimState::WaitForBase;
    stage->StartUniverse();
}

void AutoSim::BuyReRound(std::string_view source) {
    std::vector<std::string> purchases;   // each kind once
    CsvWriter rows;
    // The limit is needed because BuyRealityEngineNode also answers true when BuyItem has refused:
    // the same node could be chosen again without end. Refused attempts count here, but don't
    // appear in `purchases`.
    int attempts = 0;
    while (attempts < settings.maxBuyAttempts && BuyRealityEngineNode(purchases, rows)) ++attempts;
    LogInfo("[AUTOSIM] attempts: {} purchases: {} last: {}", attempts, purchases.size(),
            purchases.empty() ? "" : purchases.back());
    Calculator::CallOnUpdate();
    if (settings.logRealityEnginePurchasesCsv && !purchases.empty()) AppendRealityEnginePurchasesCsv(rows, source);
}

// False when nothing can be paid.
bool AutoSim::BuyRealityEngineNode(std::vector<std::string>& purchases, CsvWriter& rows) {
    PotentialPurchase next = OptimalNextRE(false);
    const Cry& bank = Calculator::bank();
    if (!next || !(next.cost <= bank)) return false;
    ItemInfo& node = *next.target;
    // Is read before BuyItem changes it; 0 marks the first purchase of this node.
    double ownedBefore = node.owned();
    LogInfo("[AUTOSIM] Buying {} cost: {}e {}i Bank: {}e {}i", node.type, next.cost.d, next.cost.g, bank.d, bank.g);
    if (Calculator::BuyItem({.item = &node, .sound = false, .inBackground = true})) {
        if (std::ranges::count(purchases, node.type) == 0) purchases.push_back(node.type);
        // The order of the cells must match the header in AppendRealityEnginePurchasesCsv.
        rows.Row(round, node.type, next.count, ownedBefore, node.owned(), next.cost.d, next.cost.g, bank.d, bank.g);
        SimRound record = Record(next);
        record.IncomePerSec = {};
        record.NewPurchase = ownedBefore == 0;
        Keep(record);
        // In these two modes the record is kept, but neither the report nor the listeners of
        // OnRound hear of it.
        if (simMode != AutoMode::OFFLINE && simMode != AutoMode::REALITY) {
            if (report) report->OnBuy(record);
            OnRound.Raise(record);
        }
    }
    if (log) {
        log->AddTuningLog(CsvWriter::Cells(Calculator::GetMainSimPrestigeCount(), *Constants::BOOST_PRODUCTION,
                                           node.type, ownedBefore, node.owned(), next.cost.d, next.cost.ToString()));
    }
    return true;
}

// After one failure, which the writer logs, the run goes on without its files.
void AutoSim::AppendRealityEnginePurchasesCsv(const CsvWriter& rows, std::string_view source) {
    std::filesystem::path& file = realityEnginePurchaseCsvPath;
    if (!isCsvBroken && file.empty()) {
        file = AutoSimLogFile(fmt::format("RealityEnginePurchases_{}", source));
        CsvWriter header;
        header.Row("Round", "Item", "Count", "OwnedBefore", "OwnedAfter", "CostD", "CostG", "BankAfterD", "BankAfterG");
        // A fast run reboots several times in a second.
        std::error_code ignored;
        // A file that exists already, since two reboots may get the same name, is continued
        // without a second header.
        isCsvBroken = !std::filesystem::exists(file, ignored) && !header.Write(file);
    }
    // Once set, the flag stays set and Append isn't called any more.
    isCsvBroken = isCsvBroken || !rows.Append(file);
    if (!isCsvBroken) LogInfo("[AUTOSIM] Reality Engine purchases CSV updated: {}", file.string());
}

// --- What levels open

void AutoSim::UnlockAllSimScore() { UnlockUpToEstimatedLevel(); }

}   // namespace game

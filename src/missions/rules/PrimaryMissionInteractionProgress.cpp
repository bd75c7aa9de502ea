/*
 * Turns what the player does into credits for the mission controller, and keeps the count of rank
 * missions that use the same keys. The credit functions end in CreditActiveMission, which drops
 * any amount that can't count. Rank missions are updated by reading instead: a live count is
 * overwritten with the present number, while a delta source adds its growth since the baseline
 * that was stored last.
 */
#include "missions/rules/PrimaryMissionInteractionProgress.h"

#include "core/BigDoubleUtil.h"
#include "core/GameScene.h"
#include "items/ItemLiterals.h"
#include "missions/rules/Mission.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"

namespace game {

using Catalog = PrimaryMissionInteractionCatalog;
using Progress = PrimaryMissionInteractionProgress;

bool Progress::CanCreditPrimaryMission(double amount) {
    // NaN fails the first comparison and infinity the second, so neither can spoil a mission's
    // sum.
    return GameScene::IsMainSim() && amount > 0 && std::isfinite(amount);
}

void Progress::CreditActiveMission(std::string_view key, double amount, TreeType treeType) {
    PrimaryMissionController* missions = primaryMissions();
    if (missions && CanCreditPrimaryMission(amount)) missions->CreditInteraction(key, amount, treeType);
}

// The tap itself counts as one whatever it was worth, but other currencies return before that.
// Ideas are credited to two tracks, entropy to one.
void Progress::CreditTapValue(CurrencyType currencyType, const Cry& value) {
    if (currencyType != CurrencyType::ZEZ && currencyType != CurrencyType::IDEA) return;
    CreditActiveMission("stat_tap_count"_id, 1);
    // A tap that is worth more than a double can hold counts as the largest double.
    double amount = BigDoubleUtil::TryDowncast(value.GetField(SlotOf(currencyType)), BigDoubleUtil::Silently).value;
    if (currencyType == CurrencyType::ZEZ) return CreditActiveMission("stat_entropy_tap"_id, amount, TreeType::ZEZ);
    CreditActiveMission("stat_idea_tap"_id, amount, TreeType::CIV);
    CreditActiveMission("stat_idea_tap"_id, amount, TreeType::FUTURE);
}

void Progress::CreditLogitsSpent(double amount) {
    if (GameScene::IsMainSim()) CreditActiveMission("stat_logits_spent"_id, amount);
    else "stat_logits_spent"_item->ModifyOwned(amount);
}

// The noted amount is cleared whether or not the credit was taken, so this belongs after the
// return to the main simulation. Clearing it keeps the same logits from counting twice; a note of
// 0 credits nothing.
void Progress::CreditLogitsSpentElsewhere() {
    ItemInfo& elsewhere = *"stat_logits_spent"_item;
    CreditActiveMission("stat_logits_spent"_id, elsewhere.owned());
    elsewhere.SetOwned(0);
}

double Progress::GetDeltaSourceValue(std::string_view key) {
    return Catalog::IsDeltaSourceKey(key) ? ItemInfo::FindItem(Catalog::Find(key)->source).owned() : 0;
}

// --- Rank missions

void Progress::PrepareMissionActivation(Mission& mission) {
    // Only a mission that is inactive and has no baseline is marked, so a baseline already taken
    // survives a second call.
    if (!mission.active && mission.currentTrackedValue == 0 && Catalog::IsDeltaSourceKey(mission.reqItemId.Id()))
        mission.currentTrackedValue = DeltaBaselineUnset;
}

bool Progress::TryUpdateCollectMission(Mission& mission) {
    if (!Catalog::IsPrimaryInteractionMission(mission)) return false;
    const std::string& key = mission.reqItemId.Id();
    // This is an assignment, so progress falls again when generators are lost. An event key
    // changes nothing here but still answers true.
    if (Catalog::IsLiveCountKey(key)) mission.earned = PrimaryMissionGeneratorCounter::CountForMissionKey(key);
    if (Catalog::IsDeltaSourceKey(key)) UpdateDeltaSourceMission(mission, GetDeltaSourceValue(key));
    return true;
}

void Progress::UpdateDeltaSourceMission(Mission& mission, double sourceValue) {
    double baseline = mission.currentTrackedValue;
    // An unset baseline adds nothing and is only replaced. With the source at 40, the first update
    // stores 40; at 55 the next adds 15 and stores 55. If the source drops to 10, nothing is taken
    // away, and counting goes on from 10.
    if (baseline > 0) mission.earned += std::max(0.0, sourceValue - DecodeDeltaBaseline(baseline));
    mission.currentTrackedValue = EncodeDeltaBaseline(sourceValue);
}

// A source at 0 is stored as the tiny constant, which passes the test for a baseline above 0. When
// the source reaches 7, it is decoded to 0 and all 7 count.
double Progress::EncodeDeltaBaseline(double value) { return std::max(value, DeltaBaselineInitializedAtZero); }
double Progress::DecodeDeltaBaseline(double value) { return value == DeltaBaselineInitializedAtZero ? 0 : value; }

bool Progress::IsMissionComplete(const Mission& mission) {
    return Catalog::IsPrimaryInteractionMission(mission) && mission.earned >= mission.reqAmount;
}

bool Progress::HandleResetUncompletedMission(Mission& mission) {
    if (!Catalog::IsPrimaryInteractionMission(mission)) return false;
    if (Catalog::IsLiveCountKey(mission.reqItemId.Id())) mission.earned = mission.currentTrackedValue = 0;
    // What was earned stays. Only the baseline goes, so the next update starts afresh and doesn't
    // count what the source gained or lost across the reset.
    if (Catalog::IsDeltaSourceKey(mission.reqItemId.Id())) mission.currentTrackedValue = DeltaBaselineUnset;
    return true;
}

}   // namespace game

/*
 * Works out what missions completed by a conversion are worth in Varadodiz and Logits, and pays it
 * for the old list. There, Capture must run before the conversion and GrantNewlyCollectedRewards
 * after it, because the difference between the two moments is what gets paid. For chapters,
 * Calculate compares the player's totals with the cost behind each mission and returns an
 * Evaluation, which Log writes out; neither of them pays. Both ways add up into RewardTotals, and
 * GrantAggregatedRewards turns such totals into currency.
 */
#include "oldsaves/rules/ConversionRewards.h"

#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "items/ItemLiterals.h"
#include "missions/rules/Mission.h"
#include "missions/rules/Prize.h"
#include "oldsaves/rules/MissionsV2Migration.h"
#include "rewards/rules/Grants.h"

namespace game {

using engine::LogInfo;
using engine::NameOf;

namespace {

std::string_view Or(std::string_view text, std::string_view otherwise) { return text.empty() ? otherwise : text; }

std::string TextOf(const RewardTotals& totals) {
    return fmt::format("{} Varadodiz, {} Logits", totals.Varadodiz, totals.Logits);
}

// Where no amount can be found, the raw prizeID is shown, so that a text that isn't a number still
// appears in the log. Prizes of other kinds are listed too, with a note that the totals leave them
// out.
std::string RewardText(const Mission& mission) {
    double amount = PrimaryMissionConversionRewards::GetAuthoredRewardAmount(mission);
    std::string text = amount != 0 ? fmt::to_string(amount) : std::string(Or(mission.prizeID, "0"));
    bool isPaid = mission.prizeType == Reward::Kind::Varadodiz || mission.prizeType == Reward::Kind::Logits;
    return fmt::format("{} {}{}", text, NameOf(mission.prizeType), isPaid ? "" : " (excluded from conversion payout)");
}

}   // namespace

// Keeps no record of what it has paid, so each call pays again; GrantNewlyCollectedRewards guards
// its own call with a flag. Totals of 0 or less give nothing.
void GrantAggregatedRewards(const RewardTotals& totals) {
    if (totals.Varadodiz > 0) Grants::GiveUnseen(Reward::Kind::Varadodiz, totals.Varadodiz);
    if (totals.Logits > 0) Grants::GiveUnseen(Reward::Kind::Logits, totals.Logits);
}

// Entropy goes before ideas: an item with a base cost in both is judged by entropy alone. One with
// a = 0 and b = 50 gives {true, 50}. An unknown item, or one without a positive cost, gives no
// value, and Calculate turns that into a warning.
std::optional<ProgressionCost> PrimaryMissionStatCompensation::ResolveRuntimeProgressionCost(std::string_view itemId) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(itemId);
    if (item && item->baseCost.a > 0) return {{false, item->baseCost.a}};
    if (item && item->baseCost.b > 0) return {{true, item->baseCost.b}};
    return {};
}

// --- The old list

PrimaryMissionConversionRewards PrimaryMissionConversionRewards::Capture(std::span<const MissionGroup> missionGroups) {
    PrimaryMissionConversionRewards rewards;
    // Pointers are kept rather than copies, since the collected flag is read again through them
    // after the conversion. Missions that were already collected stay out and so can't be paid a
    // second time.
    for (const MissionGroup& group : missionGroups)
        for (const Mission* mission : group.missions)
            if (!mission->collected) rewards.initiallyUncollectedMissions.push_back(mission);
    return rewards;
}

// A number written in prizeID wins over prizeAmount: "250" with a prizeAmount of 5 gives 250. A
// text that doesn't parse, or that parses to 0, falls back to prizeAmount.
double PrimaryMissionConversionRewards::GetAuthoredRewardAmount(const Mission& mission) {
    double written = BigNumber::Parse(mission.prizeID).value_or(0).ToDouble();
    return written != 0 ? written : mission.prizeAmount;
}

RewardTotals PrimaryMissionConversionRewards::CalculateNewlyCollectedRewards() const {
    RewardTotals totals;
    for (const Mission* mission : initiallyUncollectedMissions) {
        if (!mission->collected) continue;
        // Missions with other kinds of prize are counted as well, so MissionCount may be above 0
        // while both sums are 0.
        ++totals.MissionCount;
        // A negative amount counts as 0, so that one mission can't reduce what the others earn.
        double amount = std::max(GetAuthoredRewardAmount(*mission), 0.0);
        if (mission->prizeType == Reward::Kind::Varadodiz) totals.Varadodiz += amount;
        if (mission->prizeType == Reward::Kind::Logits) totals.Logits += amount;
    }
    return totals;
}

RewardTotals PrimaryMissionConversionRewards::GrantNewlyCollectedRewards() {
    // The flag is set before anything is looked at, so even a first call that finds no collected
    // mission uses up the record. Later calls return empty totals.
    if (std::exchange(rewardsGranted, true)) return {};
    RewardTotals totals = CalculateNewlyCollectedRewards();
    std::string audit = fmt::format("[Primary Mission Conversion] Converted mission audit\nConverted missions: {}\n",
                                    totals.MissionCount);
    int number = 0;
    for (const Mission* mission : initiallyUncollectedMissions) {
        // Same test as in CalculateNewlyCollectedRewards, so the numbering ends at MissionCount.
        if (!mission->collected) continue;
        audit += fmt::format("{}. [{}] {} {} x{} | chapter={} | reward={}\n", ++number, NameOf(mission->treeType),
                             NameOf(mission->type), Or(mission->reqItemId.Id(), "<no requirement id>"),
                             mission->reqAmount, Or(mission->chapterItemID, "<none>"), RewardText(*mission));
    }
    GrantAggregatedRewards(totals);
    LogInfo("{}Totals: {}.", audit, TextOf(totals));
    return totals;
}

// --- Chapters

static RewardTotals PrizesOf(const MissionsV2::Mission& mission) {
    // MissionCount stays 0 here; Calculate counts the missions itself.
    RewardTotals prizes;
    for (const auto& prize : mission.prizes) {
        double amount = prize->amount.ToDouble();
        if (prize->kind == Reward::Kind::Varadodiz) prizes.Varadodiz += amount;
        if (prize->kind == Reward::Kind::Logits) prizes.Logits += amount;
    }
    return prizes;
}

PrimaryMissionStatCompensation::Evaluation PrimaryMissionStatCompensation::Calculate(
    std::span<MissionsV2::Mission* const> missions, BigNumber statTotal, BigNumber statTotalIdeas,
    const CostResolver& progressionCostResolver) {
    Evaluation found{.StatTotal = statTotal, .StatTotalIdeas = statTotalIdeas};
    auto warn = [&](const std::string& warning) {
        // Many missions may share one id that can't be resolved; the same warning is kept once.
        if (std::ranges::count(found.Warnings, warning) == 0) found.Warnings.push_back(warning);
    };
    std::set<const MissionsV2::Mission*> seen;
    for (const MissionsV2::Mission* mission : missions) {
        // A mission that is listed twice counts once. The null test has to come first, as the rest
        // reads through the pointer.
        if (!mission || !seen.insert(mission).second || mission->OwnerTrack == MissionsV2::TreeType::FUTURE) continue;
        const std::string& required = MissionsV2Migration::ReqItemId(*mission);
        if (required == "item_the_blackhole"_id) continue;
        // The chapter's item decides where there is one, so all missions of a chapter are measured
        // by the same cost. The mission's own requirement serves for those without a chapter.
        const std::string& id = mission->ChapterId.empty() ? required : mission->ChapterId;
        std::optional<ProgressionCost> cost = id.empty() ? std::nullopt : progressionCostResolver(id);
        if (id.empty()) {
            // A cost of 0 must not get through to IsOutgrown: its buffered cost would be 0 too,
            // which a total of 0 already reaches.
            warn("Mission has no chapter or requirement item to evaluate.");
        } else if (!cost || cost->BaseCost <= 0) {
            warn(fmt::format("Could not resolve an entropy or idea base cost for '{}'.", id));
        } else if (cost->IsOutgrown(statTotal, statTotalIdeas)) {
            // With a base cost of 50 the buffered cost is 5e11: a total of 5e11 qualifies, 4e11
            // doesn't.
            found.QualifiedMissions.push_back({mission, id, *cost});
            RewardTotals prizes = PrizesOf(*mission);
            ++found.Totals.MissionCount;
            found.Totals.Varadodiz += prizes.Varadodiz;
            found.Totals.Logits += prizes.Logits;
        }
    }
    return found;
}

void PrimaryMissionStatCompensation::Log(const Evaluation& evaluation) {
    std::string audit = fmt::format(
        "[Primary Mission Stat Compensation] Mission audit\nstatTotal={}\nstatTotalIdeas={}\nprogressionBuffer=1e{}\n"
        "Qualified missions: {}\n",
        evaluation.StatTotal.ToString(), evaluation.StatTotalIdeas.ToString(),
        ProgressionCost::ProgressionBufferExponent, evaluation.Totals.MissionCount);
    int number = 0;
    // Reads the missions through the pointers in the evaluation, so they must still exist when
    // this is called.
    for (const auto& [mission, progressionId, cost] : evaluation.QualifiedMissions) {
        RewardTotals prizes = PrizesOf(*mission);
        audit += fmt::format(
            "{}. [{}] {} {} x{} | chapter={} | progression={} ({}) | baseCost={} | bufferedCost={} | reward={}\n",
            ++number, NameOf(mission->OwnerTrack),
            mission->objectives.empty() ? "<no objective>" : NameOf(mission->objectives[0].type),
            Or(MissionsV2Migration::ReqItemId(*mission), "<no requirement id>"),
            MissionsV2Migration::ReqAmount(*mission), Or(mission->ChapterId, "<none>"), progressionId,
            cost.isIdeas ? "Ideas" : "Entropy", cost.BaseCost.ToString(), cost.BufferedCost().ToString(),
            prizes.Varadodiz > 0 || prizes.Logits > 0 ? TextOf(prizes) : "none (excluded from conversion payout)");
    }
    for (const std::string& warning : evaluation.Warnings) audit += fmt::format("WARNING: {}\n", warning);
    LogInfo("{}Totals: {}.", audit, TextOf(evaluation.Totals));
}

}   // namespace game

/*
 * Sums up what an event's missions pay, and pays what was left unclaimed when its time ran out.
 * Neighbouring missions with the same prize form a group that pays once, and both the counting and
 * the paying cut the list into such groups. Missions come from the controller while the event is
 * played; otherwise they are built from the event's data, with the save's progress laid over them
 * where that matters. EndedEvent must have found an event before PayMissionsOf may be called.
 */
#include "events/rules/PossibleRewards.h"

#include "engine/system/Options.h"
#include "events/rules/EventRace.h"
#include "events/rules/EventRun.h"
#include "events/rules/EventSchedule.h"
#include "events/rules/MoneyRoom.h"
#include "missions/rules/MissionController.h"
#include "save/SaveFile.h"
#include "save/SaveSystem.h"

namespace game {

using enum PossibleRewards::RewardType;
using Kind = Reward::Kind;

static bool PayAlike(const Mission& a, const Mission& b) {
    return a.prizeType == b.prizeType && a.prizeID == b.prizeID;
}

// Cuts the first group off the missions.
static std::span<const Mission> TakeGroup(std::span<const Mission>& missions) {
    constexpr size_t LARGEST_GROUP = 3;
    // The list must not be empty, as the first mission is taken unseen. Four alike missions give a
    // group of three and then a group of one.
    size_t size = 1;
    while (size < std::min(missions.size(), LARGEST_GROUP) && PayAlike(missions[0], missions[size])) ++size;
    std::span<const Mission> group = missions.first(size);
    // The caller's span is shortened too, which is what brings its loop to an end.
    missions = missions.subspan(size);
    return group;
}

static void CountGroups(PossibleRewards& rewards, std::span<const Mission> missions) {
    while (!missions.empty()) {
        std::span<const Mission> group = TakeGroup(missions);
        ++rewards.totalMissions;
        // A group counts only when each of its missions does: two complete ones out of three add
        // nothing.
        rewards.completedMissions += std::ranges::all_of(group, &Mission::complete);
        rewards.collectedMissions += std::ranges::all_of(group, &Mission::collected);
    }
}

static std::vector<Mission> MissionsOf(const LTEData& event) {
    // Only the first rank is looked at. An event without rank data simply has no missions.
    return event.rankData && !event.rankData->ranks.empty() ? event.rankData->ranks.front().missions
                                                            : std::vector<Mission>();
}

// As the save has them.
static std::vector<Mission> SavedMissionsOf(const LTEData& event) {
    Rank rank{.missions = MissionsOf(event)};
    const SaveFile::Ranks& saved = SaveSystem::save().eventRanks;
    if (!saved.empty()) rank.LoadSaveData(saved.front());
    // Above the first challenge level the prizes are changed here as well, so callers may see
    // others than the event's data names.
    if (EventRun::ChallengeLevel() > 1)
        MissionController::TurnPrizesIntoPoints(rank.missions, EventRun::ChallengeLevel());
    return rank.missions;
}

PossibleRewards PossibleRewards::Of(std::span<const Mission> missions, bool inProgress) {
    PossibleRewards rewards;
    std::vector<Reward>& list = rewards.rewardList;
    // Keeps one entry for each currency: a later prize overwrites the text with the new running
    // total.
    auto show = [&](RewardType kind, std::string amount) {
        auto entry = std::ranges::find(list, kind, &Reward::reward);
        if (entry == list.end()) list.push_back({kind, std::move(amount)});
        else entry->amt = std::move(amount);
    };
    int64_t varadodiz = 0, logits = 0, collectedLogits = 0;
    for (size_t i = 0; i < missions.size(); ++i) {
        const Mission& mission = missions[i];
        // Neighbours that pay alike share a prize, so only the first adds its amount. Prizes of
        // 10, 10 and 20 make 30, not 40.
        if (i > 0 && PayAlike(missions[i - 1], mission)) continue;
        Reward badge{BADGE, mission.prizeID};
        // The same badge is listed once, even if missions further apart give it.
        if (mission.prizeType == Kind::Badge && !std::ranges::count(list, badge)) list.push_back(badge);
        if (mission.prizeType != Kind::Varadodiz && mission.prizeType != Kind::Logits) continue;

        std::optional<int> amount = engine::ReadWholeNumber(mission.prizeID);
        // The prize is missing from the amounts only; its mission still counts in the group totals
        // below.
        if (!amount) {
            engine::LogWarning("[Events] The prize \"{}\" is no whole number, and is left out", mission.prizeID);
        } else if (mission.prizeType == Kind::Varadodiz) {
            show(RIDUVI, std::to_string(varadodiz += *amount));
        } else {
            logits += *amount;
            if (mission.collected) collectedLogits += *amount;
            // With 10 collected and 15 still open this reads "10/25" in progress, and "25"
            // otherwise.
            show(DURIRE, inProgress ? fmt::format("{}/{}", collectedLogits, logits) : std::to_string(logits));
        }
    }
    auto currency = std::ranges::find_if(list, [](const Reward& entry) { return entry.reward != BADGE; });
    // Moves the first currency to the front and keeps the order of the rest: badge, badge,
    // currency becomes currency, badge, badge.
    if (currency != list.end()) std::rotate(list.begin(), currency, currency + 1);
    CountGroups(rewards, missions);
    return rewards;
}

PossibleRewards PossibleRewards::Of(const LTEData& event, bool inProgress) {
    if (inProgress && EventRun::Playing()) return Of(MissionController::GetMissionController()->missions(), true);
    return Of(inProgress ? SavedMissionsOf(event) : MissionsOf(event), inProgress);
}

Reward::Kind KindOf(PossibleRewards::RewardType type) {
    // Anything that is not one of the two currencies becomes a badge, ARTIFACT included.
    return type == RIDUVI ? Reward::Kind::Varadodiz : type == DURIRE ? Reward::Kind::Logits : Reward::Kind::Badge;
}

const LTEData* EndedEvent() {
    const LteServerData* current = LteServer::lte();
    bool isKnown = current && LteServer::ServerConnectedAndHasTime();
    // Without the server's time nobody can tell whether the event is over, so the answer is none
    // rather than a guess.
    if (!isKnown || SaveSystem::save().eventRanks.empty()) return nullptr;
    const std::string& saved = LteServer::SAVED_EVENT_ID();
    // The saved event runs only if the server still names it and its end has not come. Another
    // name on the server means that it is over, even before that other event ends.
    bool runs = current->name == saved && LteServer::nowDateTime() < current->endDateTime;
    return runs ? nullptr : LteServer::FindData(LteServer::ResolveEventIdFromName(saved));
}

std::vector<Grant> PayMissionsOf(const LTEData& ended) {
    // The save must hold a rank. Its missions must stand in the order of the event's data, because
    // they are matched by index further down.
    std::vector<MissionSaveData>& saved = SaveSystem::save().eventRanks.front().missions;
    std::vector<Grant> paid;
    const std::vector<Mission> missions = SavedMissionsOf(ended);
    for (std::span<const Mission> left = missions; !left.empty();) {
        std::span<const Mission> group = TakeGroup(left);
        const Mission& first = group.front();
        // One collected mission is enough to keep the group from being paid again.
        bool isDue = std::ranges::all_of(group, [](const Mission& each) { return each.complete && !each.collected; });
        // The event's points and tiles are of no use any more.
        bool lasts =
            first.prizeType == Kind::Logits || first.prizeType == Kind::Varadodiz || first.prizeType == Kind::Badge;
        if (!isDue || !lasts) continue;
        // The group is a view into `missions`, so the distance from its start is the mission's
        // index in the save.
        for (const Mission& each : group) saved[size_t(&each - missions.data())].collected = true;
        // A badge's prizeID names an item and is no amount, so one is given. An amount that cannot
        // be read becomes 0.
        double amount = first.prizeType == Kind::Badge ? 1 : BigNumber::Parse(first.prizeID).value_or(0).ToDouble();
        paid.push_back(
            {.kind = first.prizeType, .amount = amount, .id = first.prizeID, .reason = Grant::Reason::Unseen});
    }
    if (MoneyRoom::TakeUnclaimedPrize(ended))
        paid.push_back(
            {.kind = Kind::Varadodiz, .amount = MoneyRoom::CUBES_OF_A_PRIZE, .reason = Grant::Reason::Unseen});
    if (int logits = EventRace::TakeRacePrize(); logits > 0)
        paid.push_back({.kind = Kind::Logits, .amount = logits, .reason = Grant::Reason::Unseen});
    // Giving comes last, when the missions are already marked as collected and the garden's
    // progress is back at 0, so that a second call finds none of them due.
    for (const Grant& grant : paid) Grants::Give(grant);
    return paid;
}

}   // namespace game

/*
 * Judges how far the player is with the missions for shards and what each may be called. The
 * groups come from a table, and each mission looks its item up by id; a few ranks of other
 * simulations go through FindRank for their name and for the rule that hides them.
 */
#include "gallery/rules/ShardMissions.h"

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/ItemLiterals.h"
#include "text/LocalizedUiText.h"

using namespace engine;

namespace game {

namespace {

// Ranks of the other simulations, and the achievement with which the player meets each.
struct OtherRank {
    const char *id, *metWith, *term;
};
const OtherRank* FindRank(std::string_view id) {
    static constexpr OtherRank RANKS[] = {{"stat_beyond_rank"_id, "achievement_beyond"_id, "shard_beyond_rank"},
                                          {"stat_dino_rank"_id, "achievement_dinosaur"_id, "shard_dino_rank"},
                                          {"stat_explore_rank"_id, "achievement_explore_fix"_id, "shard_explore_rank"}};
    auto found = std::ranges::find(RANKS, id, &OtherRank::id);
    return found == std::end(RANKS) ? nullptr : found;
}

}   // namespace

double ShardMission::Progress() const {
    const ItemInfo& item = ItemInfo::FindItem(req.id);
    // The larger number counts, not the sum: 3 owned and 10 bought give 10.
    return std::max(item.owned(), item.TimesBought());
}

bool ShardMission::IsHidden() const {
    if (const OtherRank* rank = FindRank(req.id)) return !ItemInfo::FindItem(rank->metWith).OwnsAnyAmountOf();
    const auto& needs = ItemInfo::FindItem(req.id).reqInfos();
    auto isOwned = [](const RequiredInfoParam& need) { return need.reqInfo->OwnsAnyAmountOf(); };
    auto wasReached = [&](const RequiredInfoParam& need) {
        return need.reqInfo->category == CategoryType::GLITCH ? isOwned(need) : need.reqInfo->TimesBought() > 0;
    };
    // Any progress shows the mission, and so do needs that are all owned or all reached. Without
    // needs all_of is true, so such a mission isn't hidden. A glitch counts as reached only while
    // it is owned.
    return Progress() <= 0 && !std::ranges::all_of(needs, isOwned) && !std::ranges::all_of(needs, wasReached);
}

std::string ShardMission::Name() const {
    if (IsHidden()) return "???";
    const OtherRank* rank = FindRank(req.id);
    return rank ? LocalizedUiText::Get(rank->term) : ItemInfo::FindItem(req.id).DisplayName();
}

const std::vector<ShardMissionGroup>& ShardMissionGroup::All() {
    // Built on the first call and kept, so a changed table has no effect until the next start.
    static const std::vector<ShardMissionGroup> groups = [] {
        std::vector<ShardMissionGroup> read;
        for (const DataNode& line : DataFile::Load(ContentFolder() / "tables/shard_missions.txt")) {
            ShardMissionGroup& group = read.emplace_back(ShardMissionGroup{line.Word(1), {}});
            for (const DataNode& need : line.Children()) group.missions.push_back({{need.Key(), need.Number(1)}});
        }
        return read;
    }();
    return groups;
}

int ShardMissionGroup::NumberOfShardMissionsComplete() {
    // Counts whole groups: one with nine of its ten missions complete adds nothing.
    return int(std::ranges::count_if(All(), &ShardMissionGroup::Complete));
}

}   // namespace game

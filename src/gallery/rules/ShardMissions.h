#pragma once

#include "items/ItemParts.h"

namespace game {

// One of the things that the player needs for a singularity shard.
struct ShardMission {
    Req req;

    double Progress() const;   // counts what the player owns, or owned in an earlier run
    bool IsComplete() const { return Progress() >= req.need; }
    bool IsHidden() const;   // whether the mission's name would give away something that the player hasn't come near
    std::string Name() const;
};

// A group of content/tables/shard_missions.txt. Each group that is complete counts as one shard.
struct ShardMissionGroup {
    static const std::vector<ShardMissionGroup>& All();
    static int NumberOfShardMissionsComplete();

    std::string term;
    std::vector<ShardMission> missions;

    bool Complete() const { return !missions.empty() && std::ranges::all_of(missions, &ShardMission::IsComplete); }
};

}   // namespace game

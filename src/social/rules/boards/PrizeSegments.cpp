#include "social/rules/boards/PrizeSegments.h"

#include "core/GameScene.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/ItemInfo.h"
#include "rewards/rules/Grants.h"

namespace game {

using namespace engine;
using Type = SegLeaderboardPrizeType;

namespace {

SegLeaderboardRankGroup ReadSegment(const DataNode& node) {
    SegLeaderboardRankGroup segment{node.Word(1), fmt::format("seg_rank_{}", node.Word(1)), node.Int(2)};
    for (const DataNode& line : node.Children()) {
        int amount = line.Int(1);
        if (line.Key() == "varadodiz") segment.cubesReward = amount;
        else if (line.Key() == "logits") segment.logitsReward = amount;
        else if (line.Key() == "mutagen") segment.mutagenReward = amount;
        else if (line.Key() == "dark_matter") segment.darkMatterReward = amount;
        else if (line.Key() == "geodes") segment.geodeAmt = amount, segment.geodeID = line.Word(2);
        else if (line.Key() == "stars") segment.starAmt = amount, segment.starID = line.Word(2);
        else line.Report("there is no such prize");
    }
    return segment;
}

PrizeCardData PartOf(const SegLeaderboardRankGroup& prize, Type kind) {
    switch (kind) {
        case Type::Cubes: return {kind, prize.cubesReward};
        case Type::Logits: return {kind, prize.logitsReward};
        case Type::DarkMatter: return {kind, prize.darkMatterReward};
        case Type::Mutagen: return {kind, prize.mutagenReward};
        case Type::Geode: return {kind, prize.geodeID.empty() ? 0 : prize.geodeAmt, prize.geodeID};
        case Type::Star: return {kind, prize.starID.empty() ? 0 : prize.starAmt, Grants::ResolveBoxId(prize.starID)};
    }
    return {kind};
}

void Give(const PrizeCardData& part) {
    using enum Grant::Kind;
    auto give = [&](Grant::Kind kind, Cry amount = {}) {
        Grants::Give({.kind = kind,
                      .amount = amount,
                      .count = double(part.amount),
                      .box = part.lootboxID,
                      .reason = Grant::Reason::Unseen});
    };
    switch (part.rewardType) {
        case Type::Cubes: return give(Bank, Cry::MakeC(part.amount));
        case Type::Logits: return give(Logits);
        case Type::DarkMatter: return Grants::GiveDarkmatter(part.amount);
        case Type::Mutagen: return Grants::GiveScience(part.amount);
        case Type::Geode:
        case Type::Star:
            if (ItemInfo::FindItemOrNull("stat_event_leaderboard_" + part.lootboxID)) return give(Boxes);
            LogError("{}: stat_event_leaderboard_{} not found", part.rewardType == Type::Star ? "star" : "geode",
                     part.lootboxID);
    }
}

}   // namespace

const std::vector<SegLeaderboardRankGroup>& PrizeSegments::segments() {
    static const std::vector<SegLeaderboardRankGroup> table = [] {
        std::vector<SegLeaderboardRankGroup> read;
        for (const DataNode& node : DataFile::Load(ContentFolder() / "tables/board_prizes.txt"))
            read.push_back(ReadSegment(node));
        if (read.empty()) read.push_back({"participant", "seg_rank_participant"});
        return read;
    }();
    return table;
}

const SegLeaderboardRankGroup& PrizeSegments::GetRankGroupForRank(int rank) {
    auto found =
        std::ranges::find_if(segments(), [&](const SegLeaderboardRankGroup& each) { return each.breakPoint >= rank; });
    return found == segments().end() ? segments().back() : *found;
}

std::vector<PrizeCardData> PrizeSegments::Contents(const SegLeaderboardRankGroup& prize, std::span<const Type> kinds) {
    static constexpr std::array LISTED = {Type::Cubes,      Type::Star,    Type::Geode,
                                          Type::DarkMatter, Type::Mutagen, Type::Logits};
    std::vector<PrizeCardData> parts;
    for (Type kind : kinds.empty() ? std::span<const Type>(LISTED) : kinds) {
        if (PrizeCardData part = PartOf(prize, kind); part.amount > 0) parts.push_back(std::move(part));
    }
    return parts;
}

void PrizeSegments::Grant(const SegLeaderboardRankGroup& prize) { std::ranges::for_each(Contents(prize), Give); }

}   // namespace game

#include "social/rules/boards/PrizeSegments.h"

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "rewards/rules/Grants.h"
#include "text/LocalizedCase.h"

namespace game {

using namespace engine;
using Type = SegLeaderboardPrizeType;
using enum Reward::Kind;

const std::vector<SegLeaderboardRankGroup>& PrizeSegments::segments() {
    static const std::vector<SegLeaderboardRankGroup> table = [] {
        std::vector<SegLeaderboardRankGroup> read = Read(DataFile::Load(ContentFolder() / "tables/board_prizes.txt"));
        if (read.empty()) read.push_back({"participant", "seg_rank_participant"});
        return read;
    }();
    return table;
}

std::vector<SegLeaderboardRankGroup> PrizeSegments::Read(const DataFile& file) {
    std::vector<SegLeaderboardRankGroup> read;
    for (const DataNode& node : file) {
        auto& segment = read.emplace_back(node.Word(1), fmt::format("seg_rank_{}", node.Word(1)), node.Int(2));
        for (const DataNode& line : node.Children()) {
            if (const Reward* reward = Reward::Find(line.Key()))
                segment.rewards.push_back({reward->kind, line.Int(1), line.Word(2)});
            else line.Report("there is no such prize");
        }
    }
    return read;
}

const SegLeaderboardRankGroup& PrizeSegments::GetRankGroupForRank(int rank) {
    auto found =
        std::ranges::find_if(segments(), [&](const SegLeaderboardRankGroup& each) { return each.breakPoint >= rank; });
    return found == segments().end() ? segments().back() : *found;
}

int SegLeaderboardRankGroup::AmountOf(Reward::Kind kind) const {
    auto found = std::ranges::find(rewards, kind, &PrizeCardData::kind);
    return found == rewards.end() ? 0 : found->amount;
}

std::vector<PrizeCardData> PrizeSegments::Contents(const SegLeaderboardRankGroup& prize,
                                                   std::span<const Reward::Kind> first) {
    static constexpr std::array LISTED = {Varadodiz, Star, Geode, DarkMatter, Mutagen, Logits};
    if (first.empty()) first = LISTED;
    std::vector<PrizeCardData> parts = prize.rewards;
    std::erase_if(parts, [](const PrizeCardData& part) { return part.amount <= 0; });
    std::ranges::stable_sort(parts, {}, [&](const PrizeCardData& part) { return std::ranges::find(first, part.kind); });
    for (PrizeCardData& part : parts) part.lootboxID = Grants::ResolveBoxId(part.lootboxID);
    return parts;
}

void PrizeSegments::Grant(const SegLeaderboardRankGroup& prize) {
    static constexpr std::array PAID = {Logits, DarkMatter, Mutagen, Varadodiz, Star, Geode};
    for (const PrizeCardData& part : Contents(prize, PAID))
        Grants::Give(
            {.kind = part.kind, .amount = part.amount, .id = part.lootboxID, .reason = game::Grant::Reason::Unseen});
}

std::optional<Reward::Kind> KindOf(Type type) {
    constexpr std::array KINDS = {Varadodiz, Logits, DarkMatter, Mutagen, Geode, Star};
    return size_t(type) < KINDS.size() ? std::optional(KINDS[size_t(type)]) : std::nullopt;
}

std::string GetRewardTypeName(Type type, std::string_view lootboxID) {
    std::optional<Reward::Kind> kind = KindOf(type);
    return kind ? LocalizedCase::CapitalizeFirstLocalized(Reward::Of(*kind).Name(lootboxID)) : "MISSING";
}

std::string GetRewardTypeDesc(Type type, std::string_view lootboxID) {
    std::optional<Reward::Kind> kind = KindOf(type);
    return kind ? Reward::Of(*kind).Use(lootboxID) : "MISSING";
}

}   // namespace game

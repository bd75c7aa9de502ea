/*
 * Turns the text files of content/missions into chapters and ranks. The readers go over the lines
 * of a file or node, choose by the line's key what to fill, and report and skip a key they don't
 * know, so one bad line doesn't keep the rest from being read. The results are held for the whole
 * run: the chapters of the three tracks together, the ranks per simulation when first asked for.
 * Chapters keep pointers to their lines and ranks don't, which decides how long a file must be
 * held.
 */
#include "missions/rules/MissionContent.h"

#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "missions/rules/Prize.h"

namespace game::MissionContent {

using engine::DataFile;
using engine::DataNode;
using engine::MemberNamed;
using namespace MissionsV2;

namespace {

std::filesystem::path PathOf(std::string_view name) { return engine::ContentFolder() / "missions" / name; }

void ReportUnknown(const DataNode& line) { line.Report(fmt::format("\"{}\" means nothing here", line.Key())); }

// Serves missions and chapters alike. An empty answer means that the key is no requirement, which
// lets the caller report the line.
std::optional<MissionsV2::Req> ReadReq(const DataNode& line) {
    if (line.Key() == "needs") return MissionsV2::Req{.itemId = line.Word(1), .amount = line.Number(2, 1)};
    if (line.Key() == "after") return MissionsV2::Req{.type = ReqType::MissionCollected, .missionId = line.Word(1)};
    if (line.Key() == "lock_level") return MissionsV2::Req{.type = ReqType::PrimaryLevelLock, .level = line.Int(1)};
    return {};
}

// Reads "prize 500 entropy", "prize 2 geode gold" or "prize card d_claws"; null for an unknown prize.
std::shared_ptr<const Prize> ReadPrize(const DataNode& line) {
    // Single kinds are written without an amount, so the first word is tried as a kind before it
    // is read as a number: "prize card d_claws" gives 1 card with the id d_claws.
    const Reward* single = Reward::Find(line.Word(1));
    if (single && single->isSingle) return MakePrize(single->kind, 1, line.Word(2));

    std::optional<BigNumber> amount = BigNumber::Parse(line.Word(1));
    const Reward* reward = Reward::Find(line.Word(2));
    // Refuses an amount of 0 or less, and a single kind behind an amount: "prize 2 card d_claws"
    // parses the 2, finds card, and gives null.
    if (!amount || !(*amount > 0) || !reward || reward->isSingle) return nullptr;
    std::shared_ptr<const Prize> prize = MakePrize(reward->kind, *amount, line.Word(3));
    // The cast gives null for a prize of another class, which then passes; a box passes only if it
    // is valid.
    auto* boxes = dynamic_cast<const PrimaryLootboxPrize*>(prize.get());
    return boxes && !boxes->IsValid() ? nullptr : prize;
}

MissionsV2::Mission ReadMission(const DataNode& node) {
    MissionsV2::Mission mission{.id = node.Word(1), .source = &node};
    for (const DataNode& line : node.Children()) {
        if (std::optional<ObjectiveType> type = MemberNamed<ObjectiveType>(line.Key())) {
            // The first word serves as the objective's own id and as the item it asks for.
            mission.objectives.push_back(
                {.id = line.Word(1), .type = *type, .reqItemId = line.Word(1), .reqAmount = line.Number(2, 1)});
        } else if (line.Key() == "prize") {
            if (auto prize = ReadPrize(line)) mission.prizes.push_back(prize);
            else line.Report("there is no such prize");
        } else if (auto req = ReadReq(line)) {
            mission.reqs.push_back(*req);
        } else {
            ReportUnknown(line);
        }
    }
    return mission;
}

game::Mission ReadRankMission(const DataNode& node, game::Mission::MissionType type) {
    game::Mission mission{.type = type, .reqItemId = node.Word(1), .reqAmount = node.Number(2, 1)};
    for (const DataNode& line : node.Children()) {
        // An unknown kind leaves this empty, so the line falls through to the report below. A
        // second prize line replaces the first.
        std::optional<Reward::Kind> prize = line.Key() == "prize" ? PrizeNamed(line.Word(1)) : std::nullopt;
        if (prize) {
            mission.prizeType = *prize;
            mission.prizeID = line.Word(2);
        } else if (line.Key() == "hidden") {
            mission.hidden = true;
        } else {
            ReportUnknown(line);
        }
    }
    return mission;
}

}   // namespace

std::vector<Chapter> ReadChapters(const DataFile& file) {
    std::vector<Chapter> chapters;
    for (const DataNode& node : file) {
        if (node.Key() != "chapter") {
            ReportUnknown(node);
            continue;
        }
        // The reference stays good because nothing is added to the list before the next node. The
        // start item is the chapter's own id unless a "start" line names another.
        Chapter& chapter =
            chapters.emplace_back(Chapter{.chapterId = node.Word(1), .itemIdStart = node.Word(1), .source = &node});
        for (const DataNode& line : node.Children()) {
            if (line.Key() == "mission") chapter.missions.push_back(ReadMission(line));
            else if (line.Key() == "start") chapter.itemIdStart = line.Word(1);
            else if (line.Key() == "end") chapter.itemIdEnd = line.Word(1);
            else if (auto req = ReadReq(line)) chapter.reqs.push_back(*req);
            else ReportUnknown(line);
        }
    }
    return chapters;
}

RankRule ReadRanks(const DataFile& file) {
    RankRule rule;
    for (const DataNode& node : file) {
        if (node.Key() != "rank") {
            ReportUnknown(node);
            continue;
        }
        Rank& rank = rule.ranks.emplace_back(Rank{.title = node.Word(1)});
        for (const DataNode& line : node.Children()) {
            auto type = MemberNamed<game::Mission::MissionType>(line.Key());
            if (type) rank.missions.push_back(ReadRankMission(line, *type));
            else if (line.Key() == "hours") rank.targetHrs = float(line.Number(1));
            else ReportUnknown(line);
        }
    }
    return rule;
}

const MissionData& Chapters() {
    // Declared before the data, so that they are destroyed after it: the chapters point into these
    // files.
    static const DataFile life = DataFile::Load(PathOf("life.txt")),
                          civilisation = DataFile::Load(PathOf("civilisation.txt")),
                          future = DataFile::Load(PathOf("future.txt"));
    static const MissionData data{{Unit{ReadChapters(life), ReadChapters(civilisation), ReadChapters(future)}}};
    return data;
}

const RankRule& Ranks(SimulationOrigin simulation) {
    static std::map<SimulationOrigin, RankRule> read;
    // The entry is made even if there is no file, so the disk is asked once per simulation and the
    // rule stays empty. A map doesn't move its entries, so references handed out earlier stay good
    // when another simulation is added.
    auto [rule, isNew] = read.try_emplace(simulation);
    if (isNew) {
        auto path = PathOf(fmt::format("ranks_{}.txt", engine::ToLower(engine::NameOf(simulation))));
        if (exists(path)) rule->second = ReadRanks(DataFile::Load(path));
    }
    return rule->second;
}

}   // namespace game::MissionContent

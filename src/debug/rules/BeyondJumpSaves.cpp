/*
 * Stores the Beyond's part of a game as one snapshot file for each rank and puts such a snapshot
 * back into the running game. Snapshots come either straight from the live game or, for a rank
 * that was left without one, from a copy of the live game wound back to the end of that rank.
 * Loading goes through LoadBeyondJumpFile, which checks the file, changes items, missions and
 * bank, saves, and then reloads the scene. The schema below drives both the binary file and the
 * JSON export.
 */
#include "debug/rules/BeyondJumpSaves.h"

#include "core/Constants.h"
#include "economy/Calculator.h"
#include "engine/system/Application.h"
#include "engine/system/Files.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionController.h"
#include "save/LiveRecord.h"
#include "save/SaveSystem.h"
#include "save/nrbf/Reader.h"
#include "save/nrbf/Writer.h"
#include "save/tools/SchemaJson.h"

using namespace engine;

namespace game {

// Lists the members once for reading and writing alike. The strings are the names that the file
// uses, so they are part of its format and can't be changed as freely as the fields.
template <>
struct nrbf::Schema<BeyondJumpSaveFile> {
    static std::string Name() { return "BeyondJumpSaveFile"; }
    static void Members(auto& file, auto&& member) {
        member("saveRank", file.saveRank);
        member("beyondItems", file.beyondItems);
        member("beyondRanks", AsList(file.beyondRanks));
        member("beyondRankStat", file.beyondRankStat);
        member("stardustStat", file.stardustStat);
        member("darkMatterStat", file.darkMatterStat);
        member("bankStardust", file.bankStardust);
        member("bankDarkMatter", file.bankDarkMatter);
        member("bankRiduvi", file.bankRiduvi);
        member("refundStarbits", file.refundStarbits);
        member("refundDarkMatter", file.refundDarkMatter);
        member("appVersion", file.appVersion);
    }
};

namespace {

using Jumps = BeyondJumpSaveController;

constexpr const char* RANK = "stat_beyond_rank"_id;
constexpr const char* STARDUST = "stat_stardust"_id;
constexpr const char* DARK_MATTER = "stat_dark_matter"_id;

// Tells a missing key from a stored value: the result is none only if the map has no such key. It
// is a copy, so it outlives the map.
template <class Value>
std::optional<Value> CopyOf(const OrderedMap<std::string, Value>& map, std::string_view key) {
    const Value* found = map.Find(key);
    return found ? std::optional(*found) : std::nullopt;
}

// The overload with an error code doesn't throw, so a path that can't be examined counts as having
// no snapshot.
bool HasSnapshot(int rank) {
    std::error_code ignored;
    return exists(Jumps::PathOf(rank), ignored);
}

bool Write(const BeyondJumpSaveFile& file, int rank) {
    return WriteFile(Jumps::PathOf(rank), nrbf::Writer::Write(file));
}

// None for a missing text, for one that doesn't parse, and for an amount that isn't finite, so
// that a caller has a single case to refuse.
std::optional<BigNumber> AmountIn(const std::optional<std::string>& text) {
    std::optional<BigNumber> amount = text ? BigNumber::Parse(*text) : std::nullopt;
    return amount && amount->IsFinite() ? amount : std::nullopt;
}

// The items that later ranks bring, and those that require one of them.
std::vector<const ItemInfo*> ItemsAfter(int rank) {
    std::set<std::string_view> ids;
    std::vector<const ItemInfo*> items;
    // Adds each item that has at least one requirement accepted by `counts`. The insertion into
    // `ids` succeeds once per id, so an item found by both passes is listed once.
    auto gather = [&](auto counts) {
        for (auto& [id, item] : ItemInfo::items()) {
            auto isMeant = [&](const Req& req) { return counts(*item, req); };
            if (std::ranges::any_of(item->required, isMeant) && ids.insert(id).second) items.push_back(item);
        }
    };
    // The bound is inclusive: for rank 29, a Beyond item that needs rank 29 or 30 is gathered, and
    // one that needs 28 is not.
    gather([=](const ItemInfo& item, const Req& req) {
        return item.origin == SimulationOrigin::Beyond && req.id == RANK && req.need >= rank;
    });
    // Has to run second, since it looks for requirements among the ids that the first pass found.
    // It doesn't ask for the item's origin.
    gather([&](const ItemInfo&, const Req& req) { return ids.contains(req.id); });
    return items;
}

// Applies what the snapshot lists; an item that it doesn't list keeps its present state. Ids that
// the game doesn't know, error items and achievements are passed over, so a player's achievements
// survive the jump. Rank statistics start at zero whatever the snapshot says of them.
void LoadItems(SaveFile::Items& items) {
    for (auto& [id, data] : items) {
        ItemInfo* item = ItemInfo::FindItemOrNull(id);
        if (!item || item->IsErrorItem() || item->category == CategoryType::ACHIEVEMENT) continue;
        if (item->category == CategoryType::RANK_STAT) item->SetOwned(0), item->progress = 0;
        else item->LoadData(data);
    }
}

// Lets the story of the last rank be told again.
void ForgetStory() {
    for (const char* id : {"s_cosmic_geometry"_id, "s_flat_universe"_id, "s_curved_universe"_id, "s_cosmic_scale"_id,
                           "s_finite_universe"_id, "s_infinite_universe"_id, "s_limit_of_knowledge"_id}) {
        ItemInfo::FindItem(id).SetOwned(0);
        ItemInfo::FindItem(id).didShowCutscene = false;
    }
    // Find gives a pointer into the dictionary, so the assignment changes the stored state. Only a
    // 1 is cleared; a missing entry is not created.
    if (int32_t* isTold = SaveSystem::statesDictionary().Find("Beyond30_MidCS"); isTold && *isTold == 1) *isTold = 0;
}

}   // namespace

BeyondJumpSaveFile BeyondJumpSaveFile::OfRunningGame() {
    SaveFile save = SaveSystem::save();
    // Works on a copy of the save. The live game is written into that copy first, so the values
    // taken below are those of this moment.
    StoreLiveGame(save);
    std::optional<ItemSaveData> rank = CopyOf(save.metaVars, RANK);
    // Without a rank statistic the rank is 0 and the statistic none. Such a file can be written,
    // but LoadBeyondJumpFile refuses it.
    return {.saveRank = rank ? BigDoubleUtil::DowncastInt(rank->bigOwned) : 0,
            .beyondItems = save.beyondItems,
            .beyondRanks = save.beyondRanks,
            .beyondRankStat = rank,
            .stardustStat = CopyOf(save.metaVars, STARDUST),
            .darkMatterStat = CopyOf(save.metaVars, DARK_MATTER),
            .bankStardust = CopyOf(save.customVars, "beyond_bank_stardust"),
            .bankDarkMatter = CopyOf(save.customVars, "beyond_bank_dark"),
            .bankRiduvi = CopyOf(save.customVars, "bank_c"),
            .appVersion = Constants::VERSION};
}

// The pointers lead into this object, so they hold only while it lives and stays where it is.
std::array<BeyondJumpSaveFile::LooseItem, 3> BeyondJumpSaveFile::GetLooseItemSaveDatas() {
    return {{{RANK, &beyondRankStat}, {STARDUST, &stardustStat}, {DARK_MATTER, &darkMatterStat}}};
}

std::filesystem::path Jumps::PathOf(int rank) {
    return application().dataFolder / fmt::format("Beyond_Jump_{}.jump", rank);
}

std::vector<int> Jumps::OfferedRanks() {
    std::vector<int> ranks;
    for (int rank = FIRST_OFFERED; rank <= LAST_OFFERED; ++rank) {
        if (HasSnapshot(rank)) ranks.push_back(rank);
    }
    return ranks;
}

// A snapshot that exists is never overwritten here, so leaving the same rank again keeps the first
// one. BeyondJumpSave itself has no such check.
void Jumps::GenerateJumpPoint() {
    int rank = ItemInfo::GetCurrentRank();
    if (!SaveSystem::HasGame() || HasSnapshot(rank)) return;
    LogInfo("Generating Jump Point");
    BeyondJumpSave(rank);
}

bool Jumps::BeyondJumpSave(int rank) { return Write(BeyondJumpSaveFile::OfRunningGame(), rank); }

std::optional<BeyondJumpSaveFile> Jumps::GetBeyondJumpFile(int rank) {
    if (!HasSnapshot(rank)) return {};
    try {
        // The size is checked before the content is loaded into memory. If the size can't be read,
        // the file system's exception is a runtime_error as well and ends in the same handler.
        if (file_size(PathOf(rank)) > nrbf::Document::MAX_SIZE) throw nrbf::FormatError("the file is too large");
        return nrbf::Reader::Read<BeyondJumpSaveFile>(ReadFile(PathOf(rank)).value_or(""));
    } catch (const std::runtime_error& fault) {
        LogError("{} doesn't read: {}", PathOf(rank).string(), fault.what());
        return {};
    }
}

static bool WriteJson(const BeyondJumpSaveFile& file, const std::string& name) {
    return WriteFile(application().dataFolder / name, SchemaJson::Write(file).ToString());
}

bool Jumps::WriteBeyondJumpJson(const BeyondJumpSaveFile& file, int saveRank) {
    return WriteJson(file, fmt::format("Beyond_Jump_{}.JSON", saveRank));
}

bool Jumps::WriteBeyondAutoJumpJson(const BeyondJumpSaveFile& file, int saveRank) {
    return WriteJson(file, fmt::format("Beyond_Auto_Jump_{}.JSON", saveRank));
}

bool Jumps::LoadBeyondJumpFile(BeyondJumpSaveFile file, bool showForced) {
    std::optional<BigNumber> stardust = AmountIn(file.bankStardust), darkMatter = AmountIn(file.bankDarkMatter);
    const auto statistics = file.GetLooseItemSaveDatas();
    bool isWhole = std::ranges::all_of(statistics, [](const auto& each) { return each.second->has_value(); });
    // All checks come before the first change, because nothing below can be undone. One missing
    // statistic or one unusable amount is enough to refuse the file.
    if (!stardust || !darkMatter || !isWhole) {
        LogError("The snapshot of rank {} lacks a statistic or an amount, and is not applied", file.saveRank);
        return false;
    }
    LoadItems(file.beyondItems);
    MissionController& missions = *MissionController::GetMissionController();
    // The game and the snapshot may differ in their number of ranks. With 30 in the game and 28 in
    // the file, the first 28 are loaded and the last two stay as they are.
    for (size_t i = 0; i < std::min(missions.rankRule.size(), file.beyondRanks.size()); ++i)
        missions.rankRule[i].LoadSaveData(file.beyondRanks[i]);
    // Follows LoadItems, so these values win if the item list holds the same ids.
    for (const auto& [id, data] : statistics) ItemInfo::FindItem(id).LoadData(**data);
    ForgetStory();
    // Starts from the present bank and replaces two amounts, so the rest of the bank stays as it
    // was.
    Cry bank = Calculator::bank();
    bank.a = *stardust;
    bank.SetField(Cry::FieldSelector::E, *darkMatter);
    Calculator::SetBank(bank);
    // The scene runs for a frame more, and must not take the new amounts for progress in the old rank.
    ItemInfo::InvalidateCaches();
    missions.ResetRank();
    SaveSystem::SaveGame();
    // Only ever raised here: a jump without it leaves an earlier, still untold notice standing.
    if (showForced) showForcedTextUI = true;
    world().Load(world().Active().Name());
    return true;
}

bool Jumps::JumpTo(int rank) {
    std::optional<BeyondJumpSaveFile> file = GetBeyondJumpFile(rank);
    if (file) LogInfo("Jumping to Rank {}", rank);
    return file && LoadBeyondJumpFile(std::move(*file), false);
}

// For rank 30, a player at 30 or beyond who has no snapshot of 29 gets one.
void Jumps::CheckIfJumpIsMissing(int rank) {
    if (ItemInfo::GetCurrentRank() >= rank && !HasSnapshot(rank - 1)) CreateJumpSave(rank);
}

// Winds a copy of the present game back to the end of rank - 1; the running game is not touched.
// For rank 30, `ended` is 29: the ranks at index 0 to 28 are kept, and those from index 29 on are
// reset.
void Jumps::CreateJumpSave(int rank) {
    LogInfo("Missing jump file for rank {}", rank);
    int ended = rank - 1;
    BeyondJumpSaveFile file = BeyondJumpSaveFile::OfRunningGame();
    for (int index = 0; RankSaveData & saved : file.beyondRanks) {
        bool isReset = index++ >= ended;
        // A kept rank has its completed count set to its collected count; a reset one gets 0 for
        // both.
        saved.completed = saved.collected = isReset ? 0 : saved.collected;
        if (!isReset) continue;
        // Everything but the active flag returns to its default.
        for (MissionSaveData& mission : saved.missions) mission = {.active = mission.active};
    }
    for (const ItemInfo* item : ItemsAfter(ended)) {
        ItemSaveData* data = file.beyondItems.Find(item->type);
        if (!data) continue;
        data->bigOwned = item->nodeType == NodeType::PROGRESS_BAR ? -1 : 0;   // missions bring a body
        data->progress = data->dVar1 = 0;
        std::ranges::fill(data->dVars, 0);
    }
    if (file.beyondRankStat) file.beyondRankStat->bigOwned = ended;
    Write(file, ended);
}

// Acts only if the snapshot of rank - 1 was stamped by a different version. A missing or
// unreadable snapshot means no reset.
void Jumps::CheckIfAutoReset(int rank) {
    std::optional<BeyondJumpSaveFile> file = GetBeyondJumpFile(rank - 1);
    if (!file || file->appVersion == Constants::VERSION) return;
    // The exchange hands the old version to the log and stamps the new one into the file in the
    // same step, ahead of the write below.
    LogInfo("{}->{}", std::exchange(file->appVersion, Constants::VERSION), Constants::VERSION);
    // With the old version still in the file, every start would jump again.
    if (Write(*file, rank - 1)) LoadBeyondJumpFile(std::move(*file), true);
}

}   // namespace game

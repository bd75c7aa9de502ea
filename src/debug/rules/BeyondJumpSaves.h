#pragma once

#include "save/SaveFile.h"

namespace game {

// The Beyond's part of a save, at the end of a rank. A value that the save lacked is none.
struct BeyondJumpSaveFile {
    int32_t saveRank = 0;
    SaveFile::Items beyondItems;
    SaveFile::Ranks beyondRanks;
    std::optional<ItemSaveData> beyondRankStat, stardustStat, darkMatterStat;
    std::optional<std::string> bankStardust, bankDarkMatter, bankRiduvi;
    std::optional<std::string> refundStarbits, refundDarkMatter;   // only the file's format has these
    std::string appVersion;

    static BeyondJumpSaveFile OfRunningGame();

    using LooseItem = std::pair<const char*, std::optional<ItemSaveData>*>;
    std::array<LooseItem, 3> GetLooseItemSaveDatas();   // the statistics, with their ids
};

// Lets testers go back to the end of an earlier rank. A snapshot is kept in the data folder whenever a rank is left for
// the first time.
class BeyondJumpSaveController {
public:
    static constexpr int FIRST_OFFERED = 17, LAST_OFFERED = 29;

    static std::filesystem::path PathOf(int rank);
    static std::vector<int> OfferedRanks();   // the ranks that have a snapshot

    static void GenerateJumpPoint();
    static bool BeyondJumpSave(int rank);
    static std::optional<BeyondJumpSaveFile> GetBeyondJumpFile(int rank);   // none if it is missing, or doesn't read
    static bool WriteBeyondJumpJson(const BeyondJumpSaveFile& file, int saveRank);
    static bool WriteBeyondAutoJumpJson(const BeyondJumpSaveFile& file, int saveRank);   // under another name

    // Saves, and loads the scene anew. False, with everything as it was, for a snapshot that isn't whole.
    static bool LoadBeyondJumpFile(BeyondJumpSaveFile file, bool showForced);
    static bool JumpTo(int rank);

    // -- The highest rank of a version for testers

    // A player who has reached the rank without a snapshot of the one before gets one, made from their present game.
    static void CheckIfJumpIsMissing(int rank);
    static void CreateJumpSave(int rank);

    // With this switch on, the first start of a new version takes testers back to the snapshot.
    inline static engine::Lasting<bool> forceResetOnVersionUpdate = false;
    static void CheckIfAutoReset(int rank);
    inline static engine::Lasting<bool> showForcedTextUI = false;   // testers were taken back, but not told yet
};

}   // namespace game

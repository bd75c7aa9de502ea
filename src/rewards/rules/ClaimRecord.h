#pragma once

namespace game {

// What the player may have only once for each save: the reward for following a link, and the reward of a code. Entries
// are compared exactly. Older versions kept them in the preferences; such a flag moves into the record when it is read.
class ClaimRecord {
public:
    static constexpr const char* KEY_ONE_TIME_REWARD_CLAIMS = "reward_1time_claims";
    static constexpr const char* PROMO_PREFIX = "promo:";

    static bool IsPromoCodeClaimed(const std::string& code);
    static bool IsVisitClaimed(const std::string& websiteName);

    // False when the code can't be recorded: no save is loaded, or the name is empty or holds a comma. The caller pays
    // only after true.
    static bool MarkPromoCodeClaimed(const std::string& code);
    static bool MarkVisitClaimed(const std::string& websiteName);
    static bool CanRecord(const std::string& name);

    // Pays Varadodiz for a visit, records it and saves. False when it was paid before or can't be recorded.
    static bool GiveReward(const std::string& websiteName, int varadodiz);

    // The record itself is a text with commas between its entries.
    static bool CsvContains(const std::string& csv, const std::string& name);
    static std::string CsvAppend(const std::string& csv, const std::string& name);   // unless the name is there
};

}   // namespace game

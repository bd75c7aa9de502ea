/*
 * Keeps one text in the save, in which promo codes carry a prefix and websites stand by their bare
 * names. Questions and marks both pass through CanRecord first; IsClaimed then also looks at the
 * old preference, and NoteClaim adds the entry and queues a save. GiveReward joins these steps to
 * a payment and saves at once.
 */
#include "rewards/rules/ClaimRecord.h"

#include "core/PlayerPrefsUtil.h"
#include "rewards/rules/Grants.h"
#include "save/SaveSystem.h"
#include "save/SavedValue.h"

namespace game {

namespace {

SavedValue<std::string> claims(ClaimRecord::KEY_ONE_TIME_REWARD_CLAIMS);

void NoteClaim(const std::string& entry) {
    claims = ClaimRecord::CsvAppend(*claims, entry);
    SaveSystem::QueueSaveAtEndOfFrame();
}

bool IsClaimed(const std::string& entry, const std::string& legacyPreference) {
    if (ClaimRecord::CsvContains(*claims, entry)) return true;
    if (PlayerPrefsUtil::GetInt(legacyPreference) != 1) return false;
    NoteClaim(entry);
    return true;
}

}   // namespace

bool ClaimRecord::CsvContains(const std::string& csv, const std::string& name) {
    // Whole entries are compared, so "AB" isn't found in "ABC,D".
    return !csv.empty() && std::ranges::count(engine::Split(csv, ','), name) > 0;
}

std::string ClaimRecord::CsvAppend(const std::string& csv, const std::string& name) {
    if (CsvContains(csv, name)) return csv;
    return csv.empty() ? name : csv + "," + name;
}

bool ClaimRecord::CanRecord(const std::string& name) {
    // A comma would split the name into two entries, and the claim would not be found again.
    return SaveSystem::HasGame() && !name.empty() && name.find(',') == name.npos;
}

bool ClaimRecord::IsPromoCodeClaimed(const std::string& code) {
    return CanRecord(code) && IsClaimed(PROMO_PREFIX + code, code);
}

bool ClaimRecord::IsVisitClaimed(const std::string& websiteName) {
    return CanRecord(websiteName) && IsClaimed(websiteName, "Visit" + websiteName);
}

bool ClaimRecord::MarkPromoCodeClaimed(const std::string& code) {
    if (!CanRecord(code)) return false;
    NoteClaim(PROMO_PREFIX + code);
    return true;
}

bool ClaimRecord::MarkVisitClaimed(const std::string& websiteName) {
    if (!CanRecord(websiteName)) return false;
    NoteClaim(websiteName);
    return true;
}

bool ClaimRecord::GiveReward(const std::string& websiteName, int varadodiz) {
    // The claim is marked before the payment, so a name that can't be recorded is not paid.
    if (IsVisitClaimed(websiteName) || !MarkVisitClaimed(websiteName)) return false;
    Grants::GiveUnseen(Reward::Kind::Varadodiz, varadodiz);
    SaveSystem::SaveGame();
    return true;
}

}   // namespace game

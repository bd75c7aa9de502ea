/*
 * Sorts achievement items into sections, counts them and pays for claims. SectionOf and
 * IsShownHere decide whether an item has a tile in the running simulation; the counts, the search
 * for a waiting item and ClaimAll build on them. An achievement's state is its owned amount:
 * EARNED waits for a claim, CLAIMED has been paid. Claim and ClaimAll both end in ClaimEach, which
 * marks the items first, then pays, refreshes the statistics and saves.
 */
#include "achievements/rules/AchievementClaims.h"

#include "core/CurrencyType.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "items/Achievement.h"
#include "items/Badge_Info.h"
#include "items/ItemLiterals.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"

namespace game::AchievementClaims {

using enum MetaTag;

namespace {

// Leaves out badges, supporters' and legacy achievements, so FirstUnclaimed and ClaimAll pass over
// them. Claim asks SectionOf instead, and can still pay for a single one of these.
bool CanBeClaimed(const ItemInfo& item) {
    return item.category == CategoryType::ACHIEVEMENT && !item.ContainsMetaTag(ACHIEVEMENT_BADGE) &&
           !item.ContainsMetaTag(ACHIEVEMENT_SUPPORTER) && !item.ContainsMetaTag(ACHIEVEMENT_BADGE_INIVS) &&
           !item.ContainsMetaTag(ACHIEVEMENT_LEGACY);
}

// Whether the player has earned the achievement and finds it here: not every simulation has a tile for it.
bool IsEarnedHere(const ItemInfo& item) {
    if (!CanBeClaimed(item) || item.owned() < Achievement::EARNED) return false;   // others can own more than a double
    std::optional<Section> section = SectionOf(item);
    return section && IsShownHere(*section);
}

// Every tab lists the stories and secrets of the main simulation. The dinosaurs and the Beyond count only their own.
bool IsCounted(const ItemInfo& item) {
    if (GameScene::IsMainSim()) return true;
    std::optional<Section> section = SectionOf(item);
    if (!section || !IsShownHere(*section)) return false;
    return GameScene::IsEventScene() || (section != Section::Story && section != Section::Secret);
}

}   // namespace

bool WaitsHere(const ItemInfo& item) { return IsEarnedHere(item) && item.owned() == Achievement::EARNED; }

std::optional<Section> SectionOf(const ItemInfo& item) {
    // In an event scene a badge may be a research item, which the test of the category below would
    // otherwise turn away.
    bool isBadgeOfEvent =
        GameScene::IsEventScene() && item.category == CategoryType::RESEARCH && item.ContainsMetaTag(ACHIEVEMENT_BADGE);
    bool isListed = item.category == CategoryType::ACHIEVEMENT && !item.ContainsMetaTag(ACHIEVEMENT_BADGE_INIVS);
    if (!isListed && !isBadgeOfEvent) return {};
    constexpr std::pair<MetaTag, Section> BY_TAG[] = {
        {ACHIEVEMENT_LIFE, Section::Life},     {ACHIEVEMENT_CIV, Section::Civ},
        {ACHIEVEMENT_OTHER, Section::Other},   {ACHIEVEMENT_SECRET, Section::Secret},
        {ACHIEVEMENT_BADGE, Section::Badge},   {ACHIEVEMENT_SUPPORTER, Section::Supporter},
        {ACHIEVEMENT_LEGACY, Section::Legacy}, {ACHIEVEMENT_NARRATOR, Section::Narrator}};
    // The first tag that matches decides, so the order of the table is a precedence: an item
    // tagged both ACHIEVEMENT_LIFE and ACHIEVEMENT_SECRET lands in Life. An item with none of
    // these tags is a story.
    for (auto [tag, section] : BY_TAG) {
        if (!item.ContainsMetaTag(tag)) continue;
        if (section == Section::Legacy && !item.OwnsAnyAmountOf()) return {};
        // Some badges are of an event that never comes.
        if (section == Section::Badge && isListed && !Badge_Info::LoadedDatabase().FindBadge(item.type)) return {};
        return section;
    }
    return Section::Story;
}

bool IsShownHere(Section section) {
    switch (section) {
        case Section::Life:
        case Section::Civ:
        case Section::Narrator: return GameScene::IsMainSim();
        case Section::Other: return RunningTraits().hasCards;
        case Section::Legacy: return false;
        default: return true;
    }
}

Counts Count() {
    Counts counts;
    for (const auto& [id, item] : ItemInfo::items()) {
        // The first two counts are raised before IsCounted is asked, so a story can be ready to
        // claim in a side simulation without adding to its total or active.
        if (CanBeClaimed(*item)) {
            counts.earnedHere += IsEarnedHere(*item);
            counts.readyToUnlock += WaitsHere(*item);
            if (!IsCounted(*item)) continue;
            ++counts.total;
            counts.active += item->owned() >= Achievement::CLAIMED;
        } else if (item->category == CategoryType::ACHIEVEMENT && item->ContainsMetaTag(ACHIEVEMENT_SUPPORTER)) {
            counts.supporterUnlocked += item->owned() >= Achievement::EARNED;
        }
    }
    return counts;
}

ItemInfo* FirstUnclaimed() {
    for (const auto& [id, item] : ItemInfo::items()) {
        if (WaitsHere(*item)) return item;
    }
    return nullptr;
}

void GetAchivementCount() {
    const ItemInCode *claimed = RunningTraits().claimedAchievements, *all = RunningTraits().allAchievements;
    // A simulation without these statistics is left alone. One that sets claimedAchievements is
    // expected to set allAchievements too.
    if (!claimed || !claimed->OrNull() || !all->OrNull()) return;
    Counts counts = Count();
    (*claimed)->SetOwned(counts.active);
    (*all)->SetOwned(counts.total);
}

bool IsGreat(const ItemInfo& achievement) {
    return achievement.type == "achievement_singularity"_id || achievement.type == "achievement_terraform"_id;
}

// The first rule that fits wins, so an id ending in _5 pays 2 even if it has the badge tag, which
// alone would give 3.
int RewardOf(const ItemInfo& achievement) {
    if (IsGreat(achievement)) return 8;
    const std::string& id = achievement.type;
    if (id.ends_with("_5")) return 2;
    if (achievement.ContainsMetaTag(ACHIEVEMENT_SECRET)) return id == "ach_easteregghunt"_id ? 5 : 2;
    if (achievement.ContainsMetaTag(ACHIEVEMENT_SUPPORTER))
        return id == "ach_reboot_beta"_id ? 25 : id == "ach_neutrino"_id ? 50 : 10;
    return achievement.ContainsMetaTag(ACHIEVEMENT_BADGE) ? 3 : 1;
}

// Claims all given achievements with one payment and one save.
static int ClaimEach(const std::vector<ItemInfo*>& achievements, Grant::Origin origin) {
    int reward = 0;
    for (ItemInfo* achievement : achievements) {
        // Marked before the payment, so that GetAchivementCount below already counts these as
        // claimed and the save holds both the new state and the reward.
        achievement->SetOwned(Achievement::CLAIMED);
        reward += RewardOf(*achievement);
    }
    // RewardOf gives at least 1, so a sum of 0 means that the list was empty. Two plain
    // achievements and one ending in _5 make 1 + 1 + 2 = 4, paid as one grant.
    if (reward == 0) return 0;
    Grants::GiveDawinCube(reward, origin);
    GetAchivementCount();
    SaveSystem::SaveGame();
    constexpr double STATISTICS_DELAY = 5;   // seconds, so that a row of claims is posted once
    PlayerStatistics::SubmitProfileStats(STATISTICS_DELAY);
    for (const ItemInfo* achievement : achievements) {
        // These are part of the sum that was paid, but get no analytics entry of their own.
        if (achievement->type.ends_with("_5")) continue;
        Analytics::LogEarnVirtualCurrency(CurrencyType::PREMIUM, RewardOf(*achievement), Calculator::bank().c,
                                          "achievement__" + achievement->type);
    }
    return reward;
}

int Claim(ItemInfo& achievement, Grant::Origin origin) {
    // A second call finds CLAIMED instead of EARNED and pays nothing. Unlike ClaimAll, this
    // doesn't ask whether the section is shown here.
    return achievement.owned() == Achievement::EARNED && SectionOf(achievement) ? ClaimEach({&achievement}, origin) : 0;
}

int ClaimAll(Grant::Origin origin) {
    // Gathered first, so that no item changes and nothing is paid while the items are being
    // walked.
    std::vector<ItemInfo*> waiting;
    for (const auto& [id, item] : ItemInfo::items())
        if (WaitsHere(*item)) waiting.push_back(item);
    return ClaimEach(waiting, origin);
}

}   // namespace game::AchievementClaims

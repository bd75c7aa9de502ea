/*
 * Earns achievements by comparing table rows with the items of the running simulation and with
 * marks that the game sets. Register() builds an object for a row, which looks up its items and
 * copies its flags from two lasting sets of keys. A poll goes through status(), which asks
 * requermentMeet() and then lets Complete() set the item to earned and raise the events. The sets
 * outlive the registered objects, so a key can be marked before its achievement is registered.
 */
#include "items/Achievement.h"

#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "items/AchievementTable.h"
#include "items/ItemInfo.h"

using namespace engine;

namespace game {

namespace {

using Keys = std::set<std::string, std::less<>>;

Lasting<Achievement::Registry> listed;
// These sets are the lasting record; a registered achievement holds copies as isMarked and
// waitsForMark, so a change has to reach both.
Lasting<Keys> marks, waitingForMarks;

Achievement* Find(std::string_view key) {
    auto* found = listed->Find(key);
    return found ? found->get() : nullptr;
}

bool IsKnown(std::string_view key) {
    bool isKnown = AchievementTable().Has(key);
    if (!isKnown) LogError("[Achievements] \"{}\" is not in content/tables/achievements.txt; it is ignored", key);
    return isKnown;
}

// Milestone categories are polled in the main simulation, story-like tags in every simulation.
// What remains is split by hasCards: with cards only ACHIEVEMENT_OTHER is polled, without them
// ACHIEVEMENT_LIFE and ACHIEVEMENT_CIV.
bool IsPolledHere(const ItemInfo& item) {
    using enum MetaTag;
    auto hasAny = [&](std::initializer_list<MetaTag> tags) {
        return std::ranges::any_of(tags, [&](MetaTag tag) { return item.ContainsMetaTag(tag); });
    };
    bool isMilestone = item.category == CategoryType::NONE || item.category == CategoryType::ASCENSION ||
                       item.category == CategoryType::GAME_STATE;
    if (isMilestone && GameScene::IsMainSim()) return true;
    if (hasAny({ACHIEVEMENT_STORY, ACHIEVEMENT_SECRET, ACHIEVEMENT_SUPPORTER, ACHIEVEMENT_BADGE,
                ACHIEVEMENT_BADGE_INIVS, ACHIEVEMENT_NARRATOR}))
        return true;
    if (RunningTraits().hasCards) return hasAny({ACHIEVEMENT_OTHER});
    return hasAny({ACHIEVEMENT_LIFE, ACHIEVEMENT_CIV});
}

}   // namespace

Achievement::Achievement(const AchievementRow& row)
    : row(row),
      item(ItemInfo::FindItemOrNull(row.key)),
      isPolled(item && IsPolledHere(*item)),
      isMarked(marks->contains(row.key)),
      waitsForMark(waitingForMarks->contains(row.key)) {
    // A missing item stays in the list as null, so that guarded rows and the tests for all items
    // notice it.
    for (const std::string& id : row.items) tested.emplace_back(ItemInfo::FindItemOrNull(id));
}

const std::string& Achievement::Key() const { return row.key; }

std::string_view Achievement::KeyItemType(std::string_view key) {
    const AchievementRow* row = AchievementTable().Find(key);
    return row ? std::string_view(row->keyItem) : "";
}

bool Achievement::isAchievementUnlocked() const { return item && item->OwnsAnyAmountOf(); }

// A mark bypasses the item test, including onlyIn; a missing item blocks it only on a guarded row.
// waitsForMark switches off the item test alone.
bool Achievement::requermentMeet() const {
    if (row.asks == AchievementRow::Asks::Never) return false;
    if (row.guardsMark && std::ranges::any_of(tested, [](auto& one) { return !one; })) return false;
    return isMarked || (!waitsForMark && ItemsMeetRequirement());
}

bool Achievement::ItemsMeetRequirement() const {
    if (row.onlyIn != SimulationOrigin::Invalid && row.onlyIn != GameScene::Simulation()) return false;
    auto all = [this](auto test) { return std::ranges::all_of(tested, [&](auto& one) { return one && test(*one); }); };
    using enum AchievementRow::Asks;
    switch (row.asks) {
        case Bought: return all([](ItemInfo& one) { return one.OwnsAnyAmountOf(); });
        case Any: return std::ranges::any_of(tested, [](auto& one) { return one && one->OwnsAnyAmountOf(); });
        // For an amount of 10, anything above 9 is enough, so a fraction just below the full
        // amount passes.
        case Owned: return all([this](ItemInfo& one) { return one.owned() > row.amount - 1; });
        case Rank: return all([this](ItemInfo& one) { return one.currentLevelReached >= row.amount; });
        case Finished: return GameScene::IsBeyond() && all([](ItemInfo& one) { return one.IsFinishedConstellation(); });
        case Rule: return row.rule();
        case Marked:
        case Never: break;
    }
    return false;
}

void Achievement::status() {
    if (!isPolled || isAchievementUnlocked() || !requermentMeet()) return;
    // The mark makes the requirement count as met at later polls even if the items no longer
    // satisfy it.
    if (row.latches) Mark(row.key);
    Complete();
}

void Achievement::Complete() {
    if (!item) return;
    item->SetOwned(EARNED);
    for (const AchievementEffect& effect : row.effects) {
        if (effect.kind == AchievementEffect::Kind::Report && effect.AppliesNow()) OnReport.Raise(row.key);
    }
    // A handler of OnAchievementComplete may destroy this object, for example through Clean();
    // OnEarned is then not raised.
    Ref self(this);
    OnAchievementComplete.Raise();
    if (self) OnEarned.Raise(*this);
}

bool Achievement::Mark(std::string_view key) {
    if (!IsKnown(key)) return false;
    marks->emplace(key);
    if (Achievement* achievement = Find(key)) achievement->isMarked = true;
    return true;
}

// True means that the key is known, not that the achievement was earned: status() can still
// refuse.
bool Achievement::MarkAndCheck(std::string_view key) {
    if (!Mark(key)) return false;
    if (Achievement* achievement = Find(key)) achievement->status();
    return true;
}

void Achievement::GrantAchievement(std::string_view key) {
    const ItemInfo* prize = ItemInfo::FindItemOrNull(key);
    if (prize && prize->owned() == 0) Mark(key);
}

bool Achievement::IsMarked(std::string_view key) { return marks->contains(key); }

void Achievement::DisableAutoCheck(std::string_view key) {
    if (!IsKnown(key)) return;
    waitingForMarks->emplace(key);
    if (Achievement* achievement = Find(key)) achievement->waitsForMark = true;
}

void Achievement::ForgetMarks() {
    marks->clear();
    waitingForMarks->clear();
    for (auto& [key, achievement] : *listed) achievement->isMarked = achievement->waitsForMark = false;
}

const Achievement::Registry& Achievement::achievements() { return *listed; }

void Achievement::Register(const AchievementRow& row) {
    // Must come before the constructor, which copies the mark from the set.
    if (row.dropsMark) marks->erase(row.key);
    listed->Set(row.key, std::make_shared<Achievement>(row));
}

void Achievement::Clean() { listed->Clear(); }

Achievement& Achievement::findAchievement(std::string_view key) {
    if (Achievement* achievement = Find(key)) return *achievement;
    LogInfo("Achievement TYPE NOT FOUND: {}", key);
    // The default row asks Never, so requermentMeet() stays false here. All unknown keys share
    // this one object.
    static const AchievementRow NO_ROW;
    static Achievement never(NO_ROW);
    return never;
}

Achievement* Achievement::FindAchievementOrNull(std::string_view key) {
    Achievement* achievement = Find(key);
    if (!achievement) LogError("FindAchievementOrNull: achievement not found: '{}'", key);
    return achievement;
}

}   // namespace game

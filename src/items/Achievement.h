#pragma once

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"

namespace game {

class ItemInfo;
struct AchievementRow;

// A row of the table in the running simulation. Its state is the owned amount of the item with the same id: up to 0 it
// is locked, at 1 earned, from 2 on claimed.
//
//     Achievement::Mark("ach_pet_the_dog");                                      // earned at the next poll
//     if (Achievement::findAchievement("achievement_earth").isAchievementUnlocked()) ...
//     Achievement::findAchievement(key).OnAchievementComplete.Connect(this, ...);
class Achievement : public engine::Mortal {
public:
    static constexpr int EARNED = 1, CLAIMED = 2;

    explicit Achievement(const AchievementRow& row);

    const AchievementRow& row;
    const std::string& Key() const;
    // The item that texts about a lock name in place of this achievement; "" if there is none.
    static std::string_view KeyItemType(std::string_view key);

    bool isAchievementUnlocked() const;   // earned or claimed
    bool requermentMeet() const;

    // At each poll: earns the achievement if its requirement is met.
    void status();
    // Earns the achievement whatever it asks for. Does nothing in a simulation that lacks its item.
    void Complete();

    engine::Event<> OnAchievementComplete;
    // Raised for every achievement, after its own OnAchievementComplete.
    inline static engine::Event<Achievement&> OnEarned;
    inline static engine::Event<const std::string&> OnReport;   // key of an achievement to report to the platform

    // --- Marks: how the game says that something has happened that no item counts. Marks outlast a change of scene,
    // but are not saved.

    // False, and an error in the log, for a key that is not in the table.
    static bool Mark(std::string_view key);
    static bool MarkAndCheck(std::string_view key);   // without waiting for the next poll
    // For what an older save has earned: marks the achievement only while its item is at exactly 0.
    static void GrantAchievement(std::string_view key);
    static bool IsMarked(std::string_view key);
    // From now on only its mark earns the achievement, not its items. For stories that announce the achievement.
    static void DisableAutoCheck(std::string_view key);
    static void ForgetMarks();

    // --- The registry, which AchievementSystem::setup fills

    using Registry = engine::OrderedMap<std::string, std::shared_ptr<Achievement>>;
    static const Registry& achievements();
    static void Register(const AchievementRow& row);
    static void Clean();

    // An unknown key gives an achievement that is never earned.
    static Achievement& findAchievement(std::string_view key);
    static Achievement* FindAchievementOrNull(std::string_view key);   // an unknown key is an error

    // --- Called by nobody today

    // Whether this simulation polls the achievement; the category and the tags of its item decide.
    bool ShouldUpdateInCurrentMode() const { return isPolled; }

private:
    bool ItemsMeetRequirement() const;

    engine::Ref<ItemInfo> item;                  // none if this simulation lacks it
    std::vector<engine::Ref<ItemInfo>> tested;   // the items that the row names; none if this simulation lacks one
    bool isPolled = false;
    bool isMarked = false, waitsForMark = false;
};

}   // namespace game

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
    // The item that a lock names instead of this achievement; "" for none, and for what is no achievement.
    static std::string_view KeyItemType(std::string_view key);

    bool isAchievementUnlocked() const;   // earned or claimed
    bool requermentMeet() const;

    // Earns it if that is due.
    void status();
    // Earns it whatever it asks for. Nothing happens where its item doesn't exist.
    void Complete();

    engine::Event<> OnAchievementComplete;
    // Any achievement was earned, and its own listeners know.
    inline static engine::Event<Achievement&> OnEarned;
    inline static engine::Event<const std::string&> OnReport;   // the platform is to hear of this key

    // --- Marks: how the game says that something has happened which no item counts. They are not saved, last through
    // scene changes, and go with the player's save.

    // False, and an error in the log, for a key that is not in the table.
    static bool Mark(std::string_view key);
    static bool MarkAndCheck(std::string_view key);   // without waiting for the next poll
    // For prizes of an older save: marks only what is pending, which is an item at exactly 0.
    static void GrantAchievement(std::string_view key);
    static bool IsMarked(std::string_view key);
    // A story is about to tell it: from now on only the mark counts.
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

    // --- For tests and tools

    // Whether this simulation looks at it; the category and the tags of its item decide.
    bool ShouldUpdateInCurrentMode() const { return isPolled; }

private:
    bool ItemsMeetRequirement() const;

    engine::Ref<ItemInfo> item;                  // none where this simulation lacks it
    std::vector<engine::Ref<ItemInfo>> tested;   // likewise
    bool isPolled = false;
    bool isMarked = false, waitsForMark = false;
};

}   // namespace game

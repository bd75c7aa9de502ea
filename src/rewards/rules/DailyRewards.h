#pragma once

#include "engine/base/Event.h"
#include "rewards/rules/Grants.h"

namespace game {

// The prize of one day.
struct DailyRewardEntry {
    Reward::Kind kind = Reward::Kind::Varadodiz;
    int reward = 0;   // how many or how much

    bool CanDouble() const;
    bool operator==(const DailyRewardEntry&) const = default;

    // What analytics calls the prizes.
    enum class Unit {
        Entropy,
        Boost,
        Cube,
        Logit,
        Mutagen,
        DarkMatter,
        GoldGeode,
        YellowDwarf,
        TimeFlux,
        Shark,
        DinoTheme,
        BeyondTheme,
    };
    std::string_view UnitName() const;   // the reward's own word, where analytics has no name for the prize
};
Reward::Kind KindOf(DailyRewardEntry::Unit unit);

// The calendar: one prize a day, from content/tables/calendar.txt. It runs on the computer's local time: a journey
// moves the next prize by as many hours, but makes no day by itself. Days that are missed only wait; after 36 of them
// the streak begins anew.
class DailyRewards {
public:
    static constexpr int WEEK = 7;
    enum class DayState { UNCLAIMED_AVAILABLE, UNCLAIMED_UNAVAILABLE, CLAIMED };

    static DailyRewards& instance();   // the player's calendar, which is read anew when a simulation starts

    bool usesWeeklySchedule = true;   // false: one long list
    std::vector<DailyRewardEntry> rewards = PlainList();
    bool usePreferenceStore = false;   // false: the state is in the save
    engine::Duration debugTime;        // testers move the calendar's clock by this much

    void Load();           // reads the store, then calls CheckRewards
    void CheckRewards();   // brings the answers below up to the clock
    void Reset();          // back to the state before the first claim

    // The day that can be claimed, from 1; 0 if there is none, or if its prize would bring nothing at the moment.
    int AvailableReward() const { return availableReward; }
    int LastReward() const { return lastReward; }
    int WeekNum() const;                          // 0 is the starter week
    engine::Duration GetTimeDifference() const;   // the time until the next claim; 0 or less when it is due

    // How many days are shown: those of this week, or all.
    int DayCount() const;
    DayState StateOf(int shownDay) const;
    // What a day pays at the moment, by its number in the streak or in the week.
    DailyRewardEntry GetReward(int day) const;

    // Pays the day that is due, records it and saves. False if none is. Doubling counts only for prizes that can
    // double.
    bool ClaimPrize(bool doubled = false, Grant::Origin origin = {});
    inline static engine::Event<int> onClaimPrize;

    // --- For tests and tools

    void LoadDebugTime();
    void SaveDebugTime();
    int GetDebugTime() const;                            // whole hours
    std::string GetLastRewardTime() const;               // now, as the store keeps the time of a claim
    static DailyRewardEntry GetStarterReward(int day);   // a day of the first week

private:
    static const std::vector<DailyRewardEntry>& PlainList();   // the one long list of the table
    engine::TimePoint Now() const;
    engine::Duration SinceLastReward() const;
    std::string ReadText(const char* key) const;
    int ReadNumber(const char* key) const;
    void WriteText(const char* key, std::string text) const;
    void WriteNumber(const char* key, int number) const;

    std::optional<engine::TimePoint> lastRewardTime;
    engine::Duration lastOffset;   // the offset of the local time from UTC, at the last claim
    int storedReward = 0;          // the day of the last claim
    int lastReward = 0;            // storedReward, unless the streak or its round begins anew
    int availableReward = 0;
};

}   // namespace game

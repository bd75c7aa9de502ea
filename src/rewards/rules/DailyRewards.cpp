/*
 * Works out from the time since the last claim which day of the streak is due, and pays it. Load
 * reads the day and the time of that claim from the save or the preferences; CheckRewards derives
 * lastReward and availableReward from them, and the current week, the state of a shown day and its
 * prize follow from these two. They don't move with the clock by themselves, so CheckRewards has
 * to run again as time passes. ClaimPrize runs it before and after it records a claim, and leaves
 * the payment to Grants.
 */
#include "rewards/rules/DailyRewards.h"

#include <charconv>

#include "core/Constants.h"
#include "core/CurrencyType.h"
#include "core/PlayerPrefsUtil.h"
#include "core/TimeStamp.h"
#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "engine/base/LocalTime.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "engine/system/Options.h"
#include "items/ItemLiterals.h"
#include "items/SharkProgression.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveFile.h"
#include "save/SaveSystem.h"
#include "stores/rules/BurstsAndWarps.h"

using namespace engine;

namespace game {

using enum Reward::Kind;

namespace {

constexpr const char *LAST_REWARD_TIME = "LastRewardTime", *LAST_REWARD = "LastReward", *DEBUG_TIME = "DebugTime";
constexpr const char* MY_REWARD_KEY = "MY_REWARD_KEY";   // the sum of all amounts that were ever claimed
constexpr Duration MINUTE = Duration::Seconds(60), HOUR = MINUTE * 60, DAY = HOUR * 24;
constexpr int LAST_DAY = 35;   // the last day of a streak's weeks, and the most days that a streak waits
constexpr int VARADODIZ_OF_A_WEEK = 25;

using Entries = std::vector<DailyRewardEntry>;

// Lists of the same name are joined. An unknown prize is reported and skipped, so the days behind
// it move up by one.
Entries ReadEntries(const DataFile& file, std::string_view name, size_t least) {
    Entries entries;
    for (const DataNode& list : file) {
        if (list.Key() != name) continue;
        for (const DataNode& line : list.Children()) {
            if (const Reward* reward = Reward::Find(line.Key())) entries.push_back({reward->kind, line.Int(1)});
            else line.Report("there is no such prize");
        }
    }
    if (entries.size() < least) {
        LogError("content/tables/calendar.txt: \"{}\" has too few days; the others bring nothing", name);
        // The added days are default entries, which pay zero Varadodiz. As least is 1 or more, the
        // result is not empty, and GetReward can take a day modulo the length of the table's list.
        entries.resize(least);
    }
    return entries;
}

// The four lists are read from file while the members are initialised, so file must stay declared
// before them.
struct Schedule {
    DataFile file = DataFile::Load(ContentFolder() / "tables/calendar.txt");
    Entries starter = ReadEntries(file, "starter", DailyRewards::WEEK), plain = ReadEntries(file, "plain", 1);
    Entries a = ReadEntries(file, "A", DailyRewards::WEEK), b = ReadEntries(file, "B", DailyRewards::WEEK);

    // After the starter week the two tables alternate: weeks 1 and 3 take A, weeks 2 and 4 take B.
    const Entries& Week(int number) const { return number == 0 ? starter : number % 2 == 1 ? a : b; }
};

const Schedule& schedule() {
    static const Schedule read;
    return read;
}

// How far local time is from UTC, in whole minutes.
Duration LocalOffset() { return MINUTE * std::round((clocks().Local() - clocks().Utc()) / MINUTE); }

// "2026-02-28T23:59:58.1234567+01:00"
std::string WriteClaimTime(TimePoint local, Duration localOffset) {
    std::string stamp = WriteExactTimeStamp(local);
    long offset = std::lround(localOffset / MINUTE);
    // The stamp begins with month, day and year, as in 02/28/2026, and is put in the order year,
    // month, day here. The sign is written apart from the digits: -210 minutes become "-03:30".
    return fmt::format("{}-{}-{}T{}{}{:02}:{:02}", stamp.substr(6, 4), stamp.substr(0, 2), stamp.substr(3, 2),
                       stamp.substr(11), offset < 0 ? '-' : '+', std::abs(offset) / 60, std::abs(offset) % 60);
}

// The local time in a text that WriteClaimTime wrote.
std::optional<TimePoint> ReadClaimTime(std::string_view text) {
    // The first 27 characters hold the date and the time with its seven decimals. The offset
    // behind them is not needed here, so a text without one still gives a time.
    if (text.size() < 27 || text[4] != '-' || text[7] != '-' || text[10] != 'T') return {};
    return ReadTimeStamp(
        fmt::format("{}/{}/{} {}", text.substr(5, 2), text.substr(8, 2), text.substr(0, 4), text.substr(11, 16)));
}

std::optional<Duration> ReadOffset(std::string_view text) {
    // The full text has 33 characters: 27 for date and time, six for an offset such as "+01:00".
    // The sign counts for hours and minutes together, so "-03:30" gives minus 210 minutes.
    if (text.size() != 33 || (text[27] != '-' && text[27] != '+')) return {};
    std::optional<int> hours = ReadWholeNumber(text.substr(28, 2)), minutes = ReadWholeNumber(text.substr(31, 2));
    if (!hours || !minutes) return {};
    return (HOUR * *hours + MINUTE * *minutes) * (text[27] == '-' ? -1 : 1);
}

// Settles the prize of a week's seventh day, which depends on the player's progress. Varadodiz
// become 25 whatever amount the table names, and so does a shark once all sharks are owned.
DailyRewardEntry PrizeOfTheWeek(DailyRewardEntry entry, int week) {
    if (entry.kind == Varadodiz || (entry.kind == Shark && SharkProgression::OwnsAllSharks()))
        return {Varadodiz, VARADODIZ_OF_A_WEEK};
    if (entry.kind == DinoTheme || entry.kind == BeyondTheme) {
        bool isDinoMaxed = "stat_dino_prestige"_item->owned() >= Constants::DINO_MAX_PRESTIGE &&
                           "stat_dino_rank"_item->owned() >= Constants::DINO_RANKS;
        // Table A serves weeks 1 and 3, so a theme at its end, whichever of the two it names, is
        // the dino theme in week 1 and the Beyond theme in week 3. In other weeks the theme stays
        // as listed. Once dino prestige and rank are both at their maximum, it is the Beyond theme
        // in any week.
        bool isBeyond = isDinoMaxed || (entry.kind == DinoTheme ? week == 3 : week != 1);
        entry.kind = isBeyond ? BeyondTheme : DinoTheme;
    }
    return entry;
}

// An hour of no income would be gone for nothing, so such a prize waits until something earns.
bool BringsSomething(const DailyRewardEntry& prize) {
    if (prize.kind == Income) return !Calculator::CalculateAddedIncome(1).IsZero();
    return prize.kind != TimeFlux || TimeWarp::BringsSomething();
}

// ClaimPrize names no source in its grant, so Grants logs no earning for it, and the earning is
// logged here under the day's own name. Prizes without a currency below report just the
// redemption.
void LogClaim(const DailyRewardEntry& prize, int amount, int day) {
    auto earned = [&](CurrencyType currency, double total) {
        Analytics::LogEarnVirtualCurrency(currency, amount, total, Grants::GetDayAnalyticsID(day));
    };
    if (prize.kind == Varadodiz) earned(CurrencyType::PREMIUM, Calculator::bank().c);
    if (prize.kind == Logits) earned(CurrencyType::LOGIT, "stat_durire"_item->owned());
    if (prize.kind == Mutagen || prize.kind == DinoTheme)
        earned(CurrencyType::DINO, "stat_science"_item->owned() + amount);
    if (prize.kind == DarkMatter || prize.kind == BeyondTheme)
        earned(CurrencyType::SCI, "stat_dark_matter"_item->owned() + amount);
    Analytics::LogDailyRewardRedeem(prize.UnitName(), day);
}

}   // namespace

Reward::Kind KindOf(DailyRewardEntry::Unit unit) {
    using Unit = DailyRewardEntry::Unit;
    switch (unit) {
        case Unit::Entropy: return Income;
        case Unit::Boost: return Boost;
        case Unit::Cube: return Varadodiz;
        case Unit::Logit: return Logits;
        case Unit::Mutagen: return Mutagen;
        case Unit::DarkMatter: return DarkMatter;
        case Unit::GoldGeode: return Geode;
        case Unit::YellowDwarf: return Star;
        case Unit::TimeFlux: return TimeFlux;
        case Unit::Shark: return Shark;
        case Unit::DinoTheme: return DinoTheme;
        case Unit::BeyondTheme: break;
    }
    return BeyondTheme;
}

std::string_view DailyRewardEntry::UnitName() const {
    // Searches KindOf backwards, so a new unit needs a case there. The loop ends at BeyondTheme,
    // which therefore has to remain the last unit.
    for (int unit = 0; unit <= int(Unit::BeyondTheme); ++unit)
        if (KindOf(Unit(unit)) == kind) return NameOf(Unit(unit));
    return Reward::Of(kind).word;
}

bool DailyRewardEntry::CanDouble() const { return kind == Income || kind == Boost || kind == Varadodiz; }

DailyRewards& DailyRewards::instance() {
    static Lasting<DailyRewards> calendar;
    return calendar;
}

// -- The store

std::string DailyRewards::ReadText(const char* key) const {
    if (usePreferenceStore) return PlayerPrefsUtil::GetString(key);
    const std::string* text = SaveSystem::save().customVars.Find(key);
    return text ? *text : "";
}

int DailyRewards::ReadNumber(const char* key) const {
    if (usePreferenceStore) return PlayerPrefsUtil::GetInt(key);
    std::string text = ReadText(key);
    int number = 0;
    // The whole text must be a number: "12x" stops before the end and gives 0. An empty text and a
    // number too large for an int leave number at 0 as well.
    return std::from_chars(text.data(), text.data() + text.size(), number).ptr == text.data() + text.size() ? number
                                                                                                            : 0;
}

void DailyRewards::WriteText(const char* key, std::string text) const {
    if (usePreferenceStore) PlayerPrefsUtil::SetString(key, std::move(text));
    else SaveSystem::save().customVars.Set(key, std::move(text));
}

void DailyRewards::WriteNumber(const char* key, int number) const {
    if (usePreferenceStore) PlayerPrefsUtil::SetInt(key, number);
    else WriteText(key, std::to_string(number));
}

void DailyRewards::Load() {
    // Now() contains debugTime, so it is loaded before Now() is used for an unreadable claim time
    // and by CheckRewards.
    LoadDebugTime();
    storedReward = std::max(ReadNumber(LAST_REWARD), 0);
    std::string claimed = ReadText(LAST_REWARD_TIME);
    lastRewardTime.reset();
    // A time that can't be read costs the player neither a day nor the streak.
    if (!claimed.empty()) lastRewardTime = ReadClaimTime(claimed).value_or(Now() - DAY);
    // Without a stored offset the present one is taken, so SinceLastReward sees no journey.
    lastOffset = ReadOffset(claimed).value_or(LocalOffset());
    CheckRewards();
}

void DailyRewards::LoadDebugTime() { debugTime = HOUR * ReadNumber(DEBUG_TIME); }

// Besides the debug hours this stores the present as the time of the last claim, so the wait for
// the next day starts over. ClaimPrize relies on that. Parts of an hour in debugTime are dropped
// from the store.
void DailyRewards::SaveDebugTime() {
    lastRewardTime = Now();
    lastOffset = LocalOffset();
    WriteText(LAST_REWARD_TIME, GetLastRewardTime());
    WriteNumber(DEBUG_TIME, GetDebugTime());
}

int DailyRewards::GetDebugTime() const { return int(debugTime / HOUR); }
std::string DailyRewards::GetLastRewardTime() const { return WriteClaimTime(Now(), LocalOffset()); }

void DailyRewards::Reset() {
    for (const char* key : {LAST_REWARD, LAST_REWARD_TIME, DEBUG_TIME}) {
        if (usePreferenceStore) PlayerPrefsUtil::DeleteKey(key);
        else SaveSystem::save().customVars.Remove(key);
    }
    // With the keys gone, Load finds no claim time, and CheckRewards starts again at day 1 with
    // the debug hours at 0.
    Load();
}

// -- The days

TimePoint DailyRewards::Now() const { return clocks().Local() + debugTime; }

// Local time that has passed since the last claim. A journey to another time zone adds or takes hours, but is left out
// when it would add a whole day by itself.
Duration DailyRewards::SinceLastReward() const {
    // For example, a move from UTC-11 to UTC+13 shifts local time by 24 hours. One hour after a
    // claim since is then 25 hours, and taking off moved leaves the one hour that really passed. A
    // shift of 6 hours stays in.
    Duration moved = LocalOffset() - lastOffset, since = Now() - *lastRewardTime;
    return moved >= DAY || moved <= -DAY ? since - moved : since;
}

void DailyRewards::CheckRewards() {
    // A clock that was set back counts like one that went on.
    double days = lastRewardTime ? std::abs(SinceLastReward() / DAY) : LAST_DAY + 1;
    // Starts from the stored day at each call, because the lines below may replace lastReward
    // without a claim; storedReward itself changes only by loading and claiming.
    lastReward = storedReward;
    availableReward = 0;
    if (days < 1) return;
    // A player without a claim has 36 days here and so begins at day 1. After day 35 the weekly
    // calendar goes on from 7, so day 8 comes next and the starter week is not repeated. The plain
    // list begins again at its first day.
    if (days >= LAST_DAY + 1) lastReward = 0;
    else if (usesWeeklySchedule && lastReward >= LAST_DAY) lastReward = WEEK;
    else if (!usesWeeklySchedule && lastReward >= DayCount()) lastReward = 0;
    // lastReward is already final here, and GetReward needs it to choose the week. If the prize
    // would bring nothing, availableReward stays 0 and the streak waits at this day.
    if (BringsSomething(GetReward(lastReward + 1))) availableReward = lastReward + 1;
}

// The week of the next claim, not of the last one: after day 7 it is 1. Day 35 gives 1 too, since
// day 8 follows it, so the new round is shown while the player still waits.
int DailyRewards::WeekNum() const { return lastReward == LAST_DAY ? 1 : std::min(lastReward / WEEK, 4); }

Duration DailyRewards::GetTimeDifference() const {
    if (!lastRewardTime) return Duration();
    // Summer time may begin or end until then.
    Duration left = DAY - SinceLastReward();
    TimePoint due = clocks().Utc() + left;
    // Takes off the change of the offset between now and the due time. With 10 hours left and
    // clocks that go forward one hour in between, the wait is 9 hours.
    return left - (LocalTime(due) - due - LocalOffset());
}

const Entries& DailyRewards::PlainList() { return schedule().plain; }

int DailyRewards::DayCount() const { return usesWeeklySchedule ? WEEK : int(rewards.size()); }

DailyRewards::DayState DailyRewards::StateOf(int shownDay) const {
    // Turns the day of the streak into one of the shown week: after day 10 three days are claimed,
    // and day 4 is next. After a seventh day this is 0, so the following week appears with nothing
    // claimed.
    int claimed = usesWeeklySchedule ? lastReward % WEEK : lastReward;
    if (shownDay <= claimed) return DayState::CLAIMED;
    bool isDue = availableReward > 0 && shownDay == claimed + 1;
    return isDue ? DayState::UNCLAIMED_AVAILABLE : DayState::UNCLAIMED_UNAVAILABLE;
}

DailyRewardEntry DailyRewards::GetReward(int day) const {
    // Day 10 gives index 2, the third entry; 0 and negative days count as day 1. The week comes
    // from lastReward and not from day, so a day of another week is answered with the current
    // week's prize.
    size_t index = size_t(std::max(day - 1, 0) % DayCount());
    if (!usesWeeklySchedule) return rewards[index];
    DailyRewardEntry entry = schedule().Week(WeekNum())[index];
    return index == WEEK - 1 ? PrizeOfTheWeek(entry, WeekNum()) : entry;
}

DailyRewardEntry DailyRewards::GetStarterReward(int day) {
    return schedule().starter[size_t(std::clamp(day, 1, WEEK) - 1)];
}

bool DailyRewards::ClaimPrize(bool doubled, Grant::Origin origin) {
    CheckRewards();
    int day = availableReward;
    if (day == 0) return false;
    // The prize is read before the claim is recorded, because recording moves lastReward, and with
    // it perhaps the week from which GetReward reads.
    DailyRewardEntry prize = GetReward(day);
    int amount = doubled && prize.CanDouble() ? 2 * prize.reward : prize.reward;

    // The claim is recorded and the answers are refreshed before the grant, so whoever listens to
    // it finds the day claimed and availableReward at 0. The save that follows holds the payment,
    // and the claim too when the state is kept there.
    storedReward = day;
    WriteNumber(LAST_REWARD, day);
    SaveDebugTime();
    CheckRewards();
    Grants::Give({.kind = prize.kind, .amount = amount, .origin = origin});
    SaveSystem::SaveGame();

    PlayerPrefsUtil::SetInt(MY_REWARD_KEY, PlayerPrefsUtil::GetInt(MY_REWARD_KEY) + prize.reward);
    PlayerPrefsUtil::Save();
    LogClaim(prize, amount, day);
    onClaimPrize.Raise(day);
    return true;
}

}   // namespace game

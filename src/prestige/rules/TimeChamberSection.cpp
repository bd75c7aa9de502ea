/*
 * Groups the time chambers by the currency they strengthen and turns their state into figures and
 * texts for display. A section finds its chambers by id prefix and number, multiplies what the
 * owned ones give and tells whether they are full; TimeChamberReading does the same for a single
 * chamber, from the present ticks and the preload. Nothing here changes a chamber.
 * FormatTimeShortSpaced writes times with the spacing that some languages want.
 */
#include "prestige/rules/TimeChamberSection.h"

#include "economy/TimeTokens.h"
#include "items/ItemMatchers.h"
#include "prestige/rules/UpgradeTexts.h"
#include "text/Localization.h"
#include "text/LocalizedTime.h"
#include "text/NumberFormat.h"
#include "text/ReadableNumbers.h"

namespace game {

// The factor of a chamber and that of its section are rounded down alike, so that a section with a single chamber shows
// the same number twice.
static BigNumber AsShown(BigNumber multiplier) {
    constexpr double ROUNDING_SCALE = 1000;
    // 1.2345 becomes 1234 / 1000 = 1.234, so the display never promises more than there is.
    return Floor(multiplier * ROUNDING_SCALE) / ROUNDING_SCALE;
}

static const ItemInfoMatcher& AllChambers() {
    static const ItemInfoMatcher chambers([](const ItemInfo& item) { return TimeChamber::Find(item.type) != nullptr; });
    return chambers;
}

std::span<const TimeChamberSection> TimeChamberSection::All() {
    using enum TimeChamber::Kind;
    // Entropy and ideas have to stay in front, because EntropyAndIdeaTimeChambersMaxed takes the
    // first two.
    static constexpr TimeChamberSection SECTIONS[] = {{Entropy, "a_entropy_boost_by_time_"},
                                                      {Idea, "a_idea_boost_by_time_"},
                                                      {Metabit, "a_entrobit_boost_by_time_"},
                                                      {Knowledge, "a_ideabit_boost_by_time_"}};
    return SECTIONS;
}

bool TimeChamberSection::IsAnyOwned() { return std::ranges::any_of(AllChambers(), &ItemInfo::OwnsAnyAmountOf); }

bool TimeChamberSection::EntropyAndIdeaTimeChambersMaxed() {
    return std::ranges::all_of(All().first(2), &TimeChamberSection::CheckAllChambersMaxed);
}

std::vector<ItemInfo*> TimeChamberSection::Chambers() const {
    std::vector<ItemInfo*> chambers;
    // The number of chambers found so far is the number of the next one: the ids count from 0, and
    // the first gap ends the search.
    while (ItemInfo* next = ItemInfo::FindItemOrNull(fmt::format("{}{}", idPrefix, chambers.size())))
        chambers.push_back(next);
    return chambers;
}

// Chambers that aren't owned are passed over, so a section without any owned chamber counts as
// full.
bool TimeChamberSection::CheckAllChambersMaxed() const {
    return std::ranges::all_of(Chambers(), [](const ItemInfo* chamber) {
        return !chamber->OwnsAnyAmountOf() || TimeChamberReading::Of(*chamber).IsMaxed();
    });
}

// Multiplies the exact factors and rounds once at the end, so that rounding errors don't add up.
// Without an owned chamber the total is 1.
BigNumber TimeChamberSection::CalculateTotalMultiplier() const {
    BigNumber total = 1;
    for (const ItemInfo* chamber : Chambers())
        if (chamber->OwnsAnyAmountOf()) total *= UpgradeStatsStrings::GetTotalUpgradeAmount(*chamber);
    return AsShown(total);
}

std::string TimeChamberSection::ConvertTotalBoostToString(BigNumber total, bool maxed) {
    // Power upgrades let the total grow even when the chambers are full, so it keeps its decimals
    // below 1000. A total of 12 is written with three decimals then, and as a plain 12 without
    // such upgrades.
    bool isWhole = maxed && !ChronosUpgradeSystem::HasPowerUpgrades();
    if (total < 1e3 && !isWhole) return FormatNumber(total.ToDouble(), "N3");
    if (maxed && total < 1e6) return FormatNumber(total.ToDouble(), "N0");
    return MakeReadableNumber(total, {.compact = true});
}

TimeChamberReading TimeChamberReading::Of(const ItemInfo& chamber) {
    double maxTicks = TimeChamber::MaxTicks(chamber.type), ticks = ChronosUpgradeSystem::ChamberTicks();
    // At 50 of 100 ticks the bar stands at 0.49, and it reaches 1 only at 100. The subtraction is
    // held at 0 for a chamber that has just begun, and a preload longer than the chamber's
    // duration is held at 1.
    return {.multiplier = AsShown(UpgradeStatsStrings::GetTotalUpgradeAmount(chamber)),
            .fill = ticks >= maxTicks ? 1 : std::max(float(ticks / maxTicks - 0.01), 0.0f),
            .preload = float(
                std::min(ChronosUpgradeSystem::PreloadSeconds() / TimeChamberClock::DurationSeconds(maxTicks), 1.0)),
            .secondsLeft = TimeChamberClock::RemainingSeconds(maxTicks, ChronosUpgradeSystem::PreloadSeconds())};
}

std::string FormatTimeShortSpaced(double seconds) {
    // A space that doesn't break, so that a number and its unit stay on the same line.
    constexpr const char* SPACE = "\u00A0";
    const std::string& code = localization().Code();
    bool hasShortUnits = code == "uk", spacesDays = code == "pt" || code == "th";
    bool spacesAll = hasShortUnits || code == "vi" || code == "hi";
    // An infinite time goes to the ordinary format in all languages and never reaches the
    // conversion to a time span.
    if (std::isinf(seconds) || !(spacesAll || spacesDays)) return LocalizedTime::Format(seconds, 4, false, true);

    LocalizedTime::Units units = hasShortUnits ? LocalizedTime::Compact() : LocalizedTime::Full();
    // The separator applies to all units alike. Where only some units want a space, it is empty
    // and the space goes in front of those unit names instead.
    units.NumberUnitSeparator = spacesAll ? SPACE : "";
    if (spacesDays) {
        units.Days = SPACE + units.Days;
        units.DayOne = SPACE + units.DayOne;
    }
    if (code == "th") units.Minutes = SPACE + units.Minutes;
    // A negative time, or one that isn't a number, is shown as 0.
    return LocalizedTime::Format(BigTimeSpan::FromSeconds(seconds > 0 ? seconds : 0), 4, " ", units);
}

}   // namespace game

/*
 * Writes the statistics pages as two columns of text, with labels on the left and values on the
 * right. GetUpgradeStrings picks a writing function by page, and that function writes the one part
 * it is asked for; a part that doesn't belong to the page leaves both columns empty. All of them
 * write through a Writer, which keeps the columns level. The figures are read from the statistics
 * manager, the calculator and their neighbours at the time of the call, and nothing in the game is
 * changed.
 */
#include "prestige/rules/UpgradeStatsStrings.h"

#include "core/ConstantColors.h"
#include "economy/Calculator.h"
#include "economy/Garden.h"
#include "economy/TapIncome.h"
#include "economy/TimeManager.h"
#include "economy/UpgradeStatsManager.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotUpgradeStats.h"
#include "prestige/rules/AscensionCanisters.h"
#include "text/CurrencyTexts.h"
#include "text/DurationTexts.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "text/TextEdits.h"

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

using Page = UpgradeStatsStrings::upgradeType;
using Part = UpgradeStatsStrings::upgradeSubType;

// Statistics hold shares, so 0.25 is written as 25 percent.
std::string Percent(BigNumber value) { return InPercent(Readable(value * 100)); }
std::string Hours(BigNumber value) { return LocalizedTime::InWords({{value, LocalizedTime::Unit::Hour}}); }

// How a statistic is written. `prefix` stands before its value, `itemPrefix` before what each item adds.
struct Style {
    const char* prefix;
    const char* itemPrefix;
    // Styles that don't name a function write a plain readable number, as FACTOR and AMOUNT do.
    std::string (*write)(BigNumber) = Readable;
};
constexpr Style FACTOR{"×", "×"}, AMOUNT{"", "+"}, PERCENT{"", "", Percent}, ADDED_PERCENT{"", "+", Percent},
    HOURS{"", "+", Hours};

// Builds both columns side by side. Headers, values and item rows all end in Line, the one place
// that appends to the columns.
class Writer {
public:
    void Header(std::string_view left, std::string_view right) {
        // Without a word a header still needs a character, to be as high as its neighbour.
        auto header = [](std::string_view text) {
            return fmt::format("<size=120%><color=#93a7b5>{}</color></size>", text.empty() ? " " : text);
        };
        Line(header(left), header(right));
    }
    // Adds exactly one line to each column, even for an empty text, so that the two stay level
    // when they are drawn next to each other. A text passed in must not contain a line break, or
    // all rows below it would be shifted.
    void Line(std::string_view left, std::string_view right) {
        columns.left.append(left) += '\n';
        columns.right.append(right) += '\n';
    }

    // Writes just the heading with the total. The rows that explain it come from Items, so a
    // caller can give the two different figures or put lines between them.
    void Value(const std::string& label, BigNumber value, const Style& style) {
        Header(label, style.prefix + style.write(value));
    }
    // Lists the owned items that act on these statistics, the strongest first.
    void Items(std::initializer_list<std::pair<Stat, BigNumber>> statsAndScales, const Style& style) {
        std::vector<UpgradeDetails> rows;
        // A scale brings statistics of different units to a common one before they are sorted
        // together. At an income of 500 per second, a share of 0.02 becomes 10 and stands above a
        // flat 8.
        for (auto [stat, scale] : statsAndScales) {
            // A copy, so that scaling the row doesn't touch the details that the manager hands
            // out.
            for (UpgradeDetails row : upgradeStats().Details(stat)) {
                row.TotalValue *= scale;
                if (row.item->OwnsAnyAmountOf()) rows.push_back(row);
            }
        }
        // Items of equal value keep the order in which the statistics were passed and list them,
        // so the rows don't jump from one call to the next.
        std::ranges::stable_sort(rows, std::greater(), &UpgradeDetails::TotalValue);
        for (const UpgradeDetails& row : rows) {
            Line(row.Name(), style.itemPrefix + style.write(row.TotalValue));
        }
    }
    // The usual case: one statistic gives both the heading and its rows, unscaled.
    void Statistic(const std::string& label, Stat stat, const Style& style) {
        Value(label, upgradeStats()[stat], style);
        Items({{stat, 1}}, style);
    }

    UpgradeStatsStrings::Columns columns;
};

// --- Taps

void WriteTap(Writer& out, Part part, CurrencyType currency) {
    bool isIdea = currency == CurrencyType::IDEA;
    Stat flat = isIdea ? Stat::ideaTapFlat : Stat::entropyTapFlat,
         percent = isIdea ? Stat::ideaTapPercent : Stat::entropyTapPercent;
    // The percent statistic is a share of this income, and becomes an amount of its own only when
    // multiplied by it.
    Cry income = Calculator::CalculateAddedIncome(1);
    BigNumber perSecond = isIdea ? income.b : income.a;
    switch (part) {
        case Part::total:
            out.Header(
                fmt::format("{} {}", isIdea ? ideaText : entropyText, Get(isIdea ? "w_idea_tap" : "w_entropy_tap")),
                Readable(TapIncome::ValueOf(currency)));
            break;
        case Part::flat:
            // With a flat bonus of 5, a share of 0.02 and an income of 500 per second, the heading
            // shows 5 + 0.02 * 500 = 15. The rows below use the same scales, so that they are in
            // the unit of the heading.
            out.Value(Get("w_flat_increase"), upgradeStats()[flat] + upgradeStats()[percent] * perSecond, AMOUNT);
            out.Items({{flat, 1}, {percent, perSecond}}, AMOUNT);
            break;
        case Part::multiple:
            out.Statistic(Get("d_multipliers"), isIdea ? Stat::ideaTapMultiplier : Stat::entropyTapMultiplier, FACTOR);
            break;
        case Part::critical:
            out.Statistic(Get("w_crit_tap_chance"), isIdea ? Stat::ideaTapCritical : Stat::entropyTapCritical, PERCENT);
            break;
        default: break;
    }
}

// --- Generators

struct GardenText {
    Part part;
    Stat stat;
    const char *icon, *name;
};
// In the order of Garden: WriteGarden uses the garden as an index, and WriteGenerators turns a
// position back into a garden. A new entry must stand at the place of its enum value.
constexpr GardenText GARDEN_TEXTS[] = {
    {Part::soup, Stat::primordialSoupMultiplier, "<sprite=88>", "d_primordial"},
    {Part::ocean, Stat::oceanMultiplier, "<sprite=89> ", "d_ocean"},   // the wave keeps a distance
    {Part::land, Stat::landMultiplier, "<sprite=90>", "d_land"},
    {Part::civilization, Stat::ancientMultiplier, "<sprite=91>", "d_ancient"},
    {Part::atomic, Stat::modernMultiplier, "<sprite=92>", "d_modern"},
    {Part::mars, Stat::futureMultiplier, "<sprite=93>", "d_future"},
};

void WriteGarden(Writer& out, Garden garden) {
    const GardenText& text = GARDEN_TEXTS[size_t(garden)];
    // A garden earns either ideas or entropy, and this picks the icon to match.
    bool isIdea = EarnsIdeas(garden);
    out.Header(fmt::format("{} {}", text.icon, Utility::CapitalizeFirstLetter(Get(text.name))),
               fmt::format("{} {}{}", isIdea ? ideaText : entropyText,
                           Readable(Calculator::GardenIncomePerSecond(garden)), LocalizedTime::PerSecond()));
    // In many languages the heading has no room for the share.
    if (std::optional<double> share = ShareOf(garden))
        out.Line(Format(TermOfShare(garden), InPercent(FormatNumber(100 * *share, "F2"))), "");
    // The header already holds the garden's income, so the total factor gets a line of its own
    // here and Statistic can't be used.
    out.Line(Get(TermOfTotal(garden)), fmt::format("<b>×{}</b>", Readable(upgradeStats()[text.stat])));
    out.Items({{text.stat, 1}}, FACTOR);
}

// Serves both generator pages. Totals and multipliers choose their figures by isIdea, while the
// parts for single gardens are looked up in GARDEN_TEXTS.
void WriteGenerators(Writer& out, Part part, bool isIdea) {
    if (part == Part::total) {
        Cry income = Calculator::IncomePerSecond();
        out.Header(Get(isIdea ? "w_idea_generation" : "w_entropy_generation"),
                   fmt::format("{} {}{}", isIdea ? ideaText : entropyText, Readable(isIdea ? income.b : income.a),
                               LocalizedTime::PerSecond()));
    } else if (part == Part::multiple) {
        out.Statistic(Get(isIdea ? "w_idea_mult" : "w_total_entropy_mult"),
                      isIdea ? Stat::ideaMultiplier : Stat::entropyMultiplier, FACTOR);
    } else {
        auto text = std::ranges::find(GARDEN_TEXTS, part, &GardenText::part);
        // Ocean stands at position 1 and so gives Garden(1). For a part that isn't in the table
        // this is no valid garden, which is why the end is checked first in the condition below.
        Garden garden = Garden(text - GARDEN_TEXTS);
        // A garden is written only on the page of the currency it earns. Asked for on the other
        // page, it leaves the columns empty.
        if (text != std::end(GARDEN_TEXTS) && EarnsIdeas(garden) == isIdea) WriteGarden(out, garden);
    }
}

// --- Everything else

void WriteCompilers(Writer& out, Part part) {
    auto label = [](const char* icon, std::string_view term) { return fmt::format("{} {}", icon, Get(term)); };
    // The statistic is the factor that remains of the cost, while the heading tells what is saved:
    // 0.8 is shown as 20 percent. The rows below aren't turned round and show each item's figure
    // as the statistic lists it.
    auto reduction = [&](const std::string& name, Stat stat) {
        out.Value(name, 1 - upgradeStats()[stat], PERCENT);
        out.Items({{stat, 1}}, PERCENT);
    };
    switch (part) {
        case Part::total: out.Header(label("<sprite=3><sprite=85>", "w_compiler_upgrades"), ""); break;
        case Part::entrobitMultiple:
            out.Statistic(label(metaText, "w_metabit_mult"), Stat::EntrobitMultiplier, FACTOR);
            break;
        case Part::ideabitMultiple:
            out.Statistic(label(ideaBitText, "w_knowledge_mult"), Stat::IdeabitMultiplier, FACTOR);
            break;
        case Part::entropyCompilerReduction:
            reduction(label(metaText, "w_metabit_reduction"), Stat::entropyBitReductionMult);
            break;
        case Part::ideaCompilerReduction:
            reduction(label(ideaBitText, "w_knowledge_reduction"), Stat::ideaBitReductionMult);
            break;
        default: break;
    }
}

void WriteGlobalBoosts(Writer& out, Part part) {
    switch (part) {
        case Part::total: out.Header("<sprite=6> " + Get("w_speed_modifiers"), ""); break;
        case Part::speed: out.Statistic(Get("s_simulation_speed"), Stat::SimulationSpeed, FACTOR); break;
        // The two times are held in hours, so their heading and rows are written with the word for
        // hours instead of a bare number.
        case Part::maxBoost: out.Statistic(Get("w_max_sim_boost"), Stat::MaxBoostTime, HOURS); break;
        case Part::timeFlux: out.Statistic(Get("w_boost_time"), Stat::FluxTimeMultiplier, HOURS); break;
        case Part::offlineEfficiency:
            out.Value(Get("w_total_offline_eff"), upgradeStats()[Stat::IdleEfficiency], PERCENT);
            // The base belongs to no item, so Items can't list it and it gets a line by hand. It
            // is a fixed text and doesn't follow the statistic above it.
            out.Line(Get("w_base_eff"), InPercent("20"));
            out.Items({{Stat::IdleEfficiency, 1}}, ADDED_PERCENT);
            break;
        default: break;
    }
}

void WriteCurrentSimulation(Writer& out, Part part) {
    const Counters& counters = upgradeStats().variables();
    // A line with a plain count, for the figures that have no list of items behind them.
    auto count = [&](std::string_view term, BigNumber value) { out.Line(Get(term), Readable(value)); };
    auto earned = [&](const char* icon, std::string_view term, AscensionCanisters::Type type) {
        // These are the bits earned over the whole lifetime, so they don't fall when the player
        // spends some.
        out.Line(fmt::format("{} {}", icon, Get(term)), Readable(AscensionCanisters::LifetimeBits(type)));
    };
    const TimeManager& time = TimeManager::instance();
    switch (part) {
        case Part::total: out.Header(Get("w_current_simulation_stats"), ""); break;
        case Part::levels: {
            out.Header(Get("w_total_generators"), Readable(counters[Counter::allGenerators]));
            count("w_entropy_generators", counters[Counter::entropyGenerators]);
            count("w_idea_generators", counters[Counter::ideaGenerators]);
            // An empty line in both columns sets the list by stage apart from the totals.
            out.Line("", "");
            out.Header(Get("w_gen_by_stage"), "");
            // In the order of Garden, because the loop below uses one index for the names and for
            // the counters.
            constexpr std::array STAGES = {"w_primordial_life", "w_ocean_life", "w_land_life",
                                           "w_ancient_civ",     "w_modern_civ", "w_future_civ"};
            // Stages without a generator are left out, so a new world shows just the heading. The
            // first values of Counter are the gardens, which makes the conversion possible.
            for (size_t garden = 0; garden < GARDENS; ++garden)
                if (counters[Counter(garden)] > 0) count(STAGES[garden], counters[Counter(garden)]);
            break;
        }
        case Part::simStats:
            out.Header(Get("w_all_universes"), "");
            count("w_main_resets", Calculator::GetMainSimPrestigeCount());
            count("w_mv_resets", counters[Counter::extinctions]);
            count("w_beyond_resets", counters[Counter::beyondRank]);
            count("w_explore_badges", counters[Counter::badges]);
            earned(metaText, "w_metabits_earned", AscensionCanisters::Type::Entropy);
            earned(ideaBitText, "w_knowledge_earned", AscensionCanisters::Type::Idea);
            break;
        case Part::timeStats: {
            // A time of exactly 0 stands for a player without a recorded time, and is written as
            // not available.
            double fastest = time.statFastestTime2Sing.Seconds();
            out.Header(Get("w_time_metrics"), "");
            out.Line(Get("w_time_in_sim"), Utility::FormatTimeExtraShort(time.totalCurSim().Seconds()));
            out.Line(Get("w_overall_game_time"), Utility::FormatTimeExtraShort(time.totalTime().Seconds()));
            out.Line(Get("w_fast_to_future"),
                     fastest == 0 ? Get("w_not_available") : Utility::FormatTimeExtraShort(fastest));
            break;
        }
        default: break;
    }
}

// Shows what the nanobots can do, from the figures of NanobotUpgradeStats. The small functions at
// the top each write one kind of line: an ability that is unlocked or locked, the yield of a tap,
// and a duration in seconds.
void WriteNanobots(Writer& out, Part part) {
    using Stats = NanobotUpgradeStats;
    auto ability = [&](std::string_view term, bool isOwned) {
        out.Line(Get(term), Utility::CapitalizeFirstLetter(Get(isOwned ? "s_unlocked" : "s_locked")));
    };
    auto tap = [&](std::string_view term, const char* icon, CurrencyType currency) {
        out.Line(Get(term), fmt::format("{}{}/{}", icon, Readable(Stats::GetNanobotTapPower(currency)), Get("w_tap")));
    };
    auto seconds = [&](std::string_view term, double value) {
        // At most two decimals, and none that are zero: 2 stays 2, and 0.5 stays 0.5. The short
        // unit is appended without a space.
        out.Line(Get(term), FormatNumber(value, "0.##") + LocalizedTime::Compact().Seconds);
    };
    switch (part) {
        case Part::total:
            // The colour is taken from the shared constant, and the tint lets the icon take it on
            // as well. The closing tag comes before the title, which keeps the usual colour of a
            // header.
            out.Header(fmt::format("<color={}><sprite=107 tint=1></color> {}", Constants::COLOR_NANOBOT_TAP_TEXT.Name(),
                                   Get("w_nanobots")),
                       "");
            break;
        case Part::nanobotOwned:
            // Owned nanobots against the places for them, which are the fixed slots plus the extra
            // premium ones.
            out.Header(Get("w_nanobots"),
                       fmt::format("{} / {}", AutomationManager::GetTotalNanobots(),
                                   AutomationManager::MaxNanobotSlots + Stats::GetExtraPremiumNanobotCount()));
            ability("a_nano_stats_buy", Stats::HasBuyAbility());
            ability("a_nano_stats_auto", Stats::HasAutoStartAfterReboot());
            ability("a_nano_stats_events", Stats::EventNanobotsUnlocked());
            ability("a_nano_stats_dino", Stats::MesozoicNanobotsUnlocked());
            ability("a_nano_stats_beyond", Stats::BeyondNanobotsUnlocked());
            out.Line(Get("a_nano_stats_duration"), Utility::FormatTimeExtraShort(Stats::GetActiveDurationSeconds()));
            out.Line(Get("a_nano_stats_cooldown"),
                     Utility::FormatTimeExtraShort(Stats::GetNanobotResetTimer_Seconds()));
            break;
        case Part::nanobotTapping:
            out.Header(Get("a_nano_stats_tapping"), "");
            out.Line(Get("a_nano_stats_tapSpeed"), Readable(Stats::GetTapRatePerSecond()) + LocalizedTime::PerSecond());
            tap("a_nano_stats_entropyTap", entropyText, CurrencyType::ZEZ);
            tap("a_nano_stats_ideaTap", ideaText, CurrencyType::IDEA);
            break;
        case Part::nanobotBuying:
            out.Header(Get("a_nano_stats_buying"), "");
            seconds("a_nano_stats_buySpeed", Stats::GetBuyTickDurationSeconds());
            seconds("a_nano_stats_moveSpeed", Stats::GetConfiguredBuyTravelDurationSeconds());
            out.Line(Get("a_nano_stats_genBuy"), Readable(Stats::GetGeneratorBuyCount()));
            break;
        default: break;
    }
}

}   // namespace

UpgradeStatsStrings::Columns UpgradeStatsStrings::GetUpgradeStrings(upgradeType type, upgradeSubType part) {
    Writer out;
    // Entropy and ideas share their writing functions and differ in one argument. There is no
    // default, so a compiler that checks enums can point to a page without a case.
    switch (type) {
        case Page::entropyTap: WriteTap(out, part, CurrencyType::ZEZ); break;
        case Page::ideaTap: WriteTap(out, part, CurrencyType::IDEA); break;
        case Page::entropyGen: WriteGenerators(out, part, false); break;
        case Page::ideaGen: WriteGenerators(out, part, true); break;
        case Page::compilers: WriteCompilers(out, part); break;
        case Page::globalBoosts: WriteGlobalBoosts(out, part); break;
        case Page::currentSimStats: WriteCurrentSimulation(out, part); break;
        // This page has no text, and the caller gets two empty columns.
        case Page::overallExperimentStats: break;
        case Page::nanobots: WriteNanobots(out, part); break;
    }
    // The move has to be written out, since a member of a local object would otherwise be copied
    // on return.
    return std::move(out.columns);
}

}   // namespace game

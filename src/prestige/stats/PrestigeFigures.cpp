/*
 * Builds one section of the statistics page from tables that pair a term with a function returning
 * its text. AddPrestigeFigures creates the section and hands the tables one by one to AddFigures,
 * which adds a row per entry and calls the entry's function again every second. The numbers are
 * read from the calculator, the bank, the time manager and owned items at that moment, and this
 * code keeps no copy. An empty text hides its row, so a function withdraws its figure by returning
 * one.
 */
#include "core/Constants.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemLiterals.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/rules/AscensionBank.h"
#include "prestige/stats/StatSections.h"
#include "prestige/stats/UIRealitySectionExpander.h"
#include "text/DurationTexts.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

using namespace EngineLook;

namespace {

// From 1e12 on Readable takes over from the written-out number. Abs makes large negative values
// switch as well.
std::string Whole(BigNumber value) {
    return Abs(value) < 1e12 ? FormatNumber(value.ToDouble(), "N0") : Readable(value);
}
// With the default limit, 2500 keeps its two decimals. The row for all multipliers passes 1e3
// instead, so there 2500 goes through Whole and loses them.
std::string Factor(BigNumber value, double decimalsBelow = 1e12) {
    return TimesText(value < decimalsBelow ? FormatNumber(value.ToDouble(), "N2") : Whole(value));
}

// What a rank asks for, or the text of `term` in capitals once there is no further rank.
std::string UnlessAtTop(BigNumber way, const char* term) {
    return way > 0 ? Readable(way) : LocalizedCase::ToUpperLocalized(LocalizedUiText::Get(term));
}

// "3 × 0.10 =  ×0.30"
std::string RankLine(double ranks, double bonus, std::string_view format = "0.00") {
    // The share of one rank is worked back from the total: 5 ranks and a bonus of 0.6 give 0.12
    // each. Leaving early below one rank avoids a division by zero and hides the row.
    if (ranks < 1) return "";
    return fmt::format("<sprite=55>{} × {} =  ×{}", ranks, FormatNumber(bonus / ranks, format),
                       FormatNumber(bonus, "0.00"));
}

double DinoRanks() {
    return std::floor("stat_dino_rank"_item->owned() + Constants::DINO_RANKS * "stat_dino_prestige"_item->owned());
}
BigNumber OfUpgrades() { return upgradeStats()[Stat::SimulationSpeed]; }
// The badge bonus is a bare addition, so 0.25 has to become 1.25 here, while the other factors are
// multipliers already. The table for the record subtracts 1 from two of them for the same reason.
BigNumber AllMultipliers() {
    return OfUpgrades() * Calculator::CalPrestigeBonus() * Calculator::DinoMultiplier() *
           Calculator::BeyondMultiplier() * (Calculator::GetBadgeAscensionBonus() + 1);
}

std::string FastestSingularity() {
    Duration fastest = TimeManager::instance().statFastestTime2Sing;
    // A zero duration means that there is no record, and must not appear as a time of nothing.
    return fastest == Duration() ? LocalizedUiText::Get("w_not_available") : Utility::FormatTimeSpan(fastest);
}

// Lambdas without captures convert to this plain function pointer, which lets the tables be
// constexpr. A figure can therefore carry no state of its own.
struct Figure {
    const char* term;
    std::string (*value)();
};
constexpr Figure RANKS[] = {
    {"figures_rank", [] { return Whole(Max(Calculator::HowMuchPrestige(), 0)); }},
    {"figures_ranks_of_run", [] { return Whole(Max(AscensionBank::prestiageEarnThisRound(), 0)); }},
    {"w_rank_metablock", [] { return UnlessAtTop(Calculator::SizeOfCurrentMetaBlock(), "w_maxed"); }},
    {"figures_to_next_rank", [] { return UnlessAtTop(Calculator::HowMuchTillNext(), ""); }},
};
constexpr Figure OTHERS[] = {
    {"figures_bank", [] { return Whole(Calculator::bank().d); }},
    {"figures_entropy", [] { return Readable(Calculator::statTotal); }},
    {"figures_ideas", [] { return Readable(Calculator::statTotalIdeas); }},
    {"figures_reboots", [] { return Whole("stat_ascend"_item->BigOwned()); }},
    {"figures_offline", [] { return InPercent(FormatNumber(100.0 * TimeManager::offlineProdRate(), "N2")); }},
    {"figures_time_of_run", [] { return Utility::FormatTimeWords(TimeManager::instance().totalTimeCurSim.Seconds()); }},
    {"figures_time", [] { return Utility::FormatTimeWords(TimeManager::instance().totalTimePlayed.Seconds()); }},
    {"figures_singularity", FastestSingularity},
    {"figures_of_upgrades", [] { return Factor(OfUpgrades()); }},
};
// The game has outgrown these factors: they multiply nothing.
constexpr Figure FOR_THE_RECORD[] = {
    {"figures_multiplier", [] { return Factor(AllMultipliers(), 1e3); }},
    {"figures_of_rank", [] { return Factor(Calculator::CalPrestigeBonus()); }},
    {"figures_of_dinosaurs", [] { return RankLine(DinoRanks(), Calculator::DinoMultiplier() - 1); }},
    {"figures_of_beyond",
     [] { return RankLine("stat_beyond_rank"_item->owned(), Calculator::BeyondMultiplier() - 1); }},
    {"figures_of_badges",
     [] { return RankLine(Calculator::TotalBadgeCount(), Calculator::GetBadgeAscensionBonus(), "0.##"); }},
};

void AddFigures(SceneObject& card, std::span<const Figure> figures) {
    for (const Figure& figure : figures) {
        Label& value = Look::AddFact(card, figure.term, "");
        // The lambda keeps a reference to the figure long after this function has returned. That
        // holds because the tables live as long as the program; a table built on the stack would
        // dangle.
        RefreshEvery(card, 1_s, [&value, &figure] {
            value.SetText(figure.value());
            value.object().Parent()->SetActive(!value.Text().empty());
        });
    }
}

}   // namespace

void AddPrestigeFigures(SceneObject& list) {
    SceneObject& body = UIRealitySectionExpander::AddTo(list, "figures").Body();
    AddFigures(body, RANKS);
    Image& bar = Look::AddBar(body, Look::METABITS);
    // The bar moves ten times a second, the texts around it once.
    RefreshEvery(bar.object(), 0.1_s,
                 [&bar] { bar.SetFillAmount(AscensionBank(AscensionCanisters::Type::Entropy).Progress()); });
    AddFigures(body, OTHERS);
    Look::AddLine(body);
    Look::AddNote(body, "figures_for_record");
    AddFigures(body, FOR_THE_RECORD);
}

}   // namespace game

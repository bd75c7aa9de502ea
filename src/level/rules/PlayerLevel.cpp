#include "level/rules/PlayerLevel.h"

#include "economy/Calculator.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/platform/GameStats.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"
#include "text/TextCache.h"

namespace game {

namespace {

constexpr std::array<double, 6> FIRST_GOALS = {1e7, 1e7, 5e10, 1e13, 5e15, 1e17};

// The goal of a level is multiplied by a further factor from each stage on. The factor is the number of levels since
// the stage began, raised to the stage's power.
struct Stage {
    int from, power;
};
constexpr Stage STAGES[] = {{45, 10}, {70, 40}, {80, 10}, {100, 100}, {150, 250}, {200, 500}, {250, 1000}, {300, 3000}};
constexpr int FIRST_HUNDRED = 400, LAST_HUNDRED = 2000;   // a stage begins at each hundred levels

bool HasEarnedALevel() {
    BigNumber progress = PlayerLevel::GetExpProgress();
    return progress.IsFinite() && progress > PlayerLevel::GetExpGoal();
}

struct Rate {
    std::optional<BigNumber> product;   // experience at the last look
    double lookedAt = 0;
    BigNumber perSecond;
};
engine::Lasting<Rate> rate;

// What this run has earned of a currency, without what it was given to start with. 1 while the currency has no income.
BigNumber FactorOfRun(const BigNumber& income, const ItemInCode& earned) {
    constexpr double GIVEN = 10'000;
    if (income <= 0) return 1;
    return Max(earned->BigOwned() - ("a_entropy_kickstarter"_item->OwnsAnyAmountOf() ? GIVEN : 0), 0);
}

}   // namespace

BigNumber PlayerLevel::GetExpTotal() { return (1 + Calculator::statTotalIdeas) * (1 + Calculator::statTotal); }
BigNumber PlayerLevel::GetExpProgress() {
    return GetExpTotal() - "stat_total_exp_spent_on_player_level_fills"_item->BigOwned();
}

BigNumber PlayerLevel::GetExpGoalForLevel(int level) {
    if (level < int(FIRST_GOALS.size())) return FIRST_GOALS[size_t(std::max(level, 0))];
    BigNumber goal = 1e10 * Pow(BigNumber(level), 1.79 * level + 2.08);
    auto pass = [&](Stage stage) {
        if (level > stage.from) goal *= Pow(BigNumber(level - stage.from + 1), stage.power);
    };
    for (Stage stage : STAGES) pass(stage);
    for (int from = FIRST_HUNDRED; from <= LAST_HUNDRED; from += 100) pass({from, 10 * from});
    return goal;
}

float PlayerLevel::GetNormalizedProgress() {
    return GetNormalizedProgressForExpValue(GetExpTotal(), std::max("stat_total_player_level"_item->OwnedInt(), 1));
}

float PlayerLevel::GetNormalizedProgressForExpValue(BigNumber totalExpValue, int level) {
    if (level < 1) return 0;
    double to = Log10(GetExpGoalForLevel(level)), from = level < 2 ? to - 1 : Log10(GetExpGoalForLevel(level - 1));
    double part = (Log10(totalExpValue) - from) / (to - from);
    return part > 0 ? float(std::min(part, 1.0)) : 0;   // a damaged amount counts as no progress
}

std::string PlayerLevel::GetNormalizedExpText() {
    return "<sprite=2> " + FractionOf{GetExpTotal(), GetExpGoal()}.Text();
}

bool PlayerLevel::playerCanLevelUp() { return Calculator::HasPrestigedMainSim() && HasEarnedALevel(); }

void PlayerLevel::LevelUp() {
    // More levels than anybody earns at once, so that the loop ends even with a damaged save.
    constexpr int MOST = 10'000;
    int gained = 0;
    for (; gained < MOST && HasEarnedALevel(); ++gained) {
        "stat_total_exp_spent_on_player_level_fills"_item->ModifyOwned(GetExpGoal());
        "stat_total_player_level"_item->ModifyOwned(1);
        Analytics::SetSimLevelUserProp();
        Analytics::LogSimLevelUp();
    }
    SaveSystem::QueueSave();
    OnLevelUp.Raise();
    if (gained > 0) GameStats::ProgressUpdate();
    SavePlayerLevelToBackend();
}

// --- Looking ahead

int PlayerLevel::GetCappedLevelFromXP(BigNumber currentExp) {
    constexpr int FURTHEST = 1 << 30;
    int reached = 0, beyond = 1;
    for (; beyond < FURTHEST && currentExp >= GetExpGoalForLevel(beyond); beyond *= 2) reached = beyond;
    while (beyond - reached > 1) {
        int middle = reached + (beyond - reached) / 2;
        (currentExp >= GetExpGoalForLevel(middle) ? reached : beyond) = middle;
    }
    return reached;
}

int PlayerLevel::CalculateEstimatedLevelIn(double seconds) {
    Cry added = Calculator::CalculateAddedIncome(seconds);
    return GetCappedLevelFromXP((1 + Calculator::statTotalIdeas + added.b) * (1 + Calculator::statTotal + added.a));
}

BigNumber PlayerLevel::xpGainedPerSec() {
    Cry income = Calculator::IncomePerSecond();
    return income.a * (1 + Calculator::statTotalIdeas) + income.b * (1 + Calculator::statTotal);
}

// Entropy and ideas both grow evenly, so their product grows faster and faster.
BigNumber PlayerLevel::SecondsToNextLevel() {
    BigNumber missing = GetExpGoal() - GetExpProgress(), speed = xpGainedPerSec();
    if (missing <= 0 || speed <= 0) return missing;
    Cry income = Calculator::IncomePerSecond();
    return 2 * missing / (speed + Pow(speed * speed + 4 * income.a * income.b * missing, 0.5));
}

BigNumber PlayerLevel::GetEstimatedEXPGain() { return rate->perSecond; }

void PlayerLevel::CalculateEstimatedEXPGainPerSec() {
    constexpr double SMOOTHING_SECONDS = 8, SHORTEST = 0.5;   // over a shorter time, a single tap would be the rate
    Cry income = Calculator::IncomePerSecond();
    if (income.a <= 0 && income.b <= 0) return void(rate = Rate());
    BigNumber product =
        FactorOfRun(income.a, "stat_entropy_this_sim"_item) * FactorOfRun(income.b, "stat_idea_this_sim"_item);
    double now = engine::clocks().Time(), seconds = now - rate->lookedAt;
    if (rate->product) {
        if (product == *rate->product || seconds < SHORTEST) return;
        BigNumber gain = Max((product - *rate->product) / seconds, 0);
        rate->perSecond += (gain - rate->perSecond) * std::min(seconds / SMOOTHING_SECONDS, 1.0);
    }
    rate->product = product;
    rate->lookedAt = now;
}

void PlayerLevel::ForgetRate() { rate = Rate(); }

// --- The board of levels

// At the start the last post counts as a few minutes old: stale, and not yet due.
static engine::TimePoint& LastPost() {
    static engine::Lasting<std::optional<engine::TimePoint>> last;
    if (!*last) *last = engine::clocks().Utc() - engine::Duration::Seconds(4.75 * 60);
    return **last;
}

void PlayerLevel::SavePlayerLevelToBackend(std::function<void()> onComplete) {
    if (!onComplete) onComplete = [] {};
    if (!BackendLogin::IsLoggedIn()) return onComplete();
    LastPost() = engine::clocks().Utc();
    auto posted = [onComplete](const EmptyResponse&) {
        LastPost() = engine::clocks().Utc();
        onComplete();
    };
    auto failed = [onComplete](const BackendError& error) {
        error.Log("!!!! Failed to save player level to the backend: ");
        onComplete();
    };
    BackendGateway::UpdatePlayerSimLevelStatistic(GetExpTotal(), "stat_total_player_level"_item->OwnedInt(),
                                                  {engine::NOBODY, posted, failed});
}

bool PlayerLevel::LastBackendScoreUpdateIsStale() { return (engine::clocks().Utc() - LastPost()).Seconds() > 60; }

void PlayerLevel::PostIfDue() {
    if ((engine::clocks().Utc() - LastPost()).Seconds() > 15 * 60) SavePlayerLevelToBackend();
}

}   // namespace game

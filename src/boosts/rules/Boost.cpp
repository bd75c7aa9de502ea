/*
 * Turns the minutes of boost that are left into a production bonus, and adds new minutes.
 * BoostTime keeps the time, and CalculateBoost derives the bonus from it, so code that changes the
 * minutes calls it afterwards, as Grant does. The free hour is a separate flag in the player's
 * prefs. The text functions at the end build strings for the panels and change nothing.
 */
#include "boosts/rules/Boost.h"

#include "core/BySimulation.h"
#include "core/Constants.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/BoostTime.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/TimeManager.h"
#include "engine/base/Random.h"
#include "online/rules/notifications/NotificationManager.h"
#include "save/SaveSystem.h"
#include "text/LocalizedUiText.h"

namespace game {

namespace {

// Parts that are added to the normal production of 1.
constexpr float BOOST = 1, OVERDRIVE = 3;

constexpr BySimulation<const char*> FREE_BOOST_KEY{.main = ADBoostButton::kFreeBoost,
                                                   .dinosaurs = ADBoostButton::kFreeBoostDino,
                                                   .beyond = ADBoostButton::kFreeBoostBeyond,
                                                   .event = ADBoostButton::kfreeboostEventGame};

}   // namespace

void ADBoostButton::CalculateBoost() {
    BoostTime::Current().DayCheck();
    double left = EconomyLoop::BoostMinutesLeft();
    // The bonus is added to the normal 1, so incomes run at 1, 2 or 4 times. With exactly
    // OVERDRIVE_MINUTES left it is still the plain boost.
    float production = left > BoostTime::OVERDRIVE_MINUTES ? OVERDRIVE : left > 0 ? BOOST : 0;
    // This runs in every step, so incomes are recalculated only when the bonus has changed.
    if (std::exchange(*Constants::BOOST_PRODUCTION, production) == production) return;
    Calculator::CalculateBoost();
    Calculator::CallOnUpdate();
}

void ADBoostButton::Grant(double minutes) {
    // Zero and negative amounts both stand for one standard purchase.
    double added = minutes > 0 ? minutes : BoostTime::MinutesForEachBuy;
    engine::LogInfo("BOOST VALUE: {}", added);
    BoostTime::Current().Add(added);
    CalculateBoost();
    // Puts the new minutes into the record that pays for the player's absence, in case they leave right now. While an
    // absence is still to be paid, its record stays.
    TimeManager& time = TimeManager::instance();
    if (time.AbsentSeconds() <= TimeManager::TIME_NEEDED_FOR_IDLE) time.ResetIdleTimer();
    NotificationManager::GetInstance().BoostActivated();
    SaveSystem::QueueSaveAtEndOfFrame();
}

void ADBoostButton::BackgroundBoost(bool overdrive) {
    constexpr double ONE = BoostTime::MinutesForEachBuy, WORTH_IT = 30;
    double missing = ONE - BoostTime::Current().MinutesLeft();
    if (missing > 0) {
        // The plain boost stays a minute short of ONE, and 30 minutes or less aren't worth a
        // grant: with 32 missing it adds 31, with 31 missing nothing. Overdrive fills up what is
        // missing and adds another ONE.
        double wanted = overdrive ? missing + ONE : missing - 1;
        if (wanted > WORTH_IT) Grant(wanted);
    } else if (overdrive && -missing < ONE) {
        // ONE is covered already, and less than twice ONE is left, so overdrive adds one more
        // purchase.
        Grant();
    }
}

void ADBoostButton::DEBUGResetAll2XBoostTimers(double minutes) {
    using enum SimulationOrigin;
    for (SimulationOrigin simulation : {MainSimulation, Dinosaurs, Beyond, Event})
        BoostTime::Of(simulation).Restart(minutes);
    CalculateBoost();
}

bool ADBoostButton::HasFreeBoost() { return !PlayerPrefsUtil::readBoolPref(*FREE_BOOST_KEY, false); }

// Marks the free hour as taken but adds no minutes itself. The flag is saved at once, so that
// leaving the game right afterwards doesn't bring the hour back.
bool ADBoostButton::UseFreeBoost() {
    if (!HasFreeBoost()) return false;
    PlayerPrefsUtil::writeBoolPref(*FREE_BOOST_KEY, true);
    PlayerPrefsUtil::Save();
    return true;
}

std::pair<bool, BoostType> ADBoostButton::TryGetBoostStatus() { return {GameScene::StartCount() > 0, BoostStatus()}; }

std::string ADBoostButton::GetFreeBoostText() {
    return LocalizedUiText::Format("boost_intro_free", "<color=#5BC05B><b>", "</b></color>");
}

std::string ADBoostButton::GetBoostOfferText(int hours, const std::string& color, bool lineBreak) {
    return LocalizedUiText::Format("boost_intro_hours", fmt::format("<color={}>", color), "</color>", hours,
                                   lineBreak ? "\n" : " ");
}

std::string ADBoostButton::GetBoostExtensionText(int hours, bool useVaradodiz) {
    const char* term = useVaradodiz ? "boost_extend_varadodiz" : "boost_extend_ad";
    const char* color = useVaradodiz ? "#8664A6" : Constants::COLOR_BOOST_HEX;
    return LocalizedUiText::Format(term, fmt::format("<color={}>", color), "</color>", hours);
}

std::string ADBoostButton::GetRandomPromoQuote() {
    constexpr int QUOTES = 11;
    // The upper end is excluded, so the terms run from boost_quote_1 to boost_quote_11, each with
    // a "_by" term for the second line.
    std::string term = fmt::format("boost_quote_{}", engine::random().Range(1, QUOTES + 1));
    return fmt::format("<i>{}</i>\n- {}", LocalizedUiText::Get(term), LocalizedUiText::Get(term + "_by"));
}

}   // namespace game

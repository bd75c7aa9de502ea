#pragma once

namespace game {

// The boost of the running simulation: incomes run twice as fast, and in overdrive four times. BoostTime counts how
// long it lasts.
class ADBoostButton {
public:
    enum class BoostType { NONE, BOOST, OVERDRIVE };
    static BoostType BoostStatus();
    static bool isBoosted() { return BoostStatus() != BoostType::NONE; }
    // Updates the status and all incomes by the time that is left. It is called in every step.
    static void CalculateBoost();

    // Adds so many minutes, or with 0 what one interlude brings, and saves.
    static void Grant(double minutes = 0);
    // For automated play: fills the boost up to four hours, or to eight.
    static void BackgroundBoost(bool overdrive);
    // For tools: sets every simulation's boost to so many minutes.
    static void DEBUGResetAll2XBoostTimers(double minutes);

    // The first hour of boost is free in each simulation, once for each installation.
    static constexpr double FREE_MINUTES = 60;
    static constexpr const char* kFreeBoost = "kfreeboost";
    static constexpr const char* kFreeBoostDino = "kfreeboostDino";
    static constexpr const char* kFreeBoostBeyond = "kfreeboostBeyond";
    static constexpr const char* kfreeboostEventGame = "kfreeboostEventGame";
    static bool HasFreeBoost();
    static bool UseFreeBoost();   // false when it was offered before

    // -- For shows (ads/boost/BoostPanels.cpp)
    static void OnAdBoostButtonPressed();
    static void ShowActiveBoost();
    static std::string GetRandomPromoQuote();
};

}   // namespace game

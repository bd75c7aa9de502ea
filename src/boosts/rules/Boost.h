#pragma once

#include "economy/BoostTime.h"
#include "engine/base/Event.h"

namespace game {

// The boost of the running simulation: incomes run twice as fast, and in overdrive four times. BoostTime counts how
// long it lasts.
class ADBoostButton {
public:
    using BoostType = game::BoostType;
    static BoostType BoostStatus() { return BoostTime::Status(); }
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
    static bool UseFreeBoost();   // false when the free hour was taken before

    // The player asks for the panel of the boost, or for the one that shows how long it still runs.
    static void OnAdBoostButtonPressed() { OnPressed.Raise(); }
    static void ShowActiveBoost(bool isAskedFor = false) { OnStatusWanted.Raise(isAskedFor); }   // false after a gift
    inline static engine::Event<> OnPressed;
    inline static engine::Event<bool> OnStatusWanted;

    // What the panels say of the free hour, and of so many hours that can be had or added. A colour is one for tags.
    static std::string GetFreeBoostText();
    static std::string GetBoostOfferText(int hours, const std::string& color, bool lineBreak);
    static std::string GetBoostExtensionText(int hours, bool useVaradodiz);   // the price may be Varadodiz only
    static std::string GetRandomPromoQuote();

    // --- Called by nobody today

    // Whether a simulation has started, so that the status is known; and the status.
    static std::pair<bool, BoostType> TryGetBoostStatus();
};

}   // namespace game

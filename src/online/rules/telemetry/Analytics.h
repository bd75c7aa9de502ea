#pragma once

#include "core/AnalyticsNames.h"

namespace game {

class BigNumber;
class ItemInfo;
enum class APPLICATION_MODE : int;
enum class CurrencyType : int;
enum class SimulationOrigin : int;

// Every event and user property of the game, one operation for each. Callers give what only they know; play time,
// metabits and the screen are added here. While nobody listens (see Telemetry) a call returns at once, and is lost.
class Analytics : public AnalyticsNames {
    using Text = std::string_view;

public:
    // --- Values as events need them

    static std::string getScreen(SimulationOrigin simulation);   // "primary", "beyond", ...
    static std::string getScreen();                              // the screen of the simulation that runs, or ran last
    static std::string MakeScientificCulturalInvariant(const BigNumber& value);   // "1.50E+12"
    static bool IsTrackedKey(Text itemType);                                      // its first purchase is reported
    static bool hasPlayerUnlockedAllSecretAchievements();

    // --- User properties

    static void ReadyToSetUserId(Text playerId);
    static void SetUserProperty(Text name, Text value);
    static void SetAppModeUserProp(APPLICATION_MODE mode);
    static void SetIsBetaPlayerUserProp(bool isBeta);
    static void LogScreenView();
    static void SetVaradodizUserProp(double amount);
    static void SetLogitsUserProp(double amount);
    static void SetDarkMatterUserProp(double amount);
    static void SetMutagenUserProp(double amount);
    static void SetAdsWatchedUserProp(double count);
    static void SetRebootNumUserProp(double count);
    static void SetSimLevelUserProp();
    static void SetNotificationsEnabledUserProp(bool enabled);
    static void SetCustomUserSource(Text source) { SetUserProperty("ua__source", source); }
    static void SetCustomUserCampaign(Text campaign) { SetUserProperty("ua__campaign", campaign); }
    static void SetCustomAdInfo(Text ad) { SetUserProperty("ua__ad", ad); }
    static void LogSaveSystem();

    // --- The session

    static void LogInitState();   // once in a run
    static void LogLoadingComplete(double loadTime, Text from, Text to);
    static void LogPreloadEvent(Text marker, std::function<void()> recorded = {});   // waits for the sink
    static void LogPerformanceEvent(float avgFps);
    static void LogOpenedFromNotification(Text notificationID);
    static void LogOpenedFromPushNotification(Text notificationID);
    static void LogCloudSaveEvent(Text action, Text detail);

    // --- Currencies. `total` is the balance afterwards.

    static void LogEarnVirtualCurrency(CurrencyType currency, double amount, double total, Text action = "NA");
    static void LogSpendVirtualCurrency(CurrencyType currency, double amount, double total, Text action);
    static void LogMissionVaradodizReward(int missionIndex, double rewardAmount);
    static void LogMissionVaradodizRewardV2(Text chapter, Text missionId, double rewardAmount);
    static void RebootCurrencies(double entropybit, double ideabit, double reboot);

    // --- Progress

    static void LogNewGame();
    static void LogNewDinoGame();
    static void LogNewSolarSystemGame();
    static void LogEnterSolarSystemGame();
    static void LogNewLimitedEventStarted();
    static void LogFirstUpgrade(Text itemId, bool first);
    static void LogEvent(Text contentId);   // reports an achievement or a milestone
    static void LogTutorialEvent(Text tutorialName, int step, int maxSteps);
    static void LogSimLevelUp();
    static void LogGameRestartPrestigeLevel();
    static void RaiseResetMainSimulation();
    static void RaiseLegacyProtocol();
    static void LogSaveConverted(double metabits, double reboots);
    static void LogGotRebootPrize(Text prize);
    static void LogGameRank(const ItemInfo& rankStat);
    static void LogBeyondRank(const ItemInfo& rankStat);
    static void LogDinoPrestigeRank();
    static void LogChallengeLevel(Text eventKey, int challengeLevel);
    static void LogMissionComplete(Text missionIndex, std::optional<Text> missionName = {});
    static void LogEventMissionComplete(Text missionName, int challengeLevel);
    static void LogDinoMissionComplete(Text mission);

    // --- Offers, rewards and helpers

    // Reports that an offer was taken. Unless it was paid with Varadodiz, this counts an ad in "stat_ads_watched".
    static void LogADShow(Text setName);
    static void LogOfferPanel(Text) {}   // reports nothing: an offer counts once it is taken
    static void LogCubeDripRedeem(int amount);
    static void LogCubeDripRedeem2X(int amount);
    static void LogDailyRewardRedeem(Text itemID, int day);
    static void LogPromoCodeRedeem(Text code, Text rewardType, int rewardAmount);
    static void LogEventPrizeRedeemed(Text eventId, int divisionId, int rank, Text prize, int rankLive);
    static void LogHuntObjFound(Text eventKey, int found, int total);
    static void LogResearchChipUsedEvent(Text boostType, Text chipsRemaining, Text entropyBoosts, Text ideaBoosts,
                                         Text realityRefundCount);
    static void LogNanobotsTriggered(Text nanobotType);
    static void LogNanobotsRecharged(Text rechargeMethod);
    static void LogNanobotsEnd(Text nanobotMode);
    static void LogCrossPromoOpened(Text store);
    static void LogCrossPromoStoreClicked(Text store);

    // --- What the player opens

    static void LogProductUsageEvent(Text action);
    static void LogSaveSystemOpen(Text saveSystemType);
    static void LogStoreOpen(Text storeType);
    static void LogCalendarOpen() { LogProductUsageEvent("calendar_opened"); }
    static void LogFirstReboot(Text logType) { LogProductUsageEvent(logType); }
    static void LogRealityEngineEnter(Text input) { LogProductUsageEvent(input); }

    // --- For tests and tools

    static void UpdateMetabits();
};

}   // namespace game

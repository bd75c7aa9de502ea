/*
 * Turns what happens in the game into telemetry events and user properties, and some milestones
 * into attribution events as well. The methods gather their values from item counts, the bank and
 * the current simulation, write them as texts that are the same in every language, and hand them
 * to Telemetry. SEND and SetProperty do nothing unless telemetry is recording, while attribution
 * events are handed on without that check. Counts are read at the moment of the call, so a method
 * has to be called after the stat it reports has changed. LogADShow also changes an item count
 * itself.
 */
#include "online/rules/telemetry/Analytics.h"

#include "core/BigDoubleUtil.h"
#include "core/BySimulation.h"
#include "core/Constants.h"
#include "core/CrashReporter.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "engine/base/EnumNames.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/platform/GameServiceManager.h"
#include "online/rules/telemetry/Attribution.h"
#include "online/rules/telemetry/StartupAnalytics.h"
#include "text/DurationTexts.h"

// Evaluates the parameters only while somebody listens, since all purchases and taps come through here.
#define SEND(...) (Telemetry::IsRecording() ? Telemetry::LogEvent(__VA_ARGS__) : void())

namespace game {

using namespace engine;

namespace {

using Milestone = AttributionController::Events;
using MilestoneValue = AttributionController::Parameters;

Lasting<bool> isNewSession = true;

// --- Values as texts, the same in every language

std::string Str(std::string_view text) { return std::string(text); }
std::string General(double value) { return fmt::format("{:.15G}", value); }
// Truncates first, because the format alone would round: 2.7 gives "2", not "3".
std::string Whole(double value) { return fmt::format("{:.0f}", std::trunc(value)); }
std::string Truth(bool value) { return value ? "True" : "False"; }
std::string Scientific(const BigNumber& value) { return Analytics::MakeScientificCulturalInvariant(value); }

std::string Grouped(double value) {
    std::string digits = fmt::format("{:.0f}", value);
    // Puts in the commas from the right, so that the places still to come don't shift. "1234567"
    // gets one at 4 and one at 1, which makes "1,234,567". For a negative number the loop stops
    // one place earlier; otherwise "-123456" would become "-,123,456".
    for (int place = int(digits.size()) - 3; place > (value < 0); place -= 3) digits.insert(size_t(place), ",");
    return digits;
}

// Rounds to hundredths without padding: 12.3456 gives "12.35" and 3 gives "3".
std::string AtMostTwoDecimals(double value) { return General(std::round(value * 100) / 100); }

// --- What events say about the game

double AmountOf(std::string_view id) {
    // An unknown id counts as none owned, so callers need no null check. A caller that must tell
    // the two apart has to look the item up itself, as LogFirstUpgrade does.
    const ItemInfo* item = ItemInfo::FindItemOrNull(id);
    return item ? item->owned() : 0;
}

EventParameter PlayTime() {
    // Events can be sent before there is a TimeManager or after it is gone; the play time is then
    // an empty text.
    const TimeManager* time = TimeManager::TryGetInstanceIfExists();
    return {"playtime", time ? Utility::FormatTimeSpan(time->totalTimePlayed) : ""};
}
EventParameter Metabits() { return {"metabit", Scientific(PlayerStatistics::TotalMetabits())}; }
EventParameter Screen() { return {"screen", Analytics::getScreen()}; }
EventParameter Group(std::string id) { return {"group_id", std::move(id)}; }
EventParameter EventName() { return {"event_name", LteServer::lte() ? LteServer::lte()->name : ""}; }

int CheckStatusResearchProgress() {
    constexpr std::array MILESTONES = {"achievement_first_human"_id,
                                       "achievement_singularity"_id,
                                       "achievement_terraform"_id,
                                       "achievement_neoaves"_id,
                                       "ach_trex"_id,
                                       "ach_feliformes"_id};
    // Counts how many of the milestones are owned, in whatever order they were reached, so the
    // result runs from 0 to 6.
    return int(std::ranges::count_if(MILESTONES, [](const char* id) { return AmountOf(id) > 0; }));
}

std::string MissionAction(int missionIndex) {
    // Names the source of a mission's reward. Mission 5 at beyond rank 3 gives the prefix followed
    // by "__3_5"; in an event the event's name takes the place of the rank, with two underscores
    // on either side. Every other simulation, the main one included, gives an empty text.
    switch (GameScene::LastSimulation()) {
        case SimulationOrigin::Beyond:
            return fmt::format("{}__{}_{}", Analytics::CUBE_MISSION_BEYOND, Whole(AmountOf("stat_beyond_rank"_id)),
                               missionIndex);
        case SimulationOrigin::Dinosaurs:
            return fmt::format("{}__{}_{}", Analytics::CUBE_MISSION_DINO, Whole(AmountOf("stat_dino_rank"_id)),
                               missionIndex);
        case SimulationOrigin::Event: {
            const LTEData* event = LteServer::loadedData();
            return fmt::format("{}__{}__{}", Analytics::CUBE_MISSION_EVENT, event ? event->LTE_Name : "", missionIndex);
        }
        default: return "";
    }
}

// --- Sending

void SetProperty(std::string_view name, auto form, const auto& value) {
    // Only the formatting is spared while telemetry is off. The value is an argument and has been
    // worked out by then, so a costly one needs a check in the caller, as in UpdateMetabits.
    if (Telemetry::IsRecording()) Telemetry::SetUserProperty(name, form(value));
}

// Many different steps of progress share the one event "level_up" and are told apart by group_id
// alone, so each group text has to stay distinct.
void LevelUp(std::string_view group) { SEND("level_up", {Group(Str(group))}); }

void LogCurrency(std::string_view event, CurrencyType currency, double amount, double total, std::string_view action) {
    SEND(event, {{"type", Str(NameOf(currency))},
                 {"amount", General(amount)},
                 {"action", Str(action)},
                 {"total", General(total)},
                 Screen()});
}

void AttributeRank(Milestone first, Milestone any, double rank) {
    // Rank 1 sends both events, the one for the first rank and then the general one. Every other
    // rank, 0 included, sends only the general one with its number.
    if (rank == 1) AttributionController::SendEvent(first);
    AttributionController::SendEvent(any, MilestoneValue::rank, Whole(rank));
}

void LogCrossPromo(std::string_view event, std::string_view store) {
    SEND(event, {{"placement", "civ_coin_flip"}, {"store", Str(store)}});
}

Routine LogSaveSystemLater() {
    // LogSaveSystem reports who is signed in at the moment it runs. Sign-ins may still be under
    // way when the session begins, and without the wait they would be reported as missing.
    co_await 10_s;
    Analytics::LogSaveSystem();
}

}   // namespace

// --- Values as events need them

std::string Analytics::getScreen(SimulationOrigin simulation) {
    // Invalid is answered here, so that traits are looked up only for a real simulation.
    return simulation == SimulationOrigin::Invalid ? "unknown" : TraitsOf(simulation).screen;
}

std::string Analytics::getScreen() { return getScreen(GameScene::LastSimulation()); }

std::string Analytics::MakeScientificCulturalInvariant(const BigNumber& value) {
    // The exponent always carries its sign: a mantissa of 1.5 with an exponent of 12 gives
    // "1.50E+12", and an exponent of 0 gives "E+0".
    return fmt::format("{:.2f}E{:+}", value.Mantissa(), value.Exponent());
}

bool Analytics::hasPlayerUnlockedAllSecretAchievements() {
    // Stops at the first achievement that isn't owned and logs its id, so true means that all nine
    // are owned. An id that the game doesn't know counts as not owned and makes the answer false.
    for (const char* id : {"achievement_shark_week"_id, "achievement_dabbing_ape"_id, "achievement_tropical"_id,
                           "achievement_dolphins"_id, "achievement_king_beast"_id, "achievement_galapagos"_id,
                           "ach_speedrun_2"_id, "ach_speedrun_1"_id, "achievement_fossil"_id}) {
        if (AmountOf(id) > 0) continue;
        LogInfo("I failed {}", id);
        return false;
    }
    return true;
}

// --- User properties

void Analytics::ReadyToSetUserId(Text playerId) {
    // Refuses an empty id and the text "nan" in any letter case, which would otherwise put
    // different players under one id. An id that arrives while telemetry is off is dropped, not
    // kept, so it has to be set again once recording starts.
    if (playerId.empty() || ToLower(playerId) == "nan" || !Telemetry::IsRecording()) return;
    LogInfo("SET_ID: {}", playerId);
    Telemetry::Sink()->SetUserId(playerId);
}

void Analytics::SetUserProperty(Text name, Text value) { Telemetry::SetUserProperty(name, value); }
void Analytics::SetAppModeUserProp(APPLICATION_MODE mode) { SetUserProperty("app_mode", NameOf(mode)); }
void Analytics::SetIsBetaPlayerUserProp(bool isBeta) { SetProperty("is_beta_player", Truth, isBeta); }
// Despite the name no event is sent: the current screen becomes a user property, and the next call
// overwrites it.
void Analytics::LogScreenView() { SetUserProperty("current_simulation", getScreen()); }
void Analytics::SetVaradodizUserProp(double amount) { SetProperty("currency__cubes", General, amount); }
void Analytics::SetLogitsUserProp(double amount) { SetProperty("currency__logits", General, amount); }
void Analytics::SetDarkMatterUserProp(double amount) { SetProperty("currency__dark_matter", Scientific, amount); }
void Analytics::SetMutagenUserProp(double amount) { SetProperty("currency__mutagen", Scientific, amount); }
void Analytics::SetAdsWatchedUserProp(double count) { SetProperty("ads__watched", General, count); }
void Analytics::SetRebootNumUserProp(double count) { SetProperty("reboot_num", General, count); }
void Analytics::SetSimLevelUserProp() { SetProperty("sim_score", General, ItemInfo::GetSimLevel()); }
void Analytics::SetNotificationsEnabledUserProp(bool enabled) { SetProperty("notifications_enabled", Truth, enabled); }

void Analytics::UpdateMetabits() {
    // Checks for recording before SetProperty does, because the total would otherwise be worked
    // out as its argument even with telemetry off.
    if (Telemetry::IsRecording()) SetProperty("currency__metabits", Scientific, PlayerStatistics::TotalMetabits());
}

// One digit for the game's own account and one for the platform's services: 1 where the player is signed in.
void Analytics::LogSaveSystem() {
    // The d in the format makes a bool print as 1 or 0 instead of true or false. A player who is
    // signed in to the game's own account only gives "10".
    SetUserProperty("save_systems",
                    fmt::format("{:d}{:d}", UserAccount::status().signedIn, GameServiceManager::IsAuthenticated()));
}

// --- The session

void Analytics::LogInitState() {
    // The exchange comes first, so the first call uses up the session's login event even if
    // telemetry isn't recording then. Later calls end here, which also keeps the delayed report
    // below from being started twice.
    if (!std::exchange(*isNewSession, false) || !Telemetry::IsRecording()) return;
    SetAppModeUserProp(Constants::mode());
    SetIsBetaPlayerUserProp(PlayerStatistics::IsBetaPlayer());
    SEND("login", {PlayTime(),
                   Metabits(),
                   {"ad_format", General(AmountOf("stat_ads_watched"_id))},
                   {"cubes", General(Calculator::bank().c)},
                   {"reboot", Grouped(AmountOf("stat_ascend"_id))},
                   {"dinorank", Whole(ItemInfo::GetTotalDinoRanks())},
                   {"researchProgress", Whole(CheckStatusResearchProgress())},
                   Screen()});
    StartRoutine(LogSaveSystemLater());
}

void Analytics::LogLoadingComplete(double loadTime, Text from, Text to) {
    // The breadcrumb is left whether or not telemetry is recording, so crash reports show the
    // scene change in either case.
    CrashReporter::Breadcrumb("scene", "loaded", fmt::format("{}->{} in {:.1f}s", from, to, loadTime));
    SEND(LOAD_EVENT, {{"load_time", AtMostTwoDecimals(loadTime)}, {"from", Str(from)}, {"to", Str(to)}});
}

void Analytics::LogPreloadEvent(Text marker, std::function<void()> recorded) {
    StartupAnalytics::Shared().RecordPreload(marker, std::move(recorded));
}

void Analytics::LogPerformanceEvent(float avgFps) { SEND("perf_data", {{"avg_fps", fmt::format("{:.1f}", avgFps)}}); }

void Analytics::LogOpenedFromNotification(Text notificationID) {
    SEND("notification_opened", {{"notificationID", Str(notificationID)}});
}

void Analytics::LogOpenedFromPushNotification(Text notificationID) {
    SEND("push_notification_opened", {{"notificationID", Str(notificationID)}});
}

void Analytics::LogCloudSaveEvent(Text action, Text detail) {
    SEND("cloud_save", {{"action", Str(action)}, {"detail", Str(detail)}});
}

// --- Currencies

void Analytics::LogEarnVirtualCurrency(CurrencyType currency, double amount, double total, Text action) {
    // Only a text without data, such as a default-made view, becomes "NA". An empty text that does
    // point to data, like the one MissionAction returns for the main simulation, is sent as empty.
    LogCurrency("earn_virtual_currency", currency, amount, total, action.data() ? action : "NA");
}

void Analytics::LogSpendVirtualCurrency(CurrencyType currency, double amount, double total, Text action) {
    LogCurrency("spend_virtual_currency", currency, amount, total, action);
}

void Analytics::LogMissionVaradodizReward(int missionIndex, double rewardAmount) {
    LogEarnVirtualCurrency(CurrencyType::PREMIUM, rewardAmount, Calculator::bank().c, MissionAction(missionIndex));
}

void Analytics::LogMissionVaradodizRewardV2(Text chapter, Text missionId, double rewardAmount) {
    LogEarnVirtualCurrency(CurrencyType::PREMIUM, rewardAmount, Calculator::bank().c,
                           fmt::format("{}_${}__{}", CUBE_MISSION_MAIN, chapter, missionId));
}

void Analytics::RebootCurrencies(double entropybit, double ideabit, double reboot) {
    const Cry& bank = Calculator::bank();
    // Uses commas, so reboot 1234 reads "reboot_1,234" here but "reboot_1234" in
    // LogGameRestartPrestigeLevel. The totals below are the bank's at this moment and include the
    // reboot's pay only if it has been booked already.
    std::string action = "reboot_" + Grouped(reboot);
    if (entropybit > 0) LogEarnVirtualCurrency(CurrencyType::ENTROPYBIT, entropybit, bank.d, action);
    if (ideabit > 0) LogEarnVirtualCurrency(CurrencyType::IDEABIT, ideabit, bank.g, action);
    // The properties are set even if this reboot paid nothing, in which case the events above are
    // left out.
    SetProperty("entropybit", General, bank.d);
    SetProperty("ideabit", General, bank.g);
}

// --- Progress

void Analytics::LogNewGame() { LevelUp("game_new"); }
void Analytics::LogEnterSolarSystemGame() { LevelUp("enter_solar_system"); }
void Analytics::RaiseResetMainSimulation() { LevelUp("reset_main_simulation_triggered"); }
void Analytics::RaiseLegacyProtocol() { LevelUp("legacy_protocol_triggered"); }
// Adds one to the count, so a player without any prestige yet is reported as "dino_prestige_1".
void Analytics::LogDinoPrestigeRank() { LevelUp("dino_prestige_" + Whole(AmountOf("stat_dino_prestige"_id) + 1)); }
void Analytics::LogGotRebootPrize(Text prize) { SEND("got_reboot_prize", {{"prize", Str(prize)}}); }

void Analytics::LogNewDinoGame() {
    LevelUp("game_new_dino");
    AttributionController::SendEvent(Milestone::dino_first_entry);
}

void Analytics::LogNewSolarSystemGame() {
    LevelUp("new_solar_system");
    AttributionController::SendEvent(Milestone::beyond_first_entry);
}

void Analytics::LogNewLimitedEventStarted() {
    SEND("level_up", {Group("new_limited_event"), EventName(), Screen()});
    AttributionController::SendEvent(Milestone::event_entry);
}

void Analytics::LogFirstUpgrade(Text itemId, bool first) {
    if (GameScene::IsBeyond()) {
        // Looks the stat up apart from its amount, so that a missing stat is sent as "1" while an
        // existing one with none owned is sent as "0".
        bool hasRank = ItemInfo::FindItemOrNull("stat_beyond_rank"_id);
        SEND("level_up", {Group(Str(itemId)),
                          {"darkmatter", General(AmountOf("stat_cumulative_darkmatter"_id))},
                          Screen(),
                          {"rank", hasRank ? Grouped(AmountOf("stat_beyond_rank"_id)) : "1"}});
    } else {
        using Count = std::pair<const char*, const char*>;
        // Pairs the parameter's name with the stat that fills it, so that the two can't come
        // apart: the main simulation reports "reboot" and the dinosaurs report "rank". Beyond has
        // been dealt with in the branch above.
        constexpr Count REBOOTS{"reboot", "stat_ascend"_id};
        constexpr BySimulation<Count> COUNT{.main = REBOOTS, .dinosaurs = {"rank", "stat_dino_rank"_id}};
        SEND("level_up",
             {Group(Str(itemId)), PlayTime(), Metabits(), Screen(), {COUNT->first, Grouped(AmountOf(COUNT->second))}});
    }
    if (first && itemId == "item_eukayoitc_cell"_id)
        AttributionController::SendEvent(Milestone::eukaryotic_first_unlock);
}

void Analytics::LogEvent(Text contentId) {
    SEND("unlock_achievement", {{"achievement_id", Str(contentId)}, PlayTime(), Metabits(), Screen()});
    for (Milestone milestone : {Milestone::achievement_leave_ocean_floor, Milestone::achievement_on_dry_land}) {
        // Compares the content's id with the enumerator's own name, so renaming one of these
        // enumerators would silently stop its attribution event.
        if (contentId == NameOf(milestone)) AttributionController::SendEvent(milestone);
    }
}

void Analytics::LogTutorialEvent(Text tutorialName, int step, int maxSteps) {
    SEND("tutorial", {{"name", Str(tutorialName)}, {"step", Whole(step)}, {"maxSteps", Whole(maxSteps)}});
}

void Analytics::LogSimLevelUp() {
    // With what the next reboot will pay.
    auto lifetime = [](std::string_view paid, std::string_view onReboot) {
        return Scientific(AmountOf(paid) + AmountOf(onReboot));
    };
    SEND("level_up", {Group("sim_score_" + Whole(ItemInfo::GetSimLevel())),
                      {"sim_score", Whole(ItemInfo::GetSimLevel())},
                      {"entropy_per_sec", Scientific(Calculator::IncomePerSecond().a)},
                      {"ideas_per_sec", Scientific(Calculator::IncomePerSecond().b)},
                      {"lifetime_entropy", Scientific(Calculator::statTotal)},
                      {"lifetime_ideas", Scientific(Calculator::statTotalIdeas)},
                      {"lifetime_metabits", lifetime("stat_total_entropy_bits_total_earned_lifetime"_id,
                                                     "stat_total_entropy_bits_on_reboot"_id)},
                      {"lifetime_knowledge", lifetime("stat_total_idea_bits_total_earned_lifetime"_id,
                                                      "stat_total_idea_bits_on_reboot"_id)}});
}

void Analytics::LogGameRestartPrestigeLevel() {
    // The count has to include the reboot that just happened, since AttributeRank takes a count of
    // 1 for the first.
    double reboots = AmountOf("stat_ascend"_id);
    LevelUp("reboot_" + Whole(reboots));
    SetRebootNumUserProp(reboots);
    AttributeRank(Milestone::mainsim_first_rank, Milestone::mainsim_rank, reboots);
}

void Analytics::LogSaveConverted(double metabits, double reboots) {
    SEND("save_converted", {{"reboots", General(reboots)}, {"legacyMetabits", General(metabits)}});
    AttributionController::SendEvent(Milestone::rb_save_conversion);
}

// A simulation begins at rank 1, so attribution counts the ranks above that.
void Analytics::LogGameRank(const ItemInfo& rankStat) {
    LevelUp("dino_rank_" + Whole(rankStat.owned()));
    // At rank 2 the group above is "dino_rank_2", while attribution gets 1 and so sends its event
    // for the first rank too. At rank 1 it gets 0 and sends only the general event.
    AttributeRank(Milestone::dino_first_rank, Milestone::dino_rank, rankStat.owned() - 1);
}

void Analytics::LogBeyondRank(const ItemInfo& rankStat) {
    // Outside Beyond neither the event nor the attribution is sent.
    if (!GameScene::IsBeyond()) return;
    SEND("level_up", {Group("solar_rank_" + Whole(rankStat.owned())),
                      {"darkmatter", General(AmountOf("stat_cumulative_darkmatter"_id))},
                      Screen()});
    AttributeRank(Milestone::beyond_first_rank, Milestone::beyond_rank, rankStat.owned() - 1);
}

void Analytics::LogChallengeLevel(Text eventKey, int challengeLevel) {
    SEND("level_up", {Group("challenge_level__" + Whole(challengeLevel)), {"event_name", Str(eventKey)}});
}

void Analytics::LogMissionComplete(Text missionIndex, std::optional<Text> missionName) {
    // The parameters are built step by step outside SEND, so the check that SEND would make has to
    // stand here.
    if (!Telemetry::IsRecording()) return;
    // Everything but the main simulation is reported as "beyond" with the beyond rank. Limited
    // events and dinosaurs have methods of their own below.
    bool isMain = GameScene::IsMainSim();
    EventParameters parameters = {Group("mission_complete"),
                                  {"rank", isMain ? "0" : Whole(AmountOf("stat_beyond_rank"_id))},
                                  {"event_name", isMain ? "primary" : "beyond"},
                                  {"missionindex", Str(missionIndex)}};
    if (missionName) parameters.push_back({"mission_name", Str(*missionName)});
    parameters.push_back(Screen());
    Telemetry::LogEvent("level_up", parameters);
}

void Analytics::LogEventMissionComplete(Text missionName, int challengeLevel) {
    SEND("level_up", {Group("mission_complete"),
                      EventName(),
                      {"missionindex", Str(missionName)},
                      {"challenge_level", challengeLevel},
                      {"badge_boost", Calculator::GetBadgeAscensionBonus()}});
}

void Analytics::LogDinoMissionComplete(Text mission) {
    // Both numbers are read now, so a call made after the rank has risen would report the mission
    // under the next episode.
    SEND("level_complete__dino", {{"prestige", Whole(AmountOf("stat_dino_prestige"_id))},
                                  {"episode", Whole(AmountOf("stat_dino_rank"_id))},
                                  {"mission", Str(mission)}});
}

// --- Offers, rewards and helpers

void Analytics::LogADShow(Text setName) {
    SEND("ad_impression", {{"ad_unit_name", Str(setName)}, PlayTime(), Metabits()});
    // Sets with "premium" in their name, in any letter case, log the impression above but don't
    // count as watched ads: no attribution, no higher count.
    if (ToLower(setName).find("premium") != std::string::npos) return;
    AttributionController::SendEvent(Milestone::ad_watched, MilestoneValue::current_simulation, getScreen());
    // The count goes up even while telemetry is off, because it belongs to the player's items. It
    // is raised before it is read back, so the user property includes this ad.
    ItemInfo::ModifyOwned("stat_ads_watched"_id, 1);
    SetAdsWatchedUserProp(AmountOf("stat_ads_watched"_id));
}

void Analytics::LogCubeDripRedeem(int amount) { SEND("cube_drip_redeem", {{"cube_amt", Whole(amount)}}); }
void Analytics::LogCubeDripRedeem2X(int amount) { SEND("cube_drip_redeem_2x", {{"cube_amt", Whole(amount)}}); }

void Analytics::LogDailyRewardRedeem(Text itemID, int day) {
    SEND("daily_calendar_redeem", {{"item", Str(itemID)}, {"day", day}});
}

void Analytics::LogPromoCodeRedeem(Text code, Text rewardType, int rewardAmount) {
    SEND("promo_code_redeem", {{"code", Str(code)}, {"reward_type", Str(rewardType)}, {"reward_amount", rewardAmount}});
}

void Analytics::LogEventPrizeRedeemed(Text eventId, int divisionId, int rank, Text prize, int rankLive) {
    SEND("events_prize_redeemed", {{"event_id", Str(eventId)},
                                   {"division_id", divisionId},
                                   {"rank", rank},
                                   {"prize", Str(prize)},
                                   {"rank_live", rankLive}});
}

void Analytics::LogHuntObjFound(Text eventKey, int found, int total) {
    SEND("hunt_object_found", {{"event", Str(eventKey)}, {"qty_found", found}, {"qty_total", total}});
}

void Analytics::LogResearchChipUsedEvent(Text boostType, Text chipsRemaining, Text entropyBoosts, Text ideaBoosts,
                                         Text realityRefundCount) {
    // Stands outside SEND, so the chip's use shows up in the log even when no event is sent.
    LogInfo("[Research] A chip went to {}: {} left, {} on entropy, {} on ideas, {} refunds", boostType, chipsRemaining,
            entropyBoosts, ideaBoosts, realityRefundCount);
    SEND("research_chip_used", {{"boost_type", Str(boostType)},
                                {"chips_remaining", Str(chipsRemaining)},
                                {"entropy_boosts", Str(entropyBoosts)},
                                {"idea_boosts", Str(ideaBoosts)},
                                {"reality_refunds", Str(realityRefundCount)}});
}

void Analytics::LogNanobotsTriggered(Text nanobotType) {
    SEND("nanobots_triggered", {{"nanobot_type", Str(nanobotType)}});
}

void Analytics::LogNanobotsRecharged(Text rechargeMethod) {
    SEND("nanobots_recharged", {{"recharge_method", Str(rechargeMethod)}});
}

void Analytics::LogNanobotsEnd(Text nanobotMode) { SEND("nanobots_end", {{"nanobot_mode", Str(nanobotMode)}}); }
void Analytics::LogCrossPromoOpened(Text store) { LogCrossPromo("zuzazar_promo_opened", store); }
void Analytics::LogCrossPromoStoreClicked(Text store) { LogCrossPromo("zuzazar_store_clicked", store); }

// --- What the player opens

void Analytics::LogProductUsageEvent(Text action) { SEND("product_usage", {{"action", Str(action)}}); }
void Analytics::LogSaveSystemOpen(Text saveSystemType) {
    // All openings share the "product_usage" event, and the prefix before the two underscores
    // tells their kind: a type of "cloud" gives "save_system_opened__cloud".
    LogProductUsageEvent("save_system_opened__" + Str(saveSystemType));
}
void Analytics::LogStoreOpen(Text storeType) { LogProductUsageEvent("store_opened__" + Str(storeType)); }

}   // namespace game

/*
 * Drives the main offer, the flash offers and the offer at the end of an event from timers and
 * statistics in the save. Step waits for a shop that is ready, restores the running offer once,
 * and then compares timers on each call. Each offer has two timers that start together: one for
 * how long it shows, one for when the next may come. FindNextOffer moves the place in the track,
 * loads the bundle and starts its timers, in that order. Flash offers do the same with a pair of
 * timers for each simulation.
 */
#include "boosts/rules/SpecialOfferManager.h"

#include "core/BySimulation.h"
#include "core/GameScene.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemLiterals.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "rewards/rules/LootboxInfo.h"
#include "save/SaveSystem.h"
#include "save/TimerManager.h"

using namespace engine;

namespace game {

namespace {

Lasting<SpecialOfferManager> manager;

// The place of the main offer in its track.
ItemInfo& Index() { return *"stat_active_offer_event_id"_item; }
constexpr int NOT_STARTED = -2;   // the track hasn't begun; the place -1 stands for the starter offer

struct FlashTimers {
    const char *offer, *cooldown;
};
constexpr FlashTimers DINO{"ShopOfferDino", "ShopOfferDinoCooldown"};
constexpr FlashTimers BEYOND{"ShopOfferBeyond", "ShopOfferBeyondCooldown"};
constexpr FlashTimers EVENT{"ShopOfferEvent", "ShopOfferEventCooldown"};

// The main simulation has no flash offer of its own, so its place holds the timers of the
// dinosaurs.
constexpr BySimulation<FlashTimers> OWN_TIMERS{.main = DINO, .beyond = BEYOND, .event = EVENT};

// The cooldown counts from the start of the offer, not from its end: after the hour of the offer,
// 65 of the 66 hours remain.
void Start(FlashTimers timers) {
    TimerManager::StartTimer(timers.offer, SpecialOfferManager::flashOfferDur);
    TimerManager::StartTimer(timers.cooldown, SpecialOfferManager::flashOfferCD);
}

// An expired timer can still exist in the save, so this differs from TimerExists: a missing timer
// means that no offer was started, an expired one that an offer is over.
bool IsRunning(std::string_view timer) { return TimerManager::GetRemainingTime(timer) > Duration(); }

// The flash offer of the running simulation; null while the player doesn't qualify for one.
const Offer* EligibleFlashOffer() {
    const OfferLists& lists = OfferLists::All();
    int rank = ItemInfo::GetCurrentRank();
    switch (GameScene::Simulation()) {
        case SimulationOrigin::Dinosaurs: return rank >= 5 ? &lists.dinoOffers[0] : nullptr;
        case SimulationOrigin::Beyond:
            return rank >= 4 ? &lists.beyondOffers[SpecialOfferManager::IsSeriesIIUnlocked() ? 1 : 0] : nullptr;
        case SimulationOrigin::Event: return &lists.eventOffers[1];
        default: return nullptr;
    }
}

const Offer& GetCurrentBundle() {
    const OfferLists& lists = OfferLists::All();
    if (Index().owned() < 0) return lists.starters[RemoteConfigManager::GetValue("starter_bundle_mode") == "B" ? 1 : 0];
    // The track repeats. With three offers, FindNextOffer moves the place from 2 to 3, and this
    // sets it back to 0 in the statistic itself, so reading the bundle can change the save.
    if (Index().owned() >= double(lists.NonPayerTrack.size())) Index().SetOwned(0);
    return lists.NonPayerTrack[size_t(Index().OwnedInt())];
}

}   // namespace

SpecialOfferManager& SpecialOfferManager::GetInstance() { return manager; }
// Only the flags and pointers in memory are lost. Timers and statistics stay, and the next Step
// with a ready shop restores the offer from them.
void SpecialOfferManager::End() { manager = SpecialOfferManager(); }

void SpecialOfferManager::Step() {
    if (!*Shop::current) return;
    if (!isInitialized && (*Shop::current)->IsReady()) InitSpecialOffers();
    if (!isInitialized || !offersAvailable) return;
    if (Index().owned() == NOT_STARTED) {
        if ("achievement_first_life"_item->OwnsAnyAmountOf()) FindNextOffer();
        return;
    }
    CheckMainOffer();
    CheckFlashOffer();
    // The quotient turns the duration into hours: 12 hours by HOUR gives 12, to compare with the
    // hours left.
    endOfEventOfferActive =
        GameScene::IsEventScene() &&
        LteServer::GetTimeLeftInHours() <= testing->eventEndOfferDur.value_or(eventEndOfferDur) / HOUR;
}

// -- The main offer

void SpecialOfferManager::InitSpecialOffers() {
    isInitialized = true;
    if (!TimerManager::TimerExists(OFFER_TIMER)) return FindNextOffer();
    // The offer is over, so none is loaded and currentOffer stays null. CheckMainOffer finds the
    // next one when the cooldown has ended as well.
    if (!IsRunning(OFFER_TIMER)) return;
    LoadCurrentBundle();
    // The saved timer can be longer than the offer now lasts. If 20 hours are left of an offer
    // that the table gives 12, both timers start anew with the table's length.
    bool isTooLong = TimerManager::GetRemainingTime(OFFER_TIMER).Seconds() > currentOffer->totalDuration;
    if (isTooLong && TimerManager::TimerExists(COOLDOWN_TIMER)) StartTimer();
}

void SpecialOfferManager::CheckMainOffer() {
    // The next offer waits for both timers. An offer of 8 hours leaves 16 hours without one, as
    // the cooldown takes 24; an offer longer than a day delays the next until it ends.
    if (!TimerManager::TimerExists(OFFER_TIMER) || (!IsRunning(OFFER_TIMER) && !IsRunning(COOLDOWN_TIMER))) {
        FindNextOffer();
    } else if (!IsRunning(OFFER_TIMER) && std::exchange(offerActive, false)) {
        CheckNewOffer();
        OnCurrentOfferChanged.Raise();
    }
}

void SpecialOfferManager::FindNextOffer() {
    // There is only one track. A save that names another track begins this one from its start.
    ItemInfo& track = *"stat_active_offer_track_id"_item;
    // From NOT_STARTED, -2, this goes to -1, the starter offer, and then to 0, the first of the
    // track. Lower values count as -2.
    Index().SetOwned(track.owned() < 1 ? std::max(Index().OwnedInt(), NOT_STARTED) + 1 : 0);
    track.SetOwned(0);
    "stat_active_offer_revealed"_item->SetOwned(0);
    // StartTimer takes the length from currentOffer, so the bundle is loaded first. Listeners of
    // OnCurrentOfferChanged therefore run before the new timers start.
    LoadCurrentBundle();
    StartTimer();
    SaveSystem::SaveGame();
}

void SpecialOfferManager::LoadCurrentBundle() {
    currentOffer = &GetCurrentBundle();
    if (testing->testOffer) currentOffer = testing->testOffer;
    offerActive = true;
    OnCurrentOfferChanged.Raise();
}

void SpecialOfferManager::StartTimer() const {
    std::pair lengths(Duration::Seconds(currentOffer->totalDuration), offerDur);
    // For tests the offer shows for 24 seconds and the next comes after 28, which leaves a gap of
    // 4. This switch wins if both are set.
    if (testing->cooldownTesting) lengths = {24_s, 28_s};
    else if (testing->cooldownTestingMed) lengths = {50_s, 80_s};
    TimerManager::StartTimer(OFFER_TIMER, lengths.first);
    TimerManager::StartTimer(COOLDOWN_TIMER, lengths.second);
}

void SpecialOfferManager::CheckSwapOutStarter() {
    // Comparing addresses is enough, since the lists are read once. The timers run on, so the
    // other variant gets just the time that was left.
    if (offerActive && Index().owned() < 0 && currentOffer != &GetCurrentBundle()) LoadCurrentBundle();
}

bool SpecialOfferManager::newOfferRevealed() { return "stat_active_offer_revealed"_item->OwnsAnyAmountOf(); }

void SpecialOfferManager::CheckNewOffer() {
    if (newOfferRevealed()) return;
    "stat_active_offer_revealed"_item->SetOwned(1);
    SaveSystem::SaveGame();
}

// -- Flash offers

const char* SpecialOfferManager::CurFlashTimer() { return OWN_TIMERS->offer; }
const char* SpecialOfferManager::CurFlashCooldownTimer() { return OWN_TIMERS->cooldown; }
bool SpecialOfferManager::IsSeriesIIUnlocked() { return "stat_beyond_rank"_item->owned() >= 19; }

void SpecialOfferManager::SwitchSim() {
    if (*Shop::current) CheckFlashOffer();
}

void SpecialOfferManager::ResetEventFlashTimer() {
    // Both timers restart even if the cooldown of an earlier event is still running.
    if (*Shop::current) Start(EVENT);
}

void SpecialOfferManager::CheckFlashOffer() {
    if (GameScene::IsMainSim()) return;
    FlashTimers timers = *OWN_TIMERS;
    // The offer is chosen anew on each check, so a change of rank takes effect while the timers
    // run.
    curFlashOffer = EligibleFlashOffer();
    if (!curFlashOffer && IsRunning(timers.offer)) {
        // Both timers end, so that a player who qualifies again gets a new offer at once.
        for (const char* timer : {timers.offer, timers.cooldown}) TimerManager::StartTimer(timer, {});
    } else if (curFlashOffer && !IsRunning(timers.offer) && !IsRunning(timers.cooldown)) {
        Start(timers);
    }
    // Read after the timers were started or ended above, so the flag fits the new state at once.
    flashOfferActive = IsRunning(timers.offer);
}

// -- What is in them

void SpecialOfferManager::OpenInfoWindow(std::string_view item) {
    if (item == "geode") ViewLootboxInfo("diamond", "d_geoDia");
    else if (item == "star" && IsSeriesIIUnlocked()) ViewLootboxInfo("s2_blue_giant", "s_box_black_hole");
    else if (item == "star") ViewLootboxInfo("blue_giant", "s_blue_star");
}

void SpecialOfferManager::ViewLootboxInfo(const std::string& id, const std::string& titleID) {
    if (const LootboxInfo* box = LootboxInfo::Find(id)) OnInfoWanted.Raise(*box, titleID);
    else LogError("[Offers] There is no loot box \"{}\" to tell about", id);
}

// -- For tools

void SpecialOfferManager::SkipHoursMain(int timeToSkip) {
    // Both timers lose the same time, which keeps the gap between them: 8 and 24 hours less 5
    // become 3 and 19.
    for (const char* timer : {OFFER_TIMER, COOLDOWN_TIMER})
        TimerManager::StartTimer(timer, TimerManager::GetRemainingTime(timer) - HOUR * timeToSkip);
}

void SpecialOfferManager::ResetBundles() {
    Index().SetOwned(NOT_STARTED);
    "stat_active_offer_track_id"_item->SetOwned(-1);
    for (const Offer* offer : OfferLists::All().ShopOffers()) ItemInfo::FindItem(offer->itemID).SetOwned(0);
    // The timers are removed rather than set to zero, because InitSpecialOffers starts an offer at
    // once only if the timer doesn't exist. The main pair borrows the type FlashTimers to share
    // the loop.
    for (FlashTimers timers : {FlashTimers{OFFER_TIMER, COOLDOWN_TIMER}, DINO, BEYOND, EVENT}) {
        TimerManager::timers().Remove(timers.offer);
        TimerManager::timers().Remove(timers.cooldown);
    }
    End();
    SaveSystem::SaveGame();
}

}   // namespace game

/*
 * Holds the rules by which the dinosaur simulation starts, dies out and begins again. Rank and
 * prestige are kept as amounts of items, and one more saved value remembers the rank whose story
 * is still untold. An extinction or a prestige first pays out what waits, then resets, then adapts
 * the card's needs to the new rank and saves. That order matters: the reset takes away what the
 * payments are worked out from, and the needs depend on the rank it leaves. A full reset goes the
 * same way without the payments.
 */
#include "dinosaurs/rules/Dinosaurs.h"

#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/ShootingStarController.h"
#include "engine/base/Log.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/MissionController.h"
#include "nanobots/rules/SimulationBuyers.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/telemetry/Analytics.h"
#include "rewards/rules/PrizeQueue.h"
#include "save/SaveSystem.h"
#include "save/SavedValue.h"
#include "simulations/rules/Bars.h"
#include "simulations/rules/Resets.h"
#include "simulations/rules/SideLists.h"
#include "stores/rules/ActualCardStore.h"

namespace game::Dinosaurs {

namespace {

SavedValue<int> untoldRank("dinoUntoldRank");   // 0 once its story has been told

// Only ever lowers an amount, and leaves a missing item alone.
void CutTo(ItemInfo* item, double most) {
    if (item && item->owned() > most) item->SetOwned(most);
}

// Repairs saves from an earlier version, which paid mutagen without end.
void TryFixMutagen() {
    constexpr double MOST = 1e7, MOST_IN_ALL = 1e8;
    ItemInfo* total = "stat_science"_item.OrNull();
    if (!total) return engine::LogError("ERROR: Mutagen Corruption: stat_science not found!");
    Cry bank = Calculator::bank();
    if (bank.e <= MOST && total->owned() <= MOST_IN_ALL) return;

    engine::LogError("ERROR: Mutagen Corruption: (Detection) Your mutagen is corrupted. mutagen: {}, totalMutagen: {}",
                     bank.e, total->owned());
    engine::LogError("ERROR: Mutagen Corruption: fixing mutagen...");
    CutTo(total, MOST_IN_ALL);
    // Negated, so that a value that is not a number is replaced as well. If only the total was too
    // high, a bank of 5e6 stays as it is, while 3e7 becomes 1e7.
    if (!(bank.e <= MOST)) bank.e = MOST;
    Calculator::SetBank(bank);
    engine::LogError("ERROR: Mutagen Corruption: Fix completed, queuing save.");
    SaveSystem::QueueSaveAtEndOfFrame();
}

void CapCubes() {
    constexpr double MOST = 1e6;
    Cry bank = Calculator::bank();
    if (bank.c <= MOST) return;
    bank.c = MOST;
    Calculator::SetBank(bank);
}

void MarkAchievementsOfRank() {
    // Both limits are exclusive, so the marks come at ranks 16 and 39. Start calls this too, for
    // saves that are already past them.
    int rank = "stat_dino_rank"_item->OwnedInt();
    if (rank > 15) Achievement::Mark("ach_croc");
    if (rank > 38) Achievement::Mark("ach_bird");
}

std::vector<ItemInfo*> SortedStore() {
    // Sorts the shared list itself, not a copy, before its entries are read.
    SideList::Bars().Sort();
    std::vector<ItemInfo*> bars;
    for (const auto& bar : SideList::Bars().Entries()) bars.push_back(bar.Get());
    return bars;
}

// What the player has earned and not taken yet stays, too: the mutagen on the animals and the geodes of missions.
void TakeWhatWaits() {
    for (ItemInfo* bar : Bars::All()) GiveScincePayout(*bar);
    // There may be no mission controller, and then there are no geodes to collect.
    if (MissionController* missions = MissionController::GetMissionController()) missions->CollectGeodes();
}

// Serves both kinds of new beginning: 0 wipes the run completely, a higher number starts the run
// after that prestige.
void BeginAgain(int prestige) {
    "stat_dino_prestige"_item->SetOwned(prestige);
    ActualCardStore::ForgetOffers();
    RankResets::ResetDinoData(prestige > 0);
    PrizeQueue::ForgetLostCards();
    // Set after the reset, so that the count matches the prestige whatever the reset did to the
    // card.
    if (ItemInfo* card = "d_mesozoic"_item.OrNull()) card->SetOwned(prestige);
    ApplyNeedsOfRank();
    SaveSystem::SaveGame();
}

}   // namespace

void Start() {
    constexpr int MOST_PRESTIGE_CARDS = Constants::MAX_CARD_RANK + 1;
    CutTo("stat_dino_prestige"_item.OrNull(), Constants::DINO_MAX_PRESTIGE);
    CutTo("d_mesozoic"_item.OrNull(), MOST_PRESTIGE_CARDS);
    TryFixMutagen();
    CapCubes();

    // Owning no rank means a new save. It has to get rank 1 before ApplyNeedsOfRank below reads
    // the rank.
    if (!"stat_dino_rank"_item->OwnsAnyAmountOf()) {
        "stat_dino_rank"_item->SetOwned(1);
        PlayerStatistics::SubmitProfileStats(1);
    }
    ApplyNeedsOfRank();
    ShootingStarController::isClickBoosted = false;
    *MesoAutomationManager::sortedStore = SortedStore;
    MarkAchievementsOfRank();
}

void ApplyNeedsOfRank() {
    using enum ConnectionType;
    ItemInfo* card = "d_opisthopubic_pelvis"_item.OrNull();
    if (!card) return;
    // In rank 1 the card asks for 14 of the one animal and 3 of the other; from rank 2 on the
    // amounts are 0.
    if (ItemInfo::GetCurrentRank() == 1)
        card->required = {{"d_archosaur"_id, 14, NORM}, {"d_ornithischia"_id, 3, NONE}, {"stat_dino_rank"_id, 0, NONE}};
    else card->required = {{"d_archosaur"_id, 0, NORM}, {"stat_dino_rank"_id, 0, NONE}};
    // The needs were replaced behind the item's back, so what it has cached from the old ones must
    // go.
    card->OnResetInstanceCaches();
}

// -- The extinction

int CalNumOfAnimalsThatExisted() {
    // Added up as a double, and the fraction of the sum is cut off at the end.
    double animals = 0;
    for (const ItemInfo* bar : Bars::All()) animals += bar->owned();
    return int(animals);
}

Extinction RankUp() {
    // Counted first, because the reset below clears the herds.
    int animals = CalNumOfAnimalsThatExisted();
    PrizeQueue::GrantBox("silver", 1, {.isRankingUp = true});
    TakeWhatWaits();   // its geodes join the show of the first
    RankResets::ResetSystemForRank();
    ApplyNeedsOfRank();
    MarkAchievementsOfRank();
    // Marked before the save, so that the story can still be told if the game ends during the
    // show.
    untoldRank = ItemInfo::GetCurrentRank();
    SaveSystem::SaveGame();
    return {animals, ItemInfo::GetCurrentRank()};
}

// The mark counts only for the rank the player is in. If 27 is still marked and a prestige leads
// back to rank 1, the answer is 0.
int UntoldRank() { return untoldRank == ItemInfo::GetCurrentRank() ? *untoldRank : 0; }

void EndStory() {
    untoldRank = 0;
    SaveSystem::QueueSave();
}

// -- Prestige

bool AreMissionsDone() {
    MissionController* missions = MissionController::GetMissionController();
    return GameScene::IsDinosaurSim() && missions &&
           missions->currentRank().collected >= missions->MissionsNeededToRankUp();
}

bool CanPrestige() {
    if (!GameScene::IsDinosaurSim() || ItemInfo::GetPrestigeRank() >= Constants::DINO_MAX_PRESTIGE) return false;
    int rank = ItemInfo::GetCurrentRank();
    // Rank 50 needs its missions done, while from rank 51 on the rank alone is enough.
    return rank > LAST_RANK || (rank == LAST_RANK && AreMissionsDone());
}

void ResetProgressDinoPrestage() {
    // Must come before BeginAgain, which resets the animals that carry the payouts.
    TakeWhatWaits();
    // The limit matters for callers that don't ask CanPrestige first: at the highest prestige the
    // number stays the same.
    BeginAgain(std::min(ItemInfo::GetPrestigeRank() + 1, Constants::DINO_MAX_PRESTIGE));
}

void ResetProgress() { BeginAgain(0); }

bool IsAtEndOfRanks(int rank, int prestige) {
    constexpr int LAST_BEFORE[] = {25, 33, 44, 49};
    // Without a prestige, rank 26 is the first one beyond; from the third prestige on it is rank
    // 50, as higher prestiges share the last entry.
    return rank > LAST_BEFORE[std::clamp(prestige, 0, 3)];
}

engine::Color GetRankColor(int prestige) {
    using namespace Constants;
    static constexpr engine::Color COLORS[] = {COLOR_RANK_P1, COLOR_RANK_P2,  COLOR_RANK_P3, COLOR_RANK_P4,
                                               COLOR_RANK_P5, COLOR_RANK_P6,  COLOR_RANK_P7, COLOR_RANK_P8,
                                               COLOR_RANK_P9, COLOR_RANK_P10, COLOR_RANK_P11};
    // The table has eleven entries, so DINO_MAX_PRESTIGE may be 10 at most; raising it further
    // needs more colours. Numbers beyond the limit get the colour of the highest prestige.
    return COLORS[std::clamp(prestige == -1 ? ItemInfo::GetPrestigeRank() : prestige, 0, DINO_MAX_PRESTIGE)];
}

}   // namespace game::Dinosaurs

/*
 * Moves taps through the garden's machines: they pile up in a machine's item, a deposit empties it
 * into the prize's progress or pays the bank, and the prize is claimed once each machine's
 * progress has reached its goal. The state lives in the event's items, so these functions need a
 * running event, except TakeUnclaimedPrize, which works on the save of one that is over.
 */
#include "events/rules/MoneyRoom.h"

#include "economy/Calculator.h"
#include "events/rules/EventRun.h"
#include "items/ItemInfo.h"
#include "rewards/rules/Grants.h"
#include "save/SaveFile.h"
#include "save/SaveSystem.h"

namespace game::MoneyRoom {

namespace {

// Keeps the record of a machine: its owned amount are the stored taps, and its progress is what was deposited for the
// prize. The item of the first machine also counts the prizes.
ItemInfo& ItemOf(size_t machine) {
    return ItemInfo::FindItem(EventRun::Playing()->OwnId(fmt::format("garden_{}", machine)));
}
double& ClaimedPrizes() { return ItemOf(0).dVar4; }

// The machine's number is also the index of its currency, so the event must have a currency for
// each machine that is asked about.
Cry::FieldSelector SlotOfMachine(size_t machine) { return EventRun::Currencies()[machine].slot; }

}   // namespace

bool IsOpen(size_t machine) {
    for (auto& [id, item] : ItemInfo::items()) {
        // Owning a generator is not enough: its base income must be above zero in this machine's
        // currency.
        if (item->IsGenerator() && item->OwnsAnyAmountOf() && item->baseIncomeRate.GetField(SlotOfMachine(machine)) > 0)
            return true;
    }
    return false;
}

int Clicks(size_t machine) {
    double stored = ItemOf(machine).owned();
    // The limit is applied while the amount is still a double, so a huge stored value cannot
    // overflow the int. A negative one counts as 0.
    return stored > 0 ? int(std::min<double>(stored, MAX_CLICKS)) : 0;
}

bool StoreClick(size_t machine) {
    if (Clicks(machine) == MAX_CLICKS) return false;
    ItemOf(machine).SetOwned(Clicks(machine) + 1);
    return true;
}

void GiveNewLifeBonus(size_t machine) {
    // Lifts the store to at least 40 and never lowers it: 12 becomes 40, while 150 stays.
    ItemOf(machine).SetOwned(std::max(Clicks(machine), NEW_LIFE_CLICKS));
    SaveSystem::QueueSaveAtEndOfFrame();
}

Deposit MakeDeposit(size_t machine) {
    Deposit deposit{.clicks = Clicks(machine)};
    // The clicks were read above, since from here on the store is empty on both paths.
    ItemOf(machine).SetOwned(0);
    // Progress is tested before the clicks are added, so it may pass the goal: 150 and 100 clicks
    // make 250, and the next deposit goes to the bank.
    if (GetRemainingPrizes() > 0 && Deposited(machine) < REQUIRED_CLICKS) {
        ItemOf(machine).progress = Deposited(machine) + deposit.clicks;
        SaveSystem::QueueSaveAtEndOfFrame();
        return deposit;
    }
    Cry::FieldSelector slot = SlotOfMachine(machine);
    // The bonus is 30 seconds of income in this machine's currency alone, whatever the number of
    // clicks.
    deposit.bonus.emplace().SetField(slot, Calculator::CalculateAddedIncome(BONUS_SECONDS).GetField(slot));
    Grants::GiveMoney(*deposit.bonus);
    return deposit;
}

double Deposited(size_t machine) { return std::max(0.0, ItemOf(machine).progress); }

// A negative count is read as 0, and one at or above PRIZES gives 0 before any cast to int.
int GetRemainingPrizes() { return ClaimedPrizes() < PRIZES ? PRIZES - int(std::max(ClaimedPrizes(), 0.0)) : 0; }

bool IsPrizeDue() {
    for (size_t machine = 0; machine < MACHINES; ++machine)
        if (Deposited(machine) < REQUIRED_CLICKS) return false;
    return GetRemainingPrizes() > 0;
}

bool ClaimPrize() {
    if (!IsPrizeDue()) return false;
    // Counted from the remaining prizes, which also mends a negative count: with none claimed it
    // is 1 - 1 + 1 = 1.
    ClaimedPrizes() = PRIZES - GetRemainingPrizes() + 1;
    for (size_t machine = 0; machine < MACHINES; ++machine) ItemOf(machine).progress = 0;
    Grants::GiveUnseen(Reward::Kind::Varadodiz, CUBES_OF_A_PRIZE);
    return true;
}

bool TakeUnclaimedPrize(const LTEData& ended) {
    std::array<ItemSaveData*, MACHINES> machines;
    for (size_t machine = 0; machine < MACHINES; ++machine)
        machines[machine] = SaveSystem::save().eventItems.Find(ended.OwnId(fmt::format("garden_{}", machine)));
    // Full progress is proof enough that the prize is unclaimed, because ClaimPrize sets it to 0
    // and later deposits go to the bank. A machine that the save does not hold counts as not full,
    // so the pointers are not null once this test has passed.
    auto isFull = [](const ItemSaveData* machine) { return machine && machine->progress >= REQUIRED_CLICKS; };
    if (!std::ranges::all_of(machines, isFull)) return false;
    for (ItemSaveData* machine : machines) machine->progress = 0;
    return true;
}

}   // namespace game::MoneyRoom

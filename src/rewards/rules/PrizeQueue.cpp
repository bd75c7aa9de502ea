#include "rewards/rules/PrizeQueue.h"

#include "core/GameScene.h"
#include "items/ItemCards.h"
#include "save/SaveSystem.h"

namespace game {

namespace {

// The shows that wait. They are dropped when another simulation starts.
std::deque<PrizeQueue::Prize>& Line() {
    static engine::Lasting<std::deque<PrizeQueue::Prize>> line;
    static int64_t ofStart = -1;
    if (std::exchange(ofStart, GameScene::StartCount()) != GameScene::StartCount()) line->clear();
    return *line;
}

engine::Lasting<std::weak_ptr<const void>> holds;

void Show(PrizeQueue::Prize prize) {
    SaveSystem::QueueSaveAtEndOfFrame();
    if (!PrizeQueue::OnWaiting.HasListeners()) return;
    Line().push_back(std::move(prize));
    PrizeQueue::OnWaiting.Raise();
}

std::string OwedKey(std::string_view box) { return fmt::format("owed_box_{}", box); }

}   // namespace

bool PrizeQueue::GrantBox(std::string id, int count, Occasion occasion) {
    Prize prize{Prize::Kind::Box, std::move(id), count, std::move(occasion)};
    if (!OnRoll.HasListeners()) {
        OweBoxes(prize.id, count);
        return false;
    }
    OnRoll.Raise(prize);
    if (prize.count < 1) return false;
    Show(std::move(prize));
    return true;
}

void PrizeQueue::OweBoxes(std::string_view id, int count) {
    int owed = TakeOwedBoxes(id) + count;
    SaveSystem::statesDictionary().Set(OwedKey(id), owed);
    SaveSystem::QueueSaveAtEndOfFrame();
}

int PrizeQueue::TakeOwedBoxes(std::string_view id) {
    const int32_t* stored = SaveSystem::statesDictionary().Find(OwedKey(id));
    int owed = stored ? *stored : 0;
    SaveSystem::statesDictionary().Remove(OwedKey(id));
    return owed;
}

void PrizeQueue::GrantCard(ItemInfo& card, int copies) {
    Show({.kind = Prize::Kind::Card, .id = card.type, .count = copies, .won = {.cards = {Credited({&card, copies})}}});
}

const PrizeQueue::Prize* PrizeQueue::Next() { return Line().empty() ? nullptr : &Line().front(); }

const std::deque<PrizeQueue::Prize>& PrizeQueue::AllWaiting() { return Line(); }

void PrizeQueue::ShowAgain(Prize prize) {
    prize.occasion.isFromBefore = true;
    Show(std::move(prize));
}

void PrizeQueue::Finish() {
    if (!Line().empty()) Line().pop_front();
    std::erase_if(Line(), [](const Prize& prize) { return prize.isInShow; });
}

void PrizeQueue::ForgetLostCards() {
    for (Prize& prize : Line())
        std::erase_if(prize.won.cards, [](const CardAward& award) { return !IsDiscovered(*award.info); });
}

std::optional<PrizeQueue::Prize> PrizeQueue::TakeWaitingBox(std::string_view id) {
    std::deque<Prize>& line = Line();
    if (line.empty() || IsHeldBack()) return std::nullopt;
    auto box = std::find_if(line.begin() + 1, line.end(), [&](const Prize& prize) {
        return prize.kind == Prize::Kind::Box && prize.id == id && !prize.isInShow;
    });
    if (box == line.end()) return std::nullopt;
    box->isInShow = true;
    return *box;
}

PrizeQueue::Hold PrizeQueue::HoldBack() {
    Hold hold = holds->lock();
    if (!hold) *holds = hold = std::make_shared<int>();
    return hold;
}

bool PrizeQueue::IsHeldBack() { return !holds->expired(); }

}   // namespace game

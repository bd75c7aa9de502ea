/*
 * Keeps granted boxes and cards in a line, from which their shows are taken in order. GrantBox
 * hands a box to the listeners of OnRoll, or adds it to the owed boxes in the save when there are
 * none. What was granted joins the line only while OnWaiting has a listener, which reads the front
 * with Next and removes it with Finish. A hold is one token that all holders share, so it ends
 * when the last of them lets go.
 */
#include "rewards/rules/PrizeShows.h"

#include "core/GameScene.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemInfo.h"
#include "save/SaveSystem.h"

#include <deque>

namespace game {

namespace {

// The shows that wait. They are dropped when another simulation starts.
std::deque<PrizeShows::Prize>& Line() {
    // ofStart takes the new count as it is compared, so the line is cleared once for each start,
    // at its first use after that start.
    static engine::Lasting<std::deque<PrizeShows::Prize>> line;
    static int64_t ofStart = -1;
    if (std::exchange(ofStart, GameScene::StartCount()) != GameScene::StartCount()) line->clear();
    return *line;
}

engine::Lasting<std::weak_ptr<const void>> holds;

void Show(PrizeShows::Prize prize) {
    // The save is queued before the check, so a prize is kept even when nobody is there to show
    // it.
    SaveSystem::QueueSaveAtEndOfFrame();
    if (!PrizeShows::OnWaiting.HasListeners()) return;
    Line().push_back(std::move(prize));
    PrizeShows::OnWaiting.Raise();
}

std::string OwedKey(std::string_view box) { return fmt::format("owed_box_{}", box); }

}   // namespace

bool PrizeShows::GrantBox(std::string id, int count, Occasion occasion) {
    Prize prize{Prize::Kind::Box, std::move(id), count, std::move(occasion)};
    if (!OnRoll.HasListeners()) {
        OweBoxes(prize.id, count);
        return false;
    }
    OnRoll.Raise(prize);
    // A listener that could not open the box has set the count to 0, and then there is nothing to
    // show.
    if (prize.count < 1) return false;
    Show(std::move(prize));
    return true;
}

void PrizeShows::OweBoxes(std::string_view id, int count) {
    // Taking removes the old count, so the sum replaces it: with 2 owed and 3 more, 5 are stored.
    int owed = TakeOwedBoxes(id) + count;
    SaveSystem::statesDictionary().Set(OwedKey(id), owed);
    SaveSystem::QueueSaveAtEndOfFrame();
}

int PrizeShows::TakeOwedBoxes(std::string_view id) {
    const int32_t* stored = SaveSystem::statesDictionary().Find(OwedKey(id));
    int owed = stored ? *stored : 0;
    SaveSystem::statesDictionary().Remove(OwedKey(id));
    return owed;
}

void PrizeShows::GrantCard(ItemInfo& card, int copies) {
    Show({.kind = Prize::Kind::Card, .id = card.type, .count = copies, .won = {.cards = {Credited({&card, copies})}}});
}

const PrizeShows::Prize* PrizeShows::Next() { return Line().empty() ? nullptr : &Line().front(); }

void PrizeShows::Finish() {
    if (!Line().empty()) Line().pop_front();
}

std::optional<PrizeShows::Prize> PrizeShows::TakeWaitingBox(std::string_view id) {
    std::deque<Prize>& line = Line();
    if (line.empty() || IsHeldBack()) return std::nullopt;
    // The front prize may be in its show already, so the search begins behind it. That needs the
    // check for an empty line above.
    auto box = std::find_if(line.begin() + 1, line.end(),
                            [&](const Prize& prize) { return prize.kind == Prize::Kind::Box && prize.id == id; });
    if (box == line.end()) return std::nullopt;
    Prize taken = std::move(*box);
    line.erase(box);
    return taken;
}

PrizeShows::Hold PrizeShows::HoldBack() {
    Hold hold = holds->lock();
    if (!hold) *holds = hold = std::make_shared<int>();
    return hold;
}

bool PrizeShows::IsHeldBack() { return !holds->expired(); }

const engine::Sprite* PrizeShows::BoxIcon(std::string_view id) {
    std::string path = fmt::format("sprites/boxes/{}", id);
    const engine::Sprite* sprite = engine::FindSprite(path);
    return sprite ? sprite : engine::MissingSprite(path);
}

}   // namespace game

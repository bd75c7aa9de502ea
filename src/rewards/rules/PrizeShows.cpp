#include "rewards/rules/PrizeShows.h"

#include "core/GameScene.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemInfo.h"
#include "save/SaveSystem.h"

#include <deque>

namespace game {

namespace {

// What a simulation didn't get to show is not shown in the next one.
std::deque<PrizeShows::Prize>& Line() {
    static engine::Lasting<std::deque<PrizeShows::Prize>> line;
    static int64_t ofStart = -1;
    if (std::exchange(ofStart, GameScene::StartCount()) != GameScene::StartCount()) line->clear();
    return *line;
}

void Show(PrizeShows::Prize prize) {
    SaveSystem::QueueSaveAtEndOfFrame();
    if (!PrizeShows::OnWaiting.HasListeners()) return;
    Line().push_back(std::move(prize));
    PrizeShows::OnWaiting.Raise();
}

std::string OwedKey(std::string_view box) { return fmt::format("owed_box_{}", box); }

}   // namespace

void PrizeShows::GrantBox(std::string id, int count) {
    Prize prize{Prize::Kind::Box, std::move(id), count};
    if (!OnRoll.HasListeners()) {
        int owed = TakeOwedBoxes(prize.id) + count;
        SaveSystem::statesDictionary().Set(OwedKey(prize.id), owed);
        return SaveSystem::QueueSaveAtEndOfFrame();
    }
    OnRoll.Raise(prize);
    Show(std::move(prize));
}

int PrizeShows::TakeOwedBoxes(std::string_view id) {
    const int32_t* stored = SaveSystem::statesDictionary().Find(OwedKey(id));
    int owed = stored ? *stored : 0;
    SaveSystem::statesDictionary().Remove(OwedKey(id));
    return owed;
}

void PrizeShows::GrantCard(ItemInfo& card, int copies) {
    card.progress += copies;
    Show({Prize::Kind::Card, card.type, copies});
}

const PrizeShows::Prize* PrizeShows::Next() { return Line().empty() ? nullptr : &Line().front(); }

void PrizeShows::Finish() {
    if (!Line().empty()) Line().pop_front();
}

const engine::Sprite* PrizeShows::BoxIcon(std::string_view id) {
    std::string path = fmt::format("sprites/boxes/{}", id);
    const engine::Sprite* sprite = engine::FindSprite(path);
    return sprite ? sprite : engine::MissingSprite(path);
}

}   // namespace game

#include "hunts/rules/Hunt.h"

#include "core/GameScene.h"
#include "engine/base/Clocks.h"
#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/Achievement.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "rewards/rules/Grants.h"
#include "save/SaveSystem.h"

using namespace engine;

namespace game {

namespace {

bool Owns(std::string_view id) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(id);
    return item && item->OwnsAnyAmountOf();
}

bool HasMetFish() { return GameScene::IsDinosaurSim() || Owns("stat_fish"_id); }

std::optional<HidingPlace::Prize> PrizeOf(const DataNode* line) {
    if (!line) return {};
    auto type = MemberNamed<HidingPlace::PrizeType>(line->Word(1));
    if (type) return HidingPlace::Prize{*type, line->Int(2), line->Word(3), line->Word(4)};
    line->Report(fmt::format("there is no prize \"{}\"", line->Word(1)));
    return {};
}

void Pay(const HidingPlace::Prize& prize) {
    if (std::optional<Reward::Kind> kind = KindOf(prize.prizeType)) Grants::GiveUnseen(*kind, prize.prizeAmt);
}

}   // namespace

std::optional<Reward::Kind> KindOf(HidingPlace::PrizeType type) {
    if (type == HidingPlace::PrizeType::Keepsake) return {};
    return type == HidingPlace::PrizeType::Riduvi ? Reward::Kind::Varadodiz : Reward::Kind::Logits;
}

bool DidPassFirstTetrapod() { return Owns("item_tetropods"_id) || Owns("achievement_singularity"_id); }

Hunt& Hunt::Eggs() {
    static Hunt hunt({"easter", "e_egg_", 50, HasMetFish, "ach_easteregghunt"_id});
    return hunt;
}

Hunt& Hunt::Ghosts() {
    static Hunt hunt({"halloween", "h_ghost_", 55, DidPassFirstTetrapod, "ach_ghostbuster"_id});
    return hunt;
}

Hunt& Hunt::Gifts() {
    static Hunt hunt({"holidays", "c_prize_", 12, DidPassFirstTetrapod, nullptr, false});
    return hunt;
}

const std::vector<HidingPlace>& Hunt::Places() const {
    if (places) return *places;
    places.emplace();
    for (const DataNode& group : DataFile::Load(ContentFolder() / fmt::format("seasons/{}.txt", row.name))) {
        std::optional<GameViewID> view = MemberNamed<GameViewID>(group.Word(1));
        if (!view) {
            group.Report(fmt::format("there is no view \"{}\"", group.Word(1)));
            continue;
        }
        for (const DataNode& line : group.Children()) {
            places->push_back({.objectID = Key(line.Int(1)),
                               .view = *view,
                               .figure = "seasons/" + line.Word(2),
                               .place = Vector2(line.Number(3), line.Number(4)),
                               .lift = float(line.Number(5)),
                               .size = float(group.Number(2)),
                               .prize = PrizeOf(line.Find("prize"))});
        }
    }
    return *places;
}

// -- Dates

CalendarWindow::Dates Hunt::Dates() const { return Season::WindowOf(row.name).Around(clocks().Utc()); }

bool Hunt::IsOpen() const { return Dates().Contains(clocks().Utc()) && row.isUnlocked(); }

std::string Hunt::YearEventKey() const { return fmt::format("{}_{}", row.name, YearOf(Dates().startDate)); }

void Hunt::Begin() {
    if (row.comesBack && !SaveSystem::statesDictionary().Find(YearEventKey())) ResetEventprogress();
}

// -- Progress

bool Hunt::IsFound(const std::string& key) const {
    const int32_t* state = SaveSystem::statesDictionary().Find(key);
    return state && *state > 0;
}

int Hunt::GetEventProgress() const {
    int found = 0;
    for (int number = 1; number <= row.count; ++number) found += IsFound(Key(number));
    return found;
}

int Hunt::LeftIn(GameViewID view) const {
    return int(std::ranges::count_if(
        Places(), [&](const HidingPlace& place) { return place.view == view && !IsFound(place.objectID); }));
}

bool Hunt::DoesPlayerHaveAch() const { return row.achievement && Owns(row.achievement); }

std::optional<Hunt::Find> Hunt::SetEntryFound(const HidingPlace& place) {
    if (IsFound(place.objectID)) return {};
    SaveSystem::statesDictionary().Set(place.objectID, 1);
    if (place.prize) Pay(*place.prize);
    Find find{GetEventProgress(), CheckEventCompletion()};
    SaveAndTell();
    return find;
}

void Hunt::FindAll() {
    SetAll(1);
    CheckEventCompletion();
    SaveAndTell();
}

void Hunt::ResetEventprogress() {
    SetAll(0);
    SaveSystem::statesDictionary().Set(YearEventKey(), 0);
    SaveAndTell();
}

void Hunt::SetAll(int state) const {
    for (int number = 1; number <= row.count; ++number) SaveSystem::statesDictionary().Set(Key(number), state);
}

// Returns true if the player has just earned the hunt's achievement.
bool Hunt::CheckEventCompletion() const {
    if (!IsEventFinished() || !row.achievement) return false;
    SaveSystem::statesDictionary().Set(YearEventKey(), 1);
    if (DoesPlayerHaveAch()) return false;
    ItemInfo::FindItem(row.achievement).SetOwned(Achievement::EARNED);
    return true;
}

void Hunt::SaveAndTell() {
    SaveSystem::SaveGame();
    updateObjects.Raise();
}

}   // namespace game

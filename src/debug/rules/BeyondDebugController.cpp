/*
 * Moves the player to a typed Beyond rank and finishes constellations for the debug menu. Typed
 * text is parsed and checked, and refused with a message, before anything changes; the jump is
 * then followed by a mission reset and a refresh of what derives from items. Both ways of
 * unlocking go through Finish, so listeners of OnConstellationUnlocked hear of one constellation
 * or many in the same way.
 */
#include "debug/rules/BeyondDebugController.h"

#include "beyond/rules/Beyond.h"
#include "beyond/rules/Constellations.h"
#include "core/DebugAnswer.h"
#include "core/GameScene.h"
#include "debug/rules/Cheats.h"
#include "engine/base/Digits.h"
#include "missions/rules/MissionController.h"

using namespace engine;

namespace game {

namespace {

// The owned count becomes the star count first, so that the progress check and the listeners both
// find the new amount.
void Finish(ItemInfo& constellation) {
    constellation.SetOwned(Constellations::StarCount(constellation));
    Constellations::CheckConstellationProgress();
    BeyondDebugController::OnConstellationUnlocked.Raise(constellation);
}

}   // namespace

std::optional<int> BeyondDebugController::ReadInputWhichRank(std::string_view typed) {
    std::optional<int> rank = ReadInteger<int>(Trim(typed));
    if (!rank) DebugAnswer::Refuse("invalid int in input field: '{}'", typed);
    return rank;
}

bool BeyondDebugController::SetRank(std::string_view typed) {
    if (!GameScene::IsBeyond())
        return DebugAnswer::Refuse("Will modify other rank outside of the beyond. disabled outside the beyond!");
    std::optional<int> rank = ReadInputWhichRank(typed);
    if (!rank) return DebugAnswer::Refuse("invalid input rank!");
    if (*rank <= 0) return DebugAnswer::Refuse("rank must be > 0: {}", *rank);
    // Compared before the jump changes the current rank. From rank 20, typing 18 is a downgrade,
    // while typing 20 or 22 is not.
    bool isDown = *rank < ItemInfo::GetCurrentRank();
    if (isDown) LogInfo("downgrading rank!");
    Beyond::JumpToRank(*rank, isDown);
    MissionController::GetMissionController()->ResetRank();
    Cheats::NoteItemsChanged();
    DebugAnswer::Say("Rank {}: you might need to reenter the scene to update some ui", *rank);
    return true;
}

std::vector<std::string> BeyondDebugController::OpenConstellations() {
    std::vector<std::string> keys;
    for (const ItemInfo* constellation : Constellations::All()) {
        if (!Constellations::IsWhole(*constellation)) keys.push_back(ConstellationFigure::Of(*constellation).key);
    }
    return keys;
}

// Stops at the first constellation with this key. An unknown key changes nothing and gives no
// message.
void BeyondDebugController::UnlockConstellation(std::string_view key) {
    for (ItemInfo* constellation : Constellations::All()) {
        if (ConstellationFigure::Of(*constellation).key == key) return Finish(*constellation);
    }
}

// With the flag false the rank requirement is not asked for. A constellation that is already whole
// is finished again too, and its event is raised again.
void BeyondDebugController::UnlockAllConstellations(bool onlyThoseOfRanks) {
    for (ItemInfo* constellation : Constellations::All()) {
        if (!onlyThoseOfRanks || constellation->HasBeyondRankRequirement()) Finish(*constellation);
    }
}

}   // namespace game

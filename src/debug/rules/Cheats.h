#pragma once

// Shortcuts through the game, for the debug menu. Unless it says otherwise, each only changes the running game, and the
// next save keeps that.
namespace game::Cheats {

// Everything that is derived from the items is worked out anew.
void NoteItemsChanged();
inline engine::Event<> OnItemsChanged;

// -- Items

void UnlockAll();          // gives exactly one of each item
void UnlockMissing();      // gives one of each item that the player lacks
void UnlockByNodeType();   // generators 1, progress bars 250, cards 10
void BeyondUnlockAll();    // like UnlockByNodeType, with historic missions and constellations
void UnlockAllRanks();
void UnlockDinosaurEnd();   // rank 50, with its herds and its common cards
void UnlockCulture();
void UnlockEnding();
void UnlockMars();
void DeleteSharks();   // saves, and restarts the game

// -- Missions

void CompleteNextMissionGroup();
void CompleteDispatchMissions();

// Has the board of the last event owe a prize for this place, from 1 to 999. False for any other text.
bool ForceClaimEventPrize(std::string_view place);

}   // namespace game::Cheats

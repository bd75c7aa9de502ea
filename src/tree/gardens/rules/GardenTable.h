#pragma once

#include "core/GameViewID.h"
#include "engine/base/Vector.h"

namespace game {

// What a garden's file in content/gardens says before anybody builds the garden: how the player gets there, and what
// goes on in it. docs/gardens.md explains the lines. Ids that are missing are "".
struct GardenInfo {
    std::string name, file;
    GameViewID view = GameViewID::NONE;

    // How it comes into the main simulation. Gardens are loaded by their turns; one without a turn belongs elsewhere.
    int turn = 0;
    std::string path;         // of its template
    std::string loadedWith;   // the item that opens it; "" if it is open from the start
    std::string closedBy;     // once the player has this achievement, nobody goes there any more

    // Its button in the strip of places; none if `buttonName` is "".
    std::string buttonName, icon, firstLife, openedBy, previewedWith;

    std::string mapOpenedBy;   // "" if the garden has no map mode
    bool hasCharges = false;   // quantum charges appear
    std::string chargesOpenedBy;
    std::vector<std::string> photoTracks;      // the tracks of missions whose photos are taken here, its own first
    std::optional<engine::Vector3> nanobots;   // the height, scale and radius of their ring
    bool isInFirstCrash = false;               // the first crash cuts to it

    bool HasButton() const { return !buttonName.empty(); }
};

// All gardens, those of the main simulation first and by their turns.
const std::vector<GardenInfo>& GardenTable();
const GardenInfo* FindGarden(GameViewID view);   // null for a view that isn't a garden with a file

}   // namespace game

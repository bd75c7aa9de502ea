#pragma once

#include "engine/base/Event.h"
#include "engine/base/Vector.h"

namespace game {

class ItemInfo;

// The stars and lines of a constellation: content/sky/constellations.txt.
struct ConstellationFigure {
    struct Star {
        std::string name;
        engine::Vector2 place;
        float magnitude, colorIndex;
    };
    std::string key;           // the constellation's name in the catalogue of stars
    std::vector<Star> stars;   // in the order in which they are lit
    std::vector<std::pair<size_t, size_t>> lines;

    static const ConstellationFigure& Of(const ItemInfo& constellation);   // empty if the constellation has no figure

    // The stars in the order in which light spreads along the lines from the first star: one list for each wave.
    std::vector<std::vector<size_t>> Waves() const;
};

// A constellation is an item of which the player owns as many as they have lit stars. Functions that change it save it.
namespace Constellations {

const std::vector<ItemInfo*>& All();
bool CheckUnlockRank();   // the player's rank is high enough for constellations
bool IsSkyOpen();         // the rank is high enough, and the player has had a fragment
int Fragments();
int UsefulFragments();   // 0 while there is no star that they could light

int StarCount(const ItemInfo& constellation);
bool IsWhole(const ItemInfo& constellation);

// The numbers of stars that the player may light at once: one, and as many as they can. Empty without a fragment.
std::vector<int> Offers(const ItemInfo& constellation);
int Light(ItemInfo& constellation, int stars);   // answers how many were lit, for a fragment each

// Marks whole constellations as finished, for ever, and updates the statistics that count these.
void CheckConstellationProgress();
void GetContellationCount();   // the same, and tells the log how many are finished
// Two numbers for the bank. Neither counts the Argo, which is made of three other constellations.
int GetFinishedConstellationNum();
int GetTotalNumberConstellations();

// The player can mark one constellation at a time, until it is whole.
bool IsObserved(const ItemInfo& constellation);
void Observe(const ItemInfo& constellation);

std::string GetConstellationTooltip(const ItemInfo& constellation);   // what the constellation does once it is finished

}   // namespace Constellations

}   // namespace game

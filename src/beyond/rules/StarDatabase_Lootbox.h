#pragma once

namespace game {

// A real star, as its catalogue writes it.
struct LootboxStarData {
    std::string starName;
    std::string luminosity, solarMass;   // in suns; the mass may be unknown
    std::string distance;                // in light years
    std::string starAbsMagnitude;        // the absolute magnitude; may be unknown
    int type = 0;                        // the group of boxes that the star comes from
    std::string spectralType;            // its first letter says what colour the star has
    std::string notes;                   // the term of the star's kind; may be empty

    // The term of its kind: `notes`, or else one that follows from the other columns.
    std::string Kind() const { return notes.empty() ? DetermineStarType() : notes; }
    std::string DetermineStarType() const;
};

// The stars that come out of the Beyond's boxes: content/tables/lootbox_stars.csv.
class StarDatabase_Lootbox {
public:
    static const StarDatabase_Lootbox& Loaded();
    // A row that lacks a column is reported and left out.
    void LoadFromCSV(std::string_view text);

    // Any star of the box's group; the first of all if the group has none.
    LootboxStarData GetStarDataForID(std::string_view id) const;

    std::vector<LootboxStarData> lootboxStarData;
};

}   // namespace game

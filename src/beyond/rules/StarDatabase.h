#pragma once

namespace game {

// A star of a constellation, as its catalogue writes it. What isn't known is empty.
struct StarData {
    std::string starName;
    std::string distance;    // in light years
    std::string starClass;   // the class of luminosity, such as "III"
    int additionalStars = 0;
    std::string starConstellation;
    std::string starRadius, solarMass;   // in suns
    std::string starAbsMagnitude;
    std::string spectralType;
    int collectable = 0;

    // The terms of the star's type and of its companions; "" where the record doesn't tell.
    const char* GetStarType() const;
    const char* CompanionTerm() const;
};

// The stars of the constellations: content/tables/stars.csv.
class StarDatabase {
public:
    static const StarDatabase& Loaded();

    // A row that lacks a column or a number is reported and left out.
    void LoadFromCSV(std::string_view text);
    const StarData* Find(std::string_view constellation, std::string_view name) const;
    // What the player's language calls a star, after content/tables/star_names.csv; else its international name.
    static const std::string& LocalName(const std::string& name);

    std::vector<StarData> starData;
};

}   // namespace game

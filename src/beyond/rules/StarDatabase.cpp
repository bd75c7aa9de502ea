#include "beyond/rules/StarDatabase.h"

#include "beyond/rules/CatalogueRow.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Files.h"
#include "text/Localization.h"

using namespace Tarn::Util;

namespace game {

const char* StarData::GetStarType() const {
    static const std::map<std::string_view, const char*> TERMS = {{"0", "constellation_type_hypergiant"},
                                                                  {"Ia", "constellation_type_supergiant"},
                                                                  {"Ib", "constellation_type_supergiant"},
                                                                  {"II", "constellation_type_brightgiant"},
                                                                  {"III", "s_giant"},
                                                                  {"IV", "constellation_type_subgiant"},
                                                                  {"V", "stype_main_sequence"},
                                                                  {"VI", "constellation_type_subdwarf"},
                                                                  {"VII", "s_lootbox_white_dwarf"}};
    auto found = TERMS.find(starClass);
    return found == TERMS.end() ? "" : found->second;
}

const char* StarData::CompanionTerm() const {
    constexpr const char* TERMS[] = {"", "s_binary_star", "s_trinary_star", "s_multi_star"};
    return TERMS[std::clamp(additionalStars, 0, 3)];
}

const StarDatabase& StarDatabase::Loaded() {
    static const StarDatabase catalogue = [] {
        StarDatabase stars;
        stars.LoadFromCSV(engine::ReadFile(engine::ContentFolder() / "tables/stars.csv").value_or(""));
        return stars;
    }();
    return catalogue;
}

void StarDatabase::LoadFromCSV(std::string_view text) {
    starData.clear();
    for (const CSVReader::Row& cells : CSVReader::Read(text)) {
        CatalogueRow row(cells);
        StarData star{row.Text("Name"),          row.Text("Distance (LY)"),
                      row.Text("Star Type"),     row.Number("Additional Stars"),
                      row.Text("Constellation"), row.Text("Radius"),
                      row.Text("Solar Mass"),    row.Text("Absolute Magnitude"),
                      row.Text("Spectral Type"), row.Number("Collectable")};
        if (star.starName == "Achemar" && star.starConstellation == "Eridanus") star.starName = "Achernar";
        if (row.isWhole) starData.push_back(std::move(star));
        else engine::LogError("stars.csv: the star \"{}\" lacks a column or a number, and is left out", star.starName);
    }
}

const StarData* StarDatabase::Find(std::string_view constellation, std::string_view name) const {
    auto found = std::ranges::find_if(starData, [&](const StarData& star) {
        return star.starConstellation == constellation && star.starName == name;
    });
    return found == starData.end() ? nullptr : &*found;
}

const std::string& StarDatabase::LocalName(const std::string& name) {
    static const auto names = [] {
        std::map<std::pair<std::string, std::string>, std::string> read;   // names that were read, by star and language
        std::string table = engine::ReadFile(engine::ContentFolder() / "tables/star_names.csv").value_or("");
        for (const CSVReader::Row& cells : CSVReader::Read(table)) {
            CatalogueRow row(cells);
            for (const Localization::Language& language : Localization::Languages()) {
                std::string local = row.Text(language.code.c_str());
                if (!local.empty()) read[{row.Text("Name"), language.code}] = local;
            }
        }
        return read;
    }();
    auto found = names.find({name, localization().Code()});
    return found == names.end() ? name : found->second;
}

}   // namespace game

#include "beyond/rules/StarDatabase_Lootbox.h"

#include "beyond/rules/CatalogueRow.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Files.h"

using namespace Tarn::Util;

namespace game {

namespace {

int GroupOf(std::string_view id) {
    static const std::map<std::string_view, int> GROUPS = {
        {"yellow_dwarf", 1},   {"universe_rank_up", 1}, {"blue_giant", 2},          {"s2_red_dwarf", 3},
        {"s2_red_dwarf_b", 3}, {"s2_yellow_dwarf", 4},  {"s2_universe_rank_up", 4}, {"s2_blue_giant", 5},
    };
    auto group = GROUPS.find(id);
    return group == GROUPS.end() ? 0 : group->second;
}

}   // namespace

std::string LootboxStarData::DetermineStarType() const {
    std::optional<float> magnitude = StringUtil::TryParseFloatInvariant(starAbsMagnitude);
    if (!magnitude) return "s_lootbox_main";
    auto isOf = [this](std::string_view letters) { return letters.find(spectralType.c_str()[0]) != letters.npos; };
    if (*magnitude >= 10 && isOf("BAFGK")) return "s_dwarf_white";
    if (*magnitude >= 15) return "s_dwarf_brown";
    if (*magnitude >= 10 && isOf("MLT")) return "s_dwarf_red";
    if (*magnitude < 0 && *magnitude > -5 && isOf("OBAFGK")) return "s_giant";
    return *magnitude <= -5 ? "s_super_giant" : "s_lootbox_main";
}

const StarDatabase_Lootbox& StarDatabase_Lootbox::Loaded() {
    static const StarDatabase_Lootbox catalogue = [] {
        StarDatabase_Lootbox stars;
        std::optional<std::string> table = engine::ReadFile(engine::ContentFolder() / "tables/lootbox_stars.csv");
        if (!table) engine::LogError("FIXME: loadStarData2 is null!");
        stars.LoadFromCSV(table.value_or(""));
        return stars;
    }();
    return catalogue;
}

void StarDatabase_Lootbox::LoadFromCSV(std::string_view text) {
    lootboxStarData.clear();
    for (const CSVReader::Row& cells : CSVReader::Read(text)) {
        CatalogueRow row(cells);
        LootboxStarData star{row.Text("Name"),
                             row.Text("Luminosity L"),
                             row.Text("Solar Mass M"),
                             row.Text("Distance (LY)"),
                             row.Text("Absolute Magnitude"),
                             row.Number("Type"),
                             row.Text("Spectral Class"),
                             row.Text("Notes")};
        if (row.isWhole) lootboxStarData.push_back(std::move(star));
        else
            engine::LogError("lootbox_stars.csv: the star \"{}\" lacks a column or its type, and is left out",
                             star.starName);
    }
}

LootboxStarData StarDatabase_Lootbox::GetStarDataForID(std::string_view id) const {
    std::vector<const LootboxStarData*> group;
    for (const LootboxStarData& star : lootboxStarData)
        if (star.type == GroupOf(id)) group.push_back(&star);
    if (!group.empty()) return *engine::random().Pick(group);
    return lootboxStarData.empty() ? LootboxStarData() : lootboxStarData.front();
}

}   // namespace game

/*
 * Reads the garden files in the content folder into one sorted table and looks gardens up in it by
 * view. The first call of GardenTable does the loading, with Read turning each garden's lines into
 * a GardenInfo; later calls return the same table.
 */
#include "tree/gardens/rules/GardenTable.h"

#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using namespace engine;

namespace game {

namespace {

// Lines with other keys are passed over. If a key comes twice the later line wins, except that
// photos add up.
GardenInfo Read(const DataNode& garden, std::string file) {
    GardenInfo info{.name = garden.Word(1), .file = std::move(file)};
    for (const DataNode& line : garden.Children()) {
        const std::string& key = line.Key();
        if (key == "view") {
            // A name that isn't in the enum gives NONE.
            info.view = MemberNamed<GameViewID>(line.Word(1)).value_or(GameViewID::NONE);
        } else if (key == "turn") {
            info.turn = line.Int(1);
            info.path = line.Word(2);
            info.loadedWith = line.Word(3);
            info.closedBy = line.Word(4);
        } else if (key == "button") {
            info.buttonName = line.Word(1);
            info.icon = "ui/icons/" + line.Word(2);
            info.firstLife = line.Word(3);
            info.openedBy = line.Word(4);
            info.previewedWith = line.Word(5);
        } else if (key == "map") {
            info.mapOpenedBy = line.Word(3);
        } else if (key == "charges") {
            info.hasCharges = true;
            info.chargesOpenedBy = line.Word(1);
        } else if (key == "photos") {
            for (size_t i = 1; i < line.Size(); ++i) info.photoTracks.push_back(line.Word(i));
        } else if (key == "nanobots") {
            info.nanobots = Vector3(line.Number(1), line.Number(2), line.Number(3));
        } else if (key == "crash") {
            info.isInFirstCrash = true;
        }
    }
    return info;
}

}   // namespace

const std::vector<GardenInfo>& GardenTable() {
    static const auto table = [] {
        std::vector<GardenInfo> gardens;
        for (const auto& entry : std::filesystem::directory_iterator(ContentFolder() / "gardens")) {
            std::string file = entry.path().filename().string();
            // One file can hold several gardens. Entries without a view line are left out.
            for (const DataNode& garden : DataFile::Load(entry.path()))
                if (garden.Find("view")) gardens.push_back(Read(garden, file));
        }
        // False sorts before true, so turns 2, 5 and 0 come out in that order, with 0 last. The
        // name settles ties, since the order of a directory listing isn't fixed.
        std::ranges::sort(gardens, {}, [](const GardenInfo& garden) {
            return std::tuple(garden.turn == 0, garden.turn, garden.name);
        });
        return gardens;
    }();
    return table;
}

// Returns the first match in table order. The pointer stays valid, as the table doesn't change
// once it is built.
const GardenInfo* FindGarden(GameViewID view) {
    auto found = std::ranges::find(GardenTable(), view, &GardenInfo::view);
    return found == GardenTable().end() ? nullptr : &*found;
}

}   // namespace game

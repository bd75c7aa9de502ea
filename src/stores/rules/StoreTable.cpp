/*
 * Reads the stores' table from a text file into sets of ids and shelves of modules. Each heading's
 * key picks the reader for the lines below it, and a heading that fits none is reported and
 * skipped. The table is built once and then shared as a constant.
 */
#include "stores/rules/StoreTable.h"

#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/ItemTypes.h"

using namespace engine;

namespace game {

namespace {

StoreTable::Ids IdsBelow(const DataNode& heading) {
    StoreTable::Ids ids;
    for (const DataNode& line : heading.Children()) {
        // Several ids may share a line, and one that is repeated within the list counts once.
        for (size_t i = 0; i < line.Size(); ++i) ids.insert(line.Word(i));
    }
    return ids;
}

// For a row that names no level.
int UsualLockLevel(int row) { return row >= 5 ? 2 * row - 2 : 0; }

std::vector<StoreTable::ModuleRow> ReadShelf(const DataNode& shelf) {
    std::vector<StoreTable::ModuleRow> rows;
    for (const DataNode& line : shelf.Children()) {
        // The row's number is taken before the row is added, so it counts from 0. Without a level
        // of their own, rows 0 to 4 get 0, row 5 gets 8 and row 6 gets 10.
        StoreTable::ModuleRow& row = rows.emplace_back(line.Int(1, UsualLockLevel(int(rows.size()))));
        for (const DataNode& module : line.Children()) {
            std::optional<Color> color = Color::Parse(module.Word(3));
            // A missing colour is white without a word; one that can't be read is reported and
            // becomes white too.
            if (module.Has(3) && !color) module.Report("this is no colour");
            row.modules.push_back({module.Key(), module.Word(1), module.Word(2), color.value_or(WHITE)});
        }
    }
    return rows;
}

StoreTable ReadStores() {
    StoreTable table;
    for (const DataNode& heading : DataFile::Load(ContentFolder() / "tables/stores.txt")) {
        std::optional<SimulationOrigin> origin = MemberNamed<SimulationOrigin>(heading.Word(1));
        if (heading.Key() == "origin" && origin) {
            // An id listed under two origins keeps the later one. An origin heading whose name is
            // unknown ends up in the report below.
            for (const std::string& id : IdsBelow(heading)) table.logitOrigins[id] = *origin;
        } else if (heading.Key() == "variants") {
            table.variants.push_back(IdsBelow(heading));
        } else if (heading.Key() == "shelf") {
            table.shelves[heading.Word(1)] = ReadShelf(heading);
        } else {
            heading.Report("no store has such a list");
        }
    }
    return table;
}

}   // namespace

const StoreTable& StoreTable::Loaded() {
    static const StoreTable table = ReadStores();
    return table;
}

}   // namespace game

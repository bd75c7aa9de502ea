/*
 * Reads the tables for old saves from a data file into one ConversionTables. Each table's name
 * selects the list it fills, and the element type of that list selects the Read overload that
 * turns a row into an entry.
 */
#include "oldsaves/rules/ConversionTables.h"

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

namespace game {

using engine::DataNode;

namespace {

void Read(const DataNode& row, std::vector<ConversionTables::Target>& to) {
    // The word "anybody" becomes the empty type, which stands for no required item.
    to.push_back({row.Key() == "anybody" ? "" : row.Key(), row.Number(1), row.Number(2)});
}

void Read(const DataNode& row, std::vector<ConversionTables::ConversionBuy>& to) {
    to.push_back({row.Key(), row.Word(1), row.Number(2), row.Number(3)});
}

void Read(const DataNode& row, std::vector<std::string>& to) {
    for (size_t i = 0; row.Has(i); ++i) to.push_back(row.Word(i));
}

ConversionTables ReadTables(const engine::DataFile& file) {
    ConversionTables tables;
    for (const DataNode& table : file) {
        auto fill = [&](std::string_view name, auto& rows) {
            // Answering false lets the chain of || below try the next name; the first match ends
            // it.
            if (table.Key() != name) return false;
            for (const DataNode& row : table.Children()) Read(row, rows);
            return true;
        };
        bool isKnown = fill("grant_for_first_reboot", tables.preSingTargets) ||
                       fill("grant_after_reboots", tables.postSingTargets) || fill("upgrades", tables.conversionBuys) ||
                       fill("animals", tables.storeConversions) || fill("taken_away", tables.resetPurchasesFor) ||
                       fill("taken_if_too_dear", tables.resetPurchasesIfNotAfford) ||
                       fill("old_future", tables.futureTechnologies);
        // An unknown table is reported and skipped, and the others are still read.
        if (!isKnown) table.Report("there is no such table");
    }
    return tables;
}

}   // namespace

const ConversionTables& ConversionTables::Loaded() {
    // The file is read on the first call; later calls share the same tables.
    static const ConversionTables tables =
        ReadTables(engine::DataFile::Load(engine::ContentFolder() / "economy/old_saves.txt"));
    return tables;
}

}   // namespace game

/*
 * Collects rows as text in memory, each cell quoted where it must be, and then writes them to a
 * file or adds them to its end.
 */
#include "core/CsvWriter.h"

#include <fstream>

#include "engine/system/Application.h"
#include "engine/system/Files.h"

using namespace engine;

namespace game {

namespace {

std::string Quoted(const std::string& cell) {
    // Quotes inside are doubled: 5" pipe becomes "5"" pipe".
    if (cell.find_first_of(",\"\r\n") == cell.npos) return cell;
    return '"' + ReplaceAll(cell, "\"", "\"\"") + '"';
}

// A fault here needs no report: writing the file fails, too, and reports it.
void MakeFolderOf(const std::filesystem::path& file) {
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);
}

}   // namespace

CsvWriter& CsvWriter::RowOf(const std::vector<std::string>& cells) {
    // The first cell is known by its address, not by its content, so equal cells still get their
    // commas.
    for (const std::string& cell : cells) text += (&cell == cells.data() ? "" : ",") + Quoted(cell);
    text += '\n';
    return *this;
}

bool CsvWriter::Write(const std::filesystem::path& file) const {
    MakeFolderOf(file);
    return WriteFile(file, text);
}

bool CsvWriter::Append(const std::filesystem::path& file) const {
    MakeFolderOf(file);
    std::ofstream out(file, std::ios::binary | std::ios::app);
    // The flush makes a full disk show now, rather than when the stream closes unnoticed.
    if (out << text << std::flush) return true;
    LogError("Can't add rows to {}; they are lost.", file.string());
    return false;
}

std::filesystem::path CsvWriter::InDataFolder(const std::filesystem::path& name) {
    return application().dataFolder / name;
}

}   // namespace game

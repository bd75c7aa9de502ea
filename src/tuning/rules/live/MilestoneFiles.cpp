/*
 * Records first purchases as rows of a CSV log and as copies of the current save, each behind its
 * own switch. Note splits the cost by currency and calls Track and CopySave for each one that is
 * above zero. File checks use error codes instead of exceptions, so that a missing save ends in a
 * log line and play goes on.
 */
#include "tuning/rules/live/MilestoneFiles.h"

#include "core/CsvWriter.h"
#include "core/TimeStamp.h"
#include "items/ItemInfo.h"
#include "prestige/rules/AscensionCanisters.h"
#include "save/SaveFileIO.h"
#include "text/DateDisplay.h"

using namespace engine;

namespace game {

namespace {

// Below a million the number is written as it is, above that with three significant digits:
// 1234567 has power 6 and digits 1.23, giving 1.23E+6. Rounding can lift the digits to 10, as with
// 9999999, which is then written as 1E+7.
std::string LifetimeBits(AscensionCanisters::Type type) {
    BigNumber bits = AscensionCanisters::LifetimeBits(type);
    if (bits < 1e6) return bits.ToString();
    // The small addend keeps a logarithm that lands just under a whole number from being floored
    // to the power below.
    double power = std::floor(Log10(bits) + 1e-9);
    double digits = std::round((bits / Pow(BigNumber(10), power)).ToDouble() * 100) / 100;
    return digits < 10 ? fmt::format("{}E+{}", digits, power) : fmt::format("1E+{}", power + 1);
}

void Track(const ItemInfo& item) {
    std::filesystem::path file = CsvWriter::InDataFolder("PrestigeTrackingLog.csv");
    CsvWriter table;
    std::error_code ignored;
    // The header goes in only when the file doesn't exist yet; later rows are appended beneath it.
    if (!std::filesystem::exists(file, ignored)) table.Row("Timestamp", "Item", "DisplayName", "Metabits", "Knowledge");
    table.Row(WriteIsoTime(clocks().Local()), item.type, item.DisplayName(),
              LifetimeBits(AscensionCanisters::Type::Entropy), LifetimeBits(AscensionCanisters::Type::Idea));
    table.Append(file);
}

// A name without any Latin letter or digit gives way to the id.
std::string FileNameOf(const ItemInfo& item) {
    // Works byte by byte, so all bytes of a non-ASCII letter go, and so do spaces: "Café 2"
    // becomes "Caf2".
    std::string name = item.DisplayName();
    std::erase_if(name,
                  [](unsigned char sign) { return sign > 127 || !(std::isalnum(sign) || sign == '_' || sign == '-'); });
    return name.empty() ? item.type : name;
}

void CopySave(const ItemInfo& item, std::string_view currency) {
    std::error_code error;
    int slot = SaveFileIO::GetCurrentSaveSlotIndex();
    std::filesystem::path source = SaveFileIO::GetSaveSlotFilename(slot);
    if (!std::filesystem::exists(source, error))
        source = SaveFileIO::GetSaveSlotFilename(SaveFileIO::GetOtherSaveSlotIndex(slot));
    if (!std::filesystem::exists(source, error)) return LogError("[SaveCreator] ❌ No source save found to copy from.");

    std::filesystem::path folder =
        CsvWriter::InDataFolder("Saves/Test/Tuning/AutoSaves") / DateDisplay::Write(clocks().Local(), "MMMdd_yy", "en");
    std::filesystem::create_directories(folder, error);
    // A second copy for the same item and currency on the same day replaces the first.
    std::filesystem::copy_file(source, folder / fmt::format("{}_{}.gd", currency, FileNameOf(item)),
                               std::filesystem::copy_options::overwrite_existing, error);
    if (error) LogError("[SaveCreator] ❌ Failed to create {} save: {}", currency, error.message());
}

}   // namespace

void MilestoneFiles::Note(const ItemInfo& item, const Cry& cost) {
    // An item that costs both currencies leaves two rows and two saves, told apart by the currency
    // in the file name.
    for (auto [currency, amount] : {std::pair{"Entropy", cost.a}, {"Idea", cost.b}}) {
        if (amount > 0 && trackLifePrestigeWhilePlaying) Track(item);
        if (amount > 0 && createSaveWhilePlaying) CopySave(item, currency);
    }
}

}   // namespace game

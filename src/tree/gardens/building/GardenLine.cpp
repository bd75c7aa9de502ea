/*
 * Turns the words of a garden's line into colours, numbers, places and names. Names are looked up,
 * and a failed lookup is reported on the line itself, while the caller gets white, null or false
 * to go on with.
 */
#include "tree/gardens/building/GardenLine.h"

#include "engine/figures/Figure.h"
#include "engine/system/DataFile.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"

using namespace engine;

namespace game::GardenLine {

static bool Check(bool isThere, const DataNode& line, size_t word, std::string_view kind) {
    if (!isThere) line.Report(fmt::format("there is no {} \"{}\"", kind, line.Word(word)));
    return isThere;
}

Color ColorAt(const DataNode& line, size_t word) {
    std::optional<Color> color = Color::Parse(line.Word(word));
    Check(color.has_value(), line, word, "colour");
    return color.value_or(WHITE);
}

float FloatAt(const DataNode& line, size_t word, float missing) { return float(line.Number(word, missing)); }

// Takes two neighbouring words: a place at word 2 uses words 2 and 3, so the line's next value is
// word 4.
Vector2 PlaceAt(const DataNode& line, size_t word) { return {FloatAt(line, word), FloatAt(line, word + 1)}; }

ItemInfo* ItemOf(const DataNode& line) {
    ItemInfo* item = ItemInfo::FindItemOrNull(line.Word(1));
    Check(item != nullptr, line, 1, "item");
    return item;
}

bool NamesModel(const DataNode& line, size_t word) {
    return Check(HasFigure(line.Word(word)) || Template::Has(line.Word(word)), line, word, "figure");
}

bool NamesSound(const DataNode& line, size_t word) {
    return Check(AudioController::getSingleton().HasSfx(line.Word(word)), line, word, "sound");
}

}   // namespace game::GardenLine

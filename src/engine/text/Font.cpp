/*
 * Reads the table of fonts from fonts.txt at the first lookup and answers later lookups from that
 * one copy. Building a font records only paths, and its faces are opened when first asked for.
 * Face takes the nearest slot that has a file and creates the FontFace in it; FaceFor starts there
 * and goes on to the lenders when that face lacks the character. A slot's number is its style, 1
 * for bold plus 2 for italic, so SLOTS and Nearest must keep the same order.
 */
#include "engine/text/Font.h"

#include <fontconfig/fontconfig.h>

#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

namespace engine {

namespace {

constexpr const char* FOLDER = "/usr/share/fonts/";
constexpr std::array SLOTS = {"regular", "bold", "italic", "bold-italic"};

struct FontTable {
    std::vector<std::unique_ptr<Font>> fonts;     // the first is the default
    std::vector<std::unique_ptr<Font>> lenders;   // in the order in which they are asked

    FontTable() {
        DataFile file = DataFile::Load(ContentFolder() / "fonts.txt");
        for (const DataNode& row : file) {
            if (row.Key() != "font" && row.Key() != "lender") row.Report("neither \"font\" nor \"lender\"");
            (row.Key() == "font" ? fonts : lenders).push_back(std::make_unique<Font>(row));
        }
        // Default() takes the front of this list, so one font must be in it even when the file
        // names none.
        if (fonts.empty()) fonts.push_back(std::make_unique<Font>(DataNode()));
    }
};

const FontTable& Table() {
    static const FontTable table;
    return table;
}

}   // namespace

const Font* Font::Find(std::string_view name) {
    // Fonts are searched before lenders, so a name that is in both lists gives the font.
    for (const auto* list : {&Table().fonts, &Table().lenders}) {
        for (const auto& font : *list) {
            if (font->name == name) return font.get();
        }
    }
    static Lasting<std::set<std::string, std::less<>>> reported;
    if (reported->emplace(name).second) LogWarning("There is no font \"{}\"; {} stands in", name, Default()->name);
    return Default();
}

const Font* Font::Default() { return Table().fonts.front().get(); }

Font::Font(const DataNode& row) : name(row.Word(1)), tall(row.Word(2) == "tall") {
    for (const DataNode& line : row.Children()) {
        auto slot = std::find(SLOTS.begin(), SLOTS.end(), line.Key());
        if (slot != SLOTS.end()) {
            Slot& place = slots[slot - SLOTS.begin()];
            place.file = FOLDER + line.Word(1);
            if (!std::filesystem::exists(place.file)) FindElsewhere(place, line.Key());
        } else if (line.Key() == "features") {
            for (size_t i = 1; i < line.Size(); ++i) features.push_back(line.Word(i));
        } else {
            line.Report("unknown property of a font");
        }
    }
    if (slots[0].file.empty()) row.Report("a font needs a regular face");
}

// The style becomes a fontconfig pattern: "bold-italic" asks for semibold and italic, "regular"
// for regular and roman.
void Font::FindElsewhere(Slot& slot, std::string_view style) const {
    std::string wanted =
        fmt::format("{}:{}:{}:variable=false", name, style.starts_with("bold") ? "semibold" : "regular",
                    style.ends_with("italic") ? "italic" : "roman");
    FcPattern* pattern = FcNameParse(reinterpret_cast<const FcChar8*>(wanted.c_str()));
    // Fontconfig expects both substitutions before a match, as they fill in what the pattern
    // leaves open.
    FcConfigSubstitute(nullptr, pattern, FcMatchPattern);
    FcDefaultSubstitute(pattern);
    FcResult result;
    if (FcPattern* nearest = FcFontMatch(nullptr, pattern, &result)) {
        FcChar8* file = nullptr;
        // The string belongs to the pattern, so the slot copies it before the pattern is
        // destroyed. Without a match the slot keeps its old path, and the face logs that when it
        // is created.
        if (FcPatternGetString(nearest, FC_FILE, 0, &file) == FcResultMatch) slot.file = reinterpret_cast<char*>(file);
        FcPatternGetInteger(nearest, FC_INDEX, 0, &slot.index);
        FcPatternDestroy(nearest);
    }
    FcPatternDestroy(pattern);
}

const Font::Slot& Font::Nearest(bool bold, bool italic) const {
    // Weight counts more than slant: bold italic tries slots 3, 1 and 0, while italic alone tries
    // 2 and then regular.
    for (int wanted : {bold + 2 * italic, int(bold), 0}) {
        if (!slots[wanted].file.empty()) return slots[wanted];
    }
    return slots[0];
}

const FontFace& Font::Face(bool bold, bool italic) const {
    const Slot& slot = Nearest(bold, italic);
    // The slot owns the face from its first use on, so references to it hold as long as the font.
    if (!slot.face) slot.face = std::make_unique<FontFace>(slot.file, slot.index, features, tall);
    return *slot.face;
}

const FontFace* Font::FaceFor(char32_t code, bool bold, bool italic) const {
    const FontFace& own = Face(bold, italic);
    if (own.Has(code)) return &own;
    // Lenders are asked for the same weight and slant, and the first that has the character ends
    // the search. Later ones are not opened for it.
    for (const auto& lender : Table().lenders) {
        const FontFace& face = lender->Face(bold, italic);
        if (face.Has(code)) return &face;
    }
    return nullptr;
}

}   // namespace engine

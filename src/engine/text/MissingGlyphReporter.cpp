/*
 * Logs a missing character with the path of the label being shown, the language and the start of
 * the text. Install and Uninstall switch the reports, and the set of pairs already made keeps
 * repeats out.
 */
#include "engine/text/MissingGlyphReporter.h"

#include <unicode/uchar.h>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/FontFace.h"

namespace engine {

namespace {

struct Reports {
    bool isInstalled = true;
    std::set<std::pair<std::string, char32_t>> made;
};
Lasting<Reports> reports;

// Goes up to the root first, so the path reads from the root down to the label, as in
// "menu/title".
std::string PathOf(const SceneObject* label) {
    if (!label) return "?";
    return label->Parent() ? PathOf(label->Parent()) + "/" + label->name : label->name;
}

}   // namespace

void MissingGlyphReporter::Install() { reports->isInstalled = true; }
void MissingGlyphReporter::Uninstall() { reports = {.isInstalled = false, .made = {}}; }

bool MissingGlyphReporter::RendersAsSpace(char32_t code) {
    constexpr uint32_t BLANK = U_GC_Z_MASK | U_GC_CC_MASK | U_GC_CF_MASK;
    return (U_GET_GC_MASK(UChar32(code)) & BLANK) ||
           u_hasBinaryProperty(UChar32(code), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

void MissingGlyphReporter::OnMissingCharacter(char32_t code, std::string_view fontName, std::string_view text) {
    constexpr size_t QUOTED = 60;
    auto& made = reports->made;
    // The insertion comes last, so nothing is remembered while reports are off or the limit is
    // reached.
    if (!reports->isInstalled || made.size() >= MaxReports || !made.emplace(fontName, code).second) return;
    LogWarning(
        "[MissingGlyph] U+{:04X} (drawn as {}) is not in font '{}'; first seen on '{}' in language '{}': \"{}{}\"{}",
        uint32_t(code), RendersAsSpace(code) ? "a space" : "?", fontName, PathOf(current), TextLanguage(),
        FirstCharacters(text, QUOTED), CharacterCount(text) > QUOTED ? "..." : "",
        made.size() == MaxReports ? " (further missing glyphs are not logged)" : "");
}

}   // namespace engine

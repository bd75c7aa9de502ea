#pragma once

#include "engine/text/FontFace.h"
#include "engine/text/TextTags.h"

namespace engine {

// A text as glyphs, before it has a size or lines: all that follows from its letters alone.
class ShapedText {
public:
    // Characters that follow each other in one face and one direction.
    struct Run {
        int first = 0, end = 0;
        const FontFace* face = nullptr;   // null for a sprite or the end of a line
        uint8_t level = 0;                // with an odd level, the run reads to the left
        int firstGlyph = 0, endGlyph = 0;

        bool ReadsLeft() const { return level % 2; }
    };
    struct Cell {
        float advance = 0;         // in sizes of the font; 0 for a character that is drawn with the one before
        int stretch = 0;           // the number of its stretch of marks
        int clusterEnd = 0;        // the end of its cluster: a letter with marks, or a syllable
        bool canBreak = false;     // a line may end before the character
        bool splitsWord = false;   // if it does, a Japanese word goes on in the next line
    };

    // Height of sprites in texts, and the room on both sides of them, in sizes of the font.
    static constexpr float SPRITE_HEIGHT = 1.2f, SPRITE_GAP = 0.15f;

    void Read(std::string_view text, const TextStyle& style);

    bool RunsFromTheRight() const { return runsFromTheRight; }   // the text as a whole, whatever single words do
    int Size() const { return int(cells.size()); }
    char32_t operator[](int character) const { return tagged.characters[character]; }
    const Cell& CellAt(int character) const { return cells[character]; }
    const TextMarks& MarksAt(int character) const { return tagged.stretches[CellAt(character).stretch].marks; }
    int StretchAt(int character) const {
        return cells.empty() ? 0 : cells[std::clamp(character, 0, Size() - 1)].stretch;
    }
    std::span<const TaggedText::Stretch> Stretches() const { return tagged.stretches; }
    std::span<const Run> Runs() const { return runs; }
    std::span<const ShapedGlyph> Glyphs() const { return glyphs; }

    bool BeginsCluster(int character) const { return character == 0 || cells[character - 1].clusterEnd == character; }
    bool IsSpace(int character) const;
    bool ReadsLeft(int character) const { return !levels.empty() && levels[character] % 2; }

    // The face for plain letters with these marks, and the one that draws a character; null if no font has it.
    const FontFace& FaceOf(const TextMarks& marks) const;
    const FontFace* FaceFor(char32_t code, const TextMarks& marks) const;

private:
    const Font& FontOf(const TextMarks& marks) const;
    const FontFace* ChooseFace(int character, const FontFace* before, std::string_view source);
    void Shape(Run& run);

    const Font* font = nullptr;
    bool bold = false, italic = false, runsFromTheRight = false;

    TaggedText tagged;
    std::vector<Cell> cells;
    std::vector<uint8_t> levels;   // one for each character; empty if all of the text reads to the right
    std::vector<Run> runs;
    std::vector<ShapedGlyph> glyphs;
};

}   // namespace engine

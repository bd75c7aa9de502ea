#pragma once

#include "engine/text/FontFace.h"

namespace engine {

class DataNode;

// A family of letters in up to four faces. Fonts live as long as the program.
class Font {
public:
    // Finds a font by its name in content/fonts.txt. An unknown name is logged once, and gives the font for everything
    // that is read.
    static const Font* Find(std::string_view name);
    static const Font* Default();

    explicit Font(const DataNode& row);

    const std::string& Name() const { return name; }
    bool Has(char32_t code) const { return Face(false, false).Has(code); }

    // The font's face for this weight and slant, or the nearest that it has.
    const FontFace& Face(bool bold, bool italic) const;

    // The face that draws this character: one of this font, or one that another font lends. Null if no font has it.
    const FontFace* FaceFor(char32_t code, bool bold, bool italic) const;

private:
    struct Slot {
        std::string file;
        int index = 0;   // of the face in its file, as HarfBuzz counts
        mutable std::unique_ptr<FontFace> face;
    };
    const Slot& Nearest(bool bold, bool italic) const;

    // Other systems than Debian keep the same fonts elsewhere, or have only some that resemble them.
    void FindElsewhere(Slot& slot, std::string_view style) const;

    std::string name;
    std::vector<std::string> features;
    bool tall = false;
    std::array<Slot, 4> slots;   // regular, bold, italic, bold and italic
};

}   // namespace engine

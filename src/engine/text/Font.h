#pragma once

namespace engine {

class FontFace;

// A family of letters, with its bold and slanted faces and the fonts that stand in for scripts it lacks. Fonts live as
// long as the program.
class Font {
public:
    // By its name in content/fonts.txt. An unknown name is logged once and gives the font for everything read.
    static const Font* Find(std::string_view name);

    const std::string& Name() const { return name; }

    // Whether the font itself has this character, without the fonts that stand in for it.
    bool Has(char32_t code) const;

private:
    friend class FontTable;
    std::string name;
};

}   // namespace engine

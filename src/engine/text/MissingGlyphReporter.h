#pragma once

namespace engine {

class SceneObject;

// Tells developers of characters that no font can draw: once for each font and character.
class MissingGlyphReporter {
public:
    static constexpr size_t MaxReports = 200;

    static void Install();
    static void Uninstall();   // also forgets which characters were reported

    static void OnMissingCharacter(char32_t code, std::string_view fontName, std::string_view text);
    static bool RendersAsSpace(char32_t code);   // true for a character without ink, which needs no stand-in

    // As long as an `At` lives, reports name its object as the place of the text.
    class At {
    public:
        explicit At(const SceneObject& label) : before(std::exchange(current, &label)) {}
        ~At() { current = before; }
        At(const At&) = delete;

    private:
        const SceneObject* before;
    };

private:
    inline static const SceneObject* current = nullptr;
};

}   // namespace engine

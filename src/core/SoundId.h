#pragma once

#include "core/TextLiteral.h"

namespace game {

// The ids of all "..."_sound literals in the program.
inline std::vector<std::string_view>& SoundIdsInCode() {
    static std::vector<std::string_view> ids;
    return ids;
}

// Names a sound or a piece of music. In code such a name is written "pop"_sound, so that a test knows all of them and
// finds those that content/sounds lacks.
class SoundId {
public:
    constexpr SoundId() = default;                         // no sound
    SoundId(const std::string& written) : id(written) {}   // a name from content, for no longer than the text lives
    SoundId(const char*) = delete;                         // write "pop"_sound

    constexpr operator std::string_view() const { return id; }
    operator std::string() const { return std::string(id); }
    constexpr explicit operator bool() const { return !id.empty(); }
    friend constexpr bool operator==(SoundId a, SoundId b) = default;

    // For "pop"_sound, which makes sure that the name is registered.
    static constexpr SoundId Registered(std::string_view id) {
        SoundId sound;
        sound.id = id;
        return sound;
    }

private:
    std::string_view id;
};

namespace detail {

struct SoundInCode {
    explicit SoundInCode(const char* id) { SoundIdsInCode().push_back(id); }
};

// One for each id, made before the program starts.
template <TextLiteral ID>
inline const SoundInCode SOUND_IN_CODE{ID.text};

}   // namespace detail

inline namespace literals {

template <TextLiteral ID>
constexpr SoundId operator""_sound() {
    (void)&detail::SOUND_IN_CODE<ID>;
    return SoundId::Registered(ID.text);
}

}   // namespace literals

}   // namespace game

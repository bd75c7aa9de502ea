#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "social/rules/profile/HighScore.h"

namespace game {

// Changes what others see of the player: name, picture and the colours of their card. Nothing is published while nobody
// is logged in.
class OwnProfile {
public:
    static constexpr const char* STAT_COLOR_MAIN = "colmain";
    static constexpr const char* STAT_COLOR_ALT = "colalt";

    using NameRefusal = std::function<void(const std::string& message, bool isNameNotAvailable)>;
    // Without `onError` a refusal goes to OnNameRefused.
    static void UpdatePlayerName(std::string name, NameRefusal onError = {});
    static void UpdatePlayerAvatarUrl(std::string_view url);
    static void UpdatePlayerProfileColor(int hexInt, std::string_view stat);   // 0xRRGGBB, or -1 for no colour
    static void ColorOwnCard(int hexInt, std::string_view stat);               // only on this machine

    // The player's name, ready for a label; an invitation to choose one while there is none.
    static std::string ShownName(std::string_view name = HighScore::playerInfo().Profile.DisplayName);
    static std::optional<int> ColorValue(std::string_view stat);   // none until the player has chosen a colour

    inline static engine::Event<> OnNameChanged, OnAvatarAccepted;
    // For the shows, which tell the player why a name was refused.
    inline static engine::Event<const std::string&> OnNameRefused;
    inline static engine::Event<const BackendError&> OnError;
};

// The colour that a statistic of the player's card holds: opaque, or clear for a value below 0.
inline engine::Color ProfileColor(int value) { return value < 0 ? engine::CLEAR : engine::Color::Hex(uint32_t(value)); }

}   // namespace game

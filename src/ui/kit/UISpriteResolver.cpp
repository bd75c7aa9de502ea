#include "ui/kit/UISpriteResolver.h"

#include "engine/base/Lasting.h"
#include "engine/base/Log.h"

using namespace engine;

namespace game {

namespace {

constexpr std::string_view ATLAS = "sprites/ui-atlases/PauseMenu";

// Pictures that once had files of their own. Now they are in the atlas of the pause menu.
const std::set<std::string, std::less<>> MIGRATED{
    "sprites/altsheet/fb_icon",
    "sprites/altsheet/guide_wiki",
    "sprites/altsheet/icon-FAQ",
    "sprites/altsheet/ig_icon",
    "sprites/altsheet/lang",
    "sprites/altsheet/notifications",
    "sprites/altsheet/notifications_off",
    "sprites/altsheet/power",
    "sprites/altsheet/resolution",
    "sprites/altsheet/tiktok",
    "sprites/altsheet/twitch_icon",
    "sprites/altsheet/twitter_icon",
    "sprites/altsheet/vk-com-icon-18-256",
    "sprites/altsheet/wechat_icon",
    "sprites/altsheet/weibo_icon",
    "sprites/altsheet/windowed",
    "sprites/ui/Quill_logo_white",
    "sprites/ui/fullscreen",
    "sprites/ui/highQuality",
    "sprites/ui/line",
    "sprites/ui/lowQuality",
    "sprites/ui/midQuality",
};

Lasting<std::set<std::string>> reported;   // pictures that are missing

}   // namespace

std::string UISpriteResolver::Resolve(std::string_view resourcePath) {
    std::string path(resourcePath);
    std::ranges::replace(path, '\\', '/');
    return MIGRATED.contains(path) ? std::string(ATLAS) + path.substr(path.rfind('/')) : std::string(resourcePath);
}

const Sprite* UISpriteResolver::Load(std::string_view resourcePath) {
    if (resourcePath.empty()) return nullptr;
    std::string path = Resolve(resourcePath);
    const Sprite* sprite = FindSprite(path);
    // Paths can come from other players, and must not fill the memory.
    if (sprite || reported->size() >= 1000 || !reported->insert(path).second) return sprite;
    if (path.starts_with(ATLAS) && path.size() > ATLAS.size()) {
        LogError("[UISpriteResolver] could not resolve '{}' from Resources atlas '{}'", path.substr(ATLAS.size() + 1),
                 ATLAS);
    } else {
        LogWarning("There is no picture \"{}\"", path);
    }
    return nullptr;
}

void UISpriteResolver::Invalidate() { reported->clear(); }

}   // namespace game

/*
 * Builds a lock badge, with its level as a number near the lower edge, and later swaps the picture
 * of its background.
 */
#include "gallery/widgets/LockMarkerUI.h"

#include "ui/kit/Look.h"

using namespace engine;

namespace game {

LockMarkerUI& LockMarkerUI::Add(SceneObject& parent, int level) {
    constexpr float SIZE = 56;
    const Sprite* padlock = FindSprite("ui/icons/locked");
    Image& back = Look::AddIcon(parent, padlock, SIZE, Look::BEYOND);
    return back.object().Add<LockMarkerUI>([&](LockMarkerUI& marker) {
        marker.bg = back;
        marker.defaultSprite = padlock;
        marker.icon = Look::AddIcon(back.object(), nullptr, SIZE / 2);
        // Stays hidden and without a sprite here; SetIcon changes the background, not this inner
        // image.
        marker.icon->object().SetActive(false);
        marker.tm = Look::AddPlain(back.object(), Look::NAME_SIZE, WHITE, true);
        marker.tm->rect().PlaceAt(BOTTOM, {0, -20}, {SIZE, 18});
        Look::Align(*marker.tm, TextAlign::Center);
        marker.tm->SetText(std::to_string(level));
    });
}

void LockMarkerUI::SetIcon(const Sprite* sprite, bool fullColor, bool useDefault) {
    // With useDefault the given sprite is ignored, so it may be null.
    bg->SetSprite(useDefault ? defaultSprite : sprite);
    if (fullColor) bg->SetColor(WHITE);
}

}   // namespace game

#include "ui/kit/GameOrientation.h"

#include "core/Platform.h"
#include "ui/hud/HudLayout.h"

using engine::Vector2;

namespace game {

Vector2 ReferenceResolution(GameOrientation orientation, float width, float height) {
    float aspect = width / height;
    if (orientation != GameOrientation::Landscape) return {aspect >= 0.6666667f ? 550 : 450, 800};
    if (PhoneGamesOnDesktop::IsRunning()) return {1200, 400};
    // In a narrow window, the world must have some room beside the open panel.
    return {aspect > 1.7777778f - 1e-4f ? 1000 : std::max(LandscapeLayout::slideWidth + 450, 800.0f), 400};
}

CanvasReference CanvasReferenceFor(GameOrientation orientation, float width, float height) {
    // How many units of the canvas make one unit of ReferenceResolution. With these two numbers, texts are as large in
    // a tall window as in a wide one.
    constexpr float LOOK = 1.28f, TALL_LOOK = 1.6f;
    // How many pixels a unit of the canvas has at least; with fewer, nobody can read the texts. A tall, narrow window
    // has the height for larger ones.
    float leastScale = height >= 1.6f * width ? 0.78f : 0.6f;
    bool isWide = orientation == GameOrientation::Landscape;
    Vector2 least = ReferenceResolution(orientation, width, height) * (isWide ? LOOK : TALL_LOOK);
    if (isWide) least.y = 720;
    least = glm::min(least, Vector2(width, height) / leastScale);
    return {least, width / least.x < height / least.y ? 0.0f : 1.0f};
}

}   // namespace game

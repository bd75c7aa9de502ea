/*
 * Finds out by comparison whether the pictures and texts of a surface can be seen. The window is
 * drawn once whole, and then again with some graphics made transparent; where the two pictures are
 * nearly alike, the graphic added nothing. Graphics whose areas don't overlap share one such
 * drawing, which keeps the number of drawings small.
 */
#include "support/looks/DrawnSurfaces.h"

#include <gtest/gtest.h>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Gpu.h"
#include "engine/render/Screen.h"
#include "support/looks/WellDrawn.h"
#include "tree/cinema/StageHold.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

using namespace engine;

namespace {

using Pixels = std::vector<uint8_t>;

// Draws the visible layers in their order over a plain colour. The call of `onDraw` comes before
// the shapes are read, so that what it does to them is in this picture.
Pixels Look() {
    RenderTarget frame(screen().width, screen().height, PixelFormat::Color, false);
    frame.Clear(Color::Hex(0x406080));
    for (ScreenLayer* layer : ScreenLayer::InOrder()) {
        if (!layer->isVisible) continue;
        if (layer->onDraw) layer->onDraw();
        FrameDrawer::DrawFlat(layer->shapes, Matrix(1), layer->scale, frame);
    }
    return frame.ReadPixels();
}

// Whether no pixel differs by more than so many steps of brightness.
bool AreAlike(const Pixels& one, const Pixels& other, const Rect& area, int steps) {
    // Areas count their height from the bottom of the window, but the rows of pixels begin at the
    // top. In a window 720 high, an area from 100 to 150 is in the rows 570 to 619.
    for (int y = screen().height - int(area.max.y); y < screen().height - int(area.min.y); ++y) {
        auto first = size_t(y * screen().width + int(area.min.x)) * 4, end = first + size_t(area.Width()) * 4;
        for (size_t at = first; at < end; ++at)
            if (std::abs(one[at] - other[at]) > steps) return false;
    }
    return true;
}

// The part of the window in which a picture or text says that it shows.
Rect ClaimedBy(const Graphic& graphic) {
    // Whatever has nothing to show, is switched off or is fainter than 0.2 claims an empty area,
    // which the caller then drops as too small.
    auto* image = dynamic_cast<const Image*>(&graphic);
    auto* label = dynamic_cast<const Label*>(&graphic);
    bool hasMore = image ? image->GetSprite() && image->GetFill().amount > 0 : label && !label->Text().empty();
    if (!hasMore || !graphic.IsActive() || graphic.GetColor().a * AlphaOf(graphic.object()) < 0.2f) return {};
    Rect area = graphic.rect().AreaOnScreen().Cut({{0, 0}, {screen().width, screen().height}});
    // A part that has scrolled out of its list is cut down to nothing here, so it isn't missed in
    // the picture.
    for (const SceneObject* above = &graphic.object(); above; above = above->Parent())
        if (const Clip* clip = above->Get<Clip>()) area = area.Cut(clip->rect().AreaOnScreen());
    return area;
}

}   // namespace

void DrawnSurfaces::ExpectToShowAll() const {
    const UIBasePanel* panel = UIBasePanel::ActivePanel();
    const SceneObject& surface = panel ? *panel->panel : ui().hud->object();
    constexpr float LEAST = 8;                // pixels; of what scrolls, less may be an empty edge
    constexpr int PICTURE = 16, WORDS = 40;   // pictures of what is yet to come are dark
    using Parts = std::vector<std::pair<Graphic*, Rect>>;
    std::vector<Parts> rounds;   // what doesn't overlap is left out at the same time
    for (Graphic* graphic : surface.GetAllInChildren<Graphic>()) {
        Rect area = ClaimedBy(*graphic);
        if (area.Width() < LEAST || area.Height() < LEAST) continue;
        auto isFree = [&](const Parts& parts) {
            return std::ranges::none_of(parts, [&](const auto& part) { return part.second.Overlaps(area); });
        };
        // Takes the first round in which nothing overlaps the graphic. If A and B overlap and C
        // stands apart, the rounds become A with C, and B alone.
        auto round = std::ranges::find_if(rounds, isFree);
        if (round == rounds.end()) round = rounds.insert(round, Parts());
        round->emplace_back(graphic, area);
    }
    Pixels whole = Look();
    for (const Parts& parts : rounds) {
        // `SetAlpha` overwrites part of the colour, so the colours are kept to be given back.
        std::vector<Color> colors;
        for (const auto& [graphic, area] : parts) {
            colors.push_back(graphic->GetColor());
            graphic->SetAlpha(0);
        }
        Pixels without = Look();
        for (size_t i = 0; i < parts.size(); ++i) {
            const auto& [graphic, area] = parts[i];
            // Given back only after the picture without them is taken, and before the next round
            // begins: each round is compared with the same whole picture.
            graphic->SetColor(colors[i]);
            auto* label = dynamic_cast<const Label*>(graphic);
            EXPECT_FALSE(AreAlike(whole, without, area, label ? WORDS : PICTURE))
                << PathOf(graphic->object()) << (label ? " with \"" + label->Text() + "\"" : "") << " can't be seen";
        }
    }
}

}   // namespace game

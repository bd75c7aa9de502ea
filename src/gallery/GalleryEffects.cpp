/*
 * Fills a page with a grid of small views, each showing one ability of an image or one effect
 * component at work. Gallery::BuildEffects lays out the grid and adds the first cells itself:
 * fills, light, dissolving, materials, clipping, rotation and fading. It then goes through the
 * EXHIBITS table, whose builders put components on a new view, often on top of a card, disc, frame
 * or sheen made by the helpers. AddCell returns the view and not the cell around it, so whatever
 * is added or faded there leaves the name below alone.
 */
#include "engine/canvas/CanvasParticles.h"
#include "engine/render/Material.h"
#include "gallery/Gallery.h"
#include "gallery/GalleryShelf.h"
#include "gallery/effects/Glows.h"
#include "gallery/effects/SparePulses.h"
#include "gallery/effects/TextureScrollers.h"
#include "presentation/effects/light/Pulses.h"
#include "presentation/effects/light/Sparkle.h"
#include "presentation/effects/materials/Dissolve.h"
#include "presentation/effects/materials/GlitchEffects.h"
#include "presentation/effects/materials/IridescentUI.h"
#include "presentation/effects/materials/RealityMarble.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// Adds a square with something to look at and its name below.
SceneObject& AddCell(SceneObject& grid, const char* name) {
    // In the grid's cells of 130 by 126, the view takes 96 units from the top and the name 20 at
    // the bottom, which leaves 10 between them.
    SceneObject& cell = AddRect(grid, name).object();
    TextStyle style{.size = Look::NOTE_SIZE, .color = Look::NOTE, .align = TextAlign::Center};
    Label& label = AddRect(cell, "name")
                       .SetAnchors(BOTTOM_LEFT, BOTTOM_RIGHT)
                       .SetPivot(BOTTOM)
                       .SetSizeDelta({0, 20})
                       .object()
                       .Add<Label>();
    label.SetStyle(style);
    label.SetText(name);
    return AddRect(cell, "view").PlaceAt(TOP, {0, 0}, {96, 96}).object();
}

// The image sits on the view itself, and it is returned so that callers can set its fill or
// animate it.
Image& AddDisc(SceneObject& cell, const Color& color) {
    Image& image = cell.Add<Image>();
    image.SetStyle({.top = color, .bottom = color.Times(0.6f), .radius = 96, .border = Look::LIFE, .borderWidth = 2});
    return image;
}

// Plays an effect over and over.
Tween Repeat(Image& image, std::function<void(float)> step) {
    // Each pass takes three seconds, and every second pass runs backwards, so the step gets values
    // from 0 to 1 and back to 0 without a jump. Real time keeps it moving when the game's time
    // does not.
    return Drive(image, 3_s, std::move(step)).PingPong().InRealTime();
}

// Returns the same object it was given, so a component can be added to the card in the same
// expression.
SceneObject& AddCard(SceneObject& cell) {
    cell.Add<Image>().SetStyle(Look::Glass(16));
    Look::AddIcon(AddRect(cell, "Crash Holder").object(), FindSprite("ui/icons/life"), 60);
    return cell;
}

// The sheen gets a child with an image of its own, added after the icon, so the card's glass keeps
// its own look.
IridescentUI& AddSheen(SceneObject& cell) {
    SceneObject& sheen = AddRect(AddCard(cell), "sheen").object();
    sheen.Add<Image>().SetStyle({.radius = 16});
    return sheen.Add<IridescentUI>();
}

// Top and bottom are clear, so only the border and the glow show and the icon stays visible
// through the frame.
Image& AddFrame(SceneObject& cell) {
    Image& frame = AddRect(AddCard(cell), "frame").object().Add<Image>();
    frame.SetStyle(
        {.top = CLEAR, .bottom = CLEAR, .radius = 16, .border = Look::HIGHLIGHT, .borderWidth = 2, .glowWidth = 10});
    return frame;
}

// Components that change panels.
const Gallery::Exhibit EXHIBITS[] = {
    {"PulseOutline", [](SceneObject& cell) { AddFrame(cell).object().Add<PulseOutline>(); }},
    {"SavePulsePrompt", [](SceneObject& cell) { cell.Add<SavePulsePrompt>().border = AddFrame(cell); }},
    {"PulseUIImage", [](SceneObject& cell) { AddDisc(cell, Look::LEVEL).object().Add<PulseUIImage>(); }},
    {"a timed pulse",
     [](SceneObject& cell) {
         // Starts from a white disc, so the two colors of the pulse are not mixed with another
         // one.
         AddDisc(cell, WHITE).object().Add<PulseUIImage>().ConfigureTimedColorPulse(Look::MAIN, Look::IDEAS, 4, 0.8f);
     }},
    {"a blinking group",
     [](SceneObject& cell) { AddCard(cell).Add<CanvasGroup>(), cell.Add<AlphaColorPingPongImage>(); }},
    {"PulseObjectScale", [](SceneObject& cell) { AddCard(cell).Add<PulseObjectScale>(); }},
    {"Sparkle",
     [](SceneObject& cell) {
         AddCard(cell);
         // Each of the eight icons has its own Sparkle, so each is driven by itself.
         for (int i = 0; i < 8; ++i)
             Look::AddIcon(cell, FindSprite("ui/icons/close"), 12, Look::HIGHLIGHT).object().Add<Sparkle>();
     }},
    {"IridescentUI", [](SceneObject& cell) { AddSheen(cell); }},
    {"with a hue, flaring",
     [](SceneObject& cell) {
         IridescentUI& sheen = AddSheen(cell);
         sheen.SetHue(Look::BEYOND);
         // The timer belongs to the cell and the sheen lies below it, so the reference is used
         // only while both are there.
         Gallery::Every(cell, 3_s, [&sheen] { sheen.Flare(); });
     }},
    {"at its top", [](SceneObject& cell) { AddSheen(cell).SetMaxed(true); }},
    {"PatternScroller",
     [](SceneObject& cell) {
         cell.Add<Image>().SetStyle({.radius = 16});
         cell.Add<PatternScroller>(
             [](PatternScroller& added) { added.pattern = Gallery::Stripes(), added.scrollSpeed = {0.5f, 0}; });
     }},
    {"UIGlitchOverlay", [](SceneObject& cell) { UIGlitchOverlay::AddTo(AddCard(cell), 0, 0).GlitchInterval = 2; }},
    {"DissolveController",
     [](SceneObject& cell) {
         // The reference matters: the timer has to switch this component and not a copy. Every
         // three seconds the card goes from shown to dissolved or back.
         auto& dissolve = AddCard(cell).Add<DissolveController>();
         Gallery::Every(cell, 3_s, [&dissolve] { dissolve.show = !dissolve.show; });
     }},
    {"a marble",
     [](SceneObject& cell) {
         cell.Add<Image>(), cell.Add<RealityMarble_SpriteLoader>().targetSprite = FindSprite("ui/icons/earth");
     }},
    {"particles",
     [](SceneObject& cell) {
         // The clip has the same 16 as the card's glass, so the sparks are cut off at the card's
         // round corners.
         AddCard(cell).Add<Clip>().SetRadius(16);
         AddCanvasParticles(cell, "sparks",
                            {.rate = 40,
                             .rates = {{0, 0.2f}, {0.5f, 1}, {1, 0.2f}},
                             .speed = {15, 45},
                             .size = {6, 14},
                             .startColor = Look::ENTROPY,
                             .color = {{0, WHITE}, {1, WHITE.WithAlpha(0)}},
                             .duration = 2});
     }},
};

}   // namespace

void Gallery::BuildEffects(SceneObject& page) {
    Canvas& canvas = AddPageCanvas(page);
    SceneObject& grid = AddRect(canvas, "effects").Fill({.left = 40, .right = 40, .top = 90, .bottom = 20}).object();
    GridLayout& layout = grid.Add<GridLayout>();
    layout.SetCellSize({130, 126});
    layout.SetSpacing(24);
    layout.SetAlignment(TOP);

    const Sprite* icon = FindSprite("ui/icons/life");
    for (auto [name, method] :
         {std::pair{"from the left", FillMethod::Horizontal}, {"from below", FillMethod::Vertical}}) {
        SceneObject& cell = AddCell(grid, name);
        // The whole icon is added first as a pale base, and the part filled to 0.6 lies over it.
        // In the other order the base would cover the part.
        for (float amount : {1.0f, 0.6f}) {
            Image& part = AddRect(cell, "part").object().Add<Image>();
            part.SetSprite(icon);
            part.SetColor(amount == 1 ? Look::GLASS : Look::ENTROPY);
            part.SetFill({.method = method, .amount = amount});
        }
    }
    // The amount is a share of each method's own turn: 0.7 is 63 degrees of a quarter, 126 of a
    // half and 252 of a full turn.
    for (auto [name, method, origin] : {std::tuple{"a quarter turn", FillMethod::Radial90, 0},
                                        {"half a turn", FillMethod::Radial180, 0},
                                        {"a full turn", FillMethod::Radial360, 2}}) {
        AddDisc(AddCell(grid, name), Look::AFFORDABLE).SetFill({.method = method, .amount = 0.7f, .origin = origin});
    }

    Image& shining = AddDisc(AddCell(grid, "a sweep of light"), Look::LEVEL);
    // The position runs from -0.2 to 1.2, so the light comes in from outside the disc and leaves
    // it entirely before it turns back.
    Repeat(shining, [&shining](float t) { shining.SetShine(t * 1.4f - 0.2f, 0.6f); });
    Image& crumbling = AddDisc(AddCell(grid, "crumbling"), Look::BAD);
    // Stops at 0.9, so a little of the disc is left when the tween turns back.
    Repeat(crumbling, [&crumbling](float t) { crumbling.SetDissolve(t * 0.9f); });

    Image& ownLook = AddCell(grid, "its own material").Add<Image>();
    ownLook.SetSprite(icon);
    ownLook.SetColor(Look::DINOSAURS);
    // Works on a copy, because setting the fill on the material that Find returns would change it
    // for everyone else who uses it.
    std::shared_ptr<Material> filled = Material::Find("sprite fill")->Copy();
    filled->properties.Set("_FillAmount", 0.7f);
    ownLook.SetMaterial(filled);

    SceneObject& window = AddCell(grid, "a round window");
    // A radius of 48 is half of the view's 96, which makes the square window a circle.
    window.Add<Clip>().SetRadius(48);
    Image& picture = AddRect(window, "picture").SetSizeDelta({60, 60}).object().Add<Image>();
    picture.SetSprite(icon);
    picture.SetColor(Look::IDEAS);

    SceneObject& turned = AddCell(grid, "turned");
    // These angles are in radians: 0.5 is about 29 degrees in the plane of the page. The tilted
    // view below turns by 1, about 57 degrees, around its upright axis.
    turned.SetRotation(glm::quat(Vector3(0, 0, 0.5f)));
    turned.Add<Image>().SetStyle(Look::Glass(16));
    Look::AddIcon(turned, icon, 60);

    SceneObject& tilted = AddCell(grid, "from the side");
    tilted.SetRotation(glm::quat(Vector3(0, 1, 0)));
    tilted.Add<Image>().SetStyle(Look::Glass(16));
    Look::AddIcon(tilted, icon, 60);

    SceneObject& faded = AddCell(grid, "a faded group");
    // The group is on the view, so the disc and the icon fade together.
    faded.Add<CanvasGroup>().SetAlpha(0.35f);
    AddDisc(faded, Look::HIGHLIGHT);
    Look::AddIcon(faded, icon, 60);

    SceneObject& light = AddCell(grid, "added light");
    AddDisc(light, Look::GLASS);
    // Margins of 20 leave 56 of the 96 units, and the glow of 20 reaches just to the edge of the
    // view. The dark disc is added first, so the light has something to be added to.
    Image& glow = AddRect(light, "glow").Fill(Margins::All(20)).object().Add<Image>();
    glow.SetStyle({.top = Look::ENTROPY,
                   .bottom = Look::DANGER,
                   .radius = 40,
                   .glow = Look::ENTROPY,
                   .glowWidth = 20,
                   .light = 1.3f,
                   .additive = true});

    // These cells follow those made by hand, in the order of the table.
    for (const Exhibit& exhibit : EXHIBITS) exhibit.build(AddCell(grid, exhibit.name));
}

}   // namespace game

/*
 * Draws a tile of the tree as a list of shapes, from a dot seen from afar to a lens with a figure,
 * an icon, a name, a count and a price. SetContent keeps the description of the tile and asks for
 * a redraw, and Build turns it into shapes from back to front. LookOf picks the colours of the
 * ring and the icon from the state. PlaceName, CountPill and PricePill lay out their text and
 * return its area, which serves both the drawing and the patches for taps, so the two agree.
 */
#include "tree/nodes/TileFace.h"

#include "core/ConstantColors.h"
#include "core/TreeLoadingProfile.h"
#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Texture.h"
#include "engine/text/Font.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// The ink colours the icon. A glow of 0 leaves the ring without one.
struct StateLook {
    Color ring, ink;
    float glow;   // the strength of the ring's glow
};

// What a figure's picture is multiplied with. Until the item is owned, the figure is of dark clay.
Color ColorOfFigure(const TileFace::Content& tile, bool isOfClay) {
    // A picture that isn't of clay keeps its own colours, unless the item has ended, which greys
    // it.
    if (!isOfClay) return tile.hasEnded ? Color::Hex(0x6d7a84) : WHITE;
    // A clay colour given with the content goes before all that the state would choose.
    if (tile.clay) return *tile.clay;
    if (tile.state == TileState::ToCome) return Color::Hex(0x3a4c5a);
    // Gates and tiles with an icon get violet clay, others blue-grey. Being far off counts before
    // being affordable, so a distant gate stays dark even if the player could pay.
    if (tile.state == TileState::BehindLevel || tile.icon)
        return Color::Hex(tile.isFarOff ? 0x5d4c85 : tile.canPay ? 0xbfaee6 : 0x9482b8);
    return Color::Hex(tile.canPay ? 0x9fc0cc : 0x6d8ba6);
}

// Whether nothing is left to buy here. Such a tile is pale, so that generators and tiles for sale stand out.
bool IsSettled(const TileFace::Content& tile) {
    // The age is part of the test, so wherever this is true the age may be read without another
    // check.
    return tile.state == TileState::Complete && tile.age && !tile.isGenerator && !tile.isSelected;
}

// The order of the tests is their priority: a tile that is both selected and affordable gets the
// ring of a selected one. A new case has to go where it should win.
StateLook LookOf(const TileFace::Content& tile) {
    constexpr Color DIM_RING = Color::Hex(0x4d6577), DIM_INK = Color::Hex(0x9db2c0);
    if (tile.isAutomated) return {Constants::COLOR_AUTOMATION_1, WHITE, 0.5f};
    if (tile.isSelected) return {Look::HIGHLIGHT, IsOwned(tile.state) ? WHITE : DIM_INK, 0.6f};
    if (tile.hasEnded) return {DIM_RING, Color::Hex(0x6d7a84), 0};
    if (tile.state == TileState::BehindLevel && tile.isFarOff) return {Color::Hex(0x3f2f63), Color::Hex(0x5d4c85), 0};
    // The ring of a gate glows once the player can open the gate, but the icon stays as pale as that of any missing
    // item.
    if (tile.state == TileState::BehindLevel) return {Look::BEYOND, Color::Hex(0x9482b8), tile.canPay ? 0.6f : 0.2f};
    // This comes before the tests for payment, so a settled tile stays pale whatever the player
    // can pay.
    if (IsSettled(tile))
        return {Mix(*tile.age, Look::NIGHT, 0.4f), Mix(Mix(*tile.age, Look::LIFE, 0.65f), Look::NIGHT, 0.22f), 0};
    if (tile.canPay) return {Look::AFFORDABLE, IsOwned(tile.state) ? WHITE : Color::Hex(0xd5e6ea), 0.6f};
    if (tile.canPayAfterReboot) return {Look::METABITS, IsOwned(tile.state) ? WHITE : DIM_INK, 0.3f};
    // Only tiles without any special condition get here. BehindLevel has already returned above,
    // and is listed just to complete the switch.
    switch (tile.state) {
        case TileState::Hidden: return {CLEAR, CLEAR, 0};
        case TileState::ToCome: return {Color::Hex(0x25323e), Color::Hex(0x3a4c5a), 0};
        case TileState::BehindLevel:
        case TileState::NotYet:
        case TileState::CanBeBought: return {DIM_RING, DIM_INK, 0};
        case TileState::Owned: return {Look::LIFE, WHITE, 0.5f};
        case TileState::Complete: return {Look::LIFE, WHITE, 0.22f};
    }
    return {};
}

TextStyle PillText(const Color& ink) {
    return {.size = 0.35f,
            .color = ink,
            .bold = true,
            .align = TextAlign::Center,
            .anchor = TextAnchor::Middle,
            .wraps = false};
}

TextStyle NameText(float size, const Color& ink) {
    return {.font = Font::Find("Quicksand"),
            .size = size,
            .color = ink,
            .bold = true,
            .align = TextAlign::Center,
            .anchor = TextAnchor::Middle,
            .wraps = false};
}

Rect PillAround(TextLayout& text, Vector2 place) {
    constexpr float HEIGHT = 0.54f;
    // The text must have its style and words by now, as its width is measured here. A text 0.8
    // wide gets a pill of 1.24, and a very short one gets a circle of 0.54.
    return Rect::Around(place, {std::max(text.PreferredSize().x + 0.44f, HEIGHT), HEIGHT});
}

void AddText(std::vector<Shape>& shapes, TextLayout& text, Vector2 place) {
    // Each letter is copied before it is moved, so the layout can be drawn again from its own
    // origin.
    for (Shape letter : text.Shapes()) {
        letter.origin += Vector3(place, 0);
        shapes.push_back(letter);
    }
}

}   // namespace

TileFace& TileFace::AddTo(SceneObject& object, Content content) {
    // The collider takes its radius here once. SetContent doesn't change it later.
    object.Add<CircleCollider>([&](CircleCollider& collider) { collider.radius = content.radius; });
    TileFace& face = object.Add<TileFace>([](TileFace& added) { added.order = 2; });
    face.SetContent(std::move(content));
    // The content has to be set first, because this call places the patches from it.
    face.TakeTapsOnWords(true);
    return face;
}

float TileFace::WidthOfName(const std::string& name) {
    TextLayout text;
    // Measured at size 1, so the result is in parts of the name's size.
    text.SetStyle(NameText(1, WHITE));
    text.SetText(name);
    return text.PreferredSize().x;
}

Vector2 TileFace::FitName(TextLayout& name, TextStyle style, const NameRoom& room) {
    constexpr float RATHER_THAN_WRAP = 0.9f, SMALLEST = 0.8f, STEP = 0.05f;   // as parts of the name's size
    const float size = style.size;
    // A width of 0 means no wrapping. The result is the width of the longest line and a height of
    // one text size plus the distance between the first and the last baseline.
    auto layOut = [&](float share, float width) {
        style.size = size * share;
        style.wraps = width > 0;
        name.SetStyle(style);
        name.SetBox(Rect::Around({0, 0}, {width, 0}));
        std::span<const TextLine> lines = name.Lines();
        return Vector2(std::ranges::max(lines, {}, &TextLine::width).width,
                       lines.front().baseline - lines.back().baseline + style.size);
    };
    Vector2 whole = layOut(1, 0);
    if (whole.x <= room.oneLine) return whole;
    float share = room.oneLine / whole.x;
    if (share < RATHER_THAN_WRAP) {
        // The sizes tried are 1, 0.95, 0.9, 0.85 and 0.8. The limit lies half a step lower, so
        // that rounding can't drop the last one.
        for (float tried = 1; tried > SMALLEST - STEP / 2; tried -= STEP) {
            Vector2 wrapped = layOut(tried, room.twoLines);
            // Two lines are accepted only if no word is cut in the middle.
            if (name.Lines().size() <= 2 && !name.CutsWords()) return wrapped;
        }
    }
    // Two lines didn't work, or weren't needed because the name shrinks by no more than a tenth.
    if (share >= SMALLEST) return layOut(share, 0);
    // There is no room for the name, so it gets as narrow as two lines of whole words can be.
    for (float width = std::max(room.oneLine, whole.x * SMALLEST / 2); width < whole.x * SMALLEST; width += size / 2) {
        Vector2 wrapped = layOut(SMALLEST, width);
        if (name.Lines().size() <= 2 && !name.CutsWords()) return wrapped;
    }
    // If no width gives two lines of whole words, the name stays on one line and is wider than its
    // room.
    return layOut(SMALLEST, 0);
}

void TileFace::SetContent(Content newContent) {
    // Equal content costs nothing more, so callers may set it as often as they like.
    if (content == newContent) return;
    content = std::move(newContent);
    MarkChanged();
    // The collider doesn't exist yet during the first call from AddTo. TakeTapsOnWords places the
    // patches then.
    if (taps) PlaceTaps();
}

void TileFace::TakeTapsOnWords(bool areTaken) {
    if (!taps && areTaken) {
        taps = &object().Add<PatchesCollider>();
        PlaceTaps();
    }
    // Switching off keeps the collider, and SetContent goes on updating its patches, so they are
    // right when it is switched on again.
    if (taps) taps->SetEnabled(areTaken);
}

void TileFace::PlaceTaps() {
    constexpr float MARGIN = 0.08f;
    taps->patches.clear();
    // This comes after the clearing, so a tile that turns into a dot or hides loses its patches.
    // Neither shows any words.
    if (content.state == TileState::Hidden || content.detail == TileDetail::Dot) return;
    if (!content.name.empty()) taps->patches.push_back(PlaceName().Grown(content.nameSize * 0.3f));
    if (!content.owned.empty()) taps->patches.push_back(CountPill().Grown(MARGIN));
    if (content.price.empty()) return;
    Rect pill = PricePill().Grown(MARGIN);
    // The patch reaches from the bottom of the pill up to the middle of the tile.
    taps->patches.push_back({pill.min, {pill.max.x, 0}});   // without a gap below the lens
}

// The price lies below the lens, and clear of the count if there is one on the rim.
Rect TileFace::PricePill() {
    price.SetStyle(PillText(content.canPay ? WHITE : Look::NOTE));
    price.SetText(content.price);
    float belowMiddle = content.radius + 0.4f;
    // With a count, small tiles push the price further down. At radius 0.5 the distance grows from
    // 0.9 to 0.37 + 0.66 = 1.03. From radius 1 on, the first value is enough.
    if (!content.owned.empty()) belowMiddle = std::max(belowMiddle, 0.74f * content.radius + 0.66f);
    return PillAround(price, {0, -belowMiddle});
}

// The count lies on the rim of the lens.
Rect TileFace::CountPill() {
    owned.SetStyle(PillText(Look::TEXT));
    owned.SetText(content.owned);
    // The middle of the pill lies to the lower right, about 1.06 radii from the middle of the
    // lens.
    return PillAround(owned, Vector2(0.76f, -0.74f) * content.radius);
}

// Later shapes cover earlier ones, so the count and the price lie over the lens and the name.
void TileFace::Build(std::vector<Shape>& shapes) {
    if (content.state == TileState::Hidden) return;
    if (content.detail == TileDetail::Dot) return AddDot(shapes);
    AddLens(shapes);
    if (!content.name.empty()) AddName(shapes);
    // CountPill sets the words while the arguments are worked out, before AddPill reads the
    // letters. PricePill does the same for the price below.
    if (!content.owned.empty()) AddPill(shapes, owned, CountPill(), Color::Hex(0x0a1420), LookOf(content).ring);
    if (!content.price.empty()) {
        // A price colour in the content wins over these. Without one, an affordable price is
        // violet at a gate and green elsewhere, and any other is nearly black.
        Color bright = content.state == TileState::BehindLevel ? Color::Hex(0x5b3596) : Color::Hex(0x0f7566);
        AddPill(shapes, price, PricePill(),
                content.priceColor.value_or(content.canPay ? bright : Color::Hex(0x0c141d, 0.94f)), CLEAR);
    }
}

Rect TileFace::PlaceName() {
    TreeLoadingProfile::Scope scope(TreeLoadingProfile::WordWrap, content.name);
    // Without a given room the name stays on one line at full size.
    constexpr float ANY = std::numeric_limits<float>::max();
    float size = content.nameSize;
    // A generator's name is bright while it is open and hasn't ended, even if the player can't
    // pay. Other names are bright only while affordable or selected.
    bool isLoud =
        content.isSelected || (content.isGenerator ? IsOpen(content.state) && !content.hasEnded : content.canPay);
    name.SetText(content.name);
    Vector2 taken =
        FitName(name, NameText(size, isLoud ? Look::TEXT : Look::NOTE), content.nameRoom.value_or(NameRoom{ANY, ANY}));
    // Measured from the middle of the tile to the middle of the name. With radius 1 and one line
    // of size 0.4, that is 1 + 0.1 + 0.2 = 1.3, and 0.1 more if selected, to clear the wider disc.
    float away = content.radius + size * 0.25f + taken.y / 2 + (content.isSelected ? 0.1f : 0);
    return Rect::Around({0, content.isNameBelow ? -away : away}, taken);
}

// The name stands on a dark patch, which covers the lines below it.
void TileFace::AddName(std::vector<Shape>& shapes) {
    // This must come before the letters are added, since it lays out the name again.
    Rect place = PlaceName();
    float size = content.nameSize;
    Color night = Mix(content.glass, Look::NIGHT, 0.68f).WithAlpha(0.92f);
    // The glow has the colour of the patch, so the edge of the patch fades out softly.
    shapes.push_back({.rect = Rect::Around(place.Center(), place.Size() + Vector2(size * 0.4f, 0)),
                      .color = night,
                      .glow = night,
                      .radius = size / 2,
                      .glowWidth = size * 0.7f});
    AddText(shapes, name, place.Center());
}

// Draws all that is seen of a tile from afar.
void TileFace::AddDot(std::vector<Shape>& shapes) const {
    StateLook look = LookOf(content);
    // A settled tile shows the darkened colour of its age, any other the colour of its ring.
    shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(content.radius * 2)),
                      .color = IsSettled(content) ? Mix(*content.age, Look::NIGHT, 0.25f) : look.ring.Times(0.9f),
                      .glow = look.ring.WithAlpha(look.glow),
                      .radius = 99,
                      .glowWidth = content.radius});
}

// Adds the layers from back to front: the light of a living thing, the disc of a selected tile,
// the glass with its ring, the levels, the figure and the icon.
void TileFace::AddLens(std::vector<Shape>& shapes) const {
    StateLook look = LookOf(content);
    float radius = content.radius;
    bool isDark = content.state == TileState::ToCome || IsSettled(content);
    bool isNear = content.detail == TileDetail::Words;
    if (content.isGenerator && IsOwned(content.state) && content.age) {
        // A living thing lights up the night around it.
        shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(radius * 2)),
                          .color = CLEAR,
                          .glow = content.age->WithAlpha(isNear ? 0.2f : 0.3f),
                          .radius = 99,
                          .glowWidth = radius * (isNear ? 1.5f : 2.2f)});
    }
    if (content.isSelected) {
        shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(radius * 2 + 0.4f)),
                          .color = look.ring.WithAlpha(0.22f),
                          .radius = 99});
    }
    // From afar the ring gets thicker so that it stays visible. At radius 1 a width of 0.06
    // becomes 0.102, and at radius 2, where the factor is 2.6, it becomes 0.156.
    float ringWidth = (content.isGenerator && IsOwned(content.state) ? 0.08f
                       : isDark                                      ? 0.045f
                                                                     : 0.06f) *
                      (isNear ? 1 : std::max(1.7f, radius * 1.3f));
    shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(radius * 2)),
                      .color = content.glass.Times(content.state == TileState::ToCome ? 0.45f
                                                   : isDark                           ? 0.75f
                                                                                      : 1),
                      .bottom = Color::Hex(0x060c14),
                      .border = look.ring,
                      .glow = look.ring.WithAlpha(look.glow),
                      .radius = 99,
                      .borderWidth = ringWidth,
                      .glowWidth = radius * 0.6f,
                      .sheen = isDark ? 0.1f : 0.35f});
    if (content.levels) AddLevels(shapes);
    // The figure may be missing even if the content asks for it. The lens is then drawn without
    // one.
    if (content.showsFigure && figure) {
        // The figure keeps off the ring.
        shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(radius - ringWidth) * 2.f),
                          .uv = figure->uv,
                          .color = ColorOfFigure(content, figure->isOfClay),
                          .radius = 99,
                          .texture = figure->texture});
    }
    if (!content.icon) return;
    const Sprite& icon = *content.icon;
    // An icon that shares the lens with a figure is smaller than one that stands alone.
    shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(radius * (content.showsFigure ? 0.8f : 1.24f))),
                      .uv = icon.uv,
                      .color = look.ink * icon.color,
                      .texture = icon.texture ? icon.texture->Id() : 0,
                      .layer = uint8_t(icon.page)});
}

// A track around the lens, which fills clockwise from the top.
void TileFace::AddLevels(std::vector<Shape>& shapes) const {
    // The caller must have checked that there are levels, because they are read below without a
    // test.
    Color light = content.age.value_or(Look::METABITS);
    Shape track{.rect = Rect::Around({0, 0}, Vector2(content.radius + 0.07f) * 2.f),
                .color = CLEAR,
                .border = light.WithAlpha(0.2f),
                .radius = 99,
                .borderWidth = 0.06f};
    Shape filled = track;
    filled.border = light;
    // A quarter of the levels gives an arc of 90 degrees. From 1 on, the ring is drawn whole
    // without the arc effect, so larger values look the same as 1.
    if (*content.levels < 1) {
        filled.effect = ShapeEffect::Arc;
        filled.effectValues = {0.5f, 0.5f, 0, 360 * *content.levels};
    }
    shapes.push_back(track);
    // At 0 only the pale track is seen.
    if (*content.levels > 0) shapes.push_back(filled);
}

void TileFace::AddPill(std::vector<Shape>& shapes, TextLayout& text, const Rect& pill, const Color& fill,
                       const Color& line) const {
    shapes.push_back({.rect = pill, .color = fill, .border = line, .radius = 99, .borderWidth = 0.03f});
    AddText(shapes, text, pill.Center());
}

}   // namespace game

#include "tree/nodes/TileFace.h"

#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Texture.h"
#include "engine/text/Font.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

struct StateLook {
    Color ring, ink;
    float glow;   // of the ring
};

StateLook LookOf(const TileFace::Content& tile) {
    constexpr Color DIM_RING = Color::Hex(0x4d6577), DIM_INK = Color::Hex(0x9db2c0);
    if (tile.isSelected) return {Look::HIGHLIGHT, IsOwned(tile.state) ? WHITE : DIM_INK, 0.6f};
    if (tile.state == TileState::BehindLevel && tile.isFarOff) return {Color::Hex(0x3f2f63), Color::Hex(0x5d4c85), 0};
    if (tile.state == TileState::BehindLevel)
        return {Look::BEYOND, tile.canPay ? WHITE : Color::Hex(0xb9a5d6), tile.canPay ? 0.6f : 0.3f};
    if (tile.canPay) return {Look::AFFORDABLE, WHITE, 0.55f};
    if (tile.canPayAfterReboot) return {Look::METABITS, IsOwned(tile.state) ? WHITE : DIM_INK, 0.3f};
    switch (tile.state) {
        case TileState::Hidden: return {CLEAR, CLEAR, 0};
        case TileState::ToCome: return {Color::Hex(0x25323e), Color::Hex(0x3a4c5a), 0};
        case TileState::BehindLevel:
        case TileState::NotYet:
        case TileState::CanBeBought: return {DIM_RING, DIM_INK, 0};
        case TileState::Owned: return {Look::LIFE, WHITE, 0.4f};
        case TileState::Complete: return {Look::LIFE, WHITE, 0.22f};
    }
    return {};
}

TextStyle PillText(const Color& ink) {
    return {.size = 0.33f,
            .color = ink,
            .bold = true,
            .align = TextAlign::Center,
            .anchor = TextAnchor::Middle,
            .wraps = false};
}

void AddText(std::vector<Shape>& shapes, TextLayout& text, Vector2 place) {
    for (Shape letter : text.Shapes()) {
        letter.origin += Vector3(place, 0);
        shapes.push_back(letter);
    }
}

}   // namespace

TileFace& TileFace::AddTo(SceneObject& object, Content content) {
    object.Add<CircleCollider>([&](CircleCollider& collider) { collider.radius = content.radius; });
    TileFace& face = object.Add<TileFace>([](TileFace& added) { added.order = 2; });
    face.SetContent(std::move(content));
    return face;
}

void TileFace::SetContent(Content newContent) {
    if (content == newContent) return;
    content = std::move(newContent);
    MarkChanged();
}

void TileFace::Build(std::vector<Shape>& shapes) {
    if (content.state == TileState::Hidden) return;
    if (content.detail == TileDetail::Dot) return AddDot(shapes);
    AddLens(shapes);
    if (content.detail != TileDetail::Words) return;

    if (!content.owned.empty()) {
        owned.SetStyle(PillText(Look::TEXT));
        owned.SetText(content.owned);
        AddPill(shapes, owned, Vector2(0.74f, -0.8f) * content.radius, Color::Hex(0x0a1420), LookOf(content).ring);
    }
    if (!content.price.empty()) {
        price.SetStyle(PillText(content.canPay ? WHITE : Look::NOTE));
        price.SetText(content.price);
        Color bright = content.state == TileState::BehindLevel ? Color::Hex(0x5b3596) : Color::Hex(0x0f7566);
        AddPill(shapes, price, {0, -content.radius - 0.28f}, content.canPay ? bright : Color::Hex(0x0c141d, 0.85f),
                CLEAR);
    }
    if (!content.name.empty()) {
        name.SetStyle({.font = Font::Find("Quicksand"),
                       .size = 0.35f,
                       .color = content.state == TileState::Complete ? Look::NOTE : Look::TEXT,
                       .glow = Color::Hex(0x05090f, 0.9f),
                       .glowWidth = 0.08f,
                       .bold = true,
                       .align = TextAlign::Center,
                       .anchor = TextAnchor::Bottom,
                       .wraps = false});
        name.SetText(content.name);
        AddText(shapes, name, {0, content.radius + 0.04f});
    }
}

// A star among many.
void TileFace::AddDot(std::vector<Shape>& shapes) const {
    StateLook look = LookOf(content);
    shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(content.radius * 2)),
                      .color = look.ring.Times(0.9f),
                      .glow = look.ring.WithAlpha(look.glow),
                      .radius = 9,
                      .glowWidth = content.radius});
}

void TileFace::AddLens(std::vector<Shape>& shapes) const {
    StateLook look = LookOf(content);
    float radius = content.radius;
    bool isDark = content.state == TileState::ToCome;
    if (content.isSelected) {
        shapes.push_back(
            {.rect = Rect::Around({0, 0}, Vector2(radius * 2.3f)), .color = look.ring.WithAlpha(0.22f), .radius = 9});
    }
    shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(radius * 2)),
                      .color = isDark ? content.glass.Times(0.45f) : content.glass,
                      .bottom = Color::Hex(0x060c14),
                      .border = look.ring,
                      .glow = look.ring.WithAlpha(look.glow),
                      .radius = 9,
                      .borderWidth = (isDark ? 0.045f : 0.065f) * (content.detail == TileDetail::Words ? 1 : 1.9f),
                      .glowWidth = radius * 0.65f,
                      .sheen = isDark ? 0.1f : 0.35f});
    if (!content.icon) return;
    const Sprite& icon = *content.icon;
    shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(radius * 1.22f)),
                      .uv = icon.uv,
                      .color = look.ink * icon.color,
                      .texture = icon.texture ? icon.texture->Id() : 0,
                      .layer = uint8_t(icon.page)});
}

void TileFace::AddPill(std::vector<Shape>& shapes, TextLayout& text, Vector2 place, const Color& fill,
                       const Color& line) const {
    float width = std::max(text.PreferredSize().x + 0.4f, 0.5f);
    shapes.push_back({.rect = Rect::Around(place, {width, 0.46f}),
                      .color = fill,
                      .border = line,
                      .radius = 9,
                      .borderWidth = 0.03f});
    AddText(shapes, text, place);
}

}   // namespace game

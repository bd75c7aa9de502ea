/*
 * Draws a sample of the tree of life from the table TILES. BuildTree walks the table once:
 * AddBranch draws a curve from the tile an entry grows out of, and AddTile adds the disc, the
 * picture and, where the entry has them, a name, a count and a price. The state of a tile decides
 * its colours, size and glow through LookOf, and also how its branch looks. The layers are kept
 * apart by their order numbers: branches 1, discs 2, pictures 3, pills 4, texts 5.
 */
#include "engine/motion/Tween.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/text/Font.h"
#include "engine/text/TextRenderer.h"
#include "scenes/Gallery.h"
#include "ui/Look.h"

using namespace engine;

namespace game {

namespace {

// A new state needs a case in LookOf, and a look at the places that test states directly: AddTile
// for the halo, the dark disc, the price colours and the breathing, and AddBranch for bright or
// dull lines.
enum class State { Owned, Complete, CanBeBought, Selected, NotYet, ToCome };

struct Tile {
    const char *name, *icon;
    Vector2 place;   // in hundredths of a unit
    State state;
    int owned = 0;
    const char* price = nullptr;
    int from = -1;   // the tile it grows out of
};

// The order matters, because from is an index into this table, counted from 0. Trilobite names 8,
// which is Jellyfish, so its branch starts there; an entry inserted in the middle shifts the later
// ones, and the from values that point at them must follow. An empty name, an owned of 0 or a null
// price leaves out the label or pill in question.
constexpr Tile TILES[] = {
    {"", "water", {-400, -210}, State::Owned},
    {"", "amino", {-260, -150}, State::Owned, 214, nullptr, 0},
    {"", "dna", {-120, -80}, State::Owned, 96, nullptr, 1},
    {"", "virus", {-115, 80}, State::Complete, 0, nullptr, 2},
    {"Eukaryotic Cell", "cell", {30, 0}, State::Selected, 31, "8.9M", 2},
    {"", "eye", {70, 150}, State::Complete, 0, nullptr, 4},
    {"Prokaryotic Cell", "bacterium", {15, -170}, State::CanBeBought, 48, "3.2M", 2},
    {"Sponge", "sponge", {170, -80}, State::CanBeBought, 12, "11.4M", 4},
    {"Jellyfish", "jellyfish", {200, 65}, State::NotYet, 3, "62M", 4},
    {"Trilobite", "trilobite", {325, -10}, State::NotYet, 0, "140M", 8},
    {"", "shell", {210, 205}, State::ToCome, 0, nullptr, 5},
    {"", "worm", {355, 135}, State::ToCome, 0, nullptr, 8},
};

struct StateLook {
    Color ring, ink;
    float radius, glow;
};
constexpr StateLook LookOf(State state) {
    switch (state) {
        case State::Owned: return {Look::LIFE, WHITE, 0.4f, 0.35f};
        case State::Complete: return {Look::LIFE, WHITE, 0.3f, 0.35f};
        case State::CanBeBought: return {Look::AFFORDABLE, WHITE, 0.4f, 0.5f};
        case State::Selected: return {Look::HIGHLIGHT, WHITE, 0.48f, 0.6f};
        case State::NotYet: return {Color::Hex(0x4d6577), Color::Hex(0x7d95a6), 0.4f, 0};
        case State::ToCome: return {Color::Hex(0x25323e), Color::Hex(0x3a4c5a), 0.32f, 0};
    }
    // Reached only by a value outside the enum, since each named state returns from the switch.
    return {};
}

// A pill with a text in it, such as a number on the rim or a price below.
void AddPill(SceneObject& tile, Vector2 place, const std::string& text, const Color& fill, const Color& line,
             const Color& ink) {
    SceneObject& pill = tile.AddChild("pill");
    pill.SetPosition({place, 0});
    // The text comes before the pill's shape, although it is drawn above it, because the shape
    // takes its width from the laid out text.
    TextRenderer& label = pill.Add<TextRenderer>([&](TextRenderer& renderer) {
        renderer.order = 5;
        renderer.SetStyle(
            {.size = 0.13f, .color = ink, .bold = true, .align = TextAlign::Center, .anchor = TextAnchor::Middle});
        renderer.SetText(text);
    });
    pill.Add<ShapeRenderer>([&](ShapeRenderer& renderer) {
        renderer.order = 4;
        // The extra 0.16 leaves 0.08 on either side of the text, so a text 0.3 wide gets a pill
        // 0.46 wide. The height is fixed at 0.2.
        renderer.SetShapes({{.rect = Rect::Around({0, 0}, {label.Layout().PreferredSize().x + 0.16f, 0.2f}),
                             .color = fill,
                             .border = line,
                             .radius = 1,
                             .borderWidth = 0.012f}});
    });
}

void AddTile(SceneObject& page, const Tile& tile) {
    StateLook look = LookOf(tile.state);
    SceneObject& object = page.AddChild(tile.icon);
    // The table's hundredths become units here: {-400, -210} stands at -4, -2.1.
    object.SetPosition({tile.place * 0.01f, 0});
    object.Add<ShapeRenderer>([&](ShapeRenderer& renderer) {
        renderer.order = 2;
        bool isDark = tile.state == State::ToCome;
        std::vector<Shape> shapes;
        // The selected tile gets a pale halo, pushed ahead of the disc itself. It is 12 percent
        // larger: with a radius of 0.48 it measures about 1.08 across, against 0.96 for the disc.
        if (tile.state == State::Selected) {
            shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(look.radius * 2.24f)),
                              .color = look.ring.WithAlpha(0.25f),
                              .radius = 1});
        }
        shapes.push_back({.rect = Rect::Around({0, 0}, Vector2(look.radius * 2)),
                          .color = isDark ? Color::Hex(0x0e1823) : Color::Hex(0x1d3040),
                          .bottom = Color::Hex(0x060c14),
                          .border = look.ring,
                          .glow = look.ring.WithAlpha(look.glow),
                          .radius = 1,
                          .borderWidth = 0.025f,
                          .glowWidth = look.radius * 0.65f,
                          .sheen = isDark ? 0.1f : 0.35f});
        renderer.SetShapes(std::move(shapes));
    });
    object.Add<SpriteRenderer>([&](SpriteRenderer& renderer) {
        renderer.order = 3;
        renderer.SetSprite(FindSprite(fmt::format("gallery/{}", tile.icon)));
        // The picture stays well inside the rim: at a radius of 0.4 it is 0.5 wide in a disc of
        // 0.8.
        renderer.SetSize(Vector2(look.radius * 1.25f));
        renderer.SetColor(look.ink);
    });
    // Tests the first character, so an unnamed tile needs an empty string here; a null name must
    // not get this far.
    if (*tile.name) {
        SceneObject& name = object.AddChild("name");
        name.SetPosition({0, look.radius + 0.06f, 0});
        name.Add<TextRenderer>([&](TextRenderer& text) {
            text.order = 5;
            text.SetStyle({.font = Font::Find("Quicksand"),
                           .size = 0.14f,
                           .color = Look::TEXT,
                           .glow = Color::Hex(0x05090f, 0.9f),
                           .glowWidth = 0.03f,
                           .bold = true,
                           .align = TextAlign::Center,
                           .anchor = TextAnchor::Bottom});
            text.SetText(tile.name);
        });
    }
    if (tile.owned > 0) {
        // Puts the count at the lower right, just beyond the rim: the offset is about 1.12 times
        // the radius long. At a radius of 0.4 that is 0.3 to the right and 0.33 down.
        AddPill(object, Vector2(0.75f, -0.83f) * look.radius, std::to_string(tile.owned), Color::Hex(0x0a1420),
                look.ring, Look::TEXT);
    }
    if (tile.price) {
        // Of the states, only NotYet greys the price. The selected cell also shows it in the
        // colours of something that can be paid.
        bool canPay = tile.state != State::NotYet;
        AddPill(object, {0, -look.radius - 0.25f}, tile.price, canPay ? Color::Hex(0x0f7566) : Color::Hex(0x0c141d),
                CLEAR, canPay ? WHITE : Look::NOTE);
    }
    // What can be bought breathes once in four seconds.
    if (tile.state == State::CanBeBought) ScaleTo(object, 1.04f, 2_s).Ease(InOutSine).PingPong();
}

// A bent line, bright where life has come along it.
void AddBranch(SceneObject& page, const Tile& from, const Tile& to) {
    // Only the tile at the far end counts. A branch from an owned tile to one in NotYet or ToCome
    // is thinner, greyish and without glow.
    bool isAlive = to.state != State::NotYet && to.state != State::ToCome;
    Color start = isAlive ? Look::LIFE.WithAlpha(0.75f) : Color::Hex(0x4d6577, 0.6f);
    // A branch to a tile in ToCome fades along its way, from an opacity of 0.6 down to 0.15. The
    // others keep one opacity from end to end.
    Color end = isAlive ? Look::LIFE.WithAlpha(0.75f) : Color::Hex(0x4d6577, to.state == State::ToCome ? 0.15f : 0.6f);
    // The bend is the middle of the two places, moved sideways by 12 percent of their distance;
    // (-way.y, way.x) is the way turned by a quarter. From (-4, -2.1) to (-2.6, -1.5) the middle
    // is (-3.3, -1.8) and the bend (-3.372, -1.632).
    Vector2 a = from.place * 0.01f, b = to.place * 0.01f, way = b - a,
            bend = (a + b) * 0.5f + Vector2(-way.y, way.x) * 0.12f;
    std::vector<LinePoint> points;
    for (int i = 0; i <= 24; ++i) {
        float t = float(i) / 24;
        // Three mixes give a quadratic Bézier curve. It starts at a, ends at b and is only drawn
        // towards bend: halfway it has left the straight line by 6 percent of the distance, half
        // of what bend has.
        Vector2 place = glm::mix(glm::mix(a, bend, t), glm::mix(bend, b, t), t);
        points.push_back({{place, 0}, isAlive ? 0.035f : 0.025f, Mix(start, end, t)});
    }
    page.AddChild("branch").Add<LineRenderer>([&](LineRenderer& line) {
        line.order = 1;
        line.SetPoints(std::move(points));
        if (isAlive) line.SetLook({.glow = Look::LIFE.WithAlpha(0.22f), .glowWidth = 0.09f});
    });
}

}   // namespace

void Gallery::BuildTree(SceneObject& page) {
    for (const Tile& tile : TILES) {
        // The first tile grows out of nothing and has -1 here. The test keeps that from being used
        // as an index.
        if (tile.from >= 0) AddBranch(page, TILES[tile.from], tile);
        AddTile(page, tile);
    }
}

}   // namespace game

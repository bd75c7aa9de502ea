/*
 * Draws a small fixed tech tree on a gallery page, from a table of tiles with their places, states
 * and texts. BuildTree walks the table once: for a tile that grows out of another it draws the
 * branch between the two places, then it adds the tile itself. No item or simulation is consulted,
 * so the table alone decides what is seen.
 */
#include "engine/pictures/Sprite.h"
#include "engine/render/Renderer.h"
#include "scenes/gallery/Gallery.h"
#include "tree/nodes/TileFace.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// One tile for each state that there is.
struct Tile {
    const char* icon;
    Vector2 place;
    TileFace::Content face;
    // An index into TILES; -1 marks a tile without a branch.
    int from = -1;   // the tile it grows out of
};

// The last number of an entry is the position of its parent in this table, counted from 0.
// Inserting or moving an entry shifts these positions, so the numbers after it need a check.
const Tile TILES[] = {
    {"water", {-4, -2.1f}, {.state = TileState::Complete}},
    {"amino", {-2.6f, -1.5f}, {.state = TileState::Owned, .name = "Amino Acids", .owned = "214"}, 0},
    {"dna", {-1.2f, -0.8f}, {.state = TileState::Complete}, 1},
    {"virus", {-1.15f, 0.8f}, {.state = TileState::BehindLevel, .name = "Virus", .price = "Level 4"}, 2},
    {"cell",
     {0.3f, 0},
     {.state = TileState::Owned,
      .isSelected = true,
      .canPay = true,
      .name = "Eukaryotic Cell",
      .price = "8.9M",
      .owned = "31"},
     2},
    {"eye", {0.7f, 1.5f}, {.state = TileState::Complete}, 4},
    {"bacterium",
     {0.15f, -1.7f},
     {.state = TileState::Owned, .canPay = true, .name = "Prokaryotic Cell", .price = "3.2M", .owned = "48"},
     2},
    {"sponge", {1.7f, -0.8f}, {.state = TileState::CanBeBought, .canPay = true, .name = "Sponge", .price = "11.4M"}, 4},
    {"jellyfish", {2, 0.65f}, {.state = TileState::NotYet, .name = "Jellyfish", .price = "62M"}, 4},
    {"trilobite",
     {3.25f, -0.1f},
     {.state = TileState::NotYet, .canPayAfterReboot = true, .name = "Trilobite", .price = "3"},
     8},
    {"shell", {2.1f, 2.05f}, {.state = TileState::ToCome}, 5},
    {"worm", {3.55f, 1.35f}, {.state = TileState::ToCome}, 8},
};

void AddTile(SceneObject& page, const Tile& tile) {
    constexpr float SIZE = 0.42f;   // of the tree's own
    SceneObject& object = page.AddChild(tile.icon);
    object.SetPosition({tile.place, 0});
    object.SetScale(SIZE);
    // The table is constant, so the icon goes into a copy of the face.
    TileFace::Content face = tile.face;
    face.icon = FindSprite(fmt::format("gallery/{}", tile.icon));
    TileFace::AddTo(object, std::move(face));
}

// A bent line, bright where life has come along it.
void AddBranch(SceneObject& page, const Tile& from, const Tile& to) {
    // Only the state of the tile at the far end counts; the one it starts from has no say.
    bool isAlive = IsOwned(to.face.state);
    Color color = isAlive ? Look::LIFE.WithAlpha(0.75f) : Color::Hex(0x4d6577, 0.6f);
    // The control point lies beside the middle of the way, off by 12 percent of its length at a
    // right angle. From (-4, -2.1) to (-2.6, -1.5) the way is (1.4, 0.6) and the middle (-3.3,
    // -1.8), which puts the bend at (-3.372, -1.632).
    Vector2 way = to.place - from.place, bend = (from.place + to.place) * 0.5f + Vector2(-way.y, way.x) * 0.12f;
    std::vector<LinePoint> points;
    for (int i = 0; i <= 24; ++i) {
        float t = float(i) / 24;
        // A quadratic Bézier curve, mixed in two steps: t = 0 gives the one tile, t = 1 the other,
        // and the 25 points between them pass the bend without touching it.
        Vector2 place = glm::mix(glm::mix(from.place, bend, t), glm::mix(bend, to.place, t), t);
        points.push_back({{place, 0}, isAlive ? 0.035f : 0.025f, color});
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
        if (tile.from >= 0) AddBranch(page, TILES[tile.from], tile);
        AddTile(page, tile);
    }
}

}   // namespace game

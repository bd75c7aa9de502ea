/*
 * Builds a small world out of what the renderers can draw: four round tiles with pictures and
 * names, a glowing line that runs through them, and a ball and a box under a light. BuildWorld
 * places everything by fixed numbers and calls AddTile for each tile. The measures of a tile are
 * multiples of its radius, except for the size of its name.
 */
#include "engine/pictures/Sprite.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/text/Font.h"
#include "engine/text/TextRenderer.h"
#include "scenes/Gallery.h"

using namespace engine;

namespace game {

static void AddTile(SceneObject& page, Vector2 place, float radius, const Color& ring, const char* icon, const char* name) {
    SceneObject& tile = page.AddChild("tile");
    tile.SetPosition({place, 0});
    tile.Add<ShapeRenderer>([&](ShapeRenderer& renderer) {
        renderer.order = 1;
        // The square is twice the radius wide and its corners are rounded by the full radius,
        // which makes it a circle.
        renderer.SetShapes({{.rect = Rect::Around({0, 0}, Vector2(radius * 2)),
                             .color = Color::Hex(0x1d3040),
                             .bottom = Color::Hex(0x060c14),
                             .border = ring,
                             .glow = ring.WithAlpha(0.5f),
                             .radius = radius,
                             .borderWidth = radius * 0.06f,
                             .glowWidth = radius * 0.6f,
                             .sheen = 0.35f}});
    });
    tile.Add<SpriteRenderer>([&](SpriteRenderer& renderer) {
        renderer.order = 2;
        renderer.SetSprite(FindSprite(fmt::format("gallery/{}", icon)));
        renderer.SetSize(Vector2(radius * 1.3f));
    });
    SceneObject& label = tile.AddChild("name");
    // The name's lower edge sits a quarter of the radius above the rim: at a radius of 0.4 it is
    // 0.5 above the centre.
    label.SetPosition({0, radius * 1.25f, 0});
    label.Add<TextRenderer>([&](TextRenderer& text) {
        text.order = 2;
        text.SetStyle({.font = Font::Find("Quicksand"), .size = 0.15f, .color = Color::Hex(0xe8eef2), .bold = true,
                       .align = TextAlign::Center, .anchor = TextAnchor::Bottom});
        text.SetText(name);
    });
}

void Gallery::BuildWorld(SceneObject& page) {
    AddTile(page, {-4, -1.5f}, 0.4f, Color::Hex(0xfff1c4), "water", "Water");
    AddTile(page, {-2.5f, -0.7f}, 0.4f, Color::Hex(0xfff1c4), "dna", "DNA");
    AddTile(page, {-0.8f, 0}, 0.5f, Color::Hex(0xf9dc6a), "cell", "Eukaryotic Cell");
    AddTile(page, {1, -0.4f}, 0.4f, Color::Hex(0x15c1a7), "sponge", "Sponge");
    page.AddChild("line").Add<LineRenderer>([](LineRenderer& line) {
        std::vector<LinePoint> points;
        for (int i = 0; i <= 40; ++i) {
            float t = float(i) / 40;
            // An arc of sine through 41 points. It starts at Water's centre (-4, -1.5), is at
            // about (-1.5, 0.05) halfway and ends at about (1, -0.23), inside Sponge's circle.
            // Moving a tile means fitting these numbers again.
            points.push_back({{-4 + 5 * t, -1.5f + 1.7f * std::sin(t * 2.3f), 0}, 0.04f, Color::Hex(0xfff1c4, 0.7f)});
        }
        line.SetPoints(points);
        line.SetLook({.glow = Color::Hex(0xfff1c4, 0.25f), .glowWidth = 0.1f});
    });

    SceneObject& sun = page.AddChild("sun");
    // The quaternion takes its angles in radians: about 52 degrees around x and 34 around y.
    sun.SetRotation(glm::quat(Vector3(0.9f, 0.6f, 0)));
    sun.Add<Light>();

    SceneObject& ball = page.AddChild("ball");
    ball.SetPosition({3, 1, 0});
    ball.Add<MeshRenderer>([](MeshRenderer& renderer) {
        renderer.mesh = MakeSphere(0.8f);
        renderer.materials = {Material::Find("plain")};
    });
    SceneObject& box = page.AddChild("box");
    box.SetPosition({3, -1, 0});
    // The box is turned around two axes to show more than a flat front. The ball looks the same
    // from every side and needs no rotation.
    box.SetRotation(glm::quat(Vector3(0.5f, 0.6f, 0)));
    box.Add<MeshRenderer>([](MeshRenderer& renderer) {
        renderer.mesh = MakeBox();
        renderer.materials = {Material::Find("plain")};
    });
}

}   // namespace game

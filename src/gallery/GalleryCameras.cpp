/*
 * Shows one small scene many times over, each time through a camera of its own with another screen
 * effect or sky. BuildSubject makes a planet, a ring of sparks and a light and puts them on the
 * layer that the cameras draw. Gallery::BuildCameras then goes through the EFFECTS table: for each
 * row a camera draws into its own texture, and a card in the grid shows that texture above the
 * row's name and note. The camera has to be ready before its card, because the card's picture
 * takes the camera's texture.
 */
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "gallery/Gallery.h"
#include "presentation/effects/materials/GlitchEffects.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// One row of the table below. The set function changes a new camera's effects in place, and a row
// that names no sky gets "night".
struct SkyEffect {
    const char *name, *note;
    void (*set)(ScreenEffects&);
    const char* sky = "night";
};

// Each row differs from the first in its effects or in its sky, not in both. The lambdas capture
// nothing, which is what lets them become plain function pointers.
const SkyEffect EFFECTS[] = {
    {"As it is", "no effect", [](ScreenEffects&) {}},
    {"Bloom", "what is bright shines",
     [](ScreenEffects& effects) { effects.bloom = {.strength = 1.6f, .threshold = 0.5f, .radius = 0.7f, .tint = {}}; }},
    {"Vignette", "with aberration",
     [](ScreenEffects& effects) { effects.vignette = {.strength = 0.9f, .color = BLACK, .aberration = 7}; }},
    {"Blur", "four points wide", [](ScreenEffects& effects) { effects.blur.size = 4; }},
    {"Fisheye", "the middle comes closer", [](ScreenEffects& effects) { effects.fisheye.strength = {0.5f, 0.5f}; }},
    {"Vortex", "turned by 160 degrees",
     [](ScreenEffects& effects) { effects.vortex = {.angle = 160, .center = {0.5f, 0.5f}, .radius = 0.9f}; }},
    {"Glitch", "damaged footage",
     [](ScreenEffects& effects) { effects.glitch.strength = 1, effects.glitch.resolution = {320, 240}; }},
    {"Negative", "the crash of a reality", [](ScreenEffects& effects) { effects.inversion = 1; }},
    {"Fade", "half-way to night", [](ScreenEffects& effects) { effects.fade = Look::NIGHT.WithAlpha(0.6f); }},
    {"Forests", "the night of an age", [](ScreenEffects&) {}, "night of forests"},
    {"Fire", "the next one", [](ScreenEffects&) {}, "night of fire"},
    {"Space", "the last one", [](ScreenEffects&) {}, "night of space"},
};

// Builds a small planet with a ring of sparks, at which the cameras look.
void BuildSubject(SceneObject& page) {
    auto ball = MakeSphere(1, 40);
    ball->Paint([](const Vertex& vertex) {
        Vector3 p = vertex.position + 20.f;
        // Two layers of noise are added and 1 is taken away, so land begins where their sum passes
        // 1. A sum of 1.03 gives 0.03, half-way through the smoothstep below and thus half sea,
        // half ground; from 1.06 on it is all ground.
        float land = PerlinNoise(p.x * 1.7f, p.y * 1.9f + p.z) + PerlinNoise(p.z * 1.8f, p.x * 1.3f - p.y * 1.6f) - 1;
        Color ground = Mix(Color::Hex(0x3f7a4a), Color::Hex(0xb59a62), std::abs(vertex.position.y));
        return Mix(Color::Hex(0x1d5a86), ground, glm::smoothstep(0.f, 0.06f, land));
    });
    SceneObject& planet = page.AddChild("planet");
    planet.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = ball;
        renderer.materials = {Material::Find("heavenly")};
    });
    SceneObject& ring = page.AddChild("ring");
    ring.SetRotation(glm::quat(glm::radians(Vector3(72, 0, 18))));
    ring.Add<ParticleSystem>([](ParticleSystem& system) {
        system.source = ParticleSystem::Source::Circle;
        system.extent.x = 1.7f;
        system.rate = 60;
        system.speed = {-0.05f, 0.05f};
        system.lifetime = {3, 5};
        system.around = 25;
        system.size = {0.06f, 0.2f};
        system.startColor = {{0, Look::HIGHLIGHT}, {1, Look::IDEAS}};
        // Sparks fade in during the first fifth of their life and fade out over the rest, so they
        // neither pop up nor vanish at once.
        system.color = {{0, WHITE.WithAlpha(0)}, {0.2f, WHITE}, {1, WHITE.WithAlpha(0)}};
        system.light = 1.3f;
    });
    SceneObject& sun = page.AddChild("sun");
    sun.SetRotation(glm::quat(glm::radians(Vector3(25, 50, 0))));
    sun.Add<Light>([](Light& light) {
        light.intensity = 0.9f;
        light.shadowStrength = 0;
    });
    // This has to come after the three children are added and before BuildCameras adds its canvas
    // and cameras, which stay off the layer.
    for (auto& child : page.Children()) child->SetLayer(Gallery::CAMERAS_LAYER, true);
}

}   // namespace

void Gallery::BuildCameras(SceneObject& page) {
    BuildSubject(page);

    bool isTall = screen().IsPortrait();
    Canvas& canvas = page.AddChild("canvas").Add<Canvas>();
    if (isTall) canvas.SetReference({720, 1280}, 0);
    CanvasRect& grid = AddRect(canvas, "effects");
    grid.Fill({.left = 30, .right = 30, .top = isTall ? 130.f : 84.f, .bottom = 10});
    GridLayout& layout = grid.object().Add<GridLayout>();
    // Twelve effects in two columns make six rows: 6 * 180 + 5 * 8 = 1120, and with the margins of
    // 130 and 10 that is 1260 of the reference height of 1280. A thirteenth effect would need
    // another row.
    layout.SetCellSize(isTall ? Vector2(300, 180) : Vector2(270, 202));
    layout.SetSpacing({24, isTall ? 8.f : 10.f});
    layout.SetColumns(isTall ? 2 : 4);
    layout.SetAlignment(TOP);

    for (const SkyEffect& effect : EFFECTS) {
        // The 48 units taken off leave room for the name and the note, so a wide screen gets
        // pictures of 270 by 154.
        Vector2 size(layout.CellSize().x, layout.CellSize().y - 48);
        // The texture is measured in pixels of the screen: at a scale factor of 2, 270 by 154
        // units become 540 by 308. The factor is read once, while the page is built.
        Vector2 pixels = size * canvas.ScaleFactor();
        SceneObject& eye = page.AddChild("eye");
        eye.SetPosition({0, 0.1f, -5.5f});
        Camera& camera = eye.Add<Camera>([&](Camera& camera) {
            camera.layers = 1 << CAMERAS_LAYER;
            camera.background = Camera::Background::Sky;
            camera.fieldOfView = 38;
            camera.target = std::make_shared<Texture>(int(pixels.x), int(pixels.y), PixelFormat::Light);
            camera.sky = Material::Find(effect.sky);
            effect.set(camera.effects);
        });
        // Reads what effect.set has just written, so only a row that turns the glitch on gets the
        // component.
        if (camera.effects.glitch.strength > 0) eye.Add<GlitchCameraShader>().GlitchRate = 0.5f;
        SceneObject& card = Look::AddColumn(grid.object(), effect.name, 0);
        Image& picture = AddRect(card, "picture").object().Add<Image>();
        // The picture is given a plain pointer, while the texture is owned through camera.target.
        // Whoever replaces the target must also give the picture the new one.
        picture.SetTexture(camera.target.get());
        picture.SetStyle({.radius = Look::BUTTON_RADIUS,
                          .border = Color::Hex(0x5a7a90, 0.5f),
                          .glow = BLACK.WithAlpha(0.5f),
                          .glowWidth = 16,
                          .glowOffset = {0, -6}});
        // The same size as the texture was made for, so the layout does not stretch the picture.
        picture.object().Add<LayoutElement>().SetPreferred(size);
        Look::AddName(card, effect.name);
        Look::AddNote(card, effect.note);
    }
}

}   // namespace game

// Does a picture look the same, and lie where it was placed, whatever shows it?

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Gpu.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/ShapeWear.h"
#include "engine/render/Window.h"
#include "support/Stage.h"
#include "support/looks/WellDrawn.h"

using namespace engine;

namespace game {

namespace {

class Icons : public Stage {
protected:
    static constexpr int SIDE = 288, CELL = 24, ROW = SIDE / CELL;   // of the frame, in pixels
    using Pixels = std::vector<uint8_t>;

    Icons() {
        screen().Resize(SIDE, SIDE);
        canvas.SetReference({SIDE, SIDE}, 1);
        scene.Add("eye").Add<Camera>([](Camera& camera) {
            camera.hasPerspective = false;
            camera.halfHeight = SIDE / 2;
            camera.backgroundColor = BLACK;
        });
    }
    ~Icons() override { screen() = {}; }

    Pixels Look() {
        RenderTarget frame(SIDE, SIDE, PixelFormat::Color, false);
        drawer.Draw(frame);
        return frame.ReadPixels();
    }
    // How much two pictures differ within an area, in steps of brightness for each pixel.
    static double Difference(const Pixels& one, const Pixels& other, const Rect& area) {
        int sum = 0, count = 0;
        for (int y = int(SIDE - area.max.y); y < int(SIDE - area.min.y); ++y)
            for (int x = int(area.min.x); x < int(area.max.x); ++x, ++count)
                for (int i = 0; i < 3; ++i) {
                    size_t at = size_t((y * SIDE + x) * 4 + i);
                    sum += std::abs(one[at] - other[at]);
                }
        return double(sum) / count;
    }

    SceneObject& AddImages(const std::string& material) {
        SceneObject& all = AddRect(canvas, "all").Fill().object();
        for (const auto& [sprite, place] : places) {
            Image& image = AddRect(all, "image").PlaceAt(BOTTOM_LEFT, place.min, place.Size()).object().Add<Image>();
            image.SetSprite(sprite);
            if (!material.empty()) image.SetMaterial(Material::Find(material));
        }
        return all;
    }
    SceneObject& AddToWorld(const std::string& material) {
        SceneObject& all = scene.Add("all");
        for (const auto& [sprite, place] : places) {
            SceneObject& object = all.AddChild("sprite");
            object.SetPosition({place.Center() - Vector2(SIDE / 2), 5});
            auto& renderer = object.Add<SpriteRenderer>();
            renderer.SetSprite(sprite);
            renderer.SetSize(place.Size());
            if (!material.empty()) renderer.material = Material::Find(material);
        }
        return all;
    }

    std::unique_ptr<Window> window = Window::Open({.width = SIDE, .height = SIDE, .isHidden = true});
    FrameDrawer drawer;
    Canvas& canvas = AddCanvas(scene, "canvas");
    std::map<const Sprite*, Rect> places;   // on the screen
};

}   // namespace

TEST_F(Icons, LookTheSameInTextsOnImagesAndInTheWorld) {
    Pixels empty = Look();
    SceneObject& texts = AddRect(canvas, "texts").object();
    for (int number = 0; number < ROW * ROW; ++number) {
        const Sprite* sprite = FindInlineSprite(number);
        if (!sprite) continue;
        Vector2 corner(CELL * (number % ROW), CELL * (number / ROW));
        Label& label = AddRect(texts, "text").PlaceAt(BOTTOM_LEFT, corner, {CELL, CELL}).object().Add<Label>();
        label.SetText(fmt::format("<sprite={}>", number));
        const Rect& place = label.Layout().Characters()[0].place;
        places[sprite] = {label.rect().ToScreen(place.min), label.rect().ToScreen(place.max)};
    }
    Pixels written = Look();
    texts.SetActive(false);
    for (const auto& [sprite, place] : places)
        EXPECT_GT(Difference(written, empty, place), 10) << sprite->name << " can't be seen in texts";

    for (const char* material : {"", "sprite"})
        for (bool isInWorld : {false, true}) {
            SceneObject& all = isInWorld ? AddToWorld(material) : AddImages(material);
            Pixels drawn = Look();
            all.SetActive(false);
            for (const auto& [sprite, place] : places)
                EXPECT_LT(Difference(written, drawn, place), 5)
                    << sprite->name << " looks different " << (isInWorld ? "in the world" : "as an image")
                    << (*material ? " with a material" : "");
        }
}

TEST_F(Icons, TurnTheSameWayAsParticles) {
    constexpr float ANGLE = 30, SIZE = CELL * 0.7f;
    for (int number = 0; number < ROW * ROW; ++number)
        if (const Sprite* sprite = FindInlineSprite(number))
            places[sprite] = Rect::Around(Vector2(number % ROW, number / ROW) * float(CELL) + CELL / 2.f, {SIZE, SIZE});
    SceneObject& all = AddToWorld("");
    for (const auto& sprite : all.Children()) sprite->SetRotation(AboutAxis(Z_AXIS, ANGLE));
    Pixels turned = Look();
    all.SetActive(false);
    for (const auto& [sprite, place] : places) {
        SceneObject& object = scene.Add("particle");
        object.SetPosition({place.Center() - Vector2(SIDE / 2), 5});
        ParticleSystem& particles = object.Add<ParticleSystem>([&](ParticleSystem& created) {
            created.rate = created.additive = 0;
            created.speed = 0;
            created.size = SIZE;
            created.rotation = ANGLE;
            created.sprite = sprite;
        });
        particles.Emit(1);
    }
    Pixels flying = Look();
    for (const auto& [sprite, place] : places)
        EXPECT_LT(Difference(turned, flying, place), 5) << sprite->name << " looks different as a particle";
}

TEST_F(Icons, BurnAwayUntilNothingIsLeft) {
    Rect area = Rect::Around({SIDE / 2, SIDE / 2}, {SIDE / 2, SIDE / 2});
    places[FindInlineSprite(0)] = area;
    Pixels empty = Look();
    for (bool isInWorld : {false, true}) {
        SCOPED_TRACE(isInWorld ? "in the world" : "as an image");
        SceneObject& icon = *(isInWorld ? AddToWorld("") : AddImages("")).Children()[0];
        auto seen = [&](float gone) {
            if (isInWorld) icon.Get<SpriteRenderer>()->overrides.Set(ShapeWear::GONE, gone);
            else icon.Get<Image>()->SetDissolve(gone);
            return Difference(Look(), empty, area);
        };
        double whole = seen(0), early = seen(0.3f), late = seen(0.7f);
        EXPECT_GT(whole, 20);
        EXPECT_LT(early, 0.95 * whole);
        EXPECT_LT(late, 0.7 * early);
        EXPECT_GT(late, 0.02 * whole);
        EXPECT_LT(seen(1), 0.02 * whole);
        icon.SetActive(false);
    }
}

// A shadow on the wrong side looks like light from below.
TEST_F(Icons, AndTextsHaveTheirShadowsWhereTheOffsetSays) {
    Image& image = AddRect(canvas, "image").PlaceAt(CENTER, {0, 0}, {60, 60}).object().Add<Image>();
    Label& label = AddRect(canvas, "label").PlaceAt(CENTER, {0, 0}, {200, 60}).object().Add<Label>();
    label.SetText("oooooo");
    for (Graphic* graphic : {static_cast<Graphic*>(&image), static_cast<Graphic*>(&label)})
        for (Vector2 offset : {Vector2(0, -6), Vector2(6, 0)}) {
            auto look = [&](Vector2 shift) {
                ImageStyle style{.glow = WHITE, .glowWidth = 6, .glowOffset = shift};
                TextStyle letters{.size = 40, .color = BLACK, .glow = WHITE, .glowWidth = 6, .glowOffset = shift};
                if (graphic == &image) image.SetStyle(style), image.SetColor(WHITE);
                else label.SetStyle(letters);
                image.object().SetActive(graphic == &image);
                label.object().SetActive(graphic == &label);
                Pixels pixels = Look();
                Vector2 sum(0);
                float light = 0;
                for (int y = 0; y < SIDE; ++y)
                    for (int x = 0; x < SIDE; ++x) {
                        float value = pixels[size_t(y * SIDE + x) * 4];
                        sum += Vector2(x, -y) * value, light += value;
                    }
                return sum / light;
            };
            EXPECT_GT(glm::dot(look(offset) - look({0, 0}), offset), 0) << PathOf(graphic->object());
        }
}

}   // namespace game

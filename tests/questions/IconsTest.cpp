// Does a picture look the same, and lie where it was placed, whatever shows it?

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/render/Camera.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Gpu.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "support/Stage.h"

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

}   // namespace game

// Is a line as wide in every direction?

#include "beyond/sky/lines/SkyLine.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Gpu.h"
#include "engine/render/Window.h"
#include "support/Stage.h"

using namespace engine;

namespace game {

namespace {

constexpr int SIDE = 128;   // of the picture, in pixels

class Lines : public Stage {
protected:
    static double LightOfPicture() {
        RenderTarget frame(SIDE, SIDE, PixelFormat::Color, false);
        FrameDrawer().Draw(frame);
        double light = 0;
        for (uint8_t value : frame.ReadPixels()) light += value;
        return light;
    }

    std::unique_ptr<Window> window = Window::Open({.width = SIDE, .height = SIDE, .isHidden = true});
};

void AddFlatLine(SceneObject& object, const Vector3& end, bool isInPixels) {
    object.Add<LineRenderer>([&](LineRenderer& line) {
        line.SetLook({.isInPixels = isInPixels});
        float width = isInPixels ? 6 : 0.5f;
        line.SetPoints({{-end, width, WHITE}, {end, width, WHITE}});
    });
}

void AddSkyLine(SceneObject& object, const Vector3& end) {
    auto& line = object.Add<SkyLine>();
    line.AddPiece({-end, 0}, {end, 1});
    line.Finish();
    line.SetLook(WHITE, 30);
    line.SetOpacity(1);
}

}   // namespace

TEST_F(Lines, AreAsWideInEveryDirection) {
    scene.Add("eye").Add<Camera>([](Camera& camera) {
        camera.hasPerspective = false;
        camera.backgroundColor = BLACK;
    });
    for (const auto& [kind, add] : std::vector<std::pair<const char*, std::function<void(SceneObject&, Vector3)>>>{
             {"flat", [](SceneObject& object, Vector3 end) { AddFlatLine(object, end, false); }},
             {"flat, in pixels", [](SceneObject& object, Vector3 end) { AddFlatLine(object, end, true); }},
             {"in the sky", AddSkyLine}}) {
        double first = 0, dark = LightOfPicture();
        for (int angle = 0; angle < 360; angle += 45) {
            SceneObject& object = scene.Add("line");
            object.SetPosition({0, 0, 10});
            float turn = glm::radians(float(angle));
            add(object, Vector3(std::cos(turn), std::sin(turn), 0) * 4.f);
            double light = LightOfPicture() - dark;
            if (angle == 0) first = light;
            ASSERT_GT(light, 0) << "no line " << kind << " shows";
            EXPECT_NEAR(light / first, 1, 0.1) << "a line " << kind << " at " << angle << " degrees";
            object.SetActive(false);
        }
    }
}

}   // namespace game

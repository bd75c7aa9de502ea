// Does a line look the same in every direction, and however many points it has?

#include <numeric>

#include "beyond/sky/lines/SkyLine.h"
#include "engine/render/Camera.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Gpu.h"
#include "engine/render/Particles.h"
#include "engine/render/Window.h"
#include "support/Stage.h"

using namespace engine;

namespace game {

namespace {

constexpr int SIDE = 128;   // of the picture, in pixels

class Lines : public Stage {
protected:
    static std::vector<uint8_t> Look() {
        RenderTarget frame(SIDE, SIDE, PixelFormat::Color, false);
        FrameDrawer().Draw(frame);
        return frame.ReadPixels();
    }
    static double LightOfPicture() {
        std::vector<uint8_t> pixels = Look();
        return std::accumulate(pixels.begin(), pixels.end(), 0.);
    }

    std::unique_ptr<Window> window = Window::Open({.width = SIDE, .height = SIDE, .isHidden = true});
    Camera& camera = scene.Add("eye").Add<Camera>([](Camera& eye) {
        eye.hasPerspective = false;
        eye.backgroundColor = BLACK;
    });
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

// The line becomes wider and changes its colour.
TEST_F(Lines, LookTheSameHoweverManyPointsTheyHaveAndFromEitherEnd) {
    constexpr Color FROM(0.9f, 0.2f, 0.2f), TO(0.2f, 0.2f, 0.9f);
    auto draw = [&](int pieces, bool isTurned, bool isInPixels) {
        std::vector<LinePoint> points;
        for (int i = 0; i <= pieces; ++i) {
            float part = float(i) / float(pieces), width = glm::mix(1.f, 1.5f, part) * (isInPixels ? 10 : 0.8f);
            points.push_back({{glm::mix(-3.f, 3.f, part), part, 10}, width, Mix(FROM, TO, part)});
        }
        if (isTurned) std::ranges::reverse(points);
        SceneObject& object = scene.Add("line");
        LineRenderer& line = object.Add<LineRenderer>();
        line.SetLook({.isInPixels = isInPixels});
        line.SetPoints(points);
        std::vector<uint8_t> pixels = Look();
        object.SetActive(false);
        return pixels;
    };
    for (bool isInPixels : {false, true}) {
        std::vector<uint8_t> whole = draw(1, false, isInPixels);
        for (int pieces : {1, 5})
            for (bool isTurned : {false, true}) {
                std::vector<uint8_t> other = draw(pieces, isTurned, isInPixels);
                int different = 0;
                for (size_t i = 0; i < whole.size(); ++i) different += std::abs(whole[i] - other[i]) > 30;
                EXPECT_LT(different, 20) << "a line of " << pieces << " pieces"
                                         << (isTurned ? ", from its other end" : "")
                                         << (isInPixels ? ", with its width in pixels" : "");
            }
    }
}

TEST_F(Lines, OfATrailLieBehindWhatMovesAndFade) {
    auto lights = [] {   // of the left and the right half
        std::vector<uint8_t> pixels = Look();
        std::pair<int, int> halves;
        for (size_t i = 0; i < pixels.size(); ++i)
            if (i % 4 < 3) (i / 4 % SIDE < SIDE / 2 ? halves.first : halves.second) += pixels[i];
        return halves;
    };
    SceneObject& star = scene.Add("star");
    star.Add<TrailRenderer>([](TrailRenderer& trail) { trail.lifetime = 1, trail.width = 0.5f; });
    for (float x = -4; x < 0; x += 0.2f) {
        star.SetPosition({x, 0, 10});
        Pass(0.05);
    }
    auto [behind, ahead] = lights();
    EXPECT_GT(behind, 1000);
    EXPECT_LT(ahead, behind / 10);
    Pass(2);
    EXPECT_LT(lights().first, behind / 10);
}

}   // namespace game

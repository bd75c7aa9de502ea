#include "engine/canvas/Canvas.h"
#include "gallery/widgets/ProgBars.h"
#include "support/Stage.h"
#include "ui/kit/QuillFillBar.h"

using namespace engine;
using Quill::UI::QuillFillBar;

class ProgBars : public Stage {
protected:
    std::vector<Shape> Painted() {
        canvas.Paint();
        std::vector<Shape> shapes = canvas.Shapes().Shapes();
        std::erase_if(shapes, [](const Shape& shape) { return shape.rect.IsEmpty(); });
        return shapes;
    }

    Canvas& canvas = AddCanvas(scene, "canvas");
    CanvasRect& rect = AddRect(canvas, "bar").PlaceAt(CENTER, {0, 0}, {100, 20});
    QuillFillBar& bar = rect.object().Add<QuillFillBar>();
};

TEST_F(ProgBars, ARingTurnsItsMarkFromTwiceTheSpeedOn) {
    Image& mark = AddRect(rect, "mark").object().Add<Image>();
    auto& ring = rect.object().Add<game::ProgBarRadial>([&](game::ProgBarRadial& made) { made.fullSpeed = mark; });
    for (double speed : {1.9, 2.0}) {
        ring.precent = speed;
        glm::quat before = mark.object().Rotation();
        Pass(0.2);
        EXPECT_EQ(mark.object().IsActive(), speed >= 2);
        EXPECT_EQ(mark.object().Rotation() != before, speed >= 2);
    }
}

TEST_F(ProgBars, GrowInTheWorldUpToTheirEnd) {
    SceneObject& pivot = scene.Add("pivot");
    auto& grown = scene.Add("bar").Add<game::ProgBarWorldSpace>(
        [&](game::ProgBarWorldSpace& created) { created.scalePivot = pivot; });
    grown.precent = 1.3;
    Frame();
    EXPECT_EQ(pivot.Scale().x, 1);
}

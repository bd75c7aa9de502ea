#include "engine/canvas/CanvasParticles.h"

#include "engine/canvas/Canvas.h"
#include "support/Stage.h"

using namespace engine;

using ParticlesOnACanvas = Stage;

TEST_F(ParticlesOnACanvas, FollowTheirCurvesLieWhereTheirPanelIsAndLeaveNothingBehind) {
    Canvas& canvas = AddCanvas(scene, "canvas");
    CanvasRect& panel = AddRect(canvas, "panel").PlaceAt(BOTTOM_LEFT, {100, 200}, {40, 40});
    ParticleStyle style{.rate = 100, .rates = {{0, 0, 1, 1}, {1, 1, 1, 1}}, .speed = 0, .size = 10, .duration = 1};
    style.size.overRun = {{0, 1}, {1, 3}};
    style.loops = false;
    ParticleSystem& system = AddCanvasParticles(panel.object(), "sparks", style);

    Pass(1.1, 0.01);
    canvas.Paint();
    EXPECT_NEAR(double(system.Particles().size()), 50, 2);
    EXPECT_LT(system.Particles().front().size, 12);
    EXPECT_GT(system.Particles().back().size, 29);
    ASSERT_EQ(canvas.Shapes().Shapes().size(), system.Particles().size());
    EXPECT_EQ(canvas.Shapes().Shapes()[0].origin, Vector3(120, 220, 0));

    Pass(2.5);
    canvas.Paint();
    for (const Shape& shape : canvas.Shapes().Shapes()) EXPECT_EQ(shape.color, Color32(CLEAR));
}

/*
 * Builds a small panel from code, lays it out in one frame, and checks its place, its buttons and
 * its end.
 */
#include "support/Stage.h"
#include "ui/kit/Look.h"

using namespace engine;
using namespace game;

using Panels = Stage;

TEST_F(Panels, AreBuiltAndPressedWithoutAWindow) {
    Canvas& canvas = AddCanvas(scene, "canvas");
    std::string answer;
    Panel panel(canvas.object(), "Exit");
    panel.Title("Leave the game?").Text("Life goes on while you are away.");
    // The handler keeps its own copy of the panel handle.
    panel.Button("Stay", Look::DISMISS, [panel] { panel.Close(); });
    panel.Button("Leave", Look::BAD, [&] { answer = "left"; });
    Frame();

    Rect area = RectOf(panel.object()).AreaOnCanvas();
    EXPECT_FLOAT_EQ(area.Width(), 440);
    EXPECT_GT(area.Height(), 120);
    EXPECT_LT(glm::distance(area.Center(), canvas.rect().Area().Center()), 0.01f);
    EXPECT_TRUE(Press("Leave"));
    EXPECT_EQ(answer, "left");

    EXPECT_TRUE(Press("Stay"));
    // A closing panel refuses presses at once, though its object may last until the pass below.
    EXPECT_FALSE(Press("Leave")) << "it is closing";
    Pass(0.5);
    EXPECT_EQ(scene.FindObject("Exit"), nullptr);
}

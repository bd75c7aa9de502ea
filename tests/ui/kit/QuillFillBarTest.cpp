#include "engine/canvas/Canvas.h"
#include "support/Stage.h"
#include "ui/kit/QuillFillBar.h"

using namespace engine;
using Quill::UI::QuillFillBar;

class FillBars : public Stage {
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

TEST_F(FillBars, LeaveAMarginAroundTheirFill) {
    EXPECT_EQ(bar.Background({100, 20})->radius, 8);
    EXPECT_EQ(bar.Filled({100, 20})->size, Vector2(96, 16));
    EXPECT_EQ(bar.Filled({100, 20})->radius, 6);
    bar.SetFill({.method = FillMethod::Radial360});
    EXPECT_EQ(bar.Background({100, 100})->radius, 38);
    EXPECT_EQ(bar.Filled({100, 100})->size, Vector2(96, 96));
    EXPECT_EQ(bar.Filled({100, 100})->radius, 40);
}

TEST_F(FillBars, ShowNoFillWhereGapsTakeAllRoom) {
    bar.SetSegments(5);
    bar.SetSegmentSpacing(30);
    bar.SetSegmentBackground(true);
    EXPECT_EQ(bar.Background({100, 20})->gap, 25);
    EXPECT_FALSE(bar.Filled({100, 20}));
    bar.SetSegmentSpacing(4);
    EXPECT_EQ(bar.Filled({100, 20})->gap, 4);
}

TEST_F(FillBars, AreOnePieceWhenThereWouldBeTooMany) {
    bar.SetMaxSegments(10);
    bar.SetSegments(12);
    EXPECT_EQ(bar.Filled({100, 20})->count, 1);
    bar.SetSegments(10);
    EXPECT_EQ(bar.Filled({100, 20})->count, 10);
    bar.SetSegments(0);
    EXPECT_EQ(bar.Filled({100, 20})->count, 1);
}

TEST_F(FillBars, DrawWhatIsFullAndWhatIsHighlighted) {
    struct Case {
        float amount;
        size_t shapes;
    };
    for (auto [amount, shapes] : {Case{0, 1}, {0.5f, 2}, {1.5f, 2}, {NAN, 1}}) {
        SCOPED_TRACE(amount);
        bar.SetFillAmount(amount);
        EXPECT_EQ(Painted().size(), shapes);
    }
    bar.SetFillAmount(0.5f);
    bar.SetFillHighlight(0.2f, 0.8f, 1);
    ASSERT_EQ(Painted().size(), 3u);
    EXPECT_EQ(Painted()[2].effectValues.w, 0.5f) << "only what is full can shine";
    bar.SetFillHighlight(0.8f, 0.2f, 1);
    EXPECT_EQ(Painted().size(), 2u);
    bar.SetFillHighlight(0.2f, 0.8f, 0);
    EXPECT_EQ(Painted().size(), 2u);
}

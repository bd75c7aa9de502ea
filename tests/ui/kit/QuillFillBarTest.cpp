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

// Whether a shape shows at a place of the canvas, as ShapeEffect explains its effects.
static bool ShowsAt(const Shape& shape, Vector2 place) {
    Vector2 way = place - Vector2(shape.origin);
    Vector2 local{glm::dot(way, Vector2(shape.right)), glm::dot(way, Vector2(shape.up))};
    Vector2 part = (local - shape.rect.min) / shape.rect.Size();
    if (!shape.rect.Contains(local)) return false;
    // Which part of a full turn lies between the top and the place, clockwise.
    auto turnFrom = [&](Vector2 middle) {
        float turn = std::atan2(part.x - middle.x, part.y - middle.y) / (2 * std::numbers::pi_v<float>);
        return turn - std::floor(turn);
    };
    const Vector4& values = shape.effectValues;
    if (shape.effect == ShapeEffect::Segments) {
        float along = values.x < 0 ? turnFrom(CENTER) : part.x;
        return values.z <= along && along <= values.w;
    }
    if (shape.effect != ShapeEffect::Arc) return true;
    float turned = (turnFrom({values.x, values.y}) - values.z / 360) * (values.w < 0 ? -1 : 1);
    return turned - std::floor(turned) <= std::abs(values.w) / 360;
}

TEST_F(FillBars, LookHalfFullWhenTheyAre) {
    rect.SetSize({100, 100});
    bar.SetBackgroundColor(CLEAR);
    bar.SetThickness(50);
    Image& image = AddRect(canvas, "image").PlaceAt(CENTER, {0, 0}, {100, 100}).object().Add<Image>();
    struct Case {
        FillMethod method;
        std::vector<Vector2> sides;   // for each origin, the side that is full
    };
    const std::vector<Vector2> turning{LEFT, BOTTOM, RIGHT, TOP};
    for (const auto& [method, sides] : {Case{FillMethod::Horizontal, {LEFT, RIGHT}},
                                        {FillMethod::Vertical, {BOTTOM, TOP}},
                                        {FillMethod::Radial90, {TOP_LEFT, TOP_RIGHT, BOTTOM_RIGHT, BOTTOM_LEFT}},
                                        {FillMethod::Radial180, turning},
                                        {FillMethod::Radial360, turning}})
        for (int origin = 0; origin < int(sides.size()); ++origin)
            for (bool clockwise : {true, false}) {
                SCOPED_TRACE(fmt::format("method {}, origin {}, clockwise {}", int(method), origin, clockwise));
                Fill half{.method = method, .amount = 0.5f, .origin = origin, .clockwise = clockwise};
                image.SetFill(half);
                bar.SetFill(half);
                bool isTurned = method >= FillMethod::Radial90 && !clockwise;
                Vector2 way = (sides[size_t(origin)] - CENTER) * (isTurned ? -60.f : 60.f);
                Vector2 middle = rect.AreaOnCanvas().Center();
                bool isAlikeInBoth = method != FillMethod::Radial90 && method != FillMethod::Radial180;
                for (const Shape& shape : Painted()) {
                    if (!isAlikeInBoth && shape.effect == ShapeEffect::Segments) continue;
                    EXPECT_TRUE(ShowsAt(shape, middle + way)) << "the full side is empty";
                    EXPECT_FALSE(ShowsAt(shape, middle - way)) << "the empty side is full";
                }
            }
}

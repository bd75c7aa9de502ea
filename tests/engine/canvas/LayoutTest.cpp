#include "engine/canvas/Layout.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/FlowLayout.h"
#include "engine/canvas/Label.h"
#include "engine/render/Screen.h"
#include "support/Stage.h"

using namespace engine;

namespace {

class CanvasLayout : public Stage {
protected:
    ~CanvasLayout() override { screen().Resize(1280, 720); }

    Canvas& canvas = AddCanvas(scene, "canvas");

    CanvasRect& Item(SceneObject& parent, Vector2 preferred, Vector2 flexible = Vector2(0)) {
        CanvasRect& rect = AddRect(parent, "item");
        rect.object().Add<LayoutElement>().SetPreferred(preferred).SetFlexible(flexible);
        return rect;
    }
};

// What the layouts below place, as left, top, width and height from the upper left corner of their parent.
Vector4 FromTopLeft(const CanvasRect& rect) {
    Vector2 size = rect.Size(), corner = rect.AnchoredPosition() - rect.Pivot() * size;
    return {corner.x, -corner.y - size.y, size.x, size.y};
}

}   // namespace

TEST_F(CanvasLayout, ScalesItsReferenceToTheScreen) {
    struct Case {
        int width, height;
        Vector2 reference;
        float match;
        Vector2 size;
    };
    for (auto [width, height, reference, match, size] : {
             Case{1920, 1080, {1000, 400}, 1, {711.111f, 400}},
             Case{1920, 1080, {1000, 400}, 0, {1000, 562.5f}},
             Case{1080, 1920, {450, 800}, 0.5f, {450, 800}},
             Case{2000, 500, {1000, 1000}, 0.5f, {2000, 500}},
         }) {
        SCOPED_TRACE(fmt::format("{}x{} match {}", width, height, match));
        screen().Resize(width, height);
        canvas.SetReference(reference, match);
        EXPECT_NEAR(canvas.rect().Width(), size.x, 0.01f);
        EXPECT_NEAR(canvas.rect().Height(), size.y, 0.01f);
    }
}

TEST_F(CanvasLayout, RectanglesHangFromTheirAnchors) {
    screen().Resize(1000, 500);
    canvas.SetReference({1000, 500}, 1);
    CanvasRect& corner = AddRect(canvas, "corner").PlaceAt(TOP_RIGHT, {-10, -20}, {100, 50});
    CanvasRect& filling = AddRect(canvas, "filling").Fill({.left = 10, .right = 30, .top = 5, .bottom = 15});
    CanvasRect& half = AddRect(canvas, "half").SetAnchors({0, 0}, {0.5f, 1}).SetSizeDelta({0, -100});
    EXPECT_EQ(corner.AreaOnCanvas(), (Rect{{890, 430}, {990, 480}}));
    EXPECT_EQ(filling.AreaOnCanvas(), (Rect{{10, 15}, {970, 495}}));
    EXPECT_EQ(half.AreaOnCanvas(), (Rect{{0, 50}, {500, 450}}));

    screen().Resize(1000, 1000);   // the same reference height: now 500 units wide
    EXPECT_EQ(corner.AreaOnCanvas(), (Rect{{390, 430}, {490, 480}}));
    EXPECT_EQ(half.Size(), Vector2(250, 400));
    EXPECT_EQ(corner.AreaOnScreen(), (Rect{{780, 860}, {980, 960}}));
}

TEST_F(CanvasLayout, WhoMovesTheObjectMovesTheRectangle) {
    CanvasRect& rect = AddRect(canvas, "rect").PlaceAt(CENTER, {10, 0}, {100, 100});
    ASSERT_EQ(rect.AnchoredPosition(), Vector2(10, 0));
    rect.object().SetPosition(rect.object().Position() + Vector3(5, 7, 0));
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(15, 7));
    rect.SetAnchoredPosition({0, 0});
    screen().Resize(800, 600);
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(0, 0));

    // Another parent: its place on the screen stays, or its place between its anchors.
    CanvasRect& other = AddRect(canvas, "other").PlaceAt(BOTTOM_LEFT, {50, 50}, {300, 200});
    Rect before = rect.AreaOnScreen();
    rect.object().SetParent(&other.object());
    EXPECT_NEAR(rect.AreaOnScreen().min.x, before.min.x, 0.01f);
    EXPECT_NEAR(rect.AreaOnScreen().min.y, before.min.y, 0.01f);
    rect.SetAnchoredPosition({3, 4});
    rect.object().SetParent(&canvas.object(), Place::Drop);
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(3, 4));
}

TEST_F(CanvasLayout, StacksShareTheirRoom) {
    struct Case {
        const char* name;
        float width;
        Margins padding;
        Vector2 alignment;
        std::vector<Vector4> expected;
    };
    // Two members that prefer 100 and 50 in width, 20 and 40 in height, and a flexible one; the spacing is 10.
    for (const auto& [name, width, padding, alignment, expected] : std::vector<Case>{
             {"room to share", 300, {}, TOP_LEFT, {{0, 0, 100, 20}, {110, 0, 50, 40}, {170, 0, 130, 10}}},
             {"padding", 300, {5, 15, 7, 0}, TOP_LEFT, {{5, 7, 100, 20}, {115, 7, 50, 40}, {175, 7, 110, 10}}},
             {"negative padding",
              300,
              {-20, 0, 0, 0},
              TOP_LEFT,
              {{-20, 0, 100, 20}, {90, 0, 50, 40}, {150, 0, 150, 10}}},
             {"in the middle", 300, {}, CENTER, {{0, 40, 100, 20}, {110, 30, 50, 40}, {170, 45, 130, 10}}},
             {"too little room", 95, {}, TOP_LEFT, {{0, 0, 50, 20}, {60, 0, 25, 40}, {95, 0, 0, 10}}},
         }) {
        SCOPED_TRACE(name);
        CanvasRect& row = AddRect(canvas, "row").PlaceAt(TOP_LEFT, {0, 0}, {width, 100});
        HorizontalLayout& layout = row.object().Add<HorizontalLayout>();
        layout.SetPadding(padding);
        layout.SetSpacing(10);
        layout.SetAlignment(alignment);
        std::vector<CanvasRect*> items{&Item(row.object(), {100, 20}), &Item(row.object(), {50, 40}),
                                       &Item(row.object(), {0, 10}, {1, 0})};
        for (size_t i = 0; i < items.size(); ++i) EXPECT_EQ(FromTopLeft(*items[i]), expected[i]) << i;
    }
}

TEST_F(CanvasLayout, GridsBreakTheirRows) {
    CanvasRect& rect = AddRect(canvas, "grid").PlaceAt(TOP_LEFT, {0, 0}, {320, 0});
    GridLayout& grid = rect.object().Add<GridLayout>();
    grid.SetCellSize({100, 50});
    grid.SetSpacing(10);
    rect.object().Add<SizeFitter>().SetFits(false, true);
    std::vector<CanvasRect*> items;
    for (int i = 0; i < 5; ++i) items.push_back(&Item(rect.object(), {0, 0}));
    EXPECT_EQ(FromTopLeft(*items[4]), Vector4(110, 60, 100, 50));
    EXPECT_EQ(rect.Height(), 110);
    grid.SetColumns(2);
    EXPECT_EQ(FromTopLeft(*items[4]), Vector4(0, 120, 100, 50));
    EXPECT_EQ(rect.Height(), 170);
}

// A panel that is as high as its text: what a size depends on may lie several objects deep, and heights go by widths.
TEST_F(CanvasLayout, PanelsGrowWithTheirTexts) {
    CanvasRect& panel = AddRect(canvas, "panel").PlaceAt(CENTER, {0, 0}, {200, 0});
    VerticalLayout& layout = panel.object().Add<VerticalLayout>();
    layout.SetPadding(Margins::All(10));
    panel.object().Add<SizeFitter>().SetFits(false, true);
    Label& label = AddRect(panel, "text").object().Add<Label>();
    label.SetText("Life");
    float oneLine = panel.Height();
    EXPECT_GT(oneLine, 30);
    label.SetText("Two billion years ago one cell swallowed another and, instead of digesting it, moved in with it.");
    EXPECT_GT(panel.Height(), 3 * oneLine - 40);
    EXPECT_EQ(label.rect().Width(), 180);

    label.object().SetActive(false);
    EXPECT_EQ(panel.Height(), 20);
}

TEST_F(CanvasLayout, TextsGrowHigherWhenTheirNeighbourTakesTheirRoom) {
    SceneObject& row = AddRect(canvas, "row").PlaceAt(TOP, {0, 0}, {300, 0}).object();
    row.Add<HorizontalLayout>();
    row.Add<SizeFitter>().SetFits(false, true);
    Label& text = AddRect(row, "text").object().Add<Label>();
    text.SetText("A few words that fit one line");
    text.object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    LayoutElement& neighbour = *Item(row, {10, 10}).Get<LayoutElement>();
    float line = RectOf(row).Height();
    neighbour.SetPreferred({220, 10});
    EXPECT_GT(RectOf(row).Height(), line * 1.9f);
}

TEST_F(CanvasLayout, TellsWhoHasAnotherSize) {
    CanvasRect& rect = AddRect(canvas, "rect");
    Frame();
    int calls = 0;
    rect.OnResized.Connect([&] { ++calls; });
    Frame();
    EXPECT_EQ(calls, 0);
    screen().Resize(600, 600);
    Frame();
    EXPECT_EQ(calls, 1);
}

TEST_F(CanvasLayout, LetsAFlowBeginAnotherLineRatherThanSqueezeIt) {
    CanvasRect& flow = AddRect(canvas.object(), "flow").PlaceAt(TOP_LEFT, {0, 0}, {110, 0});
    flow.object().Add<FlowLayout>().SetSpacing(10);
    flow.object().Add<SizeFitter>().SetFits(false, true);
    Item(flow.object(), {50, 40});
    CanvasRect &low = Item(flow.object(), {50, 20}), &last = Item(flow.object(), {70, 30});
    EXPECT_EQ(FromTopLeft(low), Vector4(60, 10, 50, 20));
    EXPECT_EQ(FromTopLeft(last), Vector4(0, 50, 70, 30));
    EXPECT_EQ(flow.Height(), 80);
    EXPECT_EQ(flow.PreferredWidth(), 190);

    flow.SetSizeDelta({190, 0});
    EXPECT_EQ(FromTopLeft(last), Vector4(120, 5, 70, 30));
    EXPECT_EQ(flow.Height(), 40);
}

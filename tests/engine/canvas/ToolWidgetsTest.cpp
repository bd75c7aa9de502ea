#include "engine/canvas/Canvas.h"
#include "engine/canvas/ContextMenu.h"
#include "engine/canvas/NumberField.h"
#include "engine/canvas/SplitView.h"
#include "support/Stage.h"

namespace engine {
namespace {

class ToolWidgets : public Stage {
protected:
    ~ToolWidgets() override { pointers().Reset(); }

    SceneObject& canvas = AddCanvas(scene, "canvas").object();
};

TEST_F(ToolWidgets, ASplitViewIsDraggedWithinItsLimitsAndCollapses) {
    SplitView& split = SplitView::AddTo(canvas, "split", SplitView::Side::Right, 300);
    pointers().Press(LEFT_BUTTON, {980, 100});
    for (auto [x, width] : {std::pair{880.f, 400.f}, {1270, 240}, {5, 1040}}) {
        pointers().Move(LEFT_BUTTON, {x, 100});
        EXPECT_EQ(RectOf(split.FixedPane()).AreaOnScreen().min.x, 1280 - width);
        EXPECT_EQ(RectOf(split.OtherPane()).Width(), 1280 - width);
    }
    split.SetCollapsed(true);
    EXPECT_EQ(RectOf(split.OtherPane()).Width(), 1280);
}

TEST_F(ToolWidgets, ANumberFieldKeepsItsLastNumberWhileTheTextIsNone) {
    TextField& field = AddRect(canvas, "field").object().Add<TextField>();
    NumberField& number = NumberField::AddTo(field);
    for (auto [text, value] :
         {std::pair{"-2.5", -2.5}, {"", 0}, {"3e20", 3e20}, {"3e", 3e20}, {"1e999", 3e20}, {"nan", 3e20}}) {
        field.SetText(text);
        EXPECT_EQ(number.Value(), value) << text;
    }
    field.OnEndEdit.Raise();
    EXPECT_EQ(field.Text(), "3e+20");
}

TEST_F(ToolWidgets, AMenuStaysInTheWindowAndClosesAtAPressElsewhere) {
    CanvasRect& panel = AddRect(canvas, "menu").PlaceAt(CENTER, {0, 0}, {200, 100});
    ContextMenu& menu = panel.object().Add<ContextMenu>();
    menu.ShowAt({1270, 10});
    EXPECT_EQ(panel.AreaOnScreen(), (Rect{{1080, 0}, {1280, 100}}));
    for (auto [x, isShown] : {std::pair{1100.f, true}, {1000, false}}) {
        for (auto kind : {InputEvent::PointerDown, InputEvent::PointerUp}) Do({.kind = kind, .position = {x, 50}});
        EXPECT_EQ(menu.IsShown(), isShown);
    }
}

}   // namespace
}   // namespace engine

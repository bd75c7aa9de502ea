#include "gallery/widgets/ScrollWidgets.h"
#include "support/Stage.h"
#include "ui/kit/Look.h"
#include "ui/kit/ScrollViews.h"

using namespace engine;
using namespace game;

namespace {

class ScrollWidgets : public Stage {
protected:
    static void Fill(SceneObject& column, float height) {
        AddRect(column, "rows").object().Add<LayoutElement>().SetPreferredHeight(height);
    }
    ParentHScrollRect& Pager() {
        ParentHScrollRect& pager = AddPager(frame, "pager");
        for (const char* id : {"a", "b", "c"}) Fill(pager.AddPage(id, id), 1000);
        Frame();
        return pager;
    }
    // The first step only begins the drag, and the last one decides whether it was a swipe. A fast mouse sends several
    // events a frame.
    void Drag(Vector2 way, float lastStep = 1, int events = 1) {
        Vector2 at = RectOf(frame).AreaOnScreen().Center(), direction = glm::normalize(way);
        pointers().Press(LEFT_BUTTON, at);
        pointers().Move(LEFT_BUTTON, at += direction * 10.0f);
        pointers().Move(LEFT_BUTTON, at + way - direction * lastStep);
        Pass(0.1);
        for (int i = events; i-- > 0;)
            pointers().Move(LEFT_BUTTON, at + way - direction * lastStep * (float(i) / float(events)));
        pointers().Release(LEFT_BUTTON, at + way);
        Pass(0.5);
    }

    // With the margin of the bars, its pages are 400 wide.
    SceneObject& frame = AddRect(AddCanvas(scene, "canvas"), "frame").PlaceAt(CENTER, {0, 0}, {384, 400}).object();
};

}   // namespace

TEST_F(ScrollWidgets, ShowWhereTheyGoOnAndAreNotPulledFarOverTheirEnds) {
    SceneObject& rows = Look::AddList(frame, "list", 0);
    Fill(rows, 1000);
    auto& list = *rows.Parent()->Get<ScrollRectDashboard>();
    list.SetElasticOverrideSetting(true, 15, true);
    auto& arrows = frame.Add<ScrollArrows>([&](ScrollArrows& created) {
        created.scroll = list;
        created.upArrow = AddRect(frame, "up").object();
        created.downArrow = AddRect(frame, "down").object();
    });
    Frame();
    EXPECT_FALSE(arrows.upArrow->IsActive());
    EXPECT_TRUE(arrows.downArrow->IsActive());
    list.SetOffset(2000);
    Frame();
    EXPECT_TRUE(arrows.upArrow->IsActive());
    EXPECT_FALSE(arrows.downArrow->IsActive());

    list.ForceToTopOfRect();
    Vector2 at = RectOf(frame).AreaOnScreen().Center();
    pointers().Press(LEFT_BUTTON, at);
    for (int i = 0; i < 10; ++i) pointers().Move(LEFT_BUTTON, at -= Vector2(0, 15));
    EXPECT_EQ(list.Offset(), -15);
    pointers().Release(LEFT_BUTTON, at);
}

TEST_F(ScrollWidgets, RectanglesThatOnlyTouchDoNotOverlap) {
    CanvasRect& left = AddRect(frame, "left").PlaceAt(CENTER, {0, 0}, {40, 20});
    CanvasRect& right = AddRect(frame, "right").PlaceAt(CENTER, {40, 0}, {40, 20});
    Frame();
    EXPECT_FALSE(RectTransformExtensions::Overlaps(left, right));
    right.SetAnchoredPosition({39, 0});
    Frame();
    EXPECT_TRUE(RectTransformExtensions::Overlaps(left, right));
}

TEST_F(ScrollWidgets, ABodyGrowsWithItsContentsAndThenScrolls) {
    SceneObject& content = Look::AddList(Look::AddColumn(frame, "column"), "body", 0);
    SceneObject& view = *content.Parent();
    view.Add<ExpandBodyThenScroll>([&](ExpandBodyThenScroll& body) {
        body.scrollRect = view.Get<ScrollView>();
        body.bodyLayout = view.Add<LayoutElement>();
    });
    for (auto [added, height] : {std::pair(250.0f, 250.0f), {170, 300}}) {
        Fill(content, added);
        Frame();
        EXPECT_EQ(RectOf(view).Height(), height);
        EXPECT_EQ(view.Get<ScrollView>()->vertical, height == 300);
    }
}

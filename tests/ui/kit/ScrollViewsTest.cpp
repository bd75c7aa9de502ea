#include "ui/kit/ScrollViews.h"

#include "core/PlayerPrefsUtil.h"
#include "support/Stage.h"
#include "ui/kit/Look.h"
#include "ui/kit/ScrollWidgets.h"
#include "ui/kit/TabStrip.h"

using namespace engine;
using namespace game;

namespace {

class ScrollViews : public Stage {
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
    // The first step begins the drag and moves nothing; the last one decides whether it was a swipe. A fast mouse tells
    // of it in several events.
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

TEST_F(ScrollViews, APagerTurnsAfterASwipeOrAQuarterOfAPage) {
    ParentHScrollRect& pager = Pager();
    struct Case {
        float way, lastStep;
        int events, page;
    };
    for (auto [way, lastStep, events, page] :
         {Case{10, 1, 1, 1}, {110, 1, 1, 0}, {-90, 3, 1, 1}, {-110, 1, 1, 2}, {-20, 4, 1, 2}, {-20, 4, 8, 2}}) {
        SCOPED_TRACE(fmt::format("{} in {} events", way, events));
        pager.SetIdxImmediate(1);
        Drag({way, 0}, lastStep, events);
        EXPECT_EQ(pager.CurrentPage(), page);
        EXPECT_FLOAT_EQ(pager.Content().AnchoredPosition().x, -400.0f * float(page));
    }
    pager.SnapToIdx(99);
    EXPECT_EQ(pager.CurrentPage(), 2);
    pager.ScrollToTabByID("none has this id");
    EXPECT_EQ(pager.CurrentPage(), 0);
}

TEST_F(ScrollViews, APageKeepsAnUpwardDragAndFadesTheTabs) {
    ParentHScrollRect& pager = Pager();
    Drag({0, 90});
    EXPECT_EQ(pager.CurrentPage(), 0);
    EXPECT_GE(frame.GetInChildren<ChildVScrollRect>()->Offset(), 90);
    EXPECT_FALSE(IsInteractable(pager.strip->object()));
    pager.SnapToIdx(1);
    EXPECT_TRUE(Press("tab c"));
    EXPECT_EQ(pager.CurrentPage(), 2);
}

TEST_F(ScrollViews, ADragPastTheFirstPagePushesItsPanelAway) {
    ParentHScrollRect& pager = Pager();
    pager.hSliderRect = frame.Parent()->AddChild("slider").Add<SliderRect>([&](auto& s) { s.panel = RectOf(frame); });
    Ref<SliderRect> slider = pager.hSliderRect;
    slider->SetAway(0);
    Drag({150, 0});
    EXPECT_EQ(slider->Away(), 0) << "less than half of it comes back";
    Drag({250, 0});
    Pass(0.3);
    EXPECT_FALSE(slider);
}

TEST_F(ScrollViews, TabsJumpToSectionsAndFollowTheScroll) {
    SectionTabs& sections = AddSectionTabs(frame);
    for (const char* id : {"a", "b", "c"}) Fill(sections.AddSection(id, id), 600);
    Frame();
    auto& scroll = *frame.GetInChildren<ScrollRectDashboard>();
    EXPECT_TRUE(Press("tab c"));
    Pass(0.5);
    EXPECT_FLOAT_EQ(scroll.Offset(), 2 * 618);
    scroll.SetOffset(618 - 19);
    EXPECT_EQ(sections.Current(), 1);
    Pass(0.5);
    scroll.SetOffset(618 - 21);
    EXPECT_EQ(sections.Current(), 0);
    sections.SetShown(0, false);
    Pass(0.5);
    EXPECT_EQ(sections.Current(), 1);
}

TEST_F(ScrollViews, FollowTheScrollRateAndReplaceOneThatMakesNoSense) {
    PlayerPrefsUtil::SetFloat("pref_scrollrate", -1);
    LogWatch log;
    auto& list = *Look::AddList(frame, "list").Parent()->Get<ScrollView>();
    Frame();
    float atDefault = list.wheelStep;
    EXPECT_EQ(list.Get<ScrollSensitivity>()->Sensitivity(), 10);
    EXPECT_EQ(log.Errors(), 1);
    ScrollPreferencesSystem::SetCurrentScrollRate(1.5f);
    EXPECT_EQ(list.wheelStep, atDefault * 1.5f);
    EXPECT_EQ(PlayerPrefsUtil::GetFloat("pref_scrollrate"), 1.5f);
}

TEST_F(ScrollViews, ShowWhereTheyGoOnAndAreNotPulledFarOverTheirEnds) {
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

TEST_F(ScrollViews, RectanglesThatOnlyTouchDoNotOverlap) {
    CanvasRect& left = AddRect(frame, "left").PlaceAt(CENTER, {0, 0}, {40, 20});
    CanvasRect& right = AddRect(frame, "right").PlaceAt(CENTER, {40, 0}, {40, 20});
    Frame();
    EXPECT_FALSE(RectTransformExtensions::Overlaps(left, right));
    right.SetAnchoredPosition({39, 0});
    Frame();
    EXPECT_TRUE(RectTransformExtensions::Overlaps(left, right));
}

TEST_F(ScrollViews, ABodyGrowsWithItsContentsAndThenScrolls) {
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

#include "ui/kit/ScrollViews.h"

#include "core/PlayerPrefsUtil.h"
#include "support/Stage.h"
#include "ui/kit/Look.h"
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

TEST_F(ScrollViews, NoDragLeadsToAPageWhoseTabIsHidden) {
    ParentHScrollRect& pager = Pager();
    pager.strip->tabs[2]->object().SetActive(false);
    for (int page : {1, 1}) {
        Drag({-110, 0});
        EXPECT_EQ(pager.CurrentPage(), page);
        EXPECT_FLOAT_EQ(pager.Content().AnchoredPosition().x, -400.0f * float(page));
    }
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
    pager.SetIdxImmediate(1);
    Drag({550, 0}, 2);
    EXPECT_EQ(slider->Away(), 0);
    EXPECT_EQ(pager.CurrentPage(), 0) << "the drag has passed the first page";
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
    Frame();
    EXPECT_EQ(sections.Current(), 1);
    Pass(0.5);
    scroll.SetOffset(618 - 21);
    Frame();
    EXPECT_EQ(sections.Current(), 0);
    sections.SetShown(0, false);
    Pass(0.5);
    EXPECT_EQ(sections.Current(), 1);
    Pass(0.5);
    scroll.SetOffset(618);
    Frame();
    EXPECT_EQ(sections.Current(), 2);
    scroll.SetOffset(0);
    Pass(0.5);
    EXPECT_EQ(sections.Current(), 1) << "the view went on while the tab changed";

    scroll.SetOffset(200);
    Pass(0.5);
    frame.FindDescendant("b section")->Child(0).SetActive(false);
    Pass(0.5);
    EXPECT_EQ(sections.Current(), 2) << "c came up to the view";
}

TEST_F(ScrollViews, ASectionThatIsKeptApartIsShownAlone) {
    SectionTabs& sections = AddSectionTabs(frame);
    SceneObject &first = sections.AddSection("a", "a"), &last = sections.AddSection("b", "b");
    SceneObject& apart = sections.AddSection("c", "c");
    Fill(first, 600);
    Fill(last, 50);
    Fill(apart, 50);
    sections.KeepApart(2);
    Frame();
    EXPECT_TRUE(last.IsActive() && !apart.IsActive());
    sections.SnapToSection(2);
    Frame();
    EXPECT_TRUE(apart.IsActive() && !first.IsActive() && !last.IsActive());
    sections.SnapToSection(1);
    EXPECT_FLOAT_EQ(frame.GetInChildren<ScrollRectDashboard>()->Offset(), 618) << "a short section comes to the top";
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

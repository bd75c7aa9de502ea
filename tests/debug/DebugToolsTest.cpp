#include <gmock/gmock.h>

#include "core/Cry.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "core/TreeLoadingProfile.h"
#include "debug/tools/CompletionTimers.h"
#include "debug/tools/FrameCounters.h"
#include "debug/tools/HiddenCodes.h"
#include "debug/tools/TrailerBuddy.h"
#include "engine/canvas/ScrollView.h"
#include "engine/system/Files.h"
#include "support/worlds/Debugging.h"
#include "tree/camera/CameraHandler.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {
namespace {

class DebugTools : public Debugging {
protected:
    static bool IsShown(std::string_view name) {
        SceneObject* object = FindLoadedObject(name);
        return object && object->IsActiveInScene();
    }
    void Drag(Vector2 from, Vector2 by) {
        pointers().Press(LEFT_BUTTON, from);
        for (float part : {0.3f, 0.6f, 1.f}) {
            pointers().Move(LEFT_BUTTON, from + by * part);
            Frame();
        }
        pointers().Release(LEFT_BUTTON, from + by);
        Pass(1);
    }
    // "t" is a tap on the sign, "s" a swipe down, and "u" a swipe up, which scrolls the list.
    void Gesture(std::string_view gestures) {
        for (char gesture : gestures) {
            Vector2 list = RectOf(*FindLoadedObject("works")).AreaOnScreen().Center();
            if (gesture == 't') ASSERT_TRUE(Tap("credits sign"));
            else Drag(list, {0, gesture == 's' ? -120 : 120});
            if (gesture == 'u') FindLoadedObject("works")->Get<ScrollView>()->SetNormalizedPosition({0, 1});
            Frame();
        }
    }
    template <class Counter>
    static std::pair<Counter&, Label&> AddCounter(Ref<Label> Counter::* text) {
        SceneObject& object = world().Active().Add("counter");
        Counter& counter = object.Add<Counter>();
        counter.*text = object.Add<Label>();
        return {counter, *object.Get<Label>()};
    }
};

TEST_F(DebugTools, TenGesturesOnTheCreditsSwitchTheFrameCounters) {
    OverrideSetting("mode", "PRODUCTION");
    OverrideSetting("debug_gestures", "tap, tap, swipe, tap, swipe, swipe, tap, tap, tap, swipe");
    Open();
    ui().ShowCredits();
    Pass(1);
    Gesture(
        "ttstt"
        "ttts");   // the fifth gesture is wrong and doesn't begin a new entry, so the next entry fails at its third
    Gesture("ttstssttt");
    EXPECT_FALSE(IsShown("frame counters"));
    Gesture("us");
    EXPECT_EQ(PlayerPrefsUtil::GetInt("debugger3"), 1);
    EXPECT_TRUE(IsShown("frame counters"));

    Gesture("ttstssttts");
    EXPECT_EQ(PlayerPrefsUtil::GetInt("debugger3", -1), 0);
    EXPECT_FALSE(IsShown("frame counters"));
}

TEST_F(DebugTools, AWrongGestureClearsTheEntryAndNoGesturesOpenNothing) {
    using enum DebuggerCode::DebugInput;
    DebuggerCode entry;
    for (auto gesture : {MOUSETAP, CREDITSWIPEDOWN})
        EXPECT_EQ(entry.InputDetected(gesture), DebuggerCode::DebugCode::None);

    OverrideSetting("debug_gestures", "tap, swipe, swipe");
    for (auto gesture : {MOUSETAP, CREDITSWIPEDOWN, MOUSETAP}) {
        entry.InputDetected(gesture);
        entry.PrintInputPassword();
    }
    EXPECT_EQ(gameLog.Count("PASS INPUT: MOUSETAP, CREDITSWIPEDOWN"), 1);
    EXPECT_EQ(gameLog.Lines().back().text, "PASS INPUT: ");
}

TEST_F(DebugTools, OfTwoFeaturesWithOneIdOneStays) {
    for (bool newerStays : {true, false}) {
        auto add = [&]() -> Ref<DebugFeatureRegistration> {
            return world()
                .Active()
                .Add(fmt::format("feature {}", newerStays))
                .Add<DebugFeatureRegistration>(
                    [&](DebugFeatureRegistration& feature) { feature.destroyOldOnDuplicate = newerStays; });
        };
        auto older = add(), newer = add();
        Frame();
        EXPECT_EQ(bool(older), !newerStays);
        EXPECT_EQ(bool(newer), newerStays);
        EXPECT_TRUE(DebugFeatureRegistration::CheckIdExists(fmt::format("feature {}", newerStays)));
    }
}

TEST_F(DebugTools, TheCounterRoundsHalvesToEvenAndColoursTheRate) {
    struct Case {
        double seconds;
        bool showsTime;
        const char* text;
        Color FpsToText::* color;
    };
    for (auto [seconds, showsTime, text, color] : {Case{0.00125, true, "1.2ms", &FpsToText::Good},
                                                   {0.00175, true, "1.8ms", &FpsToText::Good},
                                                   {2, true, "999.9ms+", &FpsToText::Bad},
                                                   {1 / 60.0, false, "60.0", &FpsToText::Good},
                                                   {1 / 45.0, false, "45.0", &FpsToText::Okay},
                                                   {1 / 29.9, false, "29.9", &FpsToText::Bad}}) {
        auto [counter, label] = AddCounter(&FpsToText::TargetText);
        counter.SetUseFrameTimeMode(showsTime);
        for (int frame = 0; frame < (showsTime ? 1 : 100); ++frame) counter.CountFrame(seconds);
        EXPECT_EQ(label.Text(), text);
        EXPECT_EQ(label.GetColor(), counter.*color) << text;
    }
}

TEST_F(DebugTools, TheCountersForgetAnOldFrame) {
    auto [worst, line] = AddCounter(&FpsToText::TargetText);
    worst.SetAdvancedMode(FpsToText::AdvancedModes::WorstSample, true);
    auto [average, block] = AddCounter(&FPSCounter::FPSCounterText);
    for (int frame = 0; frame < 135; ++frame) {
        double seconds = frame == 0 ? 0.25 : 1 / 60.0;
        worst.CountFrame(seconds);
        average.CountFrame(seconds);
        EXPECT_EQ(line.Text(), frame < 60 ? "250.0ms" : "16.7ms");
    }
    EXPECT_EQ(block.Text(), "AVE:\n\tDT: 16.66ms\n\tFPS: 60.00FPS\n");
}

TEST_F(DebugTools, TheTreeIsProfiledOnlyWhenThatIsAskedFor) {
    using Profile = TreeLoadingProfile;
    Open();
    EXPECT_FALSE(Profile::Snapshot());

    ProfileLabel::isOn = true;
    Open();
    OpenTree();
    ProfileLabel::isOn = false;
    ASSERT_TRUE(Profile::Snapshot());
    for (Profile::Phase phase : {Profile::Node, Profile::TileInit, Profile::OpenView, Profile::Cull})
        EXPECT_GT(Profile::Snapshot()->timings[phase].calls, 0) << phase;

    Profile::Capture capture;
    for (int ms = 2; ms <= 21; ++ms) capture.Add(Profile::Node, "usual", ms);
    capture.Add(Profile::Node, "quick", 1);
    capture.Add(Profile::Node, "slow", 30);
    EXPECT_EQ(capture.slowNodes.size(), 20u);
    EXPECT_EQ(capture.slowNodes.front().item, "slow");
    EXPECT_EQ(capture.slowNodes.back().ms, 3);
}

TEST_F(DebugTools, TilesTellHowLongTheirPriceTakes) {
    EXPECT_EQ(CompletionTimers::TimeLeft(Cry::MakeB(180122), Cry::MakeB(2)), "1d:01h:01m:01s");
    EXPECT_EQ(CompletionTimers::TimeLeft(Cry::MakeA(1e300), Cry::MakeA(1)), "Forever");
    EXPECT_EQ(CompletionTimers::TimeLeft(Cry::MakeA(5), Cry::MakeB(1)), "");
    Open();
    OpenTree();
    OpenPage(DebugPage::Progress);
    for (bool isOn : {true, false}) {
        ASSERT_TRUE(Tap("Time to afford"));
        EXPECT_EQ(IsShown("Time_Left (Debug)"), isOn);
    }
}

TEST_F(DebugTools, TheSpawnerCopiesATileUntilAnotherToolIsChosen) {
    Open();
    NodeBase& first = *Item("item_earth").lifeTile;
    auto copies = [&] {
        return std::ranges::count_if(first.object().Parent()->Children(),
                                     [](auto& child) { return child->name.ends_with("[MEMORY TEST COPY]"); });
    };
    OpenPage(DebugPage::Tools);
    for (const char* argument : {"five, item_earth", "5, item_of_nobody", "3, item_earth"}) {
        Type("Argument", argument);
        ASSERT_TRUE(Tap("ItemSpawner"));
    }
    EXPECT_EQ(gameLog.Count(": bad amount") + gameLog.Count("item not found"), 2);
    EXPECT_EQ(copies(), 3);
    EXPECT_EQ(Item("item_earth").lifeTile.Get(), &first);

    Type("Argument", "");
    ASSERT_TRUE(Tap("ItemSpawner") && Tap("MemoryTracker") && Tap("MemoryProfiling"));
    EXPECT_EQ(copies(), 3 + 4);
    EXPECT_THAT(*ReadFile(folder / "avail_stats.txt"), testing::HasSubstr("VmRSS"));
    EXPECT_THAT(Files(), testing::Contains(testing::StartsWith("memory-")));
}

TEST_F(DebugTools, TheTrailerCameraMovesOnAClearScreenAndComesBack) {
    Open();
    OpenTree();
    OpenPage(DebugPage::Tools);
    ASSERT_TRUE(Tap("Trailer camera"));
    Rect before = RectOf(TrailerBuddy::instance->object()).AreaOnScreen();
    Drag({before.Center().x, before.max.y - 5}, {-200, 0});
    EXPECT_NEAR(RectOf(TrailerBuddy::instance->object()).AreaOnScreen().min.x, before.min.x - 200, 1);

    const CameraHandler& camera = *GameController::camHandler;
    float fov = camera.Fov();
    Type("dur", "2");
    ASSERT_TRUE(Tap("Go"));
    Pass(1.5);
    EXPECT_GT(camera.Fov(), fov + 5);
    EXPECT_FALSE(IsShown("trailer camera") || IsShown("debug") || ui().hudCanvasGroup->CanInteract());
    Pass(1);
    EXPECT_NEAR(camera.Fov(), fov, 0.01);
    EXPECT_TRUE(IsShown("trailer camera") && IsShown("debug") && ui().hudCanvasGroup->CanInteract());
}

TEST_F(DebugTools, AKeyLeadsBackFromTheEmptyScene) {
    Open("lte_template");
    OpenPage(DebugPage::Tools);
    ASSERT_TRUE(Tap("Empty scene"));
    EXPECT_EQ(GameScene::Simulation(), SimulationOrigin::Invalid);
    Hit(Key::F6);
    Settle();
    EXPECT_TRUE(GameScene::IsDinosaurSim());
}

}   // namespace
}   // namespace game

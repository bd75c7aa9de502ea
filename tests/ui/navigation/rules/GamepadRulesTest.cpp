/*
 * Checks the rules of gamepad navigation as plain calculations, without a stage: when a held
 * button taps again, which view follows in a cycle, where the stick leads in a graph of nodes, and
 * how verbs become bits. Two tests tie the button table and the action names to the Action enum,
 * so they have to change together. The graph tests use small layouts that lie just on either side
 * of a limit.
 */
#include "ui/navigation/rules/GamepadRules.h"

#include "engine/base/EnumNames.h"
#include "gallery/rules/GamepadNames.h"
#include "ui/navigation/IUINode.h"
#include "ui/navigation/rules/GamepadConfig.h"
#include "ui/navigation/rules/TreeGraph.h"

using namespace Tarn::Quill::Gamepad;
using game::GameViewID;
using testing::DoubleNear;
using testing::ElementsAre;

namespace {

TEST(TapRepeat, BeginsQuicklyAndStartsOverWithEachPress) {
    TapRepeat repeat;
    for (int press = 0; press < 2; ++press) {
        std::vector<double> delays;
        // Each step is a millisecond. The expected delays add up to 1.29 s, so the sixth tap falls
        // within the 1.4 s and a seventh, 0.4 s later, would not.
        for (int now = 0, last = 0; now < 1400; ++now) {
            if (repeat.Step(0.001, now == 0, true)) delays.push_back((now - std::exchange(last, now)) / 1000.0);
        }
        auto about = [](double seconds) { return DoubleNear(seconds, 0.015); };
        EXPECT_THAT(delays, ElementsAre(0, about(0.05), about(0.09), about(0.35), about(0.4), about(0.4)));
    }
    // However much time passes, a button that is not held gives no tap.
    EXPECT_FALSE(repeat.Step(5, false, false));
}

TEST(GamepadConfig, HasAButtonForEachAction) {
    for (int action = 0; action < int(Action::COUNT); ++action)
        EXPECT_FALSE(GamepadConfig::Get().ButtonsOf(Action(action)).empty()) << engine::NameOf(Action(action));
}

TEST(GamepadNames, AreThoseOfTheActions) {
    for (const char* name : {GamepadActions::Button_ActivateTile1,
                             GamepadActions::Button_ActivateTile2,
                             GamepadActions::Button_ActivateTile3,
                             GamepadActions::Button_SelectTile,
                             GamepadActions::Button_NavLeft,
                             GamepadActions::Button_NavRight,
                             GamepadActions::Button_NavUp,
                             GamepadActions::Button_NavDown,
                             Button_OK,
                             Button_Cancel,
                             Button_ClickBackground,
                             Button_GardenBGTapAlt,
                             Button_SwitchToZorivezivTree,
                             Button_ToggleSidePanel,
                             Button_ToggleInfoPanel,
                             Button_CycleGardens,
                             Button_ReverseCycleGardens,
                             Button_NextGardenElement,
                             Button_PrevGardenElement,
                             Button_GardenDinoCancel,
                             Button_CameraButton,
                             Button_StartButton})
        EXPECT_TRUE(engine::MemberNamed<Action>(name)) << name;
}

TEST(GardenCycle, GoesRoundEitherWay) {
    using enum GameViewID;
    const GameViewID CYCLE[] = {EARTH, TREE, GARDEN_MICRO};
    EXPECT_EQ(NextInCycle(CYCLE, TREE, -1), EARTH);
    EXPECT_EQ(NextInCycle(CYCLE, GARDEN_MICRO, 1), EARTH);
    // ASCENSION is not in the cycle, yet a step back from it has a fixed answer: TREE, not the
    // last entry.
    EXPECT_EQ(NextInCycle(CYCLE, ASCENSION, -1), TREE);
    EXPECT_FALSE(NextInCycle({}, TREE, 1));
}

TEST(TreeGraph, LinksWhatIsNearWhatIsRequiredAndWhatIsAlone) {
    // Node 1 is exactly 25 away from node 0 and linked, node 2 at 25.01 is not. Node 4 has nobody
    // near, so it is linked with its nearest, 90 away, in both directions.
    TreeGraph graph{{{{0, 0}}, {{25, 0}}, {{0, 25.01f}}, {{0, 40}}, {{-90, 0}}}};
    EXPECT_THAT(graph.Neighbours(1), ElementsAre(0));
    EXPECT_THAT(graph.Neighbours(0), ElementsAre(1, 4));
    EXPECT_THAT(graph.Neighbours(4), ElementsAre(0));
    graph.AddLine(2, 0);
    EXPECT_THAT(graph.Neighbours(0), ElementsAre(2, 1, 4));
}

TEST(TreeGraph, HidesWhatStandsBehindAnUnlockedNode) {
    // Seen from node 0, node 1 stands about 14 degrees off the line to node 2 and is hidden by it,
    // while node 3, at about 17 degrees, is not. Once node 2 is locked it is no neighbour and
    // hides nothing.
    TreeGraph graph{{{{0, 0}}, {{20, 5}}, {{10, 0}}, {{20, -6}}}};
    EXPECT_THAT(graph.Neighbours(0), ElementsAre(2, 3));
    graph.nodes[2].isUnlocked = false;
    EXPECT_THAT(graph.Neighbours(0), ElementsAre(1, 3));
}

TEST(TreeGraph, LeadsOutOfALockedNodeAndNeverIntoOne) {
    TreeGraph graph{{{{0, 0}}, {{40, 0}}, {{50, 0}}}};
    graph.nodes[1].isUnlocked = graph.nodes[2].isUnlocked = false;
    // Node 1 is just 10 away but locked, so the way out leads past it to node 0.
    EXPECT_THAT(graph.Neighbours(2), ElementsAre(0));
    EXPECT_TRUE(graph.Neighbours(0).empty());
}

TEST(TreeGraph, MovesWhereTheStickPointsWellEnough) {
    TreeGraph graph{{{{0, 0}}, {{10, 0}}}};
    // A unit vector whose x is the cosine of its angle to node 1, so the score needed lies between
    // 0.79 and 0.81. The tilt needed lies between 0.19 and 0.2.
    auto towards = [](float score) { return engine::Vector2(score, std::sqrt(1 - score * score)); };
    EXPECT_EQ(graph.Choose(0, {0.2f, 0}), 1);
    EXPECT_FALSE(graph.Choose(0, {0.19f, 0}));
    EXPECT_EQ(graph.Choose(0, towards(0.81f)), 1);
    EXPECT_FALSE(graph.Choose(0, towards(0.79f)));
    EXPECT_FLOAT_EQ(PanDuration(4), 0.45f);
    EXPECT_FLOAT_EQ(PanDuration(10), 0.5f);
}

TEST(TriggerMasks, HaveABitForEachVerb) {
    EXPECT_EQ(game::Trigger::CalcTriggerMaskHelper([](int) { return true; }), 15);
    // Four verbs fill the bits of 15, and TERTIARY has the highest, 8.
    EXPECT_EQ(game::Trigger::CalcTriggerMaskHelper([](int verb) { return verb == game::Trigger::TERTIARY; }), 8);
    EXPECT_FALSE(game::Trigger::IsAllowed(game::Trigger::NO_VERB, 15));
    EXPECT_FALSE(game::Trigger::IsAllowed(game::Trigger::SELECT, game::Trigger::ALL_BUT_SELECT));
}

}   // namespace

#include "core/Room.h"
#include "game/TransitionUI.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/render/Screen.h"
#include "game/Preloader.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

namespace {

const RegisterScene here("transition test", [](Scene& scene) { scene.Add("there"); });
const RegisterScene broken("transition test, broken", [](Scene&) { throw std::runtime_error("no stars today"); });
class Transitions : public Stage {
protected:
    // Stands in for the program's main scene, which would bring its whole world along.
    SceneStandIn main{"main", [](Scene& scene) { scene.Add("home"); }};

    // What every way ends in, however it went.
    void ExpectOver() {
        EXPECT_EQ(clocks().TimeScale(), 1);
        EXPECT_FALSE(TransitionUI::IsSceneTransitionInProgress);
        EXPECT_FALSE(Screen::hidesWorld);
        EXPECT_TRUE(std::ranges::none_of(world().Persistent().Objects(), [](auto& left) {
            return left->name == "transition";
        })) << "nothing of the screen is left";
    }
};

}   // namespace

TEST_F(Transitions, LeadToTheSceneOrHome) {
    struct Case {
        const char *way, *end;
    };
    for (auto [way, end] : {Case{"transition test", "transition test"},
                            {"reality", "main"},
                            {"nowhere", "main"},
                            {"transition test, broken", "main"}}) {
        SCOPED_TRACE(way);
        EXPECT_TRUE(TransitionUI::Load(way));
        EXPECT_FALSE(TransitionUI::Load("transition test")) << "one at a time";
        const auto& cover = *world().Persistent().Find<TransitionUI>()->Get<CanvasGroup>();
        EXPECT_EQ(cover.Alpha(), 0) << "it fades in";
        Pass(0.5);
        EXPECT_EQ(cover.Alpha(), 1);
        EXPECT_EQ(clocks().TimeScale(), 0);
        Pass(0.5);
        EXPECT_TRUE(Screen::hidesWorld);
        Pass(1.2);
        EXPECT_FALSE(Screen::hidesWorld) << "what comes only with the first pictures would pop in";
        EXPECT_EQ(cover.Alpha(), 1);
        Pass(2.3);
        EXPECT_EQ(world().Active().Name(), end);
        ExpectOver();
    }
}

TEST_F(Transitions, AreDarkUnlessTheyAreToBeBright) {
    for (bool isBright : {false, true}) {
        TransitionUI::Load("transition test", {.invertColors = isBright});
        const SceneObject& cover = world().Persistent().Find<TransitionUI>()->object();
        float ground = cover.FindChild("bg")->Get<Image>()->Style().top.g;
        float words = cover.FindDescendant("heading")->Get<Label>()->GetColor().g;
        EXPECT_EQ(ground > words, isBright);
        Pass(5);
    }
}

TEST_F(Transitions, LeadOutOfAWorldThatIsShutDown) {
    Rooms::Open();
    EXPECT_TRUE(TransitionUI::Load("reboot"));
    Pass(2);
    EXPECT_EQ(world().Active().Name(), "reboot");
    Pass(4);
    Preloader::bLoadComplete = true;
    Pass(3);
    EXPECT_EQ(world().Active().Name(), "main");
    ExpectOver();
}

TEST_F(Transitions, WaitForTheMainSimulationButNotForEver) {
    TransitionUI::Load("main", {.waitForComplete = true});
    Pass(10);
    EXPECT_TRUE(TransitionUI::IsUnderWay());
    Preloader::bLoadComplete = true;
    Pass(2.5);
    ExpectOver();

    TransitionUI::ReloadWithoutPresentation("main");
    Pass(29);
    EXPECT_TRUE(TransitionUI::IsUnderWay());
    Pass(2);
    ExpectOver();
}

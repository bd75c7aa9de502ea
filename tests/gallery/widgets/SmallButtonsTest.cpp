#include "gallery/widgets/SmallButtons.h"
#include "gallery/widgets/StandaloneInputModuleV2.h"
#include "ui/kit/PointerCallback.h"

#include "core/PlayerPrefsUtil.h"
#include "engine/canvas/Button.h"
#include "engine/system/Application.h"
#include "engine/system/Preferences.h"
#include "gallery/widgets/ScreenFitting.h"
#include "gallery/widgets/SpareHiders.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "support/Stage.h"
#include "text/ReadableNumbers.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/AutoRotationMaintainer.h"

using namespace engine;

namespace game {

namespace {

class SmallButtons : public Stage {
protected:
    SmallButtons() { object.Add<TouchArea>(); }

    void Click(int pointer) {
        Vector2 middle = RectOf(object).AreaOnScreen().Center();
        pointers().Press(pointer, middle);
        Frame();
        pointers().Release(pointer, middle);
    }

    SceneObject& object =
        AddRect(AddCanvas(scene, "canvas").object(), "button").PlaceAt(CENTER, {0, 0}, {80, 40}).object();
    int presses = 0;
};

TEST_F(SmallButtons, ABounceEndsAtTheSizeItBeganWithHoweverOftenItIsClicked) {
    object.SetScale(2);
    object.Add<UIButtonBounce>();
    for (int i = 0; i < 3; ++i) {
        Pass(0.1);
        Click(LEFT_BUTTON);
    }
    Pass(0.15);
    EXPECT_NEAR(object.Scale().x, 2.3f, 0.02f);
    Pass(0.3);
    EXPECT_FLOAT_EQ(object.Scale().x, 2);
}

TEST_F(SmallButtons, AHeavyBounceKnowsItsSizeAndComesBackWhenThePointerLeaves) {
    auto& bounce = object.Add<EarthBounce>();
    object.SetScale(0);   // it is still on its way in
    bounce.SetStartScale({1, 1, 1});
    Frame();
    Vector2 middle = RectOf(*object.Parent()).AreaOnScreen().Center();
    object.SetScale(1);
    pointers().Press(LEFT_BUTTON, middle);
    Pass(0.2);
    EXPECT_NEAR(object.Scale().x, 0.82f, 0.001f);
    pointers().Move(LEFT_BUTTON, {5, 5});
    Pass(0.2);
    EXPECT_EQ(object.Scale().x, 1);
}

TEST_F(SmallButtons, AnAnimatedButtonActsOnceOnItsWayBack) {
    object.Add<Button>();
    auto& button = object.Add<UIAnimatedButton>();
    button.top = AddRect(object, "top");
    button.bot = AddRect(object, "base");
    button.onButtonDown = [this] { ++presses; };
    Frame();
    Click(LEFT_BUTTON);
    Pass(0.1, 0.01);
    EXPECT_EQ(presses, 0);
    Pass(0.5);
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(button.top->AnchoredPosition().y, 0);
}

TEST_F(SmallButtons, OnlyTheFirstPointerPressesInTheWorld) {
    object.Add<BaseButtonWorldSpace>().onButtonDown = [this] { ++presses; };
    Frame();
    for (int pointer : {RIGHT_BUTTON, 1, LEFT_BUTTON, 0}) Click(pointer);
    EXPECT_EQ(presses, 2);
    EXPECT_EQ(StandaloneInputModuleV2::GameObjectUnderPointer(), &object);
    pointers().Press(LEFT_BUTTON, RectOf(object).AreaOnScreen().Center());
    EXPECT_EQ(StandaloneInputModuleV2::GameObjectPressedBy(), &object);
    EXPECT_FALSE(StandaloneInputModuleV2::IsOverUI());
    pointers().Select(&object);
    EXPECT_TRUE(StandaloneInputModuleV2::IsOverUI());
}

TEST_F(SmallButtons, TheWayOutAsksTheGameFirst) {
    auto before = std::exchange(application().mayLeave, [this] { return ++presses < 0; });
    object.Add<UIExitGameButton>();
    Frame();
    Click(LEFT_BUTTON);
    EXPECT_EQ(presses, 1);
    application().mayLeave = before;
}

TEST_F(SmallButtons, AZoomButtonRemembersItsSideAndShowsItOnlyInAView) {
    object.Add<Button>();
    auto& zoom = object.Add<ZoomInOutButton>();
    Sprite in, out;
    zoom.txtOn = &in, zoom.txtOff = &out;
    zoom.icon = AddRect(object, "icon").object().Add<Image>();
    Frame();
    Click(LEFT_BUTTON);
    EXPECT_TRUE(zoom.booleanVar);
    EXPECT_EQ(zoom.icon->GetSprite(), nullptr);
}

struct Phone final : TurningScreen {
    bool isSwitchOn = true;
    Orientation requested = {};
    int directions = 0;

    void Request(Orientation orientation) override { requested = orientation; }
    void TurnAmong(int allowed) override { directions = allowed; }
    bool IsAutoRotateEnabled() const override { return isSwitchOn; }
};

TEST_F(SmallButtons, TheWayAPhoneTurnsIsChosenAndStandsStillDuringASequence) {
    using Maintainer = AutoRotationMaintainer;
    Phone phone;
    auto& button = object.Add<ChangeAutoRotation>();
    button.icon = AddRect(object, "icon").object().Add<Image>();
    button.title = AddRect(object, "title").object().Add<Label>();
    Sprite wide, upright, turning;
    button.spriteLandscape = &wide, button.spritePortrait = &upright, button.spriteAuto = &turning;
    auto& maintainer = scene.Add("rotation").Add<Maintainer>([&](Maintainer& made) { made.device = &phone; });
    Frame();
    EXPECT_EQ(phone.directions, Maintainer::kPortrait);
    EXPECT_EQ(button.icon->GetSprite(), &upright);

    constexpr int ALL = Maintainer::kPortrait | Maintainer::kLandscapeLeft | Maintainer::kLandscapeRight;
    for (auto [index, sprite, directions] : {std::tuple{Maintainer::Auto, &turning, ALL},
                                             {Maintainer::Landscape, &wide, int(Maintainer::kLandscapeLeft)},
                                             {Maintainer::Portrait, &upright, int(Maintainer::kPortrait)},
                                             {Maintainer::Auto, &turning, ALL}}) {
        Click(LEFT_BUTTON);
        EXPECT_EQ(preferences().GetInt(Maintainer::kOIndex), index);
        EXPECT_EQ(button.icon->GetSprite(), sprite);
        EXPECT_EQ(phone.directions, directions);
    }
    {
        RotationHold hold;
        maintainer.OnApplicationFocus(true);
        EXPECT_EQ(phone.directions, Maintainer::kLandscapeLeft);
        EXPECT_EQ(preferences().GetInt(Maintainer::kOIndex), Maintainer::Auto);
    }
    EXPECT_EQ(phone.directions, ALL);

    // The phone's own switch comes first.
    phone.isSwitchOn = false;
    maintainer.OnApplicationFocus(true);
    EXPECT_EQ(phone.directions, 0);
    Click(LEFT_BUTTON);
    EXPECT_EQ(phone.requested, TurningScreen::Orientation::LandscapeLeft);
}

TEST_F(SmallButtons, AMaskLiesOverThoseThatAreDisabled) {
    auto& button = object.Add<UIZezButton>();
    button.disabledMask = AddRect(object, "mask").object();
    button.onButtonDown = [this] { ++presses; };
    for (bool isDisabled : {true, false}) {
        button.isDisabled = isDisabled;
        Frame();
        Click(LEFT_BUTTON);
        EXPECT_EQ(button.disabledMask->IsActive(), isDisabled);
        EXPECT_EQ(presses, isDisabled ? 0 : 1);
    }
}

TEST_F(SmallButtons, AnyPointerClosesWhatIsOnlyThere) {
    SceneObject& note = scene.Add("note");
    Ref<SceneObject> left = note;
    object.Add<CloseGameObjectOnClick>().go = note;
    Frame();
    Click(RIGHT_BUTTON);
    Frame();
    EXPECT_FALSE(left);
}

TEST_F(SmallButtons, AClickGoesOnToTheNextNotation) {
    SetNotation(NumberNotation::Custom);
    Label& example = AddRect(object, "example").object().Add<Label>();
    object.Add<UINumTypeDisplay>([&](UINumTypeDisplay& display) { display.text = example; });
    Frame();
    EXPECT_EQ(example.Text(), "1GG");
    Click(RIGHT_BUTTON);
    EXPECT_EQ(example.Text(), "1GG");
    Click(LEFT_BUTTON);
    EXPECT_EQ(example.Text(), "1Dc");
    EXPECT_EQ(CurrentNotation(), NumberNotation::Normal);
    PlayerPrefsUtil::SetInt("UI_Display", 5);
    Click(LEFT_BUTTON);
    EXPECT_EQ(PlayerPrefsUtil::GetInt("UI_Display"), 0) << "a choice that nobody can have made";
}

TEST_F(SmallButtons, TheBrainSelectsTheIdeasForTheFirstPointer) {
    RegisterItems(SimulationOrigin::MainSimulation);
    GameViewTechTree::SetCurrentInfo(nullptr);
    object.Add<BrainSelectToolTip>();
    Frame();
    Click(RIGHT_BUTTON);
    EXPECT_EQ(GameViewTechTree::CurrentInfo(), nullptr);
    Click(LEFT_BUTTON);
    EXPECT_EQ(GameViewTechTree::CurrentInfo(), &*"item_click_ideas"_item);
}

TEST(SafeArea, IsEvenAtTheSidesInLandscapeAndClearOfTheBottomInPortrait) {
    using enum GameOrientation;
    auto areaOf = SafeAreaAdjust::GetLayoutSafeArea;
    EXPECT_EQ(areaOf({{80, 30}, {1990, 1000}}, {2000, 1000}, Landscape, false), Rect({80, 0}, {1920, 1000}));
    EXPECT_EQ(areaOf({{10, 0}, {990, 1900}}, {1000, 2000}, Portrait, false), Rect({0, 20}, {1000, 1900}));
    EXPECT_EQ(areaOf({{10, -5}, {5000, 12}}, {1000, 2000}, Portrait, true), Rect({10, 12}, {1000, 12}));
}

}   // namespace

}   // namespace game

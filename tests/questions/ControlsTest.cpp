// Does whatever can be pressed look like it, and tell what it is?

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Reach.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/Toggle.h"
#include "engine/render/Screen.h"
#include "support/Goods.h"
#include "support/WholeGame.h"
#include "support/looks/WellDrawn.h"
#include "ui/UIManager.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/kit/TabStrip.h"
#include "ui/kit/UIToggleButton.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

using namespace engine;

namespace {

class Controls : public WholeGame {
protected:
    // Asks in each world: of the HUD alone, with its list open, and of the settings.
    void OnEachScreen(const std::function<void()>& ask) {
        for (SimulationOrigin world : SIMULATIONS) {
            SCOPED_TRACE(engine::NameOf(world));
            Open(world);
            PassTitle();
            OwnOneOfEach();
            Pass(3, 0.05);
            ask();
            ui().hud->SetState(HudState::Split);
            Pass(1, 0.05);
            ask();
            ui().ShowOptions();
            Pass(1, 0.05);
            ask();
            Kill();
        }
    }
    static std::vector<Control*> All() {
        std::vector<Control*> controls = PressableControls();
        std::erase_if(controls, [](const Control* control) { return !control->object().GetInParents<UIManager>(); });
        return controls;
    }
    static float BrightnessOf(const Graphic& sign) {
        const Color& color = sign.GetColor();
        return (color.r + color.g + color.b) * color.a;
    }
    static void ExpectToStandWhereItWasPressed(const Slider& slider);
    void ExpectToTurnWithEachPress(const Toggle& toggle);
};

void Controls::ExpectToStandWhereItWasPressed(const Slider& slider) {
    SCOPED_TRACE(PathOf(slider.object()));
    Rect track = slider.handle->Parent()->AreaOnScreen();
    for (float way : {0.f, 0.5f, 1.f}) {
        float pressed = track.min.x + track.Width() * way;
        pointers().Press(LEFT_BUTTON, {pressed, track.Center().y});
        pointers().LetGo();
        EXPECT_NEAR(slider.Value(), std::lerp(slider.Min(), slider.Max(), way), slider.Max() / 10);
        EXPECT_NEAR(slider.handle->AreaOnScreen().Center().x, pressed, track.Width() / 10);
        EXPECT_NEAR(slider.bar->AreaOnScreen().max.x, pressed, track.Width() / 10);
    }
}

void Controls::ExpectToTurnWithEachPress(const Toggle& toggle) {
    SCOPED_TRACE(PathOf(toggle.object()));
    const bool wasOn = toggle.IsOn();
    for (int presses = 0; presses <= 2; ++presses) {
        if (presses > 0) {
            pointers().Press(LEFT_BUTTON, *MiddleOf(toggle.object()));
            pointers().Release(LEFT_BUTTON, *MiddleOf(toggle.object()));
            Pass(0.3, 0.05);
        }
        EXPECT_EQ(toggle.IsOn(), wasOn == (presses % 2 == 0));
        EXPECT_EQ(toggle.knob->AreaOnScreen().Center().x > toggle.knob->Parent()->AreaOnScreen().Center().x,
                  toggle.IsOn());
        EXPECT_EQ(toggle.mark->IsActive(), toggle.IsOn());
    }
}

}   // namespace

TEST_F(Controls, AreDimWhileTheyAreDisabled) {
    OnEachScreen([&] {
        int dimmed = 0;
        for (Control* control : All()) {
            float alpha = AlphaOf(control->object());
            control->SetInteractable(false);
            float whileDisabled = AlphaOf(control->object());
            control->SetInteractable(true);
            dimmed += whileDisabled < alpha;
            EXPECT_LE(whileDisabled, alpha) << PathOf(control->object()) << " is brighter while it is disabled";
            EXPECT_EQ(AlphaOf(control->object()), alpha)
                << PathOf(control->object()) << " looks different after it was disabled";
        }
        EXPECT_GT(dimmed, 5);
    });
}

TEST_F(Controls, ShineUnderTheMouse) {
    auto lightOf = [](const Control& control) {
        float light = 0;
        for (const Graphic* part : control.object().GetAllInChildren<Graphic>())
            if (part->object().name == "light") light += part->GetColor().a;
        return light;
    };
    OnEachScreen([&] {
        int shining = 0;
        for (Control* control : All()) {
            pointers().Move(LEFT_BUTTON, {0, 0});
            Pass(0.2, 0.05);
            float before = lightOf(*control);
            pointers().Move(LEFT_BUTTON, *MiddleOf(control->object()));
            Pass(0.2, 0.05);
            shining += lightOf(*control) > before;
            EXPECT_GE(lightOf(*control), before) << PathOf(control->object()) << " is darker under the mouse";
        }
        EXPECT_GT(shining, 5);
    });
}

TEST_F(Controls, ThatAreTabsAreLitWhileTheyAreOpen) {
    struct Tab {
        Ref<UIButtonBase> button;
        Ref<Graphic> sign;
    };
    OnEachScreen([&] {
        std::vector<std::vector<Tab>> rows;
        for (TabStrip* strip : ui().object().GetAllInChildren<TabStrip>()) {
            std::vector<Tab>& row = rows.emplace_back();
            for (const Ref<SimpleTab>& tab : strip->tabs) row.push_back({tab->Get<UIButtonBase>(), tab->text.Get()});
        }
        if (!UIBasePanel::HasActivePanels()) {
            std::vector<Tab>& row = rows.emplace_back();
            for (UIToggleButton* tab : ui().hud->Dashboard->GetStoreButtons()) row.push_back({tab, tab->sign.Get()});
        }
        for (const std::vector<Tab>& row : rows)
            for (const Tab& tab : row) {
                if (!tab.button || !CanBePressed(tab.button->object())) continue;
                tab.button->TryPressButton();
                Pass(0.6, 0.05);
                for (const Tab& other : row)
                    if (&other != &tab && tab.button && other.button && other.button->object().IsActiveInScene())
                        EXPECT_GT(BrightnessOf(*tab.sign), BrightnessOf(*other.sign))
                            << PathOf(other.button->object()) << " is lit while " << tab.button->object().name
                            << " is open";
            }
    });
}

TEST_F(Controls, AreNamedWithinTheWindow) {
    OnEachScreen([&] {
        for (Control* control : All()) {
            if (!control->object().GetInChildren<HoverName>()) continue;
            Vector2 place = *MiddleOf(control->object());
            pointers().Move(LEFT_BUTTON, place);
            Pass(0.6, 0.05);
            for (const Canvas* sign : ui().object().GetAllInChildren<Canvas>()) {
                if (sign->object().name != "name") continue;
                Rect area = RectOf(sign->object()).AreaOnScreen(), window{{0, 0}, {screen().width, screen().height}};
                EXPECT_TRUE(window.Contains(area.min) && window.Contains(area.max) && !area.Contains(place))
                    << '"' << sign->object().GetInChildren<Label>()->Text()
                    << "\" lies below the mouse or reaches out of the window";
            }
        }
    });
}

TEST_F(Controls, ShowTheirValueWhereItWasPressed) {
    Open();
    ui().ShowOptions();
    Pass(1.5, 0.05);
    int count = 0;
    for (Control* control : All()) {
        if (auto* slider = dynamic_cast<Slider*>(control)) ExpectToStandWhereItWasPressed(*slider), ++count;
        if (auto* toggle = dynamic_cast<Toggle*>(control)) ExpectToTurnWithEachPress(*toggle), ++count;
    }
    EXPECT_GT(count, 3);
}

}   // namespace game

// Does whatever can be pressed look like it, and tell what it is?

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Reach.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/Toggle.h"
#include "engine/render/Screen.h"
#include "support/InEvent.h"
#include "support/WellDrawn.h"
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

class Controls : public InEvent {
protected:
    // Calls it for what the player of each world can see: the world alone, beside its open list, and below the
    // settings.
    void OnEachScreen(const std::function<void()>& ask) {
        for (std::string_view scene : {"main", "lte_template", "lte_beyond", "tea"}) {
            SCOPED_TRACE(scene);
            scene == "tea" ? OpenScene("tea") : Open(scene);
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
};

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
            EXPECT_LE(whileDisabled, alpha) << control->object().name << " is brighter while it is disabled";
            EXPECT_EQ(AlphaOf(control->object()), alpha) << control->object().name << " has been disabled once";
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
            EXPECT_GE(lightOf(*control), before) << control->object().name << " is darker under the mouse";
        }
        EXPECT_GT(shining, 5);
    });
}

TEST_F(Controls, ThatAreTabsAreLitWhileTheyAreOpen) {
    OnEachScreen([&] {
        std::vector<std::pair<Ref<SceneObject>, std::vector<std::pair<Ref<UIButtonBase>, const Graphic*>>>> rows;
        for (TabStrip* strip : ui().object().GetAllInChildren<TabStrip>()) {
            auto& [row, tabs] = rows.emplace_back(strip->object(), 0);
            for (const Ref<SimpleTab>& tab : strip->tabs) tabs.emplace_back(tab->Get<UIButtonBase>(), tab->text.Get());
        }
        if (!UIBasePanel::HasActivePanels()) {
            auto& [row, tabs] = rows.emplace_back(ui().hud->object(), 0);
            for (UIToggleButton* tab : ui().hud->Dashboard->GetStoreButtons()) tabs.emplace_back(tab, tab->sign.Get());
        }
        for (auto& [row, tabs] : rows)
            for (auto& [tab, sign] : tabs) {
                if (!row || !tab || !CanBePressed(tab->object())) continue;
                tab->TryPressButton();
                Pass(0.6, 0.05);
                for (auto& [other, otherSign] : tabs)
                    if (tab && other && other != tab && other->object().IsActiveInScene())
                        EXPECT_GT(BrightnessOf(*sign), BrightnessOf(*otherSign))
                            << other->object().name << " is lit while " << tab->object().name << " is open";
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
                    << sign->object().GetInChildren<Label>()->Text();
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
        const std::string& name = control->object().name;
        if (auto* slider = dynamic_cast<Slider*>(control)) {
            Rect track = slider->handle->Parent()->AreaOnScreen();
            for (float way : {0.f, 0.5f, 1.f}) {
                pointers().Press(LEFT_BUTTON, track.min + track.Size() * Vector2(way, 0.5f));
                pointers().LetGo();
                EXPECT_NEAR(slider->Value(), std::lerp(slider->Min(), slider->Max(), way), slider->Max() / 10) << name;
                for (float place : {slider->handle->AreaOnScreen().Center().x, slider->bar->AreaOnScreen().max.x})
                    EXPECT_NEAR(place, track.min.x + track.Width() * way, track.Width() / 10) << name;
            }
            ++count;
        } else if (auto* toggle = dynamic_cast<Toggle*>(control)) {
            for (int press = 0; press < 2; ++press) {
                pointers().Press(LEFT_BUTTON, *MiddleOf(toggle->object()));
                pointers().Release(LEFT_BUTTON, *MiddleOf(toggle->object()));
                Pass(0.3, 0.05);
                Rect knob = toggle->knob->AreaOnScreen(), track = toggle->knob->Parent()->AreaOnScreen();
                EXPECT_EQ(knob.Center().x > track.Center().x, toggle->IsOn()) << name;
                EXPECT_EQ(toggle->mark->IsActive(), toggle->IsOn()) << name;
            }
            ++count;
        }
    }
    EXPECT_GT(count, 3);
}

}   // namespace game

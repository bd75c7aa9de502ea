#include "social/level/LevelHud.h"

#include "economy/Calculator.h"
#include "presentation/audio/AudioController.h"
#include "social/rules/PlayerLevel.h"
#include "text/LocalizedUiText.h"
#include "text/TextCache.h"
#include "ui/UIManager.h"
#include "ui/hud/HudMeter.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

namespace {

int Level() { return "stat_total_player_level"_item->OwnedInt(); }

void Explain(const char* header, const std::string& body) {
    ui().ShowDecisionPanel({.headerText = header,
                            .bodyText = body,
                            .sprite = FindInlineSprite(101),
                            .spriteHeight = 90,
                            .buttonParams = {{.color = Look::MAIN, .text = "w_gotit"}},
                            .pause = false,
                            .dismissOnBackgroundTouch = true});
}

void ExplainLevels() {
    ReadableFraction way{PlayerLevel::GetExpProgress(), PlayerLevel::GetExpGoal()};
    Explain("level_header", Format("a_simulation_level_info", Level() + 1, way.Text()));
}

// Once a level was earned, it asks for a press, and breathes like a tile that can be bought.
struct UIPlayerLevel final : HudMeter {
    void OnFixedStep() override {
        bar->SetFillAmount(PlayerLevel::GetNormalizedProgress());
        bool isReadyNow = PlayerLevel::playerCanLevelUp();
        if (std::exchange(isReady, isReadyNow) != isReadyNow) {
            text.Reset();
            ShowGlass();
            if (isReady) AudioController::getSingleton().PlaySfx("Reality_Simulation_Level_Up_Ready");
            scaling = isReady ? ScaleTo(object(), 1.045f, 2_s).Ease(InOutSine).PingPong()
                              : ScaleTo(object(), 1, 0.6_s).Ease(OutBack);
        }
        text.UpdateText(*name, Level());
    }

    void Press() {
        OnFixedStep();
        if (!isReady) return ExplainLevels();
        PlayerLevel::LevelUp();
        AudioController::getSingleton().PlaySfx("Reality_Simulation_Level_Up");
        object().SetScale(1.15f);
        OnFixedStep();
        ItemInfo& isExplained = *"achievement_tut_simlevel_trigger"_item;
        if (isExplained.OwnsAnyAmountOf()) return;
        isExplained.SetOwned(1);
        Explain("sim_popup_7", Format("sim_popup_7_desc", Level()));
    }

private:
    void ShowGlass() {
        ImageStyle glass = Look::Glass(Look::BUTTON_RADIUS);
        if (isReady) {
            glass.border = Look::BEYOND;
            glass.borderWidth = 2;
            glass.glow = Look::BEYOND.WithAlpha(0.45f);
            glass.glowOffset = {0, 0};
        }
        object().Child(0).Get<Image>()->SetStyle(glass);
    }

    TextCache<int> text{
        [this](int level) { return isReady ? Format("level_waits", level + 1) : Format("level_reached", level); }};
    bool isReady = false;
    Tween scaling;
};

}   // namespace

void AddLevelHud(SceneObject& column) {
    auto press = [&column] { column.GetInChildren<UIPlayerLevel>()->Press(); };
    auto& level = AddMeter<UIPlayerLevel>(column, "level", Look::BEYOND, press);
    UIPopupManager::SetTarget(CurrencyType::LEVELPOINT, RectOf(level.object()));
    AddHoverName(level.object(), "level_hint");
    ShowWhile(level.object(), Gates::InTheWorld(Calculator::HasPrestigedMainSim));
}

}   // namespace game

/*
 * Adds the meter of the player's level to a HUD column. Each fixed step refreshes its bar and
 * texts, and changes its glass and motion when a level becomes ready or has been taken. A press
 * starts the level-up, opens the tab of chips or shows a popup, depending on what waits.
 */
#include "social/level/LevelHud.h"

#include "economy/Calculator.h"
#include "game/rules/NewLife.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/rules/ResearchChips.h"
#include "social/level/LevelCutscenes.h"
#include "social/level/UIPlayerLevel.h"
#include "social/rules/PlayerLevel.h"
#include "text/LocalizedUiText.h"
#include "text/TextCache.h"
#include "ui/UIManager.h"
#include "ui/hud/HudMeter.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

namespace {

int Level() { return "stat_total_player_level"_item->OwnedInt(); }

// It shows the level and the chips that wait. Once a level was earned, it asks for a press, and breathes like a tile
// that can be bought.
struct ResearchLevelUpButton final : HudMeter {
    void OnFixedStep() override {
        bar->SetFillAmount(PlayerLevel::GetNormalizedProgress());
        bool isReadyNow = PlayerLevel::playerCanLevelUp();
        // True only in the step where readiness flips, so the glass and the tween aren't set anew
        // at each step.
        if (std::exchange(isReady, isReadyNow) != isReadyNow) {
            // The cache goes by the level's number, which stays the same while the wording
            // changes: at level 4 "reached 4" becomes "waits 5". Without the reset the old words
            // would stay.
            text.Reset();
            ShowGlass();
            if (isReady) Announce();
            scaling = isReady ? ScaleTo(object(), 1.045f, 2_s).Ease(InOutSine).PingPong()
                              : ScaleTo(object(), 1, 0.6_s).Ease(OutBack);
        }
        text.UpdateText(*name, Level());
        chips.UpdateText(*note, ResearchChips::Available());
    }

    void Press() {
        // Brings isReady up to date, so the press acts on the present progress and not on that of
        // the last step.
        OnFixedStep();
        // A ready level goes before waiting chips, and the popup comes last.
        if (!isReady && ResearchChips::Available() > 0)
            return AscensionUI::instance->OpenTab(AbstractDashboard::PanelState::ResearchChips);
        if (!isReady) return UIPlayerLevel::ShowComplexityPopup();
        // While a new life is in progress, a press on a ready level does nothing.
        if (!newLifeInProgress) LevelUpWithCutscene();
    }

    void OnEnable() override { UIPopupManager::SetTarget(CurrencyType::LEVELPOINT, note->rect()); }

private:
    // Once for each level, in whichever view.
    static void Announce() {
        static Lasting<int> announced = 0;
        // Stores the current level and compares it with the one announced before, so a meter built
        // again at the same level stays silent.
        if (std::exchange(*announced, Level()) == Level()) return;
        AudioController::getSingleton().PlaySfx("Reality_Simulation_Level_Up_Ready");
        ui().LevelUpFlash(2_s, Look::BEYOND);
    }

    void ShowGlass() {
        // Begins from the plain glass each time, which also takes the border and glow away once
        // the level is taken.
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
    TextCache<int> chips{[](int count) { return count > 0 ? fmt::format("{} {}", levelPointText, count) : ""; }};
    bool isReady = false;
    Tween scaling;
};

}   // namespace

void AddLevelHud(SceneObject& column) {
    // Looks the button up when pressed, because this action is needed before the meter exists.
    auto press = [&column] { column.GetInChildren<ResearchLevelUpButton>()->Press(); };
    auto& level = AddMeter<ResearchLevelUpButton>(column, "level", Look::BEYOND, press);
    UIPopupManager::SetTarget(CurrencyType::LEVELPOINT, RectOf(level.object()));
    AddHoverName(level.object(), "level_hint");
    ShowWhile(level.object(), Gates::InTheWorld(Calculator::HasPrestigedMainSim));
}

}   // namespace game

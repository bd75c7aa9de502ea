#include "level/LevelHud.h"

#include "core/ConstantColors.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemUnlocks.h"
#include "level/LevelCutscenes.h"
#include "level/UIPlayerLevel.h"
#include "level/rules/PlayerLevel.h"
#include "nanobots/rules/AutomationManager.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/rules/ResearchChips.h"
#include "text/LocalizedUiText.h"
#include "text/TextCache.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/HudMeter.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

namespace {

int Level() { return "stat_total_player_level"_item->OwnedInt(); }

// The meter of the simulation's level, with the chips that wait. Once a level was earned, it asks for a press, and
// swells and shrinks like a tile that can be bought. It flashes when a level was taken, and when a level has opened a
// node or failed to.
struct MapRoomButton final : HudMeter {
    void OnCreate() override {
        OnSimScoreUnlock.Connect(this, [this] { Flash({0, 1, 0}, 1_s, 0.3_s); });
        OnSimScoreUnlockFail.Connect(this, [this] { Flash({1, 0, 0}, 0.5_s, 0.3_s); });
        OnReturnFromLevelUp.Connect(this, [this] {
            Flash(Constants::COLOR_LEVEL_UP, 2_s, 2_s);
            name->object().SetScale(2);
            ScaleTo(name->object(), 1, 2_s).Ease(OutQuad);
        });
    }

    // A panel may hold the time before the first step.
    void OnEnable() override { text.UpdateText(*name, Level()); }

    void OnFixedStep() override {
        bar->SetFillAmount(PlayerLevel::GetNormalizedProgress());
        bool isReadyNow = PlayerLevel::playerCanLevelUp();
        if (std::exchange(isReady, isReadyNow) != isReadyNow) {
            text.Reset();
            chips.Reset();
            ShowGlass();
            scaling = isReady ? ScaleTo(object(), 1.045f, 2_s).Ease(InOutSine).PingPong()
                              : ScaleTo(object(), 1, 0.6_s).Ease(OutBack);
        }
        if (isReady && !showRuns && !GameController::changesScene) Announce();
        bool isFar = !isReady && ResearchChips::Available() == 0 && PlayerLevel::GetNormalizedProgress() < NEAR;
        if (isFar != IsFolded()) text.Reset();
        Fold(isFar);
        note->object().SetActive(!isFar);   // no chip waits then, and an empty note would widen the button
        if (flashing.IsDone()) ShowColors(WHITE, 0, 0);
        text.UpdateText(*name, Level());
        chips.UpdateText(*note, ResearchChips::Available());
    }

    void Press() {
        OnFixedStep();
        if (AutomationManager::isAutomationBuyModeOn) return AutomationManager::TurnAutomationBuyModeOnOff(false);
        // The page of the level comes with the first level-up.
        if (!isReady)
            return PlayerLevel::currentLevel() > 1 ? ShowSimLevelStats() : UIPlayerLevel::ShowComplexityPopup();
        if (!showRuns) LevelUpWithCutscene();
    }

private:
    static constexpr float NEAR = 0.8f;   // from this part of the way to the next level on, the meter is unfolded

    static void ShowSimLevelStats() {
        AscensionUI::instance->OpenTab(AbstractDashboard::PanelState::ResearchChips);
        ui().hud->SetState(HudState::Maximized);
    }

    // Colours the bar for `duration`, and the text for `ofText`.
    void Flash(const Color& color, Duration duration, Duration ofText) {
        flashing = Drive(*this, duration, [=, this](float t) {
                       ShowColors(color, 1 - t, std::max(0.f, 1 - t * float(duration / ofText)));
                   }).InRealTime();   // the panel that explains a refusal stops the game
    }

    void ShowColors(const Color& flash, float onBar, float onText) {
        name->SetColor(Mix(Level() < 1 ? Look::NOTE : Look::TEXT, flash, onText));
        Look::SetBarColor(*bar, Mix(Look::BEYOND, flash, onBar));
    }

    // Tells once of each level that was earned, in any view, and again when the player comes back from another world.
    void Announce() {
        static Lasting<std::pair<int64_t, int>> announced;
        std::pair now(GameScene::StartCount(), Level());
        if (std::exchange(*announced, now) == now) return;
        AudioController::getSingleton().PlaySfx("Reality_Simulation_Level_Up_Ready"_sound);
        ui().LevelUpFlash(2_s, Look::BEYOND.WithAlpha(0.35f));   // faint: the player may be reading
        SendRing();
    }

    // A ring that grows out of the meter and fades.
    void SendRing() {
        constexpr float SIZE = 20, GROWTH = 30;
        Image& ring = AddRect(object(), "ring").PlaceAt(CENTER, {0, 0}, Vector2(SIZE)).object().Add<Image>();
        ring.object().Add<LayoutElement>().SetIgnored(true);
        ring.takesPointer = false;
        Drive(ring.object(), 5_s, [&ring](float t) {
            float scale = std::lerp(1.f, GROWTH, t);
            ring.object().SetScale(scale);
            ring.SetStyle({.top = CLEAR,
                           .bottom = CLEAR,
                           .radius = SIZE,
                           .border = Look::BEYOND.WithAlpha(1 - t),
                           .borderWidth = 2 / scale});
        }).Then([&ring] { ring.object().Destroy(); });
    }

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

    TextCache<int> text{[this](int level) {
        if (IsFolded()) return fmt::format("<sprite=101> {}", level);
        return isReady ? Format("level_waits", level + 1) : Format("level_reached", level);
    }};
    // The chips are hidden while a level waits: a press takes that level.
    TextCache<int> chips{
        [this](int count) { return count > 0 && !isReady ? fmt::format("{} {}", levelPointText, count) : ""; }};
    bool isReady = false;
    Tween scaling, flashing;
};

}   // namespace

void AddLevelHud(SceneObject& column) {
    auto press = [&column] { column.GetInChildren<MapRoomButton>()->Press(); };
    auto& level = AddMeter<MapRoomButton>(column, "level", Look::BEYOND, press);
    Look::KeepToOneLine(*level.name);
    UIPopupManager::SetTarget(CurrencyType::LEVELPOINT, level.note->rect());
    AddHoverName(level.object(), "level_hint");
    ShowWhile(level.object(), Gates::InTheWorld(Calculator::HasPrestigedMainSim));
}

}   // namespace game

/*
 * Plays two sequences built on LevelSequence: one celebrates levels that were just taken, the
 * other unveils an item that a level has opened. Show asks MakeRoom for an object that covers the
 * screen and gives up quietly on null; otherwise it adds the component and hands it the data. From
 * there the base class leads through Appear, Reveal, Return and Returned. Levels are taken and
 * saved before their sequence begins, so a skipped one costs the player nothing.
 */
#include "level/LevelCutscenes.h"

#include "core/ConstantColors.h"
#include "core/GameController.h"
#include "engine/render/Screen.h"
#include "items/ItemEffectText.h"
#include "items/ItemLiterals.h"
#include "level/LevelHud.h"
#include "level/LevelSequence.h"
#include "level/rules/PlayerLevel.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/materials/GlitchEffects.h"
#include "prestige/engine/EngineLook.h"
#include "save/SaveSystem.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

using namespace EngineLook;
using LocalizedUiText::Format;

namespace {

class ResearchLevelUpCutscene final : public LevelSequence {
public:
    static void Show(int from, int to) {
        SceneObject* room = MakeRoom("level up");
        if (!room) return;
        room->Add<ResearchLevelUpCutscene>([=](ResearchLevelUpCutscene& cutscene) {
            cutscene.startLevel = from;
            cutscene.nextLevel = to;
        });
    }

private:
    void Appear() override {
        FlySemblanceIn();
        nameText = AddLine(-110, 24, Look::NOTE, "w_level");
        levelText = AddLine(-165, 64, Look::TEXT, fmt::to_string(startLevel));
    }

    Routine Reveal() override {
        BurstSemblance();
        Look::SetTerm(*nameText, "w_level_up");
        nameText->SetColor(Color::Hex(0xdce9ff));
        co_await Drive(*this, 1_s, [this](float t) {
            // Rounding up shows the next number as soon as the count moves. From 3 to 5, an eased
            // t of 0.1 gives 3.2 and shows 4, and just above 0.5 it already shows 5.
            std::string level = fmt::to_string(std::ceil(std::lerp(float(startLevel), float(nextLevel), t)));
            // Frames that give the same number leave here, so that each new number bumps once.
            if (level == levelText->Text()) return;
            Look::SetTerm(*levelText, level);
            popping = Bump(levelText->object(), 2, 1_s);
        }).Ease(OutQuad);
        // One chip for each level: from 3 to 5 makes 2.
        int chips = nextLevel - startLevel;
        Bump(AddLine(-235, 24, CHIPS, Format("level_reward", chips)).object());
        co_await 0.3_s;
    }

    // Raised while the dark screen still covers the world, so the meter's flash is already running
    // when it comes into view.
    void Return() override { OnReturnFromLevelUp.Raise(); }

    void Returned() override {
        BurstLevelPoints(nextLevel - startLevel);
        ExplainLevelsOnce();
    }

    int startLevel = 0, nextLevel = 0;
    Ref<Label> nameText, levelText;
    Tween popping;
};

class SimSimScoreUnlockCutscene final : public LevelSequence {
public:
    static void Show(ItemInfo& item) {
        SceneObject* room = MakeRoom("level unlock");
        if (!room) return;
        // After the check, so that a skipped sequence makes no sound.
        AudioController::getSingleton().PlaySfx("Reality_Simulation_Level_Node_Unlock_Appear"_sound);
        room->Add<SimSimScoreUnlockCutscene>([&](SimSimScoreUnlockCutscene& cutscene) { cutscene.itemInfo = item; });
    }

private:
    static constexpr float LENS = 190;

    // The lock lies over the tile, and hides it.
    void Appear() override {
        tile = AddPlace("tile", -300, {LENS, LENS});
        Look::AddLens(*tile, "life", itemInfo->icon(), Look::LIFE, LENS).takesPointer = false;
        lock = Look::AddLens(*tile, "lock", FindSprite("ui/icons/locked"), Look::BEYOND, LENS);
        lock->takesPointer = false;
        MoveAnchoredYTo(RectOf(*tile), MIDDLE, 2_s).Ease(OutExpo);
        Turn(360, 2_s).Ease(OutExpo);
        nameText = AddLine(-80, 30, Look::HIGHLIGHT, "d_unlock_8");
        Arrive(*nameText, 0.3_s);
        levelText = AddLine(-125, 17, Look::NOTE, Format("level_reached", itemInfo->GetRequiredSimScore()));
        Arrive(*levelText, 0.3_s);
    }

    static void Arrive(Label& words, Duration duration) {
        CanvasGroup& group = words.object().Add<CanvasGroup>();
        group.SetAlpha(0);
        FadeTo(group, 1, duration);
        words.object().SetScale(0.5f);
        ScaleTo(words.object(), 1, duration).Ease(OutBack);
    }

    // Turns the tile about its upright axis, like a coin.
    Tween& Turn(float degrees, Duration duration) {
        return turning = Drive(*this, duration, [=, this](float t) {
                   // The width follows the cosine without its sign, so the icons aren't mirrored.
                   // With 180 degrees, t = 0.5 gives cos 90° = 0, edge-on, and t = 1 gives full
                   // width again. A turn has to be a multiple of 180, or the tile stays narrow.
                   tile->SetScale({std::abs(std::cos(glm::radians(degrees * t))), 1, 1});
               });
    }

    // The camera's own glitch would be hidden behind this screen.
    void Glitch() {
        object().Add<UIGlitchOverlay>([this](UIGlitchOverlay& glitch) {
            glitch.GlitchInterval = 0.37f;
            glitch.GlitchRate = 0.1f;
            glitch.FadeOutDelay = 0.2f;
            glitch.FadeOutTime = 0.05f;
            glitch.shakeTarget = RectOf(*stage);
        });
    }

    Routine Reveal() override {
        AudioController::getSingleton().PlaySfx("Reality_Simulation_Level_Node_Unlock_Flip"_sound);
        Glitch();
        // The turn, the dissolve and the fade aren't awaited, so they run side by side. The waits
        // of 0.6 s and 0.4 s below add up to the second after which they are done.
        Turn(180, 1_s).Ease(InOutQuad);
        Drive(*lock, 1_s, [this](float t) { lock->SetDissolve(t); });
        FadeTo(lock->object().Add<CanvasGroup>(), 0, 0.6_s).Delay(0.4_s);
        // The description comes to nearly the same height, so this line has to go.
        levelText->object().SetActive(false);
        Look::SetTerm(*nameText, itemInfo->DisplayName());
        nameText->SetColor(WHITE);
        co_await 0.6_s;
        Burst(MIDDLE, Look::LIFE);
        co_await 0.4_s;
        std::string effect = GetEffectText(*itemInfo, false, true);
        // Without an effect text the description stands alone, with no blank line before it.
        Arrive(AddLine(-130, Look::TEXT_SIZE, Look::TEXT,
                       effect + (effect.empty() ? "" : "\n\n") + itemInfo->Description()),
               0.5_s);
        co_await 0.5_s;
    }

    void Return() override {
        // The screen is still covered here, so the jump to the item isn't seen. The zoom back to
        // the view's own fov goes on while the cover fades.
        GameController::CenterMapOnItem(itemInfo.Get(), true);
        CameraHandler& camera = *GameController::camHandler;
        camera.SetZoom(5);
        camera.ZoomTo(GameController::CurrentView()->fov, 1);
    }

    Ref<ItemInfo> itemInfo;
    Ref<SceneObject> tile;
    Ref<Image> lock;
    Ref<Label> nameText, levelText;
    Tween turning;
};

}   // namespace

void LevelUpWithCutscene() {
    int before = int(PlayerLevel::currentLevel());
    PlayerLevel::LevelUp();
    // LevelUp only queues a save. Saving here keeps the new levels even if the game ends during
    // the show.
    SaveSystem::SaveGame();
    ResearchLevelUpCutscene::Show(before, int(PlayerLevel::currentLevel()));
}

void DoSimUnlockCutscene(ItemInfo& item) { SimSimScoreUnlockCutscene::Show(item); }

void TestNodeCutscene() { DoSimUnlockCutscene(*"item_enzymes"_item); }

}   // namespace game

#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "events/fetus/BabySkin.h"
#include "events/rules/Pregnancy.h"

namespace engine {
class Animator;
}

namespace game {

class ItemInfo;

// The unborn child in its garden. Each new month is a reveal in which it grows; in the ninth it turns head down, and at
// its birth it sinks out of sight. How far it has come is decided by the items that the player owns.
class LteFetusGrowthController final : public engine::Component {
public:
    static constexpr float FRAMES_A_SECOND = 25, PLAYBACK_SPEED = 0.5f;

    // Months count from 1 here. The object appears with its month.
    struct MonthObject {
        int month;
        engine::Ref<engine::SceneObject> object;
    };
    struct FrameObjectToggle {
        float frame;
        engine::Ref<engine::SceneObject> object;
        bool shows;
    };

    Pregnancy pregnancy;
    engine::Ref<engine::Animator> animator;   // plays the clip "Scene"
    // The womb, which grows, and the child within it, which turns and sinks.
    engine::Ref<engine::SceneObject> monthOneScaleRoot, monthNineFlipRoot;
    engine::Ref<engine::SceneObject> cradle;   // takes the place of womb and child after the birth
    BabySkin skin;
    std::vector<MonthObject> monthObjects;
    std::vector<FrameObjectToggle> frameObjectToggles;
    float yRot = 0, monthNineHeightOffset = 1, birthDropDistance = 40;

    void OnPrepareGarden();   // shows the child as far as the items say

    int lastDisplayedMonth = -1;   // counted from 0
    float currentAnimationFrame = 0;

private:
    void OnItemBought(ItemInfo& item);
    void RevealWaiting();
    void AnimationCallback(int month);
    void PlaySegment(int month);
    void BeginBirthDrop();

    void ShowMonth(int month);   // shows the child as at the end of the month, without a reveal
    void ShowBorn();
    void HoldAt(float frame);
    void FinishMoves();

    std::vector<engine::Ref<ItemInfo>> waiting;   // items that were bought while a badge was shown
    engine::Tween growing, turning, sinking;
};

}   // namespace game

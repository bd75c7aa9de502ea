#pragma once

#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "research/rules/PredictionMatrix.h"

namespace game {

class PredictionMatrixUnit;

// A band of light that runs once over what it stands on.
class PredictionMatrixUnlockShimmer final : public engine::Component {
public:
    static PredictionMatrixUnlockShimmer& AddTo(engine::SceneObject& parent);
    void Play(const engine::Color& holderColor);
    void StopAndReset() { sweeping.Finish(); }

private:
    engine::Ref<engine::Image> band;
    engine::Tween sweeping;
};

// The dark diamond of a future that is locked, with that future's sign in it.
class PredictionLockFutureObject final : public engine::Component {
public:
    static PredictionLockFutureObject& AddTo(engine::SceneObject& parent, std::string_view sectionItemId);
    void ApplyPalette();

private:
    engine::Ref<engine::Image> diamond, futureIcon, greyWash;
};

// One future on the panel: its name, and below it its two units or the lock that keeps them.
class PredictionMatrixHolder final : public engine::Component {
public:
    static PredictionMatrixHolder& AddTo(engine::SceneObject& parent,
                                         const PredictionMatrixHolderDefinition& definition);

    std::array<engine::Ref<PredictionMatrixUnit>, 2> Units;

    PredictionMatrixHolderAvailability Availability() const { return availability; }
    void SetAvailability(PredictionMatrixHolderAvailability value);
    void OnLockObjectPressed();
    void OnSectionButtonPressed() const;   // shows the card of its shard
    void PlayUnlockCelebration();

    void OnCreate() override;
    void OnDisable() override { EndCelebration(); }

private:
    void BuildHeader();
    void BuildLock();
    void FitCards();
    void ApplyPalette();
    void TintLock();
    void EndCelebration();

    const PredictionMatrixHolderDefinition* definition = nullptr;
    PredictionMatrixHolderAvailability availability{};
    engine::Ref<engine::Image> sectionIcon, lockPanel, lockedPanelIcon;
    engine::Ref<engine::Label> sectionTitleText, lockedMessageText, lockedHintText;
    engine::Ref<engine::Button> sectionButton, lockButton;
    engine::Ref<engine::SceneObject> unlockedObject;
    engine::Ref<PredictionMatrixUnlockShimmer> unlockShimmer;
    std::vector<engine::Tween> celebration;
};

}   // namespace game

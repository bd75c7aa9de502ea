#pragma once

#include "engine/render/Renderer.h"
#include "events/rules/GardenProgress.h"

namespace game {

// A model that changes its materials from phase to phase. The phase that is shown dissolves in over the one before it.
// The model goes through all phases one by one, however far the player has got meanwhile.
class LteModelSubController final : public engine::Component {
public:
    struct MaterialSetup {
        std::shared_ptr<engine::Material> mat;             // a copy of its own, because dissolving changes it
        engine::Ref<engine::MeshRenderer> forRenderer{};   // only this renderer gets the material; null for all
        bool forRendererExclude = false;                   // all but `forRenderer` get it
        // A property of the material: the greatest value in the phase that is shown, the least in the one below it.
        std::string progressVar = "_ProgressFraction";
        float minProgress = 0, maxProgress = 1;

        bool CheckMat_Renderer(const engine::MeshRenderer& renderer) const;
    };
    struct PhaseConfig {
        std::string caption;
        std::vector<MaterialSetup> mats{};
        bool applyOriginalMat = false;
    };
    std::vector<PhaseConfig> phases;
    float lerpRate = 1;            // phases a second
    float animationDelay = 0.5f;   // in seconds, after the model comes into view

    void DoWake();
    // Moves towards the target for `dt` seconds. With `bForce`, the model doesn't wait for its delay.
    void ForcePhaseV2(GardenPhase target, float dt, bool bForce);
    void LoadFromState(GardenPhase state);
    GardenPhase Shown() const { return shown; }
    void SetLerpPhaseDurationTarget(float seconds) { lerpRate = seconds > 0 ? 1 / seconds : 10; }

    void OnEnable() override { countdown = animationDelay; }

    // --- Called by nobody today

    void CompleteAnimation();               // shows at once what was last asked for
    std::string GetVisPhaseNames() const;   // the captions of the phase below and of the one that is shown

private:
    void Show(GardenPhase state);
    void Dress();
    PhaseConfig* Phase(int number) {
        return number >= 0 && number < std::ssize(phases) ? &phases[size_t(number)] : nullptr;
    }

    // A renderer draws each part of its mesh once: for each further material it has a twin.
    using Layers = std::vector<engine::Ref<engine::MeshRenderer>>;
    std::vector<Layers> renderers;
    GardenPhase shown{-1}, wanted;
    float countdown = 0;
};

// Drives the phase model beside it by the player's progress, and keeps its phase in the save.
class LteModelSubControllerIntegration final : public engine::Component {
public:
    std::vector<CategoryType> includeCats{CategoryType::UPGRADE, CategoryType::RESEARCH, CategoryType::TROPHY};
    std::optional<double> debugProgress;   // used instead of the logic's progress

    void WakeNotify();
    void LoadLogic(std::shared_ptr<ILTEMLogic> logic);   // with null, the model stands still

    void OnFrame() override;
    void OnFixedStep() override;

    // --- For tests and tools

    void UnloadLogic(const ILTEMLogic* logic);   // does nothing unless `logic` is the one in charge

private:
    std::shared_ptr<ILTEMLogic> activeLogic;
};

// Drives the phase model beside it by which other objects are shown: the first rule that holds names the phase.
class TriggeredFadeInOut final : public engine::Component {
public:
    struct FadeTarget {
        engine::Ref<engine::SceneObject> trackGO;
        bool wantActiveState = true;
        GardenPhase target;
    };
    std::vector<FadeTarget> fadeRules;
    std::optional<GardenPhase> debugTarget;   // used instead of the phase that the rules name

    void WakeHandler();   // shows the phase that the rules name, without fading

    void OnFrame() override;

private:
    std::optional<GardenPhase> DetermineTargetState() const;
};

}   // namespace game

#pragma once

#include "chamber/rules/ChamberGlitches.h"
#include "chamber/rules/ChamberProgress.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"

namespace engine {
class Material;
class MeshRenderer;
}   // namespace engine

namespace game {

class CameraHandlerTarget;

// A floating cube of glass that stands for one glitch. Before the glitch is found, the cube is dark; then a seed
// flickers in it. While the chapter is played, the ghost of the glitch's item stands around the seed; in the end, that
// item rests inside.
class GlassNode final : public engine::Component, public engine::PointerClickHandler {
public:
    using Progress = std::function<TerminusNodeState(std::string_view glitchID)>;
    // While true, all nodes turn their items to the chamber's middle.
    inline static engine::Lasting<bool> look = false;

    static GlassNode& AddTo(engine::SceneObject& parent, const ChamberGlitches::GlitchRow& row, Progress progress);

    std::string glitchID, itemID, statID;
    engine::Ref<engine::SceneObject> origin;   // the chamber's middle
    engine::Ref<engine::SceneObject> floater, modelContainer;
    engine::Ref<engine::SceneObject> inactiveHolder, undiscoveredHolder, inProgressHolder, completeHolder, nullHolder;
    engine::Ref<engine::MeshRenderer> glassMesh;
    engine::Ref<CameraHandlerTarget> cht;
    bool deselectOnClick = false;

    engine::Vector3 FloatingPosition() const;   // in the space of the node's parent

    // -- The node's look follows the missions, as of the last refresh
    TerminusNodeState GetPresentationState() const;
    bool IsComplete() const { return GetPresentationState() == TerminusNodeState::Complete; }
    bool IsDiscovered() const { return GetPresentationState() >= TerminusNodeState::InProgress; }
    void RefreshPresentation();

    // -- For cutscenes. An effect shows a look for 2.7 s, and ends with a burst.
    void InactiveToCrystallize() { BeginPresentationEffect(TerminusNodeState::Inactive); }
    void CrystallizeEffect() { BeginPresentationEffect(TerminusNodeState::InProgress); }
    void DecodeEffect();   // from then on the node counts as in progress, if it isn't complete
    void EndDecodePreview();
    void CancelPresentationEffect();
    // These looks last until the next refresh.
    void SetInProgress();
    void SetInactive();
    void SetNull();

    // Whether a cutscene has the node, which then keeps whatever look it has, and answers no tap.
    bool CinematicPresentation() const { return isCinematic; }
    void SetCinematicPresentation(bool active);

    // The camera comes from outside, where no other node is in the way. Less than 0 seconds stand for the usual time.
    void Focus(float seconds, bool playSound) const;
    void ShowTooltip();
    bool IsSelected() const { return tooltipSelected; }
    void OnPointerClick(engine::PointerEvent& event) override;

    void OnCreate() override;
    void OnEnable() override { RefreshPresentation(); }
    void OnFrame() override;
    void OnDisable() override;

    // --- For tests and tools

    void BreakNode();   // breaks the node for good
    bool IsBroken() const { return brokenForCutscene; }

private:
    bool KeepsItsLook() const { return brokenForCutscene || isCinematic || !model; }
    void AddModel();
    void ApplyPresentation(TerminusNodeState state);
    void ShowShard();
    void BeginPresentationEffect(TerminusNodeState state);
    void PlaySelectSfx() const;

    Progress chamberProgress;
    TerminusNodeState tracked = TerminusNodeState::Inactive;
    std::optional<TerminusNodeState> presentedState;   // null makes the next refresh show the state anew
    engine::Tween presentationEffect;
    bool decodePreview = false, brokenForCutscene = false, isCinematic = false, tooltipSelected = false;

    engine::Ref<engine::SceneObject> model;
    std::vector<std::pair<engine::Ref<engine::MeshRenderer>, std::shared_ptr<engine::Material>>> ownMaterials;
};

}   // namespace game

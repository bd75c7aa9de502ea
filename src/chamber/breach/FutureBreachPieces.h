#pragma once

#include "chamber/breach/FutureBreachAnimation.h"
#include "chamber/breach/FutureBreachSettings.h"
#include "engine/render/Renderer.h"

namespace engine {
class ParticleSystem;
}

// The pieces of the breach's figure. Where an operation is `immediate`, it reaches its end at once and in silence.
namespace game {

// A dim track, and the light that is drawn along it.
class FutureBreachLine final : public engine::FlatRenderer {
public:
    engine::Vector2 from{0, 0}, to{1, 0};
    engine::Color ownColor;
    float ownWidth = 0.04f;
    bool reverse = false;   // the light comes from the far end

    float Fill() const { return fillAmount; }
    void SetFill(float amount);
    float BackgroundAmount() const { return backgroundAmount; }
    void SetBackgroundAmount(float amount);   // there is no light where there is no track
    void SetColor(const engine::Color& newColor);
    void SetWidth(float factor);
    void ResetVisuals();

private:
    void Build(std::vector<engine::Shape>& shapes) override;

    float fillAmount = 0, backgroundAmount = 1, width = 1;
    std::optional<engine::Color> color;
};

// Draws the lines below its object, together or one after the other.
class FutureBreachLineGroup final : public engine::Component {
public:
    FutureBreachLineGroupSettings settings;

    void DrawTo(float fill, bool immediate) { AnimateTo(fill, false, immediate); }
    void DrawOut(bool immediate) { AnimateTo(0, true, immediate); }   // the tracks shrink away
    void AnimateTo(float target, bool background, bool immediate);
    void SetColor(const engine::Color& color);
    void ResetVisuals();
    void StopDraw() { animations.Stop(); }
    bool IsAnimating() const { return animations.IsAnimating(); }
    std::vector<FutureBreachLine*> GetLines() const;   // the lines without those of inner groups

    void OnDisable() override { StopDraw(); }

private:
    void DrawFrom(size_t index, float target, bool background);

    FutureBreachAnimation animations;
};

// One of three diamonds around the cells: an outline, and red skin within.
class FutureBreachLayer final : public engine::Component {
public:
    enum class Action { DrawIn, DrawOut };

    FutureBreachLayerSettings settings;
    engine::Ref<FutureBreachLineGroup> drawLines;
    engine::Ref<engine::MeshRenderer> redBG;
    engine::Ref<engine::ParticleSystem> tapParticles;
    std::vector<engine::LinePoint> echo;   // the outline that a tap sends out

    void Run(Action action, bool immediate);
    void EmitDiamond() { EmitDiamond(object().WorldPosition()); }
    void EmitDiamond(const engine::Vector3& worldPosition);
    void EmitParticles();

    float ReadDissolve() const;
    void SetDissolve(float amount);   // 1 is whole, 0 is gone
    void ResetVisuals();
    void StopAnimations();
    bool IsAnimating() const { return animations.IsAnimating() || drawLines->IsAnimating(); }

    void OnDisable() override { StopAnimations(); }

    // --- For tests and tools

    void DrawIn() { Run(Action::DrawIn, false); }
    void DrawOut() { Run(Action::DrawOut, false); }

    // --- Called by nobody today

    int EmittedDiamondCount() const { return int(diamonds.size()); }

private:
    void MendSkin();

    FutureBreachAnimation animations;
    std::vector<engine::Ref<engine::SceneObject>> diamonds;
    int diamondChannel = 1;
};

// One of the rock's nine facets. It is traced, splits in two halves, and those light up, spin and implode.
class FutureBreachCell final : public engine::Component {
public:
    enum class Action {
        DrawOuter,
        DrawInner,
        DrawSplit,
        ShrinkBGDiamond,
        LightL,
        LightR,
        OpenAndSpin,
        ImplodeL,
        ImplodeR,
        Realign
    };
    struct Half {
        engine::Ref<engine::SceneObject> root, model;   // the root spins and implodes
        // Where the model goes when the second layer leaves, when the cell opens, and when it is realigned.
        engine::Ref<engine::SceneObject> l2OffsetRef, offsetRef, alignedRef;
    };

    FutureBreachCellSettings settings;
    engine::Ref<FutureBreachLineGroup> outerLines, innerLines, splitLines;
    engine::Ref<engine::SceneObject> splitDiamond, bgDiamond;
    std::array<Half, 2> halves;   // left and right
    bool CanSpin = true;

    void Run(Action action, bool immediate);
    void Realign(FutureBreachLayer* diamondEmitter, bool immediate);
    void ShrinkOuterLines(bool immediate);
    void PrepareForL2Out(bool immediate);
    void StartSpin() { spins.fill(CanSpin); }
    void ImplodeBoth(engine::Duration duration, std::function<void()> done);

    void Capture();   // ResetVisuals returns to how the cell stands now
    void ResetVisuals();
    void StopAnimations();
    bool IsAnimating() const;

    void OnFrame() override;
    void OnDisable() override { StopAnimations(); }

    // --- For tests and tools

    void ImplodeBoth(std::function<void()> done) { ImplodeBoth(settings.implodeDuration, std::move(done)); }
    void DrawOuter() { Run(Action::DrawOuter, false); }
    void DrawInner() { Run(Action::DrawInner, false); }
    void DrawSplit() { Run(Action::DrawSplit, false); }
    void ShrinkBGDiamond() { Run(Action::ShrinkBGDiamond, false); }
    void LightL() { Run(Action::LightL, false); }
    void LightR() { Run(Action::LightR, false); }
    void OpenAndSpin() { Run(Action::OpenAndSpin, false); }
    void ImplodeL() { Run(Action::ImplodeL, false); }
    void ImplodeR() { Run(Action::ImplodeR, false); }
    void Realign() { Run(Action::Realign, false); }

private:
    enum Channel { SPLIT, BACKGROUND, LIGHT, MOVE = LIGHT + 2, IMPLODE = MOVE + 2, OUTER = IMPLODE + 2 };

    void Scale(int channel, engine::SceneObject& target, float to, engine::Duration duration, engine::Easing ease,
               bool immediate, std::function<void()> done = {});
    void Light(int side, bool immediate);
    void Move(engine::Ref<engine::SceneObject> Half::* marker, engine::Duration duration, bool immediate);
    void Implode(int side, engine::Duration duration, bool immediate, std::function<void()> done = {});

    FutureBreachAnimation animations;
    std::vector<FutureBreachPose> poses;
    std::array<engine::Color, 2> colors;
    std::array<bool, 2> spins{};
};

}   // namespace game

#pragma once

#include "engine/base/Event.h"
#include "engine/render/Renderer.h"

namespace game {

enum class LockState { Undefined = -1, Locked, Unlocked, GlitchHologram };

// Tells from the material of a thing whether the thing is locked: gardens and nodes swap the material. Copies keep the
// name of the original material, so a tinted copy counts as well.
class LockDetector final : public engine::Component {
public:
    engine::Ref<engine::Renderer> watchTarget;   // null for the renderer on the same object

    LockState State() const { return lastKnownState; }
    engine::Event<LockState> OnLockStateChanged;
    void ForceReapply() { OnLockStateChanged.Raise(lastKnownState); }   // for targets that were changed by others

    void OnCreate() override;
    void OnAfterFrame() override;

private:
    LockState lastKnownState = LockState::Undefined;
};

// Changes decorations with the state of the thing to which they belong. The first case that fits a target counts. If
// none fits, or the case has no look, the target looks as it did at first.
template <class Target, class Look>
class LockableBase : public engine::Component {
public:
    struct Case {
        std::vector<LockState> matchStates{};               // empty for any state
        std::vector<engine::Ref<Target>> targetFilters{};   // empty for any target
        std::optional<Look> look{};
    };
    engine::Ref<LockDetector> lockOracle;   // null for the detector on the same object
    std::vector<engine::Ref<Target>> targets;
    std::vector<Case> cases;

    void OnStart() override;

protected:
    virtual Look Read(const Target& target) const = 0;
    virtual void ApplyCase(Target& target, const Look& look) = 0;

private:
    void Follow(LockState state);

    std::vector<Look> defaults;   // the first look of each target
};

// Switches components on and off.
class LockableComponentToggler final : public LockableBase<engine::Component, bool> {
    bool Read(const engine::Component& target) const override { return target.IsEnabled(); }
    void ApplyCase(engine::Component& target, const bool& isOn) override { target.SetEnabled(isOn); }
};

// Tints sprites: all beside this component, unless others are given.
class LockableSpriteRendererTint final : public LockableBase<engine::SpriteRenderer, engine::Color> {
public:
    void OnStart() override;

private:
    engine::Color Read(const engine::SpriteRenderer& target) const override { return target.GetColor(); }
    void ApplyCase(engine::SpriteRenderer& target, const engine::Color& tint) override { target.SetColor(tint); }
};

}   // namespace game

/*
 * Derives a lock state from the name of a watched material and lets decorations follow it. The
 * detector checks after each frame and raises its event when the state changes. A follower first
 * records how its targets look, then applies a state that is already known, and only then listens
 * for changes.
 */
#include "gallery/effects/Lockables.h"

#include "engine/base/ClassName.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/RendererMaterials.h"

using namespace engine;

namespace game {

void LockDetector::OnCreate() {
    if (!watchTarget) watchTarget = Get<Renderer>();
    if (watchTarget) return;
    LogError("LockDetector: missing watch target!: {}", object().name);
    SetEnabled(false);
}

void LockDetector::OnAfterFrame() {
    std::shared_ptr<const Material> material = FirstMaterialOf(watchTarget.Get());
    if (!material) return;
    std::string name = ToLower(material->name);
    // "locked" must be the whole name, while the hologram needs only its prefix. So "Locked"
    // counts as locked, but "locked_2" as unlocked.
    LockState state = name == "locked"                     ? LockState::Locked
                      : name.starts_with("holodurirenode") ? LockState::GlitchHologram
                                                           : LockState::Unlocked;
    // The new state is stored before the event, so a listener that asks State() gets the new one.
    if (std::exchange(lastKnownState, state) != state) OnLockStateChanged.Raise(state);
}

template <class Target, class Look>
void LockableBase<Target, Look>::OnStart() {
    if (!lockOracle) lockOracle = Get<LockDetector>();
    if (!lockOracle) return LogError("{} without LockDetector!", ClassName(typeid(*this)));
    // A null target still gets an entry, because Follow finds the default of a target by the same
    // index. The list of targets must therefore keep its order after this.
    for (const Ref<Target>& target : targets) defaults.push_back(target ? Read(*target) : Look());
    if (lockOracle->State() != LockState::Undefined) Follow(lockOracle->State());
    lockOracle->OnLockStateChanged.Connect(this, [this](LockState state) { Follow(state); });
}

template <class Target, class Look>
void LockableBase<Target, Look>::Follow(LockState state) {
    auto fits = [](const auto& list, const auto& value) {
        return list.empty() || std::ranges::find(list, value) != list.end();
    };
    for (size_t i = 0; i < targets.size(); ++i) {
        if (!targets[i]) continue;
        auto found = std::ranges::find_if(cases, [&](const Case& each) {
            return fits(each.matchStates, state) && fits(each.targetFilters, targets[i]);
        });
        ApplyCase(*targets[i], found == cases.end() ? defaults[i] : found->look.value_or(defaults[i]));
    }
}

// The template's bodies stand in this source file, so each pair of types used elsewhere needs its
// instantiation here.
template class LockableBase<Component, bool>;
template class LockableBase<SpriteRenderer, Color>;

void LockableSpriteRendererTint::OnStart() {
    if (targets.empty()) {
        for (const auto& own : object().Components())
            if (auto* sprite = dynamic_cast<SpriteRenderer*>(own.get())) targets.emplace_back(sprite);
    }
    for (Case& each : cases) {
        // A lone null filter would match no target, since Follow skips null targets. Clearing the
        // list makes the case fit any.
        if (each.targetFilters.size() != 1 || each.targetFilters.front()) continue;
        LogError("WARN: targetFilter[0] is null, will match any but more expensively");
        each.targetFilters.clear();
    }
    // Comes last, because it reads the defaults from the list of targets completed above.
    LockableBase::OnStart();
}

}   // namespace game

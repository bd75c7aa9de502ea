/*
 * Decides at set moments whether an object is shown. PutBehind adds a keeper component that holds
 * a copy of the gate and a reference to its target; the keeper turns its own creation, enabling
 * and start, and the shared update event, into questions to the gate. Between those moments it
 * leaves the target alone.
 */
#include "debug/menu/DebugGates.h"

#include "boosts/rules/SpecialOfferManager.h"
#include "debug/rules/DebugController.h"
#include "debug/rules/ModeGates.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/TextField.h"
#include "engine/input/Input.h"

using namespace engine;

namespace game {

namespace {

using namespace Constants;
using enum DebugGate::Moment;

// Gives false or no answer, never true: a gate built on it can hide its object but doesn't show it
// again.
std::optional<bool> HiddenIf(bool condition) { return condition ? std::optional(false) : std::nullopt; }

class GateKeeper final : public Component {
public:
    DebugGate gate;
    Ref<SceneObject> target;

    void OnCreate() override {
        DebugGates::UpdateDebugObjects.Connect(this, [this] { Ask(Updated); });
        Ask(Created);
    }
    void OnEnable() override { Ask(Enabled); }
    void OnStart() override {
        // Entered before the gate is asked, so that an object hidden from the start is on the
        // list, too.
        if (gate.registers) DebugController::debugObjects->push_back(target);
        Ask(Started);
    }

private:
    void Ask(DebugGate::Moment moment) {
        // The moments are bits: Created | Updated is 9, and 9 & Enabled (2) is 0, so that gate
        // isn't asked on enabling.
        if (!target || !(gate.moments & moment)) return;
        if (std::optional<bool> shown = gate.isShown()) target->SetActive(*shown);
    }
};

}   // namespace

namespace DebugGates {

const DebugGate DebugGameObject{Started, [] { return false; }, true};
const DebugGate ActiveInDebugMode{Started, Feature_DebugOnly, true};
const DebugGate ActiveInDebugAndBetaMode{Started, Feature_BetaOrDebug, true};
const DebugGate DebugTempGameObject{Started, [] { return *DebugController::debugActive; }};
const DebugGate DebugHideGameObject{Started, [] { return ZUR_DEBUG_OVERRIDE || Feature_AlphaOrLess(); }};
const DebugGate DebugPanelHelper{Enabled, [] { return HiddenIf(!DebugController::CheckDebugMode()); }};
const DebugGate DebugCanvas{Created, [] { return false; }};
const DebugGate DebugObject{Created | Updated,
                            [] { return Feature_NotProd() && SpecialOfferManager::testing->storeDebugUIEnabled; }};
const DebugGate HideInCannedSaveMode{Enabled, [] { return std::nullopt; }};
const DebugGate DevUnlock_SeaOfStars{Started, [] { return true; }};

DebugGate DisableByProductionMode(APPLICATION_MODE disabledMode) {
    // The mode and the override are read whenever the gate is asked, not when it is made.
    return {Enabled | Started, [=] { return HiddenIf(mode() == disabledMode && !ZUR_DEBUG_OVERRIDE); }};
}

}   // namespace DebugGates

void PutBehind(const DebugGate& gate, SceneObject& object, SceneObject* keeper) {
    (keeper ? *keeper : object).Add<GateKeeper>([&](GateKeeper& created) {
        // Has to be set before OnCreate, which already asks the gate.
        created.gate = gate;
        created.target = object;
    });
}

void HideHUD::OnStart() {
    if (Feature_ProdOnly()) SetEnabled(false);
}

void HideHUD::OnFrame() {
    if (!input().WasPressed(Key::Digit8) || TextField::IsAnyFocused()) return;
    CanvasGroup& group = object().GetOrAdd<CanvasGroup>();
    // Only the alpha changes; the object stays active, so this component still gets the frames in
    // which it can bring it back. Any alpha but 0 goes to 0, and returns as 1.
    group.SetAlpha(group.Alpha() != 0 ? 0 : 1);
}

}   // namespace game

#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace game {

enum class APPLICATION_MODE : int;

// For whom an object is there: developers, testers, everybody but players. Unlike a ShowGate it is asked at a few
// moments only, so that others can show and hide the object in between.
struct DebugGate {
    enum Moment { Created = 1, Enabled = 2, Started = 4, Updated = 8 };   // Updated: by UpdateDebugObjects

    int moments = Started;
    std::function<std::optional<bool>()> isShown;   // no answer leaves the object as it is
    bool registers = false;                         // the menu's switch "Debug objects" shows and hides it, too
};

namespace DebugGates {

extern const DebugGate DebugGameObject;            // hidden until the switch "Debug objects"
extern const DebugGate ActiveInDebugMode;          // shown from the start in the mode DEBUG
extern const DebugGate ActiveInDebugAndBetaMode;   // shown from the start in the modes DEBUG and BETA
extern const DebugGate DebugTempGameObject;        // shown if the switch is on when it starts
extern const DebugGate DebugHideGameObject;        // shown to developers and early testers, and with the override
extern const DebugGate DebugPanelHelper;           // hidden from players who may not open the menu
extern const DebugGate DebugCanvas;                // hidden until somebody shows it
extern const DebugGate DebugObject;                // follows the switch of the store's widgets
extern const DebugGate HideInCannedSaveMode;       // never changes its object
extern const DebugGate DevUnlock_SeaOfStars;       // shown to everybody
// Hidden in this mode, unless the override is on.
DebugGate DisableByProductionMode(APPLICATION_MODE disabledMode);

inline engine::Event<> UpdateDebugObjects;

}   // namespace DebugGates

// The gate stands on `keeper`, and is asked when that object is created, enabled and started. By default the object
// keeps its own gate.
void PutBehind(const DebugGate& gate, engine::SceneObject& object, engine::SceneObject* keeper = nullptr);

// Outside production the key 8 makes its object invisible, and visible again: for pictures without the HUD.
class HideHUD final : public engine::Component {
public:
    void OnStart() override;
    void OnFrame() override;
};

}   // namespace game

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

extern const DebugGate DebugGameObject;            // hidden until that switch
extern const DebugGate ActiveInDebugMode;          // likewise, but there from the start in that mode
extern const DebugGate ActiveInDebugAndBetaMode;   // and in that one
extern const DebugGate DebugTempGameObject;        // as that switch stands when it starts
extern const DebugGate DebugHideGameObject;        // for developers and early testers, and with the override
extern const DebugGate DebugPanelHelper;           // never for somebody who may not open the menu
extern const DebugGate DebugCanvas;                // until somebody shows it
extern const DebugGate DebugObject;                // follows the switch of the store's widgets
extern const DebugGate HideInCannedSaveMode;       // leaves its object alone, also at conventions
extern const DebugGate DevUnlock_SeaOfStars;       // for everybody
// Never in this mode, unless the override is on.
DebugGate DisableByProductionMode(APPLICATION_MODE disabledMode);

inline engine::Event<> UpdateDebugObjects;

}   // namespace DebugGates

// The gate stands on `keeper` and is asked at that object's moments. Without a word that is the object itself.
void PutBehind(const DebugGate& gate, engine::SceneObject& object, engine::SceneObject* keeper = nullptr);

// Outside production the key 8 makes its object invisible, and visible again: for pictures without the HUD.
class HideHUD final : public engine::Component {
public:
    void OnStart() override;
    void OnFrame() override;
};

}   // namespace game

#pragma once

#include "engine/base/Lock.h"
#include "ui/UIManager.h"

namespace game {

// Clears the stage for a cutscene: panels close, the HUD fades, and the player can neither press anything nor move the
// camera. Its end gives all of that back.
class StageHold {
public:
    StageHold();
    ~StageHold();
    StageHold(const StageHold&) = delete;

    static bool IsHeld() { return isHeld; }   // hides what has no part in the cutscene
    // The keys for the way back and for the side panel do nothing, also while the player's input is free.
    inline static engine::Lock noWayBack;

    // Lets the player press buttons again, for a question in the middle of a cutscene. The HUD stays away, and the back
    // key does nothing.
    void LetPlayerAnswer();
    void TakeInput() { input = ui().HoldInput(); }

private:
    inline static engine::Lock isHeld;
    InputHold input;
    engine::Lock::Hold show, stage, camera, back;
    engine::Ref<HudCanvasGroupController> hud;
    engine::Ref<engine::CanvasGroup> floaters;   // coins and figures that fly to the HUD
};

// An object that is there for a part of a sequence, and is destroyed at the end of that part.
class Transient {
public:
    explicit Transient(engine::SceneObject& object) : object(object) {}
    ~Transient() {
        if (object) object->Destroy();
    }
    Transient(const Transient&) = delete;

private:
    engine::Ref<engine::SceneObject> object;
};

}   // namespace game

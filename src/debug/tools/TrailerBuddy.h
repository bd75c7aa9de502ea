#pragma once

#include "engine/scene/Component.h"

namespace engine {
class TextField;
}

namespace game {

// Moves the camera for a trailer, with nothing else on the screen, and puts it back.
class CamTweenHelper final : public engine::Component {
public:
    float duration = 3;
    float xRotation = 0, yRotation = 0, zoomAmt = 0;   // how far the camera turns and zooms
    engine::Vector3 panAmt{0};

    void DoCamTween();

private:
    engine::Routine Move();

    engine::RoutineHandle moving;
};

// The panel on which a developer types in the move of the camera for a trailer. It can be dragged out of the way.
class TrailerBuddy final : public engine::Component {
public:
    inline static engine::Lasting<bool> ShowTrailerBuddy = false;   // the panel is shown, also in the next scene
    inline static engine::Ref<TrailerBuddy> instance;

    static void Spawn();
    static void Cleanup();
    static void Show() { SetShown(true); }
    static void Hide() { SetShown(false); }
    static void Toggle();
    static engine::SceneObject& Build(engine::SceneObject& parent);

    void OnPressedGo();
    static void OnPressedClose();

private:
    static void SetShown(bool shown);
    float Read(const char* field) const;

    std::map<std::string, engine::Ref<engine::TextField>> fields;
};

}   // namespace game

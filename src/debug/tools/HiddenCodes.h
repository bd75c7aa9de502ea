#pragma once

#include "debug/rules/DebuggerCodes.h"
#include "engine/canvas/Pointers.h"

namespace engine {
class Image;
}

namespace game {

// Takes the gestures of a DebuggerCode on a list: pulling it down beyond its top, and tapping a sign above it.
class DebugGestures final : public engine::Component, public engine::EndDragHandler {
public:
    // Does nothing while no gestures are set. The sign is named "credits sign".
    static void AddTo(engine::SceneObject& list);

    void MouseTap() { InputDetected(DebuggerCode::DebugInput::MOUSETAP); }
    void OnEndDrag(engine::PointerEvent&) override;

private:
    void InputDetected(DebuggerCode::DebugInput input);

    DebuggerCode entry;
    engine::Ref<engine::Image> mouseImg;
};

// Follows a code: shows and hides objects with it, and calls back at each change.
class DebugFeatureRegistration final : public engine::Component {
public:
    DebuggerCode::DebugCode handleCode = DebuggerCode::DebugCode::None;
    bool controlActiveGameObjects = true;
    std::vector<engine::Ref<engine::SceneObject>> controlledGameObjects;
    std::function<void(bool)> serializedCallbacks;

    // Kept across scenes, it exists once for each id: the newer one replaces the older, or gives way to it.
    bool dontDestroyOnLoad = true, destroyOldOnDuplicate = true;
    std::string serializeId;   // "" for the name of its object

    static bool CheckIdExists(const std::string& id);
    static void AddInstanceId(const std::string& id, DebugFeatureRegistration& instance);
    // Forgets the id if it is that instance's, or anybody's for null. False if there is no such id.
    static bool TryDestroyId(const std::string& id, const DebugFeatureRegistration* mustMatchOrNull, bool bDestroy);

    void OnCreate() override;

private:
    void HandleCallbacks(bool enableCode);

    inline static engine::Lasting<std::map<std::string, engine::Ref<DebugFeatureRegistration>>> oldInstances;
};

// The frame counters and the limit of 30 frames. They have no widgets until their code is on.
void AddHiddenFeatures();

}   // namespace game

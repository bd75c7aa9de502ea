#pragma once

#include "engine/canvas/Button.h"

namespace engine {

// A heading that shows or hides what belongs below it when it is clicked.
class Foldout final : public Control, public PointerClickHandler {
public:
    Ref<SceneObject> content;
    Ref<SceneObject> arrow;   // points down, and is turned to the right while the content is hidden

    bool IsOpen() const { return content->IsActive(); }
    void SetOpen(bool open) {
        content->SetActive(open);
        if (arrow) arrow->SetRotation(glm::angleAxis(glm::radians(open ? 0.0f : 90.0f), Vector3(0, 0, 1)));
    }

    void OnPointerClick(PointerEvent& event) override {
        if (event.IsPrimary() && IsInteractable()) SetOpen(!IsOpen());
    }
};

}   // namespace engine

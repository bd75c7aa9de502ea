#pragma once

#include "engine/scene/Component.h"

namespace game {

// Opens four panels about what comes after the emergent age. The player can do so twice; then the button is gone for
// good. Its name is "future info".
class FutureInfoButton final : public engine::Component {
public:
    static constexpr const char* SeenStateKey = "futureInfoSeen";
    static constexpr int PressCountToHide = 2;

    static void AddTo(engine::SceneObject& column);

    static int PressCount();
    static bool IsUnlocked();
    void OnPressed();

    void OnCreate() override;

private:
    void UpdateVisibility();
    void ShowPage(size_t page);
    void HandlePanelDismissed();

    engine::SceneObject* button = nullptr;
    bool isAdvancing = false;   // the next panel is open already
};

}   // namespace game

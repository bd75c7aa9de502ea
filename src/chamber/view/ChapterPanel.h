#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Label;
}   // namespace engine

namespace game {

// Lies over the chamber, says that a chapter was discovered or completed, and has the button by which the cutscene goes
// on.
class UIMajorGlitchUnlock final : public engine::Component {
public:
    static constexpr const char* TEMPLATE = "ui/UIMajorGlitchUnlock";
    static engine::SceneObject& Build(engine::SceneObject& parent);

    void Init(bool chapterStart, std::string_view id);
    void FadeOutCanvas();   // fades the words; the button stays as it is
    void Unload() { object().Destroy(); }

    // The button is there only while the player may press it.
    void EnableInput() { btnConfirm->SetActive(true); }
    void DisableInput() { btnConfirm->SetActive(false); }
    int clickCount = 0;

    void ShowHint(const std::string& term);   // shows a hint in the button's place; "" takes the hint away

    void OnFrame() override;

private:
    engine::Ref<engine::Label> name, progress, hint;
    engine::Ref<engine::SceneObject> band, btnConfirm;
    engine::Ref<engine::SceneObject> anywhere;   // lets the button take taps on the whole screen
    engine::Ref<engine::CanvasGroup> cg;
    engine::Tween fading;
};

}   // namespace game

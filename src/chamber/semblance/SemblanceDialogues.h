#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "ui/navigation/IUINode.h"

namespace engine {
class TextRenderer;
}

// Things of a scene that let the semblance speak when they are clicked.
namespace game {

class TypeWriterPro;

// The semblance says one line: on a panel, or typed into the scene, where the line stays for seven seconds.
class SemblenceTreeDialogueManager final : public engine::Component,
                                           public IUINode,
                                           public engine::PointerClickHandler {
public:
    enum class DialogueType : int { popupPanel, treeText, none };

    DialogueType dialogueType = DialogueType::popupPanel;
    std::string term;
    std::string i2Override;   // takes the term's place from the next click on
    engine::Ref<engine::TextRenderer> treeText;
    engine::Ref<TypeWriterPro> typeWriter;   // types that line; without one, the line is there at once

    void showPopupPanel() const;
    void showTreeText();   // does nothing while the line is there

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return IsActive(); }
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnDisable() override;

private:
    void Speak();
    engine::Routine TypeAndWait();

    engine::RoutineHandle speaking;
};

}   // namespace game

#include "tutorial/steps/TutorialHolds.h"

#include "ui/UIManager.h"

using namespace engine;

namespace game {

TutorialHold HoldUntilDropped(std::function<void()> giveBack) {
    return std::make_unique<Tarn::Quill::Gamepad::LockPromise>(std::move(giveBack));
}

TutorialHold SwitchOff(Component* component) {
    if (!component) return nullptr;
    component->SetEnabled(false);
    return HoldUntilDropped([held = Ref(component)] {
        if (held && !world().IsTearingDown()) held->SetEnabled(true);
    });
}

TutorialHold ShrinkButton(std::string_view name) {
    SceneObject* button = ui().object().FindDescendant(name);
    if (!button) return nullptr;
    button->SetScale(0);
    return HoldUntilDropped([held = Ref(button)] {
        if (held && !world().IsTearingDown()) ScaleTo(*held, 1, 0.3_s).Ease(OutBack).InRealTime();
    });
}

}   // namespace game

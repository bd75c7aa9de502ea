#include "ui/navigation/GamepadNavExperiment.h"

#include "engine/scene/Scene.h"
#include "ui/Turns.h"
#include "ui/navigation/rules/GamepadNavUtil.h"

using namespace engine;

namespace Tarn::Quill::Gamepad {

namespace {

struct SceneLocks {
    RefCountedLock cameraMode, modal;
    Ref<Scene> scene;   // the scene in which the locks were last asked for
};

SceneLocks& locks() {
    static SceneLocks held;
    if (std::exchange(held.scene, world().Active()) != &world().Active()) {
        held.cameraMode.Reset();
        held.modal.Reset();
    }
    return held;
}

Lasting<std::vector<Ref<GamepadNavExperiment::CustomBackgroundTap>>> customBGTaps;

}   // namespace

Promise GamepadNavExperiment::AddCameraLock() { return locks().cameraMode.AddLock(); }
Promise GamepadNavExperiment::CreateModalLock() { return locks().modal.AddLock(); }
bool GamepadNavExperiment::IsCameraLocked() { return locks().cameraMode.IsLocked(); }
bool GamepadNavExperiment::IsModalLocked() { return locks().modal.IsLocked(); }

void GamepadNavExperiment::CustomBackgroundTap::Cancel() { std::erase(*customBGTaps, this); }

auto GamepadNavExperiment::RegisterCustomBackgroundTap(OnBackgroundTap listener, bool consumesAll)
    -> std::unique_ptr<CustomBackgroundTap> {
    auto tap = std::make_unique<CustomBackgroundTap>();
    tap->listenerFunc = std::move(listener);
    tap->consumesTaps = consumesAll;
    std::erase_if(*customBGTaps, [](auto& each) { return !each; });
    customBGTaps->push_back(*tap);
    return tap;
}

bool GamepadNavExperiment::HasBackgroundTapListeners() {
    return std::ranges::any_of(*customBGTaps, [](const auto& tap) { return bool(tap); });
}

bool GamepadNavExperiment::SendBackgroundTap(const BackgroundTapEvent& event) {
    bool isHeard = false;
    for (const auto& tap : std::vector(*customBGTaps)) {
        if (!tap) continue;
        CustomBackgroundTap called = *tap;   // the listener may drop its handle
        isHeard |= bool(called.listenerFunc);
        if (called.listenerFunc) called.listenerFunc(event);
        if (called.consumesTaps) break;
    }
    return isHeard;
}

bool GamepadNavExperiment::TrySelectPan(game::ItemInfo& item) {
    if (!singleton) return false;
    singleton->SetActiveInfo(item);
    return true;
}

bool GamepadNavExperiment::CheckOKButtonUp() { return GamepadNavUtil::GetJoystickButtonUp(Action::JoyOK); }
bool GamepadNavExperiment::CheckCancelButtonUp() { return GamepadNavUtil::GetJoystickButtonUp(Action::JoyCancel); }

PresentationHold::PresentationHold(std::function<void()> onPress)
    : show(game::showRuns.Take()),
      camera(GamepadNavExperiment::AddCameraLock()),
      modal(GamepadNavExperiment::CreateModalLock()) {
    auto listener = [onPress = std::move(onPress)](const GamepadNavExperiment::BackgroundTapEvent& event) {
        if (onPress && (event.IsTapJustDown() || event.IsOKJustDown())) onPress();
    };
    taps = GamepadNavExperiment::RegisterCustomBackgroundTap(std::move(listener), true);
}

}   // namespace Tarn::Quill::Gamepad

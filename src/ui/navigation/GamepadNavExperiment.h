#pragma once

#include "engine/scene/Component.h"
#include "ui/navigation/Locks.h"

namespace game {
class ItemInfo;
}

namespace Tarn::Quill::Gamepad {

// The driver of controller navigation, as sequences and panels know it; GamepadDriver does the work. All functions are
// safe and cheap without a driver.
class GamepadNavExperiment : public engine::Component {
public:
    // --- Locks. Both are open again in each new scene.
    [[nodiscard]] static Promise AddCameraLock();     // keeps the photo camera closed
    [[nodiscard]] static Promise CreateModalLock();   // keeps the controller off the tree and the world
    static bool IsCameraLocked();
    static bool IsModalLocked();

    // --- A presentation takes the presses that would otherwise tap the world
    struct BackgroundTapEvent {
        bool bTapJustDown = false, bOKJustDown = false;

        bool IsTapJustDown() const { return bTapJustDown; }
        bool IsOKJustDown() const { return bOKJustDown; }
    };
    using OnBackgroundTap = std::function<void(const BackgroundTapEvent&)>;
    // A listener, which hears taps until it is cancelled or dropped.
    struct CustomBackgroundTap : engine::Mortal {
        OnBackgroundTap listenerFunc;
        bool consumesTaps = true;   // later listeners hear nothing

        void Cancel();
    };
    [[nodiscard]] static std::unique_ptr<CustomBackgroundTap> RegisterCustomBackgroundTap(OnBackgroundTap listener,
                                                                                          bool consumesAll);
    static bool HasBackgroundTapListeners();
    // The driver tells the listeners in every frame. False if none of them has a function: the show that holds such a
    // tap reads the controller itself.
    static bool SendBackgroundTap(const BackgroundTapEvent& event);

    // Hands an item to the controller's selection in the tree. False without a driver: the caller goes there itself.
    static bool TrySelectPan(game::ItemInfo& item);

    // Whether the player let the OK button go in this frame.
    static bool CheckOKButtonUp();
    static bool CheckCancelButtonUp();

    void OnCreate() override { singleton = this; }

    // --- For tests and tools

    static GamepadNavExperiment* GetSingleton() { return singleton.Get(); }

protected:
    virtual void SetActiveInfo(game::ItemInfo& item) = 0;

private:
    inline static engine::Ref<GamepadNavExperiment> singleton;
};

// Takes the controller for a full-screen show, for as long as this object lives. `onPress` is called when the
// player presses a button to go on.
class PresentationHold {
public:
    explicit PresentationHold(std::function<void()> onPress = {});

private:
    engine::Lock::Hold show;
    Promise camera, modal;
    std::unique_ptr<GamepadNavExperiment::CustomBackgroundTap> taps;
};

}   // namespace Tarn::Quill::Gamepad

/*
 * Turns SDL's controller events into entries in input(), and once a frame turns those into the
 * button state that pad() hands out. Events reach Take from a window or from Poll, and each opened
 * controller writes to the same buttons and axes, so several act as one. The first call of pad()
 * in a frame runs Pad::Update, so the frame's events have to be in input() by then. Triggers exist
 * as axes in input() and become buttons only in Pad.
 */
#include "engine/input/Controllers.h"

#include <SDL.h>

#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"
#include "engine/system/Application.h"
#include "engine/system/Devices.h"
#include "engine/system/Loop.h"

namespace engine {

// -- The devices

namespace {

// Holds each handle from Add until Remove closes it.
std::vector<SDL_GameController*> opened;

ControllerButton ButtonOf(uint8_t button) {
    using enum ControllerButton;
    // The order is SDL's own numbering of the buttons. Numbers past the table give COUNT, which
    // Take drops.
    static constexpr ControllerButton BUTTONS[] = {South,         East,  West,      North,      Back,
                                                   Guide,         Start, LeftStick, RightStick, LeftShoulder,
                                                   RightShoulder, Up,    Down,      Left,       Right};
    return button < std::size(BUTTONS) ? BUTTONS[button] : COUNT;
}

void Add(int device) {
    SDL_GameController* controller = SDL_GameControllerOpen(device);
    if (!controller) return;
    opened.push_back(controller);
    input().CountController(1);
}

// The buttons that were held on the controller are let go, which doesn't count as a press.
void Remove(SDL_GameController* controller) {
    // std::erase answers how many entries it took out, so a controller that isn't in the list
    // leaves the count as it was.
    input().CountController(-int(std::erase(opened, controller)));
    SDL_GameControllerClose(controller);
    // input() doesn't know which controller holds a button, so everything held goes, keys and
    // pointers included.
    input().ReleaseAll();
}

}   // namespace

// Controllers that are already plugged in need no search: SDL reports them as added too, and they
// arrive through Take.
bool ControllerDevices::Open() { return SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) == 0; }

void ControllerDevices::Close() {
    while (!opened.empty()) Remove(opened.back());
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void ControllerDevices::Take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_CONTROLLERDEVICEADDED: return Add(event.cdevice.which);
        case SDL_CONTROLLERDEVICEREMOVED:
            // Here `which` is the controller's instance, while in the added event it is an index
            // for opening the device.
            if (auto* controller = SDL_GameControllerFromInstanceID(event.cdevice.which)) Remove(controller);
            return;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP: {
            ControllerButton button = ButtonOf(event.cbutton.button);
            auto kind = event.type == SDL_CONTROLLERBUTTONDOWN ? InputEvent::ButtonDown : InputEvent::ButtonUp;
            if (button != ControllerButton::COUNT) input().Add({.kind = kind, .button = button});
            return;
        }
        case SDL_CONTROLLERAXISMOTION: {
            if (event.caxis.axis >= uint8_t(ControllerAxis::COUNT)) return;
            auto axis = ControllerAxis(event.caxis.axis);
            bool upwards = axis == ControllerAxis::LeftY || axis == ControllerAxis::RightY;
            // SDL counts y downwards. A stick pushed fully up gives -32768, which becomes slightly
            // more than 1; SetAxis cuts that off.
            return input().SetAxis(axis, float(event.caxis.value) / 32767 * (upwards ? -1 : 1));
        }
    }
}

void ControllerDevices::Poll() {
    // The old events have to go first, or they would be read again in this frame.
    input().BeginFrame();
    for (SDL_Event event; SDL_PollEvent(&event);) Take(event);
}

void OpenControllersWithoutWindow() {
    if (!application().isHeadless || application().frames) return;
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");   // the program has its own
    if (!ControllerDevices::Open()) return;
    loop().OnInput.Connect(ControllerDevices::Poll);
    application().OnEnd.Connect(ControllerDevices::Close);
}

// -- The buttons

Pad& pad() {
    static Lasting<Pad> pad;
    if (std::exchange(pad->frame, clocks().FrameCount()) != clocks().FrameCount()) pad->Update();
    return pad;
}

void Pad::Update() {
    pressed.reset();
    released.reset();
    const Input& hands = input();
    for (const InputEvent& event : hands.Events()) {
        bool isButton = event.kind == InputEvent::ButtonDown || event.kind == InputEvent::ButtonUp;
        if (isButton) Set(PadButtonOf(event.button), event.kind == InputEvent::ButtonDown);
        bool isLettingGo = event.kind == InputEvent::ButtonUp || event.kind == InputEvent::KeyUp ||
                           event.kind == InputEvent::PointerUp || event.kind == InputEvent::PointerLost;
        // Letting go leaves the answer as it was; any other event decides it anew.
        if (!isLettingGo) wasUsedLast = isButton;
    }
    // A stick that is pushed further counts as use of the controller; one that merely stays off its middle doesn't.
    for (size_t axis = 0; axis < axes.size(); ++axis) {
        // Going from 0.5 to 0.6 counts as use; staying at 0.6 or easing back to 0.4 doesn't.
        float now = std::abs(hands.Axis(ControllerAxis(axis)));
        wasUsedLast |= now > std::exchange(axes[axis], now) && now > 0.1f;
    }
    // A trigger that rests near the threshold must not flutter.
    for (auto [button, axis] : {std::pair{PadButton::LeftTrigger, ControllerAxis::LeftTrigger},
                                {PadButton::RightTrigger, ControllerAxis::RightTrigger}})
        Set(button, hands.Axis(axis) > (down[size_t(button)] ? 0.3f : 0.4f));
    // Remove lowers the count before it lets the buttons go, so with the last controller gone
    // those releases are dropped here.
    if (hands.HasController()) return;
    wasUsedLast = false;
    Forget();
}

// Only a change has an effect. A forgotten button that comes up is not reported as released, but
// its next press counts again.
void Pad::Set(PadButton button, bool isDown) {
    size_t index = size_t(button);
    if (down[index] == isDown) return;
    down[index] = isDown;
    if (isDown) downSince[index] = clocks().RealTime();
    (isDown ? pressed : released)[index] = isDown || !forgotten[index];
    forgotten[index] = false;
}

double Pad::HeldFor(PadButton button) const {
    return IsDown(button) ? clocks().RealTime() - downSince[size_t(button)] : 0;
}

void Pad::Forget() {
    // Buttons pressed in this frame stay valid. A second call changes nothing, as older buttons
    // are still in `down`.
    forgotten = down & ~pressed;
    released &= pressed;
}

}   // namespace engine

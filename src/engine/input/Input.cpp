/*
 * Collects the events of a frame in order and keeps beside them what is held, where the pointers
 * are and how far the axes are pushed. BeginFrame empties only the list, so held state carries
 * over until an event changes it. Changes to keys, buttons and pointers pass through Add, even
 * those from ReleaseAll, which keeps list and state in step; axes are set directly and leave no
 * event. The free functions below serve the clipboard, typed text and links, and the first two do
 * without a window.
 */
#include "engine/input/Input.h"

#include <SDL.h>
#include <gio/gio.h>

#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/system/Browser.h"

namespace engine {

Input& input() {
    static Lasting<Input> input;
    return input;
}

void Input::BeginFrame() { events.clear(); }

void Input::Add(const InputEvent& event) {
    bool down = event.kind == InputEvent::KeyDown || event.kind == InputEvent::PointerDown ||
                event.kind == InputEvent::ButtonDown;
    switch (event.kind) {
        case InputEvent::KeyDown:
        case InputEvent::KeyUp: keys[size_t(event.key)] = down; break;
        case InputEvent::ButtonDown:
        case InputEvent::ButtonUp: buttons[size_t(event.button)] = down; break;
        case InputEvent::PointerDown: pressed.insert(event.pointer); [[fallthrough]];
        case InputEvent::PointerMove:
            // Mouse buttons have negative numbers and are not touches; their place is kept in
            // `mouse`.
            if (event.pointer >= 0) touches[event.pointer] = event.position;
            break;
        case InputEvent::PointerUp:
        case InputEvent::PointerLost:
            pressed.erase(event.pointer);
            touches.erase(event.pointer);
            break;
        case InputEvent::Wheel:
        case InputEvent::Text: break;
    }
    // This relies on the four pointer kinds coming first in the enum. Key and wheel events also
    // carry the default pointer -1, and without the check on the kind they would move the mouse to
    // their own position.
    bool isMouse = event.kind <= InputEvent::PointerLost && event.pointer < 0;
    if (isMouse) mouse = event.position;
    events.push_back(event);
    // The key state is already up to date here, so the event of Shift going down itself has
    // withShift set.
    events.back().withShift = IsDown(Key::LeftShift) || IsDown(Key::RightShift);
    events.back().withControl = IsDown(Key::LeftControl) || IsDown(Key::RightControl);
}

bool Input::Happened(InputEvent::Kind kind, Key key) const {
    return std::ranges::any_of(events,
                               [&](const InputEvent& e) { return e.kind == kind && e.key == key && !e.isRepeat; });
}

bool Input::WasAnyKeyPressed() const {
    return std::ranges::any_of(events,
                               [](const InputEvent& e) { return e.kind == InputEvent::KeyDown && !e.isRepeat; });
}

bool Input::WasPressed(ControllerButton button) const {
    return std::ranges::any_of(
        events, [&](const InputEvent& e) { return e.kind == InputEvent::ButtonDown && e.button == button; });
}

void Input::SetAxis(ControllerAxis axis, float value) {
    // Sticks at rest never say exactly 0.
    constexpr float STILL = 0.15f;
    // The rest of the way is stretched to begin at 0, so there is no jump at the threshold: 0.575
    // becomes 0.425 / 0.85 = 0.5, and 1 stays 1.
    float beyond = std::max(std::abs(value) - STILL, 0.f) / (1 - STILL);
    axes[size_t(axis)] = std::copysign(std::min(beyond, 1.f), value);
}

void Input::ReleaseAll() {
    for (size_t key = 0; key < keys.size(); ++key) {
        if (keys[key]) Add({.kind = InputEvent::KeyUp, .key = Key(key)});
    }
    for (size_t button = 0; button < buttons.size(); ++button) {
        if (buttons[button]) Add({.kind = InputEvent::ButtonUp, .button = ControllerButton(button)});
    }
    // Add erases from `pressed`, so the loop walks over a copy.
    for (int pointer : std::set<int>(pressed)) {
        // Add stores the position of a mouse event as the mouse's place, so the last known one is
        // passed to keep it there.
        Add({.kind = InputEvent::PointerLost, .pointer = pointer, .position = pointer < 0 ? mouse : touches[pointer]});
    }
    axes.fill(0);
}

// Controllers opened without a window start another part of SDL, so they don't count here.
static bool HasWindow() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

static std::string& OwnClipboard() {
    static std::string text;
    return text;
}

std::string ClipboardText() {
    if (!HasWindow()) return OwnClipboard();
    // SDL hands over a copy that must be freed with SDL_free. Null is answered as empty text.
    std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void SetClipboardText(const std::string& text) {
    if (HasWindow() && SDL_SetClipboardText(text.c_str()) == 0) return;
    OwnClipboard() = text;
}

void BeginTextInput(const Rect& at) {
    if (!HasWindow()) return;
    int height = 0;
    if (SDL_Window* window = SDL_GetKeyboardFocus()) SDL_GetWindowSize(window, nullptr, &height);
    // SDL measures from the top, `at` from the bottom: in a window 600 high, a field from y 100 to
    // 130 begins at 600 - 130 = 470.
    SDL_Rect area{int(at.min.x), height - int(at.max.y), int(at.Width()), int(at.Height())};
    SDL_SetTextInputRect(&area);
    SDL_StartTextInput();
}

void EndTextInput() {
    if (HasWindow()) SDL_StopTextInput();
}

bool OpenUrl(const std::string& url) {
    bool isKnownKind = url.starts_with("https://") || url.starts_with("http://") || url.starts_with("mailto:");
    // Refuses spaces and control characters. As unsigned, the bytes of UTF-8 letters are above 127
    // and pass; as signed ones they would be negative and fail.
    bool isPlain = std::ranges::all_of(url, [](unsigned char c) { return c > ' ' && c != 127; });
    if (!isKnownKind || !isPlain) {
        // The log gets the address only up to its question mark, which leaves out the query.
        LogWarning("[Input] \"{}\" is no address of a web page or a mailbox and was not opened",
                   url.substr(0, url.find('?')));
        return false;
    }
    if (*browserStandIn) return (*browserStandIn)(url);
    // Each opener gets the address as one argument; no shell reads it. The second one never tells whether it found a
    // program, and is only for those who name their browser in the environment.
    GError* fault = nullptr;
    if (g_app_info_launch_default_for_uri(url.c_str(), nullptr, &fault)) return true;
    // The message belongs to `fault`, so it is copied before that is freed.
    std::string reason = fault->message;
    g_error_free(fault);
    if (SDL_getenv("BROWSER") && !url.starts_with("mailto:") && SDL_OpenURL(url.c_str()) == 0) return true;
    LogWarning("[Input] Nothing opened {}: {}", url.substr(0, url.find('?')), reason);
    return false;
}

}   // namespace engine

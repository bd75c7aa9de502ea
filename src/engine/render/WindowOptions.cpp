// The window of the running program, and the pictures that scripts take of any state of the game.

#include <charconv>

#include "engine/base/Clocks.h"
#include "engine/base/Profiler.h"
#include "engine/canvas/Pointers.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/system/Application.h"
#include "engine/system/Devices.h"
#include "engine/system/Loop.h"
#include "engine/system/Options.h"

namespace engine {

namespace {

constexpr double FRAME = 1.0 / 60;

// What a script does before it takes its picture.
struct Step {
    std::string press{};
    Vector2 drag{0, 0};                // in pixels, from the middle of the window
    int wheel = 0;                     // in notches, over the middle of the window
    int frames = 0;                    // the number of frames to wait
    std::filesystem::path picture{};   // the file for a picture of the step's first frame

    void Point() const;
};

struct Show {
    Window::Options options;
    bool isGiven = false;            // true if the command line asks for this
    std::filesystem::path picture;   // the file for a picture of the last frame
    std::vector<Step> steps;
    size_t pictureStep = 0;   // the step after which the command line asked for the picture
    size_t nextStep = 0;
    double framesLeft = 0;   // frames that the present step still lasts, or until the picture

    std::unique_ptr<Window> window;
    ScopedConnection input, draw;

    void Open();
    void TakeInput();
    void Draw();
    void Close();
    bool IsLastFrame() const { return nextStep == steps.size() && framesLeft <= 1; }
};

Show& show() {
    static Show& show = *new Show;
    return show;
}

const AddOption size("--size", "WxH", "the window's size, such as 1920x1080", [](const std::string& value) {
    size_t cross = std::min(value.find('x'), value.size());
    auto width = ReadWholeNumber(std::string_view(value).substr(0, cross), 16);
    auto height = ReadWholeNumber(std::string_view(value).substr(std::min(cross + 1, value.size())), 16);
    if (!width || !height || *width > 16384 || *height > 16384) return "not a size such as 1280x720";
    show().isGiven = true;
    show().options.width = *width;
    show().options.height = *height;
    return "";
});
const AddOption fullScreen("--full-screen", "", "begin without a frame; F11 and Alt+Enter change it",
                           [](const std::string&) {
                               show().isGiven = show().options.isFullScreen = true;
                               return "";
                           });
const AddOption cap("--cap", "N", "draw at most N frames a second", [](const std::string& value) {
    show().options.mostFrames = ReadWholeNumber(value, 1).value_or(0);
    return show().options.mostFrames ? "" : "not a number of frames";
});
const AddOption shot("--shot", "FILE",
                     "write the last frame to a PNG; needs no display; one before it shows how far it got",
                     [](const std::string& value) {
                         if (!show().picture.empty()) {
                             show().steps.insert(show().steps.begin() + show().pictureStep,
                                                 {.frames = 1, .picture = show().picture});
                         }
                         show().picture = value;
                         show().pictureStep = show().steps.size();
                         show().options.isHidden = true;
                         if (!application().frames) application().frames = 2;
                         return value.empty() ? "not a file" : "";
                     });
const AddOption press("--press", "NAME", "press what bears this name, then go on; may be repeated",
                      [](const std::string& value) {
                          show().steps.push_back({.press = value});
                          return value.empty() ? "not a name" : "";
                      });
const AddOption drag("--drag", "X,Y", "drag the middle of the picture by so many pixels", [](const std::string& value) {
    Step step;
    bool isRead = std::sscanf(value.c_str(), "%f,%f", &step.drag.x, &step.drag.y) == 2;
    show().steps.push_back(step);
    return isRead ? "" : "not a way such as 200,-50";
});
const AddOption wheel("--wheel", "N", "turn the mouse wheel by N notches; less than 0 shows more",
                      [](const std::string& value) {
                          Step step;
                          std::from_chars(value.data(), value.data() + value.size(), step.wheel);
                          show().steps.push_back(step);
                          return step.wheel != 0 ? "" : "not a number of notches";
                      });
const AddOption wait("--wait", "SECONDS", "let time pass, between presses too", [](const std::string& value) {
    double seconds = -1;
    std::from_chars(value.data(), value.data() + value.size(), seconds);
    if (!(seconds >= 0 && seconds < 1e6)) return "not a number of seconds";
    show().steps.push_back({.frames = int(std::ceil(seconds / FRAME))});
    return "";
});

const AddOptionCheck stepsNeedAPicture([] {
    bool isUnseen = application().isHeadless && show().picture.empty();
    return isUnseen && !show().steps.empty() ? "--headless: what is pressed or waited for needs --shot" : "";
});

}   // namespace

void OpenWindow() {
    show().Open();
    application().OnEnd.Connect([] { show().Close(); });
}

void Show::Open() {
    if (application().isHeadless && picture.empty()) return;
    if (!isGiven && !options.isHidden) Window::OnOpening.Raise(options);
    window = Window::Open(options);
    if (!window) {
        application().Fail();
        application().Quit();
        return;
    }
    framesLeft = 3;   // until the first scene stands
    if (application().frames) {
        // The frames that were asked for follow the steps.
        steps.push_back({.frames = *application().frames});
        application().frames = std::numeric_limits<int>::max();
    }
    input = loop().OnInput.Connect([this] { TakeInput(); });
    *savePictureOfWindow = [this](const std::filesystem::path& path) { return window->SavePicture(path); };
    draw = loop().OnDraw.Connect([this] { Draw(); });
}

// Turns the wheel over the middle of the window, or drags from there.
void Step::Point() const {
    Vector2 middle = screen().Center();
    for (int i = 0; i < std::abs(wheel); ++i) pointers().Wheel(middle, {0, wheel > 0 ? 1 : -1});
    if (drag == Vector2(0)) return;
    pointers().Press(LEFT_BUTTON, middle);
    pointers().Move(LEFT_BUTTON, middle + drag * 0.5f);
    pointers().Move(LEFT_BUTTON, middle + drag);
    pointers().Release(LEFT_BUTTON, middle + drag);
}

void Show::TakeInput() {
    engine::input().BeginFrame();
    // A click means what the player has seen, not what came up since then.
    if (loop().FollowsPicture() && !window->TakeEvents()) application().Leave();
    // In a window that somebody watches, steps last by the clock, however quickly it draws.
    bool isCounted = application().frames || nextStep == 0;
    framesLeft -= isCounted ? 1 : clocks().RealDeltaTime() / FRAME;
    while (framesLeft <= 0 && nextStep < steps.size()) {
        const Step& step = steps[nextStep++];
        framesLeft = step.frames;
        step.Point();
        if (!step.press.empty() && !Press(step.press)) application().Fail();
    }
}

void Show::Draw() {
    // Frames that nobody sees are played but not drawn, except for those that a profile measures.
    bool isCounted = application().frames.has_value(), isMeasured = ProfileLabel::isOn && nextStep == steps.size();
    std::filesystem::path wanted = IsLastFrame() ? picture : nextStep > 0 ? steps[nextStep - 1].picture : "";
    if (isCounted && wanted.empty() && !IsLastFrame() && !isMeasured) return;
    if (wanted.empty()) {
        window->DrawFrame();
    } else if (!window->SavePicture(wanted)) {
        application().Fail();
    }
    if (!isCounted) return;
    if (IsLastFrame()) application().Quit();
}

void Show::Close() {
    input.Disconnect();
    draw.Disconnect();
    *savePictureOfWindow = nullptr;
    window.reset();
}

}   // namespace engine

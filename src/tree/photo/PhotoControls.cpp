#include "tree/photo/PhotoControls.h"

#include "core/ConstantColors.h"
#include "core/GameController.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Slider.h"
#include "engine/motion/Turns.h"
#include "engine/pictures/Sprite.h"
#include "presentation/audio/AudioController.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameView.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

// Where the bar stands in a window of one shape, and what room is left for the sliders.
struct OrientationLayout {
    Vector2 side;     // the side of the window at which the bar stands
    Vector2 size;     // the size of the bar
    Vector2 hidden;   // the place to which the bar slides away
    Vector2 step;     // the way from one button to the next
    Vector2 beside;   // the way from a button to the small one beside it
    Vector2 free;     // the lower right corner of what the bar leaves free
};

namespace {

constexpr OrientationLayout PhotoLandscapeLayout{RIGHT, {185, 300}, {185, 0}, {0, -62}, {0, -62}, {-185, 0}};
constexpr OrientationLayout PhotoPortraitLayout{BOTTOM, {420, 125}, {0, -125}, {160, 0}, {110, 0}, {0, 125}};
constexpr Duration loadUnloadDuration = 0.2_s;

Image& AddSheet(SceneObject& parent, std::string name, const Color& color) {
    Image& sheet = AddRect(parent, std::move(name)).object().Add<Image>();
    sheet.SetStyle({.top = color, .bottom = color});
    sheet.takesPointer = false;
    return sheet;
}

// Adds a slider as in the settings, but without the row and the name that it has there.
Slider& AddShiftSlider(SceneObject& parent, const char* name) {
    constexpr float MOST = 15;   // in degrees
    Slider& slider = Look::AddSlider(parent, name);
    SceneObject& row = *slider.object().Parent();
    slider.object().SetParent(&parent);
    row.Destroy();
    slider.SetRange(-MOST, MOST);
    slider.SetValueSilently(0);
    slider.bar->object().SetActive(false);
    return slider;
}

void Step(int direction) {
    GameView* view = GameController::CurrentView();
    if (view) direction > 0 ? view->SelectNextSpawner() : view->SelectPrevSpawner();
}

}   // namespace

void PhotoControls::Build(PhotoManager& manager) {
    AddGrid(manager);
    // The frame also keeps the garden from being turned.
    editBorders = AddRect(object(), "frame").object();
    editBorders->Add<Image>().SetStyle({.top = CLEAR, .bottom = CLEAR, .border = Look::LIFE, .borderWidth = 10});
    AddBar(manager);
    AddMissionLine();
    spaceTimeControls = AddRect(object(), "time").object();

    prevNextMissionPanel = AddRect(object(), "previous and next").PlaceAt(LEFT, {24, 0}, {50, 110}).object();
    for (int direction : {-1, 1}) {
        SceneObject& button =
            Look::AddIconButton(*prevNextMissionPanel, direction < 0 ? "photo_previous" : "photo_next",
                                FindSprite("ui/icons/down"), [=] { Step(direction); })
                .object();
        RectOf(button).PlaceAt(CENTER, {0, -30 * direction}, {50, 50});
        if (direction < 0) button.SetRotation(Euler({0, 0, 180}));
    }
    closeButton = Look::AddIconButton(object(), "close photo mode", FindSprite("ui/icons/close"), [&manager] {
                      manager.Unload();
                  }).object();
    RectOf(*closeButton).PlaceAt(TOP_RIGHT, {-24, -24}, {50, 50});
    flash = AddSheet(object(), "flash", WHITE);
    flash->SetAlpha(0);

    UIManager::OnOrientationChanged.Connect(this, [this](GameOrientation) { SetActiveOrientation(); });
    SetActiveOrientation();
}

void PhotoControls::AddGrid(PhotoManager& manager) {
    grid = AddRect(object(), "grid").object();
    for (float third : {1 / 3.f, 2 / 3.f}) {
        Color line = WHITE.WithAlpha(0.16f);
        RectOf(AddSheet(*grid, "line", line).object()).SetAnchors({third, 0}, {third, 1}).SetSizeDelta({1.5f, 0});
        RectOf(AddSheet(*grid, "line", line).object()).SetAnchors({0, third}, {1, third}).SetSizeDelta({0, 1.5f});
    }
    hShiftSlider = AddShiftSlider(*grid, "sideways");
    hShiftSlider->OnChanged.Connect(this, [&manager](float value) { manager.OnHShiftChanged(value); });
    vShiftSlider = AddShiftSlider(*grid, "up and down");
    vShiftSlider->OnChanged.Connect(this, [&manager](float value) { manager.OnVShiftChanged(value); });
    vShiftSlider->object().SetRotation(Euler({0, 0, 90}));
}

void PhotoControls::AddBar(PhotoManager& manager) {
    buttonContainer = AddRect(object(), "bar");
    SceneObject& bar = buttonContainer->object();
    takePhotoButton =
        Look::AddButton(bar, "photo_take", Look::MAIN, [&manager] { manager.OnTakePhotoPressed(); }).object();
    retakeButton =
        Look::AddButton(bar, "photo_retake", Look::DISMISS, [&manager] { manager.OnRetakePressed(); }).object();
    shareButton = Look::AddButton(bar, "photo_share", Look::MAIN, [&manager] { manager.OnSharePressed(); }).object();
    toggleOrbitButton =
        Look::AddPlaceButton(bar, "Orbits", FindSprite("ui/icons/orbits"), [&manager] { manager.OnToggleOrbit(); });
    toggleOverlayButton =
        Look::AddPlaceButton(bar, "Labels", FindSprite("ui/icons/labels"), [&manager] { manager.OnToggleOverlay(); });
}

void PhotoControls::AddMissionLine() {
    Image& glass = Look::AddGlass(object(), "mission", Look::BUTTON_RADIUS);
    glass.rect().PlaceAt(TOP_LEFT, {24, -24}, {320, 50});
    currentMissionContainer = glass.object();
    missionIcon = Look::AddIcon(glass.object(), nullptr, 26);
    missionIcon->rect().PlaceAt(LEFT, {14, 0}, {26, 26});
    currentMissionText = Look::AddPlain(glass.object(), Look::TEXT_SIZE);
    currentMissionText->rect().Fill({.left = 52, .right = 12});
}

void PhotoControls::SetActiveOrientation() {
    layout = UIManager::Orientation() == GameOrientation::Portrait ? &PhotoPortraitLayout : &PhotoLandscapeLayout;
    sliding.Cancel();
    buttonContainer->PlaceAt(layout->side, layout->hidden, layout->size);
    if (isSlidIn) Slide(true);
    constexpr Vector2 WIDE{150, 50}, SQUARE{50, 50}, SLIDER{240, 28}, TIME{420, 60};
    RectOf(*spaceTimeControls).PlaceAt(BOTTOM, {0, layout->free.y + 18}, TIME);   // a body's name stands above it
    RectOf(*takePhotoButton).PlaceAt(CENTER, {0, 0}, WIDE);
    RectOf(*retakeButton).PlaceAt(CENTER, layout->step * -0.5f, WIDE);
    RectOf(*shareButton).PlaceAt(CENTER, layout->step * 0.5f, WIDE);
    // There is room for both buttons of a photo that was taken between these.
    RectOf(toggleOrbitButton->object()).PlaceAt(CENTER, layout->step * -0.5f - layout->beside, SQUARE);
    RectOf(toggleOverlayButton->object()).PlaceAt(CENTER, layout->step * 0.5f + layout->beside, SQUARE);
    RectOf(hShiftSlider->object()).PlaceAt(BOTTOM, {0, layout->free.y + 20}, SLIDER);
    RectOf(vShiftSlider->object()).PlaceAt(RIGHT, {layout->free.x - 28, 0}, SLIDER).SetPivot(CENTER);
}

void PhotoControls::Slide(bool isIn) {
    isSlidIn = isIn;
    sliding = MoveAnchoredTo(*buttonContainer, isIn ? Vector2(0) : layout->hidden, loadUnloadDuration)
                  .Ease(OutExpo)
                  .InRealTime();
}

void PhotoControls::Flash() {
    AudioController::getSingleton().PlaySfx("shutter"_sound);
    flash->SetAlpha(1);
    flashing = FadeTo(*flash, 0, 0.3_s).Delay(0.2_s).InRealTime();
}

void PhotoControls::ShowMission(const std::string& text) {
    currentMissionContainer->SetActive(!text.empty());
    currentMissionText->SetText(text);
}

void PhotoControls::ShowMissionState(bool isComplete, bool isInView) const {
    static const Sprite *const done = FindSprite("ui/icons/check"), *const wanted = FindSprite("ui/icons/photo");
    missionIcon->SetSprite(isComplete ? done : wanted);
    currentMissionText->SetColor(isInView ? Constants::COLOR_BOOST : Color{0.5f, 0.5f, 0.5f, 1});
}

}   // namespace game

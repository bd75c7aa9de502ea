#include "debug/tools/TrailerBuddy.h"

#include "core/BigNumber.h"
#include "core/GameController.h"
#include "debug/menu/DebugMenu.h"
#include "debug/menu/DebugWidgets.h"
#include "engine/scene/Template.h"
#include "tree/camera/CameraHandler.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

namespace {

const RegisterTemplate panel("ui/TrailerBuddy", TrailerBuddy::Build);

// Keeps HUD and tools out of the picture while it lives.
class ClearScreen {
public:
    ClearScreen() { Show(false); }
    ~ClearScreen() { Show(true); }
    ClearScreen(const ClearScreen&) = delete;

private:
    void Show(bool shown) {
        if (hud) shown ? hud->Show() : hud->Hide();
        shown ? TrailerBuddy::Show() : TrailerBuddy::Hide();
        DebugMenu::SetVisible(shown);
    }

    Ref<HudCanvasGroupController> hud = ui().hudCanvasGroup;
};

}   // namespace

void CamTweenHelper::DoCamTween() {
    if (!moving.IsRunning()) moving = StartRoutine(Move());
}

Routine CamTweenHelper::Move() {
    CameraHandler& camera = *Get<CameraHandler>();
    camera.CompleteSmoothMovement();
    Vector3 rotation = camera.GetRotation(), root = camera.GetRootPosition();
    float fov = camera.Fov();
    bool pans = glm::length(panAmt) > 0.001f;

    ClearScreen clear;
    camera.RotateX(rotation.x + xRotation, duration);
    camera.RotateY(rotation.y + yRotation, duration);
    camera.ZoomTo(fov + zoomAmt, duration);
    if (pans) {
        camera.PlaceAt(root);
        camera.PanTo(root + panAmt, duration);
    }
    co_await Duration::Seconds(duration + 0.5);

    camera.SetRotation(rotation);
    camera.SetZoom(fov);
    if (pans) camera.PlaceAt(root);
    camera.CompleteSmoothMovement();
}

SceneObject& TrailerBuddy::Build(SceneObject& parent) {
    static constexpr std::pair<const char*, const char*> FIELDS[] = {
        {"dur", "5"}, {"zoom", "15"}, {"rotX", "10"}, {"rotY", "25"}, {"posX", "0"}, {"posY", "0"}, {"posZ", "0"}};
    SceneObject& column = Look::AddColumn(parent, "trailer camera", 4);
    RectOf(column).PlaceAt(RIGHT, {-84, 0}, {170, 0});   // beside the tuning panel, which has the edge
    column.Add<Image>().SetStyle(Look::Glass(Look::BUTTON_RADIUS));
    column.Get<VerticalLayout>()->SetPadding(Margins::All(12));
    column.Add<SizeFitter>().SetFits(false, true);
    DebugLook::MakeDraggable(column);
    auto& buddy = column.Add<TrailerBuddy>();
    DebugLook::AddLine(column, Look::HIGHLIGHT).SetText("Trailer camera");
    for (auto [name, value] : FIELDS) (buddy.fields[name] = DebugLook::AddField(column, name))->SetText(value);
    SceneObject& buttons = DebugLook::AddFlow(column, "buttons");
    DebugLook::AddButton(buttons, "Go", [&buddy] { buddy.OnPressedGo(); });
    DebugLook::AddButton(buttons, "Close", OnPressedClose);
    return column;
}

void TrailerBuddy::Spawn() {
    if (!instance) instance = Template::Find("ui/TrailerBuddy").Make(ui().object()).Get<TrailerBuddy>();
}

void TrailerBuddy::Cleanup() {
    if (instance) std::exchange(instance, nullptr)->object().Destroy();
}

void TrailerBuddy::SetShown(bool shown) {
    if (instance) instance->object().SetActive(shown);
}

void TrailerBuddy::Toggle() {
    ShowTrailerBuddy = !ShowTrailerBuddy;
    ShowTrailerBuddy ? Spawn() : Cleanup();
}

float TrailerBuddy::Read(const char* field) const {
    std::optional<BigNumber> value = BigNumber::Parse(Trim(fields.at(field)->Text()));
    if (value && Abs(*value) < 1e9) return float(value->ToDouble());
    LogWarning("Failed to parse {}", field);
    return 0;
}

void TrailerBuddy::OnPressedGo() {
    auto& helper = GameController::camHandler->object().GetOrAdd<CamTweenHelper>();
    helper.duration = Read("dur");
    helper.zoomAmt = Read("zoom");
    helper.xRotation = Read("rotX");
    helper.yRotation = Read("rotY");
    helper.panAmt = {Read("posX"), Read("posY"), Read("posZ")};
    helper.DoCamTween();
}

void TrailerBuddy::OnPressedClose() {
    ShowTrailerBuddy = false;
    Cleanup();
}

}   // namespace game

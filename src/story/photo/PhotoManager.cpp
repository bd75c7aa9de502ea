#include "story/photo/PhotoManager.h"

#include "achievements/rules/Achievement.h"
#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "engine/canvas/Canvas.h"
#include "engine/system/Application.h"
#include "engine/system/Devices.h"
#include "game/GardenLoader.h"
#include "items/ItemInfo.h"
#include "missions/kit/MissionRouting.h"
#include "missions/rules/PrimaryMissionController.h"
#include "presentation/CameraHandler.h"
#include "presentation/CameraReticule.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveSystem.h"
#include "text/Localization.h"
#include "text/Utility.h"
#include "tree/gardens/GameViewGarden.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/GardenObject.h"
#include "ui/hud/Hud.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

namespace {

GameViewGarden* GardenView(GameViewID id) { return dynamic_cast<GameViewGarden*>(GameController::GetView(id)); }
GameViewGarden* CurrentGarden() { return GardenView(GameController::currentViewID); }

// In the picture, and not far behind what the camera looks at.
bool IsObjectVisible(const SceneObject& object) {
    const CameraHandler& rig = *GameController::camHandler;
    Vector3 place = object.WorldPosition(), point = rig.cam().WorldToScreen(place);
    bool isNear = glm::distance(place, rig.cam().object().WorldPosition()) <= 2 * rig.CamDistance();
    return isNear && point.z > 0 && Rect{{0, 0}, rig.cam().PictureSize()}.Contains(Vector2(point));
}

// Each item counts once, however many of it are in the picture.
void CreditWhatIsSeen(const GameViewGarden& garden, PrimaryMissionController& missions) {
    std::set<std::string> wanted = missions.GetCurrentPhotoMissions(), seen;
    for (const GardenObject* life : garden.object().GetAllInChildren<GardenObject>()) {
        if (!life->item) continue;
        if (life->IsSelected() || (wanted.contains(life->item->type) && IsObjectVisible(life->Body())))
            seen.insert(life->item->type);
    }
    for (const std::string& id : seen) missions.CreditPhoto(id);
    if (!seen.empty()) SaveSystem::QueueSave();
}

// Named by date and time; a second one in the same second gets a number.
std::filesystem::path NewPhotoPath() {
    auto seconds = std::time_t(clocks().Local().UnixSeconds());
    std::tm time{};
    gmtime_r(&seconds, &time);
    char stamp[32];
    std::strftime(stamp, sizeof stamp, "%Y-%m-%d %H.%M.%S", &time);
    std::filesystem::path folder = application().dataFolder / "photos", path = folder / fmt::format("{}.png", stamp);
    std::error_code fault;   // shows when the picture is written
    std::filesystem::create_directories(folder, fault);
    for (int number = 2; std::filesystem::exists(path, fault); ++number)
        path = folder / fmt::format("{} ({}).png", stamp, number);
    return path;
}

Image& AddSheet(SceneObject& parent, std::string name, const Color& color) {
    Image& sheet = AddRect(parent, std::move(name)).object().Add<Image>();
    sheet.SetStyle({.top = color, .bottom = color});
    sheet.takesPointer = false;
    return sheet;
}

void AddGrid(SceneObject& parent) {
    for (float third : {1 / 3.f, 2 / 3.f}) {
        Color line = WHITE.WithAlpha(0.16f);
        RectOf(AddSheet(parent, "line", line).object()).SetAnchors({third, 0}, {third, 1}).SetSizeDelta({1.5f, 0});
        RectOf(AddSheet(parent, "line", line).object()).SetAnchors({0, third}, {1, third}).SetSizeDelta({0, 1.5f});
    }
}

void AddControl(SceneObject& parent, const char* term, const Color& color, float x, std::function<void()> action) {
    RectOf(Look::AddButton(parent, term, color, std::move(action)).object()).PlaceAt(BOTTOM, {x, 32}, {160, 50});
}

void Step(int direction) {
    if (GameViewGarden* garden = CurrentGarden()) garden->SelectNeighbour(direction);
}

}   // namespace

void PhotoManager::AddTo(Hud& hud) {
    AddRect(ui().hudCanvasGroup->object(), "Photo mode").object().Add<PhotoManager>();
    UIButtonBase& button = Look::AddIconButton(*hud.views, "Camera", FindSprite("ui/icons/photo"), [] {
        Achievement::Mark("ach_tut_photo");
        instance->Load();
    });
    ShowWhile(button.object(), [] { return CurrentGarden() != nullptr; });
}

void PhotoManager::OnCreate() {
    instance = this;
    controls = AddRect(object(), "controls").object();
    framing = AddRect(*controls, "framing").object();
    AddGrid(*framing);
    AddControl(*framing, "photo_previous", Look::DISMISS, -176, [] { Step(-1); });
    AddControl(*framing, "photo_take", Look::MAIN, 0, [this] { OnTakePhotoPressed(); });
    AddControl(*framing, "photo_next", Look::DISMISS, 176, [] { Step(1); });

    // Its frame also keeps the garden from being turned.
    shareOptions = AddRect(*controls, "share options").object();
    shareOptions->Add<Image>().SetStyle({.top = CLEAR, .bottom = CLEAR, .border = Look::LIFE, .borderWidth = 10});
    AddControl(*shareOptions, "photo_retake", Look::DISMISS, -88, [this] { OnRetakePressed(); });
    AddControl(*shareOptions, "photo_share", Look::MAIN, 88, [this] { OnSharePressed(); });
    UIButtonBase& close =
        Look::AddIconButton(*controls, "close photo mode", FindSprite("ui/icons/close"), [this] { Unload(); });
    RectOf(close.object()).PlaceAt(TOP_RIGHT, {-24, -24}, {50, 50});
    flash = AddSheet(*controls, "flash", WHITE);
    flash->SetAlpha(0);
    controls->SetActive(false);

    GameController::OnViewChange.Connect(this, [this](GameViewID) { Unload(); });
    MissionRouting::OnPhotoWanted.Connect(this, [this](ItemInfo& item) {
        if (TryRouteMainSimPhotoTarget(item)) Load();
    });
}

void PhotoManager::OnDestroy() {
    if (mode == Mode::ShareOptions) clocks().SetTimeScale(1);
}

void PhotoManager::Load() {
    if (!hudHold) hudHold = ui().HideHud();
    controls->SetActive(true);
    SetMode(Mode::Default);
    AudioController::getSingleton().PlaySfx("swipeIn");
}

void PhotoManager::Unload() {
    if (!hudHold) return;
    SetMode(Mode::Default);
    controls->SetActive(false);
    hudHold.reset();
    AudioController::getSingleton().PlaySfx("swipeOut");
}

void PhotoManager::SetMode(Mode newMode) {
    bool isTaken = newMode == Mode::ShareOptions;
    if (std::exchange(mode, newMode) != newMode) clocks().SetTimeScale(isTaken ? 0 : 1);
    framing->SetActive(!isTaken);
    shareOptions->SetActive(isTaken);
    if (isTaken) ui().reticule->Hide();
    else ui().reticule->ShowFor(GameController::camHandler->focusCHT.Get());
}

void PhotoManager::Flash() {
    AudioController::getSingleton().PlaySfx("shutter");
    flash->SetAlpha(1);
    flashing = FadeTo(*flash, 0, 0.3_s).Delay(0.2_s).InRealTime();
}

void PhotoManager::OnTakePhotoPressed() {
    GameViewGarden* garden = CurrentGarden();
    if (garden && primaryMissions()) CreditWhatIsSeen(*garden, *primaryMissions());
    SetMode(Mode::ShareOptions);
    Flash();
}

Routine PhotoManager::Share() {
    controls->SetActive(false);
    co_await EndOfFrame();
    std::filesystem::path path = NewPhotoPath();
    bool isWritten = *savePictureOfWindow && (*savePictureOfWindow)(path);
    controls->SetActive(IsLoaded());
    Flash();
    std::string news = localization().Get(isWritten ? "photo_kept" : "photo_failed");
    ui().ShowDecisionPanel(news + "\n" + Utility::Verbatim(path.string()), "w_ok");
}

bool PhotoManager::TryRouteMainSimPhotoTarget(const ItemInfo& item) {
    if (PrimaryMissionController::IsHidden(item)) return false;
    for (const GardenLoader::Garden& entry : GardenLoader::GardenLoadOrder()) {
        GameViewGarden* garden = GardenView(entry.gardenId);
        if (!garden || !garden->Holds(item)) continue;
        GameController::LoadView(entry.gardenId);
        auto manager = garden->spawnerDict.find(item.type);
        if (manager != garden->spawnerDict.end()) manager->second->SelectFirst();
        return true;
    }
    return false;
}

}   // namespace game

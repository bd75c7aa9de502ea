#include "chamber/view/ChamberView.h"

#include "chamber/rules/FutureBreach.h"
#include "chamber/rules/Singularity.h"
#include "chamber/view/ChamberEntry.h"
#include "chamber/view/ChamberPhases.h"
#include "chamber/view/ChamberSphere.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Particles.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/FitsIntoWindow.h"
#include "tree/camera/LightData.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "tree/views/DefaultDragHandler.h"
#include "tree/views/WorldTouchHandler.h"

using namespace engine;

namespace game {

namespace {

// A tap on empty space puts the card away.
struct EmptySpace final : Component, PointerClickHandler {
    void OnPointerClick(PointerEvent& event) override {
        // The camera flies to a cube that is clicked. The second half of a double click would put its card away.
        if (!event.isStray) GameViewMapRoom::SetCurrentInfo(nullptr);
    }
};

const RegisterTemplate chamber("garden/GardenSimulacrum", [](SceneObject& world) -> SceneObject& {
    SceneObject& room = world.AddChild("Terminus chamber");
    room.SetPosition({0, -1000, 0});   // out of sight of the planet
    room.SetActive(false);             // keeps everything in the room asleep until the first visit
    room.Add<GameViewMapRoom>().Build(room);
    room.Add<WorldTouchHandler>();
    room.Add<DefaultDragHandler>();
    room.Add<EmptySpace>();
    room.Add<FitsIntoWindow>();
    return room;
});

}   // namespace

GameViewMapRoom::GameViewMapRoom() {
    viewID = GameViewID::GARDEN_SIMULACRUM;
    camMovement = CamMovement::Spin;
    bSpaceLook = true;
    dragSensitivity = 0.12f;
    slowdownSpeed = 2;
    rotation = {8, 24, 0};
    vignetteStrength = 0.75f;
}

GameViewMapRoom* GameViewMapRoom::GetInstance() {
    return dynamic_cast<GameViewMapRoom*>(GameController::GetView(GameViewID::GARDEN_SIMULACRUM));
}

GameViewMapRoom* GameViewMapRoom::Fetch() {
    SceneController* controller = GameController::instance();
    if (auto* loader = controller ? controller->Get<GardenLoader>() : nullptr)
        loader->LoadGardenNow(GameViewID::GARDEN_SIMULACRUM);
    return GetInstance();
}

void GameViewMapRoom::SetCurrentInfo(ItemInfo* info) {
    currentInfo = info;
    OnInfoChanged.Raise(info);
}

void GameViewMapRoom::ReportMissingChamberSource(const std::string& message) { LogWarning("{}", message); }

// -- Life of the view

void GameViewMapRoom::Init() {
    if (HaveAlreadyInit()) return;
    GameView::Init();
    ChamberEntry::ResetStaticState();
    semblancePhases = object().Add<ChamberPhases>();
    semblancePhases->Init(*this);
    glassSphere = glassContainer->Add<ChamberSphere>();
    glassSphere->origin = ruzizudedHolder;
    glassSphere->RebuildSphere(false);
    RefreshChamberWalls();
    Singularity::OnChanged.Connect(this, [this] {
        if (IsActive() && !cutsceneInProgress) SyncRuzizudedHead();
    });
}

// Each visit begins with the whole room in the picture.
void GameViewMapRoom::Load(ItemInfo* info) {
    if (!HaveAlreadyInit()) return;
    RefreshChamberWalls();
    if (object().IsActive()) return;
    CatchUpWithBreach();

    goFollowing = object();
    savedCHT = lastCamTarget = overview;
    camDistance = overview->FittingDistance();
    fov = overview->fov;
    if (!FutureBreach::IsPostFutureBreach()) rotation = {0, rotation.y, 0};
    RestoreBGMat();
    GameView::Load(info);
    SyncRuzizudedHead();
    UpdateVignetteColor();
    sphere().RefreshChamberProgress();
}

void GameViewMapRoom::Unload() {
    if (CurrentInfo()) SetCurrentInfo(nullptr);
    GameView::Unload();
}

void GameViewMapRoom::OnDisable() {
    ChamberEntry::ResetStaticState();
    GameView::OnDisable();
}

// -- The room

void GameViewMapRoom::RefreshChamberWalls() {
    FitCameraToEra();
    if (isStagedByCrash) return;
    bool isNew = FutureBreach::IsPostFutureBreach();
    for (const auto* row : {&phase1PanelsUpper, &phase1PanelsLower})
        for (const Object& panel : *row) panel->SetActive(!isNew);
    phase2Frame->SetActive(isNew);
    phase2Panels->SetActive(isNew);
    SampleHardwareUpgrade(isNew ? 1 : 0);
}

void GameViewMapRoom::SampleHardwareUpgrade(float progress) {
    hardwareUpgradeClip->Pose("upgrade", std::clamp(progress, 0.f, 1.f));
    phases().PhaseAppearance().SetOpeningAnimationScale(beamOpeningT->object().Scale(), beamOpeningB->object().Scale());
    for (SceneObject* part : {&*topHardware, &*botHardware, &beam->object(), &topCone->object(), &botCone->object()})
        part->SetActive(progress > 0);
    beamParticles->object().SetActive(progress >= 1);
    holosphere->object().SetActive(progress >= 1);
}

void GameViewMapRoom::RebuildSphere(bool expandedForRecovery) {
    sphere().RebuildSphere(expandedForRecovery);
    SyncRuzizudedHead();
}

void GameViewMapRoom::CatchUpWithBreach() {
    if (std::ssize(sphere().GlassNodes()) < GetGlitchDictSize() && !isStagedByCrash) sphere().RebuildSphere(false);
}

void GameViewMapRoom::SyncRuzizudedHead() {
    if (!isStagedByCrash) phases().SyncRuzizudedHead(false);
}

void GameViewMapRoom::ShowRepairedRuzizuded() { phases().SyncRuzizudedHead(true); }

void GameViewMapRoom::ForceSwapBGMat() {
    lighting->sky = "chamber crash";
    lighting->ShowChanges();
}

void GameViewMapRoom::RestoreBGMat() {
    lighting->sky = Calculator::isAscending ? "chamber ascending" : "chamber";
    lighting->ShowChanges();
}

void GameViewMapRoom::UpdateVignetteColor() {
    constexpr Color RUNNING = Color::Hex(0x02050c), ASCENDING = Color::Hex(0x5c4210);
    vignetteColor = phases().RuzizudedVignetteColor().value_or(Calculator::isAscending ? ASCENDING : RUNNING);
    if (IsActive() && GameController::camHandler) ShowVignette();
}

// -- The camera

std::pair<float, float> GameViewMapRoom::FovLimits() {
    return FutureBreach::IsPostFutureBreach() ? std::pair(20.f, 80.f) : std::pair(35.f, 50.f);
}

void GameViewMapRoom::FitCameraToEra() {
    bool isWide = FutureBreach::IsPostFutureBreach();
    overview->followCamDist4 = isWide ? 58 : 39;
    overview->fov = isWide ? 52 : 40;
    overview->spinFov = FovLimits();
    SetFovLimits(FovLimits().first, FovLimits().second);
    story->SetPosition({0, isWide ? 18 : 12.3f, 0});
    story->SetScale(isWide ? 1.9f : 1.2f);
}

bool GameViewMapRoom::TryFocusOnBackgroundCHT(float duration, bool playSound) {
    if (IsActive()) overview->ApplyCamSettings(duration, playSound);
    return IsActive();
}

void GameViewMapRoom::FocusOnNode(std::string_view item) {
    GlassNode* node = sphere().NodeOfItem(item);
    if (!node) return LogError("{} does not exist in the terminus chamebr!", item);
    node->ShowTooltip();
    node->Focus(0, false);
}

}   // namespace game

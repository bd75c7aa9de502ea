/*
 * Runs the garden's view: its camera, its zoom tier, its choice of target and the order in which a
 * frame's positions are solved. Init creates the camera module, and enabling or disabling the view
 * hands it to the shared camera handler or takes it back. OnFrame settles targets, rotation and
 * zoom; SolveGardenObjects then goes from true positions to a floating origin and on to engine
 * positions, on which the light and the line art depend. Load and Unload carry the camera's
 * distance from one visit to the next. A forced Milky Way case overrides both the tilt of the view
 * and the sliding target.
 */
#include "beyond/sky/garden/GameViewBeyondGarden.h"

#include "beyond/sky/camera/SolarCameraUtil.h"
#include "beyond/sky/garden/BeyondNearFarController.h"
#include "beyond/sky/garden/BeyondSolarGardenObject.h"
#include "beyond/sky/garden/Beyond_Cam_Layers.h"
#include "beyond/sky/lines/SpaceLineArt.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/rules/Ramps.h"
#include "core/GameController.h"
#include "engine/base/Log.h"
#include "engine/base/Profiler.h"
#include "engine/canvas/Canvas.h"
#include "engine/motion/Turns.h"
#include "items/ItemInfo.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

GameViewBeyondGarden::GameViewBeyondGarden() {
    viewID = GameViewID::SOLAR;
    camMovement = CamMovement::Spin;
    bSpaceLook = true;
    dragSensitivity = 0.1f;
    slowdownSpeed = 2.5f;
}

// -- Beginning and end

void GameViewBeyondGarden::Init() {
    if (HaveAlreadyInit()) return;
    if (useSolarCameraDebugPlot)
        LogError(
            "WARN: GVBG: useSolarCameraDebugPlot is set. this is EXPENSIVE and should not be kept in a release build!");
    SpaceLineArt::OnGardenReset();
    instance = this;
    // Must be set before the camera module is made, which takes its rig context from here.
    // OnEnable and OnDisable also read a set handler as a sign that the module exists.
    handler = GameController::camHandler;
    CameraHandlerTarget* own = ResolveCHT(object());
    solarGardenCamera = std::make_unique<SolarGardenCameraModule>(
        *this, handler->GetRigContext(), SolarTransform::Evaluate(own ? &own->object() : nullptr), defaultCameraRadius);
    constexpr float FLIGHT_RATE = 10, LOOK_RATE = 4;
    solarGardenCamera->Rig().ConfigureAnimationRates(FLIGHT_RATE, LOOK_RATE, true);
    // Comes last, so the base class starts with a camera module in place.
    GameView::Init();
}

void GameViewBeyondGarden::Cleanup() {
    // Another view may have registered itself since, and its entry must stay.
    if (instance == this) instance = nullptr;
    GameView::Cleanup();
}

void GameViewBeyondGarden::OnEnable() {
    GameView::OnEnable();
    // Drops the stored limit, which may be out of date after the view was disabled.
    cachedMaxDist.reset();
    if (handler) handler->SetActiveCameraModule(*solarGardenCamera);
}

void GameViewBeyondGarden::OnDisable() {
    GameView::OnDisable();
    // A request for a sync that was not served must not carry over to the next visit.
    bRunSyncInGardenOnce = false;
    if (handler) handler->UnsetActiveCameraModule(*solarGardenCamera);
}

void GameViewBeyondGarden::OnStart() {
    for (const Ref<SolarGardenLoadingScreenFader>& screen : loadingScreens) {
        if (screen) screen->StartFade();
    }
}

// The camera returns to where it was left. Its distance is kept here: the base class would keep another one, and as a
// float.
void GameViewBeyondGarden::Load(ItemInfo* info) {
    if (!HaveAlreadyInit()) return;
    // The base class's Load comes after this, so the distance, target and selection are saved
    // first.
    if (IsActive()) {   // loaded a second time without Unload
        leftAtDistance = solarGardenCamera->GetCameraZoomTarget();
        savedCHT = lastCamTarget = CameraHandlerTarget::lastTarget;
        selectedGardenObj = GardenObject::selected;
    }
    GameView::Load(info);
    // The limit is applied to the saved distance too: if the camera was left at 5000 and the limit
    // is now 3000, it returns at 3000. Without a saved distance the default is used.
    handler->SetCamDistance(std::min(leftAtDistance.value_or(defaultCameraRadius), MaxCamDist()));
    if (auto* layers = Get<Beyond_Cam_Layers>()) layers->UnCullCachedBeyondGarden();
    if (info && lastCamTarget) ForceSelectItemByID(info->type, false, false);
}

void GameViewBeyondGarden::Unload() {
    if (!IsActive()) return;
    // Read before the base class unloads the view, as Load needs it for the way back.
    leftAtDistance = solarGardenCamera->GetCameraZoomTarget();
    if (auto* layers = Get<Beyond_Cam_Layers>()) layers->CullCachedBeyondGarden();
    GameView::Unload();
}

// -- A frame

void GameViewBeyondGarden::OnFrame() {
    // The order matters. The basis is computed before lastActualDistance is refreshed below, so it
    // uses the radius of the frame before. The target is checked before TrackSelection, which then
    // sees a replacement in the same frame.
    UpdateMoveableTarget();
    UpdateRotationBasis();
    const CameraHandlerTarget* target = CameraHandlerTarget::lastTarget.Get();
    if (!target || !target->IsActive()) SelectInitialTarget();
    solarGardenCamera->SetDebugState(useSolarCameraDebugPlot, gardenCameraDebugState);
    TrackSelection();
    lastActualDistance = solarGardenCamera->GetCurrentOrbitalRadius();
    // Uses the distance the player asked for, not the one the camera has reached, so the tier
    // changes without waiting for the flight.
    zoomTierIndex = ZoomTierIndexAt(solarGardenCamera->GetCameraZoomTarget());
    UpdateBloom();
    GameView::OnFrame();
}

// The glow goes down as a bright body fills the picture, since nothing else would be seen of it.
void GameViewBeyondGarden::UpdateBloom() const {
    constexpr float SMALL = 0.05f, LARGE = 0.35f;   // parts of the picture's height
    const CameraHandlerTarget* target = CameraHandlerTarget::lastTarget.Get();
    std::optional<Rect> seen = target ? target->GetScreenSpaceRectAdvanced() : std::nullopt;
    Camera& eye = handler->cam();
    float share = seen ? seen->Height() / eye.PictureSize().y : 0;
    // Full strength up to a share of 0.05 and none from 0.35. A body that takes up 0.2 of the
    // height is halfway and gets half. With no target or no rectangle the share is 0, and the glow
    // stays full.
    eye.effects.bloom.strength = bloomStrength * (1 - glm::smoothstep(SMALL, LARGE, share));
}

// Each step feeds the next: the selection reads true positions, the floating origin follows the
// selected body, and engine positions are relative to that origin. Moving SolveEnginePositions up
// would place bodies by the origin of the frame before.
void GameViewBeyondGarden::SolveGardenObjects() {
    static ProfileLabel label("GVBG::SolveGardenObjects");
    ProfileScope scope(label);
    SolveTruePositions();
    SolarGardenObject* active = nullptr;
    Measure("Selection", [&] {
        // The garden may have been loaded after this frame's update.
        if (!CameraHandlerTarget::lastTarget) SelectInitialTarget();
        // While syncing is disabled the request is not consumed, because the exchange is then not
        // evaluated. It is served once syncing is allowed again.
        if (!bDisableSyncTarget && std::exchange(bRunSyncInGardenOnce, false))
            solarGardenCamera->CheckForChangedSelection(true, false);
        active = solarGardenCamera->GetActiveSolarGardenObject();
    });
    Measure("BNFC", [&] {
        if (active) BeyondNearFarController::RunUpdate(*this, *active);
    });
    Measure("FloatingOrigin", [&] {
        // Without an active body the origin goes back to zero.
        solarGardenCamera->Rig().UpdateFloatingOrigin({}, active ? active->GetParentedTargetedSolution() : DVector3());
    });
    SolveEnginePositions(GetFloatingOrigin());

    if (enableNearClipPlaneFix) handler->cam().near = NearPlane(false);
    Measure("UpdateSun", [this] { UpdateSun(); });
    for (const Ref<SpaceLineArt>& art : slaList) {
        if (art) art->RunUpdate();
    }
}

void GameViewBeyondGarden::UpdateSun() {
    const OrbitBindings* sun = SunManager::FindClosestSun();
    // With no sun found, the origin of true space stands in for it.
    DVector3 place = ApplyFloatingOrigin(sun ? sun->realSolution : DVector3());
    solarGardenCamera->SetSunPosition(place.ToVec3());
    if (!sunlight) return;
    DVector3 focus = ApplyFloatingOrigin(solarGardenCamera->Rig().GetFloatingOriginTarget());
    // The difference is taken in doubles and becomes a float only as a direction, which keeps
    // precision at large distances.
    sunlight->object().SetRotation(LookRotation((focus - place).Normalized().ToVec3()));
}

void GameViewBeyondGarden::RegisterSLA(SpaceLineArt& art) { slaList.push_back(art); }

// -- The camera's target

CameraHandlerTarget* GameViewBeyondGarden::FindTargetOf(std::string_view itemID) const {
    auto found = spawnerDict.find(itemID);
    // The target sits on a child of the body's root, hence the search below it. An entry can
    // outlive its spawner, so its reference is checked too.
    return found != spawnerDict.end() && found->second ? found->second->object().GetInChildren<CameraHandlerTarget>()
                                                       : nullptr;
}

CameraHandlerTarget* GameViewBeyondGarden::NeutralTarget() const {
    // The sliding target counts just when the slide is enabled and both of its ends can work.
    // Otherwise the view's own target is used.
    return applyCHTLerp && moveableCHT && milkywayCHT ? moveableCHT.Get() : ResolveCHT(object());
}

// Returns false with nothing selected, which leaves the step back to the caller. With a selection
// it reports true even if the cancel was refused and the view did not change.
bool GameViewBeyondGarden::GoBack() {
    if (!GardenObject::HasSelected()) return false;
    if (SolarCameraUtil::HandleSolarCancel()) SolarCameraUtil::ShowTheWhole();
    return true;
}

void GameViewBeyondGarden::ForceSelectItemByID(std::string_view itemID, bool bInstant, bool bKeepDistance) {
    solarGardenCamera->CheckForChangedSelection(bInstant, bKeepDistance, itemID);
}

// Called at the first visit, and when the body in focus is gone, as after a rank-up.
void GameViewBeyondGarden::SelectInitialTarget() {
    // Tries the item shown in the tech tree, then the sliding target, then the view's own. With
    // none of them nothing changes, and the next frame tries again.
    const ItemInfo* shown = GameViewTechTree::CurrentInfo();
    CameraHandlerTarget* target = shown ? FindTargetOf(shown->type) : nullptr;
    if (!target) target = moveableCHT ? moveableCHT.Get() : ResolveCHT(object());
    if (!target) return;
    // Must be read before ApplyCamSettingsAdvanced, which puts a new target in focus.
    bool isLoud = !CameraHandlerTarget::lastTarget;   // at the first visit
    GardenObject::Deselect();
    if (auto* body = target->Get<GardenObject>()) body->Select();
    // For a body, -1 leaves the distance to the target's settings. A target without a body gets
    // the view's default distance, capped by the limit.
    float distance = target->Get<GardenObject>() ? -1 : float(std::min(defaultCameraRadius, MaxCamDist()));
    target->ApplyCamSettingsAdvanced(-1, isLoud, distance, true);
    solarGardenCamera->SetRotationEuler(initialGardenCameraEuler);
}

void GameViewBeyondGarden::TrackSelection() {
    SceneObject* selected = CameraHandlerTarget::lastTarget ? &CameraHandlerTarget::lastTarget->object() : nullptr;
    // The exchange stores the new object and compares the old one, so the component is looked up
    // again only when the selection changes.
    if (std::exchange(selectedGardenObjectGO, selected) != selected)
        selectedBSGO = selected ? selected->Get<BeyondSolarGardenObject>() : nullptr;
}

void GameViewBeyondGarden::SpinCamera(Vector2 degrees) {
    if (!IsUseNewQuaternionStrat()) return GameView::SpinCamera(degrees);
    // The horizontal angle changes sign for this rig: a spin of (10, 5) arrives as (-10, 5).
    solarGardenCamera->Rig().ApplyCameraSpin({-degrees.x, degrees.y}, true);
}

// -- The Milky Way

std::optional<float> GameViewBeyondGarden::CheckIfForcedMilkyway() const {
    auto found = std::ranges::find(forceMilkywayCases, CameraHandlerTarget::lastTarget, &MilkywayGroupLerpInfo::cht);
    // With nothing in focus, a case whose own target is empty would match. The second test turns
    // that away.
    if (found == forceMilkywayCases.end() || !found->cht) return std::nullopt;
    return found->lerpValue;
}

double GameViewBeyondGarden::GetMilkywayFraction() const {
    std::optional<float> forced = CheckIfForcedMilkyway();
    return forced ? *forced : FractionBetween(eulerMinDist, eulerMaxDist);
}

// A fade from eulerBSGO comes first and ignores the limits. With a distance target the measure is
// a squared distance, so the limits must be squares as well: 10000 for 100 units. Otherwise they
// are compared with the plain zoom distance.
double GameViewBeyondGarden::FractionBetween(double least, double most) const {
    if (eulerBSGO) return eulerBSGO->GetComputedPerObjectFadeFraction();
    double measure = eulerDistanceTarget ? DVector3(eulerDistanceTarget->WorldPosition()).SqrMagnitude()
                                         : solarGardenCamera->GetCameraZoomTarget();
    return Ramps::FadeIn(measure, least, most);
}

Quaternion GameViewBeyondGarden::CalcBasis() const {
    // With the fix disabled the fraction is 0, and the result stays at the first basis.
    return glm::slerp(Euler(eulerBasis0), Euler(eulerBasis1), enableEulerBasisFix ? eulerBasisU : 0);
}

Quaternion GameViewBeyondGarden::CalcBasis2() const {
    return glm::slerp(Euler(eulerBasis1), Euler(eulerBasis2), enableEulerBasisFix ? eulerBasisU : 0);
}

void GameViewBeyondGarden::UpdateRotationBasis() {
    constexpr int LAST_RANK_BEFORE_LANIAKEA = 28;
    // Moves a part of the remaining way per frame: at a rate of 2, a frame of 0.1 seconds covers
    // 0.2 of it. The cap keeps a long frame from overshooting.
    auto part = std::min(float(clocks().RealDeltaTime()) * eulerLerpRate, 1.f);
    eulerBasisU = glm::mix(eulerBasisU, float(GetMilkywayFraction()), part);
    Quaternion basis = CalcBasis();
    // From rank 29 on, and far enough out, a second change of basis replaces the first. It begins
    // at eulerBasis1, where the first one ends.
    if (lastActualDistance >= eulerMinDistLaniakea && ItemInfo::GetCurrentRank() > LAST_RANK_BEFORE_LANIAKEA) {
        auto far = float(Ramps::FadeIn(lastActualDistance, eulerMinDistLaniakea, eulerMaxDistLaniakea));
        basis = Euler(glm::mix(eulerBasis1, eulerBasis2, far));
    }
    solarGardenCamera->Rig().SetRotationBasis(basis);
}

// The target without a body slides from the Sun to the middle of the Milky Way as the player zooms out.
void GameViewBeyondGarden::UpdateMoveableTarget() {
    const CameraHandlerTarget* own = ResolveCHT(object());
    // The slide needs both ends and the target itself. If one is missing, nothing moves.
    if (!applyCHTLerp || !moveableCHT || !milkywayCHT || !own) return;
    auto *moved = moveableCHT->Get<game::ApplyFloatingOrigin>(), *from = own->Get<game::ApplyFloatingOrigin>(),
         *to = milkywayCHT->Get<game::ApplyFloatingOrigin>();
    if (!moved || !from || !to) return;
    double zoomed = Ramps::FadeIn(solarGardenCamera->GetCameraZoomTarget(), moveableSolRange, moveableMilkywayRange);
    std::optional<float> forced = CheckIfForcedMilkyway();
    // A forced case sets the point on the way directly, whatever the zoom.
    DVector3 goal = DVector3::LerpClamped(from->truePosition, to->truePosition, forced ? *forced : zoomed);
    // The target moves by the clock of the camera's flight. Otherwise the camera would arrive first.
    double part = moveableCHTLerpRate * clocks().RealDeltaTime();
    // Covers a part of the remaining distance: at a rate of 4, a frame of 0.05 seconds moves it by
    // a fifth. The clamp stops it at the goal when a frame is long.
    moved->SetTruePosition(DVector3::LerpClamped(moved->truePosition, goal, part));
}

// -- The loading screen

void SolarGardenLoadingScreenFader::StartFade() {
    // Shown again and set opaque before the fade, so a second start does not begin from a hidden
    // or half-faded screen.
    object().SetActive(true);
    CanvasGroup& group = object().GetOrAdd<CanvasGroup>();
    group.SetAlpha(1);
    fading =
        FadeTo(group, 0, Duration::Seconds(fadeDuration)).Delay(Duration::Seconds(fadeDelay)).InRealTime().Then([this] {
            // Switched off after the fade, so the invisible screen does not remain active over the
            // garden.
            object().SetActive(false);
        });
}

}   // namespace game

/*
 * Sets up the camera for gardens that the player turns, and takes the land garden apart in two
 * stages. Load decides what the camera returns to before the base class loads, and then applies
 * the whole garden's settings on top. The land garden gathers the pieces for its glitches when the
 * first one is asked for, and keeps them in a component.
 */
#include "tree/gardens/GameViewGarden.h"

#include "core/GameController.h"
#include "core/NewLife.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "presentation/effects/materials/Wireframes.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/building/Scenery.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

GameViewGarden::GameViewGarden() {
    isGarden = true;
    camMovement = CamMovement::Spin;
    dragSensitivity = 0.12f;
    slowdownSpeed = 2;
    fov = 40;
    SetFovLimits(14, 55);
}

// The camera returns to what the player left, at the distance that fits the window now. If that is gone, it shows the
// whole garden. The player's zoom stays, except for a reveal: the new life may stand anywhere.
void GameViewGarden::Load(ItemInfo* info) {
    ClearDestroyedCamReferences();
    CameraHandlerTarget* whole = Get<CameraHandlerTarget>();
    bool isPanned = mapViewActive && camMovement == CamMovement::XZPan;
    bool showsWhole = whole && !isPanned && (!savedCHT || savedCHT == whole);
    // Asked before GameView::Load, which may change fov and whether this view is active. The zoom
    // is kept only on coming back to the view, not while it is already active or a new life is
    // being revealed.
    bool keepsZoom = savedCHT && !IsActive() && !newLifeInProgress;
    float zoom = fov;
    if (showsWhole) lastCamTarget = whole;
    else if (savedCHT && !isPanned) camDistance = savedCHT->FittingDistance();
    GameView::Load(info);
    // In the meantime, the player may have selected something in the tree.
    if (GardenObject::HasSelected()) GameViewTechTree::SetCurrentInfo(GardenObject::selected->item.Get());
    if (!showsWhole || !GameController::camHandler) return;
    whole->ApplyCamSettings(0, false);
    // With the limits from the constructor, a kept zoom of 30 stays 30, and one of 60 becomes 55.
    if (keepsZoom) GameController::camHandler->SetZoom(fov = std::clamp(zoom, minFov, maxFov));
    GameController::camHandler->CompleteSmoothMovement();
}

void GameViewGarden::Unload() {
    GameView::Unload();
    // Looked at before Deselect ends the selection. With nothing selected, the tree's current info
    // stays as it is.
    if (GardenObject::selected) GameViewTechTree::SetCurrentInfo(nullptr);
    GardenObject::Deselect();
}

// -- The land garden

static void ShowEdgesOf(const std::vector<Ref<SceneObject>>& objects) {
    for (const Ref<SceneObject>& object : objects) {
        if (!object) continue;
        for (MeshRenderer* mesh : object->GetAllInChildren<MeshRenderer>(Inactive::Include))
            Wireframer::Wireframeize(*mesh);
    }
}

static void PutOutTheSky() {
    if (!GameController::camHandler) return;
    GameController::camHandler->cam().background = Camera::Background::Color;
    GameController::camHandler->cam().backgroundColor = BLACK;
}

void LandGardenTerrain::Glitch1() const { ShowEdgesOf(glitchWireframeObjs1); }

void LandGardenTerrain::Glitch2() const {
    for (const Ref<SceneObject>& object : glitchDisableObjects) {
        if (object) object->SetActive(false);
    }
    // The ground is not in this list, so it shows edges only if Glitch1 ran before.
    ShowEdgesOf(glitchWireframeObjs2);
}

LandGardenTerrain& GameViewLandGarden::Terrain() {
    if (auto* terrain = Get<LandGardenTerrain>()) return *terrain;
    // The models under props come from queued steps. Those must be done first, as ShowEdgesOf
    // reaches only meshes that exist when it runs.
    Get<Scenery>()->Finish();
    LandGardenTerrain& terrain = object().Add<LandGardenTerrain>();
    terrain.glitchWireframeObjs1 = {object().FindChild("ground")};
    terrain.glitchWireframeObjs2 = {object().FindChild("props")};
    terrain.glitchDisableObjects = {object().FindChild("water"), object().FindChild("motes"),
                                    object().FindChild("life")};
    return terrain;
}

void GameViewLandGarden::Glitch1() {
    PutOutTheSky();
    Terrain().Glitch1();
}

void GameViewLandGarden::Glitch2() {
    PutOutTheSky();
    Terrain().Glitch2();
}

// -- The other gardens

void GameViewAncientCiv::Init() {
    constexpr std::pair<const char*, float> SIDES[] = {{"tech_scientific_rev"_id, 60}, {"tech_empire"_id, 60},
                                                       {"tech_economy"_id, 120},       {"tech_warfare"_id, 180},
                                                       {"tech_culture"_id, 240},       {"tech_production"_id, 300}};
    // The first match wins, so the order of SIDES matters: a player with economy and warfare, but
    // neither of the two before them, starts at 120 and not at 180. With no match the rotation
    // stays as it was.
    auto latest =
        std::ranges::find_if(SIDES, [](const auto& side) { return ItemInfo::FindItem(side.first).OwnsAnyAmountOf(); });
    if (latest != std::end(SIDES)) rotation = {0, latest->second, 0};
    GameViewGarden::Init();
}

Vector4 GameViewMoon::CalculateCameraHeightClamping() const {
    Vector4 pitches = GameViewGarden::CalculateCameraHeightClamping();
    // Only z differs from the other gardens.
    pitches.z = 340;
    return pitches;
}

}   // namespace game

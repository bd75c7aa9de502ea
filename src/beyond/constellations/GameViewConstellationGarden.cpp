#include "beyond/constellations/GameViewConstellationGarden.h"

#include "beyond/constellations/Constellation_Node.h"
#include "core/GameController.h"
#include "items/ItemInfo.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/LightData.h"
#include "tree/cards/UIToolTip.h"
#include "tree/views/DefaultDragHandler.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/WorldTouchHandler.h"

using namespace engine;

namespace game {

constexpr float GLIDE = 0.25f;
constexpr float FOCUS_FOV = 7.5f;   // shows a figure and its buttons, in a picture that isn't upright

GameViewConstellationGarden& GameViewConstellationGarden::AddTo(SceneObject& world) {
    SceneObject& sky = world.AddChild("Constellations");
    auto& view = sky.Add<GameViewConstellationGarden>([](GameViewConstellationGarden& made) {
        made.viewID = GameViewID::GARDEN_CONSTELLATION;
        made.camMovement = CamMovement::XYPan;
        made.camDistance = 100;
        made.fov = 25;
        made.SetFovLimits(FOCUS_FOV, 28);
        made.BoundsZ = {-14, 14};
        UIToolTip::OnShowMoreDetails.Connect(&made, [&made](ItemInfo& item) {
            if (Constellation_Node* node = made.NodeOf(item)) node->ShowPopup();
        });
        GameViewTechTree::OnInfoChanged.Connect(&made, [&made](ItemInfo* info) {
            for (Constellation_Node* node : made.nodes) node->SetSelected(node->Item() == info);
        });
    });
    sky.Add<LightData>([](LightData& light) { light.sky = "night of space"; });
    sky.Add<WorldTouchHandler>();
    sky.Add<DefaultDragHandler>();
    return view;
}

void GameViewConstellationGarden::PrepareForActivation() {
    if (!nodes.empty()) return;
    for (ItemInfo* constellation : Constellations::All())
        nodes.push_back(&Constellation_Node::AddTo(*this, *constellation));
}

void GameViewConstellationGarden::Load(ItemInfo* info) {
    PrepareForActivation();
    GameView::Load(nullptr);
    GameViewTechTree::SetCurrentInfo(nullptr);   // what was selected elsewhere has no place in this sky
    if (Constellation_Node* node = info ? NodeOf(*info) : nullptr) {
        GameController::camHandler->PlaceAt(info->position);
        Select(*node);
    }
}

void GameViewConstellationGarden::Unload() {
    Defocus();
    camera.reset();
    GameViewTechTree::SetCurrentInfo(nullptr);
    GameView::Unload();
}

Constellation_Node* GameViewConstellationGarden::NodeOf(const ItemInfo& constellation) const {
    auto found = std::ranges::find(nodes, &constellation, &Constellation_Node::Item);
    return found == nodes.end() ? nullptr : *found;
}

void GameViewConstellationGarden::Select(Constellation_Node& node) { GameViewTechTree::SetCurrentInfo(node.Item()); }

void GameViewConstellationGarden::FocusCamConstellation(Constellation_Node& node) {
    if (focused) return;
    CameraHandler& eye = *GameController::camHandler;
    focused = &node;
    placeBefore = eye.PanTarget(), fovBefore = fov;
    camera = disableCamMovement.Take();
    hud = ui().HideHud();
    moveSpeed = Vector3(0);
    eye.PanTo(node.object().WorldPosition(), GLIDE);
    eye.ZoomTo(fov = FocusFov(), GLIDE);
    for (Constellation_Node* other : nodes) other->object().SetActive(other == &node);
    node.SetFocused(true);
}

// In an upright window the field of view is larger, so that a figure also fits into the window's width.
float GameViewConstellationGarden::FocusFov() const {
    Vector2 picture = GameController::camHandler->cam().PictureSize();
    float upright = std::max(1.f, picture.y / std::max(picture.x, 1.f));
    return glm::degrees(2 * std::atan(std::tan(glm::radians(FOCUS_FOV) / 2) * upright));
}

bool GameViewConstellationGarden::GoBack() {
    if (!focused) return false;
    Defocus();
    return true;
}

void GameViewConstellationGarden::Defocus() {
    if (!focused) return;
    std::exchange(focused, nullptr)->SetFocused(false);
    for (Constellation_Node* node : nodes) node->object().SetActive(true);
    GameController::camHandler->PanTo(placeBefore, GLIDE);
    GameController::camHandler->ZoomTo(fov = fovBefore, GLIDE);
    hud.End();
    landing = CallLater(*this, Duration::Seconds(GLIDE), [this] {
                  if (!focused) camera.reset();
              }).InRealTime();
}

// The camera stays within one turn of the sky. Each figure moves by whole turns to where it is nearest to the camera.
void GameViewConstellationGarden::WrapAround() const {
    CameraHandler& camera = *GameController::camHandler;
    Vector3 eye = camera.GetRootPosition();
    if (std::abs(eye.x) > WIDTH / 2) {
        Vector3 turn(std::remainder(eye.x, WIDTH) - eye.x, 0, 0), goal = camera.PanTarget() + turn;
        camera.PlaceAt(eye += turn);
        camera.PanTo(goal, -1);   // a pan that is under way goes on
    }
    for (Constellation_Node* node : nodes) {
        Vector3 place = node->Item()->position;
        place.x += WIDTH * std::round((eye.x - place.x) / WIDTH);
        if (place != node->object().Position()) node->object().SetPosition(place);
    }
}

void GameViewConstellationGarden::OnFrame() {
    GameView::OnFrame();
    if (!focused) WrapAround();
    else if (float wanted = FocusFov(); fov != wanted) GameController::camHandler->SetZoom(fov = wanted);
    for (Constellation_Node* node : nodes)   // figures that the focus hides come back as they were
        if (node->IsActive()) node->SetNear(focused || fov <= NEAR_FOV);
}

}   // namespace game

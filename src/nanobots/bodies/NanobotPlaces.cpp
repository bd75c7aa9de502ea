#include "nanobots/bodies/NanobotPlaces.h"

#include "core/GameController.h"
#include "engine/base/RandomPlaces.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "items/EventData.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/rules/GardenTable.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game::NanobotPlaces {

namespace {

using enum GameViewID;

constexpr float FULL_TURN = 2 * std::numbers::pi_v<float>;
constexpr float BEHIND_TILES = 1.2f, FAR_BEHIND_TILES = 6;

// The views that aren't gardens; a garden's file has its own.
constexpr TapperGardenInfo OF_EARTH{0, 1.8f, 8.8f, true}, OF_TREE{0, 1.35f, 0, true};

const Camera* Eye() { return GameController::camHandler ? &GameController::camHandler->cam() : Camera::Main(); }

Vector3 ViewPosition() {
    const GameView* view = GameController::CurrentView();
    return view ? view->object().WorldPosition() : Vector3(0);
}

// `place` runs from -1 to 1 over the picture.
Vector3 BehindTree(Vector2 place) {
    const Camera* eye = Eye();
    if (!eye) return {0, 0, 0};
    float depth = ViewPosition().z - eye->object().WorldPosition().z + FAR_BEHIND_TILES;
    return eye->ScreenToWorld({(place + 1.f) / 2.f * eye->PictureSize(), depth});
}

// A tall window shows only the middle of a garden, so the tappers draw closer together.
float ShareOfRing() {
    constexpr float WIDE_ENOUGH = 0.8f;   // a picture of this width by height has room for the whole ring
    Vector2 picture = Eye() ? Eye()->PictureSize() : Vector2(1);
    return std::min(picture.x / picture.y / WIDE_ENOUGH, 1.f);
}

}   // namespace

TapperViewMode ViewMode() {
    switch (*GameController::currentViewID) {
        case EARTH: return TapperViewMode::Earth;
        case TREE: return TapperViewMode::Tree;
        case GARDEN_MIDDLE: return TapperViewMode::OtherMainSim;
        default: break;
    }
    const GardenInfo* garden = FindGarden(GameController::currentViewID);
    return garden && garden->nanobots ? TapperViewMode::OtherMainSim : TapperViewMode::Hidden;
}

// The garden of every event has the dinosaurs' id. Tappers look at their garden; only on Mars they look at the player.
TapperGardenInfo InfoOfView() {
    GameViewID view = GameController::currentViewID;
    const LTEData* event = view == GARDEN_DINOS ? *LTEData::playing : nullptr;
    if (event && event->nanobots) return {event->nanobots->x, event->nanobots->y, event->nanobots->z};
    if (view == EARTH) return OF_EARTH;
    if (view == TREE) return OF_TREE;
    const GardenInfo* garden = FindGarden(event ? GARDEN_MICRO : view);
    const Vector3 ring = *(garden && garden->nanobots ? garden : FindGarden(GARDEN_MICRO))->nanobots;
    return {ring.x, ring.y, ring.z, view == GARDEN_MARS};
}

SceneObject* ResolveCurrentViewTransform() {
    const GameView* view = GameController::CurrentView();
    return !view ? nullptr : view->tempWorldTransform ? view->tempWorldTransform.Get() : &view->object();
}

Vector3 GetOrbitPoint(size_t index, size_t count) {
    constexpr float TOWARDS_PLAYER = 8.5f, FLATTER = 0.8f;   // the HUD covers the bottom of the picture
    float angle = FULL_TURN * float(index) / float(count), radius = OF_EARTH.orbitRadius;
    Vector3 place(radius * std::cos(angle), FLATTER * radius * std::sin(angle), -TOWARDS_PLAYER);
    return ViewPosition() + (Eye() ? Eye()->object().WorldRotation() * place : place);
}

Vector3 GetEarthSpawnPosition() {
    constexpr float AHEAD = 22, SCATTER = 4;
    const Camera* eye = Eye();
    Vector3 middle =
        eye ? eye->object().WorldPosition() + eye->object().WorldRotation() * Z_AXIS * AHEAD : ViewPosition();
    return middle + RandomInBall() * SCATTER;
}

Vector3 GardenFocus() {
    const GameView* view = GameController::CurrentView();
    if (!view) return {0, 0, 0};
    const auto* target = view->Get<CameraHandlerTarget>();
    const SceneObject& focus = target && target->overrideTarget ? *target->overrideTarget
                               : view->camSpawnLocation         ? *view->camSpawnLocation
                                                                : view->object();
    return focus.WorldPosition() + Y_AXIS * InfoOfView().height;
}

Vector3 ResolveGardenTapPoint(size_t index, size_t count) {
    Vector3 focus = GardenFocus(), toEye = Eye() ? Eye()->object().WorldPosition() - focus : X_AXIS;
    float angle = FULL_TURN * float(index) / float(count) + std::atan2(toEye.z, toEye.x);
    return focus + Vector3(std::cos(angle), 0, std::sin(angle)) * InfoOfView().orbitRadius * ShareOfRing();
}

Vector3 GetTreeSpawnPosition() { return BehindTree(RandomWithinOne<Vector2>() * 0.3f); }
Vector3 GetTreeHangoutPoint() { return BehindTree(RandomWithinOne<Vector2>() * 0.8f); }

bool IsInSight(const Vector3& place) {
    const Camera* eye = Eye();
    return !eye || Rect{{0, 0}, eye->PictureSize()}.Contains(Vector2(eye->WorldToScreen(place)));
}

std::optional<Vector3> BesideTile(const ItemInfo* item) {
    if (!item || !item->lifeTile) return {};
    return item->lifeTile->object().WorldPosition() + Vector3(-TileRadius(*item) - 0.75f, 0.15f, BEHIND_TILES);
}

Vector3 ResolveIdlePosition(size_t index, size_t count, const ItemInfo* home) {
    constexpr float idleRadius = 6, idleHeight = 2, idleArcDegrees = 140, idleArcVerticalScale = 0.35f;
    Vector3 base = home && home->lifeTile ? home->lifeTile->object().WorldPosition() : Vector3(0);
    float along = count > 1 ? float(index) / float(count - 1) : 0.5f;
    float angle = glm::radians(270 + idleArcDegrees * (along - 0.5f));
    float depthOfArc = idleRadius * idleArcVerticalScale;
    return base + Vector3(idleRadius * std::cos(angle), depthOfArc * (std::sin(angle) - 1) - idleHeight, BEHIND_TILES);
}

void MoveTowards(SceneObject& body, const Vector3& goal, float step) {
    Vector3 place = body.WorldPosition(), way = goal - place;
    body.SetWorldPosition(glm::length(way) <= step ? goal : place + DirectionOf(way) * step);
}

}   // namespace game::NanobotPlaces

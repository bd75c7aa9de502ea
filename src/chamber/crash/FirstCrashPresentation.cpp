/*
 * Sets up the chamber as a stage, keeps its parts in step with the frames, and puts the room back.
 * The constructor builds the parts and then adds a follower to the chamber, which calls AfterFrame
 * for as long as the stage lasts. Finish gives back all parts but the semblance, and the
 * destructor gives back whatever is left, so both may run one after the other.
 */
#include "chamber/crash/FirstCrashPresentation.h"

#include "chamber/semblance/SemblanceAvatar.h"
#include "chamber/view/ChamberFleet.h"
#include "chamber/view/ChamberView.h"
#include "engine/scene/Scene.h"
#include "presentation/effects/FrameTime.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;

namespace game {

namespace {

// Its order is one below CameraHandler's, which fixes its place next to the camera's own work
// after a frame.
struct Follower final : Component {
    static constexpr int ORDER = CameraHandler::ORDER - 1;
    std::function<void()> follow;
    void OnAfterFrame() override { follow(); }
};

}   // namespace

// The first step gets 0 and the last one less than `seconds`, so callers set end values
// themselves. With frames of 0.05 s, 0.12 s gives steps at 0, 0.05 and 0.1. `step` is taken by
// value because it must live as long as the routine.
Routine EachFrame(float seconds, std::function<void(float)> step) {
    for (float passed = 0; passed < seconds; passed += FrameTime::Real()) {
        step(passed);
        co_await NextFrame();
    }
}

std::optional<std::string> FirstCrashPresentation::MissingPiece(const GameViewMapRoom& chamber) {
    const std::pair<const char*, bool> PIECES[] = {
        {"Ruzizuded", chamber.ruzizuded && chamber.ruzizudedHolder && chamber.ruzizudedPhaseRotator},
        {"fractured Ruzizuded", bool(chamber.crashRuzizuded)},
        {"new wall", chamber.phase2Panels && chamber.phase2Frame},
        {"holosphere", bool(chamber.holosphere)},
        {"nanobot", chamber.fleet && !chamber.fleet->nanobotPaths.empty()}};
    for (auto [name, isThere] : PIECES)
        if (!isThere) return name;
    return {};
}

// Nodes and semblance share one copy of the white material, so a change to it shows on both and
// leaves the original alone. The follower comes last, when the parts it moves exist.
FirstCrashPresentation::FirstCrashPresentation(GameViewMapRoom& chamber) : Chamber(chamber) {
    chamber.isStagedByCrash = true;
    std::shared_ptr<Material> white = Material::Find("shining")->Copy();
    effects.emplace();
    cameraBefore = camera.emplace(chamber.object()).CurrentPose();
    nodes.emplace(chamber, white);
    walls.emplace(chamber);
    semblance.emplace(chamber, white);
    follower = chamber.object().Add<Follower>([this](Follower& added) { added.follow = [this] { AfterFrame(); }; });
}

FirstCrashPresentation::~FirstCrashPresentation() {
    // If the follower is gone, so is the chamber's object that carried it, and there is nothing to
    // restore.
    if (!follower || world().IsTearingDown()) return;
    // The follower calls back into this stage, so it is stopped before any part goes.
    follower->SetEnabled(false);
    Destroy(*follower);
    if (camera && Chamber->IsActive()) camera->MatchCamera(cameraBefore);
    semblance.reset();
    Finish();
    Chamber->isStagedByCrash = false;
    Chamber->SyncRuzizudedHead();
}

// Finish empties these parts while the follower still runs, hence the checks.
void FirstCrashPresentation::AfterFrame() {
    if (camera) camera->ApplyCamera();
    if (nodes) nodes->FollowNodes();
}

void FirstCrashPresentation::ShowWreck() {
    camera->SetOrbit(0, 0);
    effects->SetGlitch(1);
    effects->SetVignette(BLACK);
    effects->SetBloom(0);
    nodes->PrepareHiddenNodes();
    for (int i = 0; i < walls->PanelCount(); ++i) walls->SetPanelColor(i, BLACK);
    Chamber->ForceSwapBGMat();
}

// The walls go before the refresh, since the chamber then decides which wall is shown. The flag is
// down during the refresh so that the chamber acts as if unstaged, and goes up again because the
// semblance still is.
void FirstCrashPresentation::Finish() {
    camera.reset();
    nodes.reset();
    walls.reset();
    effects.reset();
    Chamber->isStagedByCrash = false;
    Chamber->RefreshChamberWalls();
    Chamber->RestoreBGMat();
    Chamber->isStagedByCrash = true;
}

}   // namespace game

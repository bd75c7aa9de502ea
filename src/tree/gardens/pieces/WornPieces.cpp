// The pieces that customisations bring or change, and the secrets that are items of the player.

#include "achievements/secrets/FutureSpaceTrigger.h"
#include "achievements/secrets/SecretPlaces.h"
#include "engine/figures/Figure.h"
#include "social/cosmetics/Cosmetics.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/pieces/PieceParts.h"
#include "tree/gardens/pieces/SecretParts.h"
#include "tree/gardens/reveal/Reveal.h"

using namespace engine;

namespace game {

namespace {

SceneObject& AddHidden(SceneObject& parent, std::string name) {
    SceneObject& child = parent.AddChild(std::move(name));
    child.SetActive(false);
    return child;
}

const RegisterPiece hiddenCreature("hidden_creature", {"model/bigfoot", "garden/footprints"}, [](SceneObject& piece) {
    SceneObject& creature = AddHidden(piece, "creature");
    AddSized(creature, "model/bigfoot").Get<Figure>()->SetPace(0.5f);
    AddTouchBox(creature, {0.7f, 1, 0.6f});
    SceneObject& chest = creature.AddChild("chest");
    chest.SetPosition({0, 0.55f, 0});
    CameraHandlerTarget& target = creature.Add<CameraHandlerTarget>();
    target.overrideTarget = chest;
    target.followCamDist4 = 8;
    target.followHeight3 = 3;
    target.fov = 40;
    SceneObject& trail = AddHidden(piece, "trail");
    AddSized(trail, "garden/footprints", 1.3f, {0, 0.02f, -0.9f});
    piece.Add<CosmeticBigfoot>().stuff = {creature, trail};
});

struct LaunchAtReveal final : Component, IRevealListener {
    void OnRevealed() override { object().GetInChildren<FutureSpaceTrigger>()->LaunchForUnlock(); }
};

// A tap on the rocket goes to the secret, a tap on its pad selects the item.
const RegisterPiece launchSite("launch_site", {"secrets/rocket"}, [](SceneObject& piece) {
    AddSecret(piece, "rocket", {0, 0, 0}, 0, 0.42f);
    AddTouchBox(piece, {1, 0.1f, 1});
    piece.Add<LaunchAtReveal>();
});

const RegisterPiece runningTrack("running_track", {"secrets/runner"},
                                 [](SceneObject& piece) { AddSecret(piece, "runner", {0, 0, 0}, 0, 0.33f); });

}   // namespace

}   // namespace game

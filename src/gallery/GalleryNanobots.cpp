// All bodies of nanobots side by side, as tappers and as buyers, and the recharge button that stands alone.

#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "gallery/Gallery.h"
#include "nanobots/bodies/AssistantBody.h"
#include "nanobots/bodies/NanobotSkinCatalog.h"
#include "nanobots/hud/RechargeOffer.h"
#include "nanobots/rules/NanobotClock.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

namespace {

// Adds a tapper and a buyer with the same skin, 1.6 apart, around the centre of one cell in rows
// of four. Place 5 is row 1, column 1: the centre is at x = -1.7, the tapper at -2.5, the buyer at
// -0.9, and both at y = 0.2.
void AddBodies(SceneObject& table, std::string_view skin, int place) {
    constexpr int IN_A_ROW = 4;
    auto [row, column] = std::div(place, IN_A_ROW);
    for (bool isBuyer : {false, true}) {
        AssistantBody& body = AssistantBody::Make(table, skin);
        body.object().SetPosition(
            {3.4f * (float(column) - 1.5f) + (isBuyer ? 0.8f : -0.8f), 2.3f - 2.1f * float(row), 0});
        if (!isBuyer) continue;
        body.SetAsBuyer();
        // The buyers repeat their action, so that it can be watched without a purchase.
        RefreshEvery(body.object(), 1.5_s, [&body] { body.PlayAction(); });
    }
}

void BuildNanobots(Scene& scene) {
    BuildUI(scene);
    SceneObject& eye = Gallery::BuildShowroom(scene).object();
    // A narrow view from far away flattens the perspective, so bodies at the edges look much like
    // those in the middle.
    eye.Get<Camera>()->fieldOfView = 20;
    eye.Add<Gallery::StepBack>([](Gallery::StepBack& back) { back.place = {0, 0, -23}; });
    SceneObject& sun = scene.Add("sun");
    sun.SetRotation(Euler({30, 25, 0}));
    sun.Add<Light>();

    SceneObject& table = scene.Add("table");
    int place = 0;
    // The default body takes place 0; the catalogue's skins follow in their order.
    AddBodies(table, NanobotSkinCatalog::DEFAULT_BODY, place++);
    for (const NanobotSkinDefinition& skin : NanobotSkinCatalog::Definitions())
        AddBodies(table, skin.skinResource, place++);

    SceneObject& buttons = Look::AddRow(Gallery::AddPageCanvas(scene.Add("buttons")).object(), "row");
    RectOf(buttons).PlaceAt(BOTTOM, {0, 16}, {240, 50});
    // Puts the shared timer into its cooldown, so the recharge beside this button can be tried
    // without waiting for it.
    Look::AddButton(buttons, "Tire them", Look::DISMISS, [] { boostTimer().state = BoostTimerStates::COOLDOWN; });
    BoostRecharge::AddTo(buttons);
}
const RegisterScene nanobots("gallery nanobots", BuildNanobots);

}   // namespace

}   // namespace game

// Rows of the debug menu. They put things into the world that no scene has.

#include "beyond/BeyondController.h"
#include "beyond/ForTesters.h"
#include "beyond/portal/MassClickObject.h"
#include "beyond/story/UniverseRankUp.h"
#include "core/DebugRows.h"
#include "core/GameController.h"
#include "engine/canvas/Image.h"
#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "gallery/sky/BlackHoleRocks.h"
#include "gallery/sky/Props.h"
#include "gallery/sky/SpareSmallBehaviours.h"
#include "items/ItemLiterals.h"
#include "tree/camera/CameraHandler.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

// Adds the rows of a debug page whose buttons place or start things by hand. The handlers that put
// objects into the world build them below the tree view's scene object, which this helper looks up
// at each call, so that view must exist by then. The corner icon goes below the UI instead.
SceneObject& Tree() { return GameController::GetView(GameViewID::TREE)->object(); }

// Adds a sign that leads back to the Sun. A tap that just misses the sign does nothing.
void PutUpSign() {
    SceneObject& sign = Tree().AddChild("coming soon");
    sign.SetPosition({Vector2(GameController::camHandler->GetRootPosition()), -1});
    sign.Add<CircleCollider>().radius = 1.5f;
    sign.Add<BeyondComingSoonText>();
    sign.Add<PanCamera>().targetPos = "s_sol"_item->position;
    sign.Add<Beyond_Prestige_Manager>();
    sign.Add<LteSpawnOnPlanet>();
    sign.Add<Spawn_Supercluster>();
    sign.Add<OrbitalSharedConfig>();
    SceneObject& margin = sign.AddChild("margin");
    // The margin lies half a unit deeper than the sign and reaches to 2.5 instead of 1.5. A tap 2
    // units from the centre therefore meets only the margin.
    margin.SetPosition({0, 0, 0.5f});
    margin.Add<CircleCollider>().radius = 2.5f;
    margin.Add<TapToUnlockBeyond>();
}

void ReplaceBlackHole() {
    // Inactive objects count too, since a hidden hole left in place would give the tree two of
    // them.
    if (auto* hole = Tree().GetInChildren<MassClickObject>(Inactive::Include)) hole->object().Destroy();
    MassClickObject::AddTo(Tree(), false);
    TakeMeToBeyondPosition::MoveToBeyondPosition();
}

void TwistThePicture() {
    UniverseRankUp& story = *GameController::instance()->Get<UniverseRankUp>();
    // The routine runs on the story component itself, so the game controller must carry a
    // UniverseRankUp.
    story.StartRoutine(story.WarpVortexCR(2_s, 360));
}

void ShowMaintenance() {
    SceneObject& corner = AddRect(ui().object(), "file maintenance").PlaceAt(TOP_RIGHT, {-16, -16}, {48, 48}).object();
    corner.Add<Image>().SetSprite(FindSprite("ui/icons/delete"));
    corner.Add<UIFileMaintenance>();
    corner.SetActive(true);
}

// Constructing this constant is what hands over the page. The lambda builds the rows when the
// group calls it.
const DebugGroup rows(DebugPage::Beyond, "Props", []() -> DebugGroup::Rows {
    using enum SimulationOrigin;
    return {DebugRow::Button("Put up a sign", PutUpSign).In(Beyond).Closing(),
            DebugRow::Button("Twist the picture", TwistThePicture).In(Beyond).Closing(),
            DebugRow::Button("Greet in two steps", LteBeyond::IntroDialogPart1).In(Beyond).Closing(),
            DebugRow::Button("Show the wiping corner", ShowMaintenance).In(Beyond).Closing(),
            DebugRow::Button("A rock for the hole", ReplaceBlackHole).In(MainSimulation).Closing()};
});

}   // namespace

}   // namespace game

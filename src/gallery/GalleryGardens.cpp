// The set pieces side by side, and pieces that no garden has:
//
//     deep-time --scene "gallery gardens" --press Sharks

#include "engine/animation/Animator.h"
#include "engine/figures/Figure.h"
#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "engine/text/TextRenderer.h"
#include "gallery/Gallery.h"
#include "gallery/GalleryShelf.h"
#include "gallery/garden/CivGardenToggle.h"
#include "gallery/garden/SceneProps.h"
#include "gallery/garden/SteeredShark.h"
#include "gallery/garden/ThrownRocks.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/gardens/pieces/PieceParts.h"

using namespace engine;

namespace game {

namespace {

using namespace Gallery;

// The name completes the path of a template, so it must match one below garden/pieces. All pieces
// share one position, turn and scale here and need none in the table.
void AddPiece(SceneObject& place, const char* name) {
    SceneObject& piece = Template::Find(fmt::format("garden/pieces/{}", name)).Make(place);
    piece.SetPosition({0, -0.8f, 0});
    piece.SetRotation(Euler({0, 160, 0}));
    piece.SetScale(1.7f);
}

void AddCircle(SceneObject& place) {
    SpawnOnPlanet& spawner = place.AddChild("spawner").Add<SpawnOnPlanet>();
    // The spawner gets a function that makes a bead under whatever parent it is given. That
    // function and both radii are set before RunCircle starts, since it works with them.
    spawner.character = {"bead", [](SceneObject& parent) -> SceneObject& { return AddBead(parent, 0.15f); }};
    spawner.radiusX = 0.8f;
    spawner.radiusY = 0.5f;
    spawner.RunCircle();
}

// Adds two gardens, which one garden replaces after three seconds.
void AddToggle(SceneObject& place) {
    CivGardenToggle& toggle = place.Add<CivGardenToggle>();
    toggle.oldGardenMan = AddSized(place, "model/survival", 0.8f, {-0.45f, -0.4f, 0});
    toggle.oldGardenMiddle = AddSized(place, "model/age_book", 0.8f, {0.45f, -0.4f, 0});
    toggle.newGardenPrefab = {"new",
                              [](SceneObject& parent) -> SceneObject& { return AddToy(parent, "model/age_iron"); }};
    // Init is called only after both old gardens and the maker of the new one are set. The call
    // comes again every three seconds.
    Every(place, 3_s, [&toggle] { toggle.Init(); });
}

void AddPoints(SceneObject& place) {
    Every(place, 2_s, [&place] {
        // Every two seconds brings a new label under a parent of its own, so each one can move
        // without the others. The text renderer is added before textSetUp is called.
        SceneObject& label = place.AddChild("points").AddChild("label");
        label.SetScale(0.02f);
        label.Add<TextRenderer>();
        label.Add<Point_Text_Updater>().textSetUp("+1");
    });
}

// Twelve pieces fill three rows of the four columns that BuildPieces asks for. The names tell
// which pieces wait for taps.
constexpr Exhibit PIECES[] = {
    {"Wall of screens: tap", [](SceneObject& place) { AddPiece(place, "screen_wall"); }},
    {"Clock", [](SceneObject& place) { AddPiece(place, "clock_tower"); }},
    {"Knight: tap six times", [](SceneObject& place) { AddPiece(place, "knight"); }},
    {"Scan", [](SceneObject& place) { AddPiece(place, "body_scan"); }},
    {"Lasers", [](SceneObject& place) { AddPiece(place, "clinic"); }},
    {"Rockets", [](SceneObject& place) { AddPiece(place, "spaceport"); }},
    {"Mass driver", [](SceneObject& place) { AddPiece(place, "mass_driver"); }},
    {"Ape: tap", [](SceneObject& place) { AddPiece(place, "ape"); }},
    {"Rave worm: tap", [](SceneObject& place) { AddPiece(place, "rave_worm"); }},
    {"RunCircle", AddCircle},
    {"CivGardenToggle", AddToggle},
    {"Point_Text_Updater", AddPoints},
};

void BuildPieces(SceneObject& page) { AddShelf(page, PIECES, 4); }

// -- Sharks

template <class Part>
SceneObject& AddTrigger(SceneObject& shark, const char* name, float radius) {
    // The ball lies 0.8 in front of the shark's middle, along its own z axis, and moves with it.
    // As a trigger it notices what it touches but does not push it away.
    SceneObject& part = shark.AddChild(name);
    part.SetPosition({0, 0, 0.8f});
    part.Add<SphereCollider>([&](SphereCollider& ball) { ball.radius = radius, ball.isTrigger = true; });
    part.Add<Part>();
    return part;
}

SceneObject& AddMeat(SceneObject& water) {
    SceneObject& meat = water.AddChild("meat");
    // The figure is a child of its own, so its scale does not change the collider, which belongs
    // to the parent.
    AddSized(meat, "garden/meat", 0.35f);
    meat.Add<SphereCollider>().radius = 0.15f;
    meat.Add<RigidBody>();
    meat.Add<Meat>();
    return meat;
}

SharkController& AddShark(SceneObject& water, const char* model, Vector3 place) {
    SceneObject& shark = water.AddChild("shark");
    shark.tag = "Prey";
    shark.SetPosition(place);
    shark.SetRotation(Euler({0, 90, 0}));
    AddSized(shark.AddChild("figure"), model, 1.7f, {0, -0.35f, 0});
    // Gravity is off below, so a shark keeps its depth until something steers it.
    shark.Add<SphereCollider>().radius = 0.4f;
    shark.Add<RigidBody>().usesGravity = false;
    // All three places get the same maker of meat, and each piece is made only when it is needed.
    shark.Add<PlayerStats>().meatObjArray.assign(3, {"meat", AddMeat});
    AddAnimator(shark, "steered_shark");
    SharkController& controller = shark.Add<SharkController>();
    controller.biteDetector = AddTrigger<BiteDectector>(shark, "BiteDetector", 0.45f);
    // The detector is soon switched off again, so a caught shark would vanish with it for a moment.
    controller.biteParent = shark.AddChild("jaws");
    // Meat is noticed within a radius of 2, much farther than the 0.45 of the bite.
    controller.meatDetector = AddTrigger<MeatDetector>(shark, "MeatDetector", 2);
    return controller;
}

// W swims, A and D turn, the arrows dive and rise, and Space bites.
void BuildSharks(SceneObject& page) {
    AddKeyLight(page, 0);
    SharkController& player = AddShark(page, "model/Shark_White", {-3, 0, 2});
    player.mouseRotationControlled = false;
    player.swimmingSpeedMult = 0.06f;
    // Only the player has a BiteAttacker; the other sharks get the detectors from AddShark alone.
    AddTrigger<BiteAttacker>(player.object(), "nose", 1);
    // The sharks are turned by 90 degrees and so look along x. The first one here is 1.4 straight
    // ahead of the player: the bite reaches to 0.8 + 0.45 = 1.25, and this shark's body begins at
    // 1.4 - 0.4 = 1.0, so it can be bitten without steering.
    for (Vector3 place : {Vector3(-1.6f, 0, 2), {2.5f, -1.5f, 4}}) {
        SharkController& other = AddShark(page, "model/Shark_Leopard", place);
        // The two others are targets: they neither swim nor attack.
        other.disableSwimming = other.disableAttacking = true;
        other.Get<PlayerStats>()->CurrentHealt = 15;
    }
}

// -- Rocks

SceneObject& AddRock(SceneObject& planet) {
    SceneObject& rock = AddSized(planet.AddChild("rock"), "garden/stone", 0.3f);
    // AddSized returns the figure, and the collider, the body and the KillerRock go on its parent,
    // which is not scaled with the stone.
    SceneObject& body = *rock.Parent();
    body.Add<SphereCollider>().radius = 0.12f;
    // The usual gravity is off because a planet needs a pull towards its middle, and a sleep speed
    // of 0 keeps a slow rock from being put to rest.
    body.Add<RigidBody>([](RigidBody& falling) { falling.usesGravity = false, falling.sleepSpeed = 0; });
    body.Add<KillerRock>().gravityFactor = 20;
    return body;
}

SceneObject& AddTree(SceneObject& planet) {
    SceneObject& root = planet.AddChild("tree");
    // Turns only the figure, so that the tree grows along the root's z axis. The root's own
    // rotation stays free for whoever plants it.
    AddSized(root, "model/plants/fir", 0.5f).SetRotation(Euler({90, 0, 0}));
    return root;
}

// A tap beside the planet drops a rock; a tap on the planet also plants a tree.
void BuildRocks(SceneObject& page) {
    // Used for both the mesh and the collider, so that taps and rocks meet the surface where it is
    // seen.
    constexpr float RADIUS = 1.6f;
    AddKeyLight(page, 0);
    SceneObject& planet = page.AddChild("planet");
    std::shared_ptr<Mesh> ball = MakeSphere(RADIUS, 64);
    ball->Paint([](const Vertex&) { return Color::Hex(0x6fae58); });
    MeshRenderer& ground = planet.Add<MeshRenderer>();
    ground.mesh = ball;
    ground.materials = {Material::Find("painted")};
    planet.Add<SphereCollider>().radius = RADIUS;
    planet.Add<PaintTarget>();
    ExtinctionController& hand = page.Add<ExtinctionController>();
    hand.planet = planet;
    // The hand gets makers and not finished objects, since it needs a new rock or tree each time.
    hand.RockObject = {"rock", AddRock};
    hand.TreeObject = {"tree", AddTree};
}

// Each page has a name, an icon and its builder; a new page needs only a line here.
constexpr Page GARDEN_PAGES[] = {{"Pieces", "ui/icons/modern", BuildPieces},
                                 {"Sharks", "ui/icons/ocean", BuildSharks},
                                 {"Rocks", "ui/icons/earth", BuildRocks}};

const RegisterScene gardens("gallery gardens", [](Scene& scene) { AddPages(scene, GARDEN_PAGES); });

}   // namespace

}   // namespace game

/*
 * Builds a gallery page where components move, turn, scale, swap or animate something. The table
 * MOTIONS pairs a label with a function that fills one place, and BuildMotion passes the table to
 * AddShelf. Templates such as Toy, AddCarried and AddActor build the usual surroundings for a
 * component type, so that many entries need no more than the type and a setting or two. Components
 * that don't run by themselves are fed from outside, by a repeating timer, by a driven value or by
 * a second object that moves.
 */
#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "gallery/Gallery.h"
#include "gallery/GalleryShelf.h"
#include "gallery/effects/DraggedSpheres.h"
#include "gallery/effects/NoiseMotion.h"
#include "gallery/effects/RandomPickers.h"
#include "gallery/effects/SpareAnimationTriggers.h"
#include "gallery/effects/SpareBillboards.h"
#include "gallery/effects/SpareMovers.h"
#include "gallery/effects/SpareRotators.h"
#include "presentation/effects/motion/AnimationTrigger.h"
#include "presentation/effects/motion/Billboards.h"
#include "presentation/effects/motion/Movers.h"
#include "presentation/effects/motion/NoiseAround.h"
#include "presentation/effects/motion/Rotators.h"
#include "presentation/effects/motion/Shaker.h"
#include "tree/gardens/pieces/TapGags.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game::Gallery {

namespace {

constexpr const char *FOX = "model/foxTree", *FISH = "model/fishTree", *BIRD = "model/bird", *HUMAN = "model/humenTree";
constexpr const char *OAK = "model/plants/oak", *FIR = "model/plants/fir";
constexpr const char *APE = "story/monkey", *VOLCANO = "model/dino/d_volcano_tree";

// Adds a toy that one component moves, with the settings of `setup` or by default.
template <class Effect>
void Toy(SceneObject& place, const std::function<void(Effect&)>& setup) {
    // The callers name Effect themselves, which lets them pass a lambda that takes `auto& e`: it
    // is converted to the function type for that effect. The type could not be deduced from the
    // lambda.
    AddToy(place).Add<Effect>(setup);
}
template <class Effect>
void Plain(SceneObject& place) {
    // Having no second parameter, this function can stand in the table as it is, as in
    // `Plain<CatTail>`, without a lambda around it.
    AddToy(place).Add<Effect>();
}

SceneObject& AddSign(SceneObject& parent, const char* icon = "ui/icons/settings", float size = 1.3f) {
    SceneObject& sign = parent.AddChild("sign");
    sign.Add<SpriteRenderer>(
        [&](SpriteRenderer& sprite) { sprite.SetSprite(FindSprite(icon)), sprite.SetSize(Vector2(size)); });
    return sign;
}

// Adds a sign to something that turns.
template <class Facing>
Facing& AddCarried(SceneObject& place) {
    // The place turns and carries the sign around with it, 0.4 off the axis. That gives the facing
    // component something to work against; on a place at rest its effect could hardly be seen.
    place.Add<RotationAxis>();
    SceneObject& sign = AddSign(place, "ui/icons/trophy", 1);
    sign.SetPosition({0.4f, 0, 0});
    return sign.Add<Facing>();
}

// Makes an exhibit small, because it roams further than its square reaches.
SceneObject& Widened(SceneObject& place) { return place.SetScale(0.2f), place; }

// The braces fix the order: fox, fish, oak. All three are added without an offset, so it's up to
// the component that gets the list to show one at a time.
ObjectList AddChoice(SceneObject& place) { return {AddToy(place, FOX), AddToy(place, FISH), AddToy(place, OAK)}; }

template <class Spinner>
Spinner& AddGlobe(SceneObject& place) {
    AddToy(place, FISH);
    // A drag has to hit something, so the sphere goes on the same object as the spinner.
    place.Add<SphereCollider>().radius = 0.9f;
    return place.Add<Spinner>();
}

// The trigger is added last, when the actor already has its animator and a collider to tap, so it
// can find both from the beginning.
template <class Trigger>
void AddActor(SceneObject& place, const char* figure, const char* clips) {
    SceneObject& actor = AddToy(place, figure);
    AddAnimator(actor, clips);
    actor.Add<SphereCollider>().radius = 0.8f;
    actor.Add<Trigger>();
}

void AddCoins(SceneObject& place) {
    SceneObject& table = place.AddChild("table");
    table.SetPosition({0, -0.5f, 0});
    // The collider is slightly wider than the visible top, 2.2 against 2, so a coin at the very
    // edge still has something to lie on. With its centre at -0.5 and a thickness of 0.1, the
    // surface is at -0.45.
    table.Add<BoxCollider>().size = {2.2f, 0.1f, 2.2f};
    table.Add<MeshRenderer>([](MeshRenderer& top) { top.mesh = MakeBox({2, 0.1f, 2}), top.tint = Look::DISMISS; });
    // One mesh serves the nine coins, both for drawing and for collisions.
    std::shared_ptr<Mesh> disc = MakeCylinder(0.22f, 0.22f, 0.08f, 12);
    for (int i = 0; i < 9; ++i) {
        SceneObject& coin = place.AddChild("coin");
        coin.Add<MeshRenderer>([&](MeshRenderer& face) { face.mesh = disc, face.tint = Look::HIGHLIGHT; });
        coin.Add<MeshCollider>().mesh = disc;
        // Coins and table are thin. Continuous checks keep a falling coin from being above the
        // table in one step and below it in the next without a hit in between.
        RigidBody& body = coin.Add<RigidBody>([](RigidBody& added) { added.isContinuous = true; });
        // Puts a coin back at its starting point. Coin 5, for example, goes to column 5 % 3 - 1 =
        // 1 and row 5 / 3 = 1, so to x = 0.46 and y = 0.46. The spacing of 0.46 is just above the
        // coin's width of 0.44, so neighbours don't start inside one another. The angles depend on
        // i as well, which makes the coins tumble differently.
        auto drop = [&body, i] {
            body.object().SetPosition({float(i % 3 - 1) * 0.46f, float(i / 3) * 0.46f, 0});
            body.object().SetRotation(Euler({i * 50, 0, i * 20}));
            // Moving a body doesn't stop it. Without this the coin would begin its new fall with
            // the speed and spin left over from the last one.
            body.velocity = body.angularVelocity = Vector3(0);
        };
        // The first drop is made by hand, so the coins don't sit in one spot until the timer's
        // turn comes.
        drop();
        Every(coin, 4_s, drop);
    }
}

const Exhibit MOTIONS[] = {
    {"Shaker",
     [](SceneObject& place) {
         // The toy is made in the capture, which runs once when the lambda is created. The timer
         // then shakes that same toy again and again and doesn't add new ones.
         Every(place, 1.5_s, [&shaker = AddToy(place).Add<Shaker>()] { shaker.Shake(25, 0.3f, 0.8f); });
     }},
    {"NoiseBillboard", [](SceneObject& place) { Toy<NoiseBillboard>(place, [](auto& e) { e.moveRange = 50; }); }},
    {"NoiseAround", [](SceneObject& place) { Toy<NoiseAround>(place, [](auto& e) { e.dist = 0.5f; }); }},
    {"NoiseScale", [](SceneObject& place) { Toy<NoiseScale>(place, [](auto& e) { e.intensity = 2; }); }},
    {"RotationNoise",
     [](SceneObject& place) { Toy<RotationNoise>(place, [](auto& e) { e.uniformScaleAmplitude = 20; }); }},
    {"Crystal tree",
     [](SceneObject& place) {
         AddToy(place, FIR).AddChild("drift").Add<LegacyProtocolCrystalTreeBehavior>().noiseMag = 0.4f;
     }},
    {"Billboard", [](SceneObject& place) { AddCarried<Billboard>(place); }},
    {"BillboardOnUpdate", [](SceneObject& place) { AddCarried<BillboardOnUpdate>(place); }},
    {"BillboardBetter", [](SceneObject& place) { AddCarried<BillboardBetter>(place).SetRollOffset(15); }},
    {"BillboardSpinner",
     [](SceneObject& place) {
         auto& spinner = AddCarried<BillboardSpinner>(place);
         // Turns t from 0 to 1 into 0 to 360 degrees. Both ends are the same angle, so the loop
         // starts over without a visible jump.
         Drive(spinner, 3_s, [&spinner](float t) { spinner.localZRotation = 360 * t; }).Loops();
     }},
    {"ArtifactParticleUI", [](SceneObject& place) { AddCarried<ArtifactParticleUI>(place); }},
    {"Garden_Face_Object",
     [](SceneObject& place) {
         SceneObject& bead = AddBead(place);
         // The circling bead gives the fir a target that keeps moving, so the fir has to keep
         // turning towards it.
         bead.Add<CircleAround>([](CircleAround& circle) { circle.Radius = 0.9f, circle.RotateSpeed = 1; });
         auto& facing = place.Add<Garden_Face_Object>();
         facing.baseObject = AddToy(place, FIR, 1.2f);
         facing.targetObject = bead;
         facing.faceMode = Garden_Face_Object::FacingVector::Down;
     }},
    {"SpinObject", [](SceneObject& place) { Toy<SpinObject>(place, [](auto& e) { e.rotateSpeed = {20, 50, 0}; }); }},
    {"RotationAxis", Plain<RotationAxis>},
    {"RotationAxisBoost", Plain<RotationAxisBoost>},
    {"SimpleRotator", Plain<SimpleRotator>},
    {"RotationImage", [](SceneObject& place) { AddSign(place, "ui/icons/engine").Add<RotationImage>(); }},
    {"RotationMotion", [](SceneObject& place) { AddSign(place, "ui/icons/time").Add<RotationMotion>(); }},
    {"SpinnerCorutine", [](SceneObject& place) { AddSign(place, "ui/icons/life").Add<SpinnerCorutine>(); }},
    {"Droneblades",
     [](SceneObject& place) {
         // The component brings its own list of blades, and the loop fills the entries with signs.
         // The remainder picks the side and the quotient the height: 0 to 3 give (-0.5, -0.5),
         // (0.5, -0.5), (-0.5, 0.5) and (0.5, 0.5), the corners of a square.
         for (int i = 0; Ref<SceneObject> & blade : place.Add<Droneblades>().blades) {
             blade = AddSign(place, "ui/icons/close", 0.7f);
             blade->SetPosition({i % 2 - 0.5f, i / 2 - 0.5f, 0});
             ++i;
         }
     }},
    {"CatTail", Plain<CatTail>},
    {"PingPongSinRotation", [](SceneObject& place) { Toy<PingPongSinRotation>(place, [](auto& e) { e.dist = 40; }); }},
    {"SpinSphere: drag", [](SceneObject& place) { AddGlobe<SpinSphere>(place); }},
    {"LTESpinSphere: drag", [](SceneObject& place) { AddGlobe<LTESpinSphere>(place).rotationSpeed = 100; }},
    {"SinMovement", [](SceneObject& place) { Toy<SinMovement>(place, [](auto& e) { e.range = 0.4f; }); }},
    {"SinMovementLocal",
     [](SceneObject& place) { Toy<SinMovementLocal>(place, [](auto& e) { e.axis = X_AXIS * 0.3f; }); }},
    {"SinScaler", [](SceneObject& place) { Toy<SinScaler>(place, [](auto& e) { e.range = 0.2f, e.speed = 3; }); }},
    {"FloatObject", [](SceneObject& place) { AddToy(place, "model/jellyTree").Add<FloatObject>().amplitude = 0.25f; }},
    {"CircleAround", Plain<CircleAround>},
    {"ConnectingRod", [](SceneObject& place) { AddBead(place).Add<ConnectingRod>().radius = 0.6f; }},
    {"MoveTranslate",
     [](SceneObject& place) {
         SceneObject& bead = AddBead(place);
         bead.Add<MoveTranslateDirection>().speed = {0, 0.2f, 0};
         // The bead rises by 0.2 a second, so in 2 seconds it gets from -0.7 to -0.3 before it is
         // put back. Without the timer it would drift out of its square for good.
         Every(bead, 2_s, [&bead] { bead.SetPosition({0, -0.7f, 0}); });
     }},
    {"MatchHeight",
     [](SceneObject& place) {
         SceneObject& leader = AddBead(place);
         // The leader circles around x = -0.4 and the follower keeps an offset of 0.4, so the two
         // stay apart and their equal height is easy to compare.
         leader.Add<ConnectingRod>([](ConnectingRod& rod) { rod.centerLocalPosition.x = -0.4f, rod.radius = 0.5f; });
         AddBead(place).Add<MatchHeight>([&](MatchHeight& match) { match.yTarget = leader, match.offset.x = 0.4f; });
     }},
    {"Swim",
     [](SceneObject& place) {
         auto& swim = place.Add<Swim>([](Swim& added) { added.pivotDistance = 0.6f, added.bobHeight = 0.2f; });
         swim.pivot = place.AddChild("pivot");
         // The swimmer hangs below the pivot, and the fish below the swimmer. The fish's own turn
         // of -120 degrees sits on the lowest object, out of the way of whatever the component
         // does to the two above it.
         swim.shark = swim.pivot->AddChild("swimmer");
         AddToy(*swim.shark, FISH, 0.9f).SetRotation(Euler({0, -120, 0}));
         swim.rotSpeed = 60;
     }},
    {"Wander", [](SceneObject& place) { AddBead(Widened(place), 1.5f).Add<Wander>(); }},
    {"Wander_2D", [](SceneObject& place) { AddBead(Widened(place), 1.5f).Add<Wander_2D>(); }},
    {"RandomSmoothMover",
     [](SceneObject& place) {
         // As with the swimmer above, the bird is turned on its own object below the one that
         // moves, so the mover and the turn don't overwrite each other.
         SceneObject& flier = place.AddChild("flier");
         AddToy(flier, BIRD, 0.9f).SetRotation(Euler({0, -120, 0}));
         flier.Add<RandomSmoothMover>([&](RandomSmoothMover& mover) {
             // Ties the flight to this exhibit's place, so the bird roams around its own square.
             mover.centerReference = place;
             mover.sphereRadius = 0.1f, mover.moveSpeed = 0.3f;
         });
     }},
    {"Random_Model_Picker", [](SceneObject& place) { place.Add<Random_Model_Picker>().toggleObjs = AddChoice(place); }},
    {"RandomPrefabSwitcher", [](SceneObject& place) { place.Add<RandomPrefabSwitcher>().prefabs = AddChoice(place); }},
    {"VoxelAnim",
     [](SceneObject& place) {
         place.Add<VoxelAnim>([&](VoxelAnim& e) { e.frames = AddChoice(place), e.animSpeed = 0.6f; });
     }},
    {"ManOrWoman",
     [](SceneObject& place) {
         place.Add<ManOrWoman>(
             [&](ManOrWoman& e) { e.man = AddToy(place, HUMAN), e.woman = AddToy(place, "model/woman"); });
     }},
    {"PlayAnimationJoke", [](SceneObject& place) { AddActor<PlayAnimationJoke>(place, HUMAN, "dancer"); }},
    {"TreeObjectAnimator",
     [](SceneObject& place) {
         // This actor is built by hand because AddActor has no way to pass settings to the
         // component, and no collider is added here.
         SceneObject& actor = AddToy(place, HUMAN);
         AddAnimator(actor, "dancer");
         actor.Add<TreeObjectAnimator>([](TreeObjectAnimator& flag) { flag.boolAnim = "Check"; });
     }},
    {"Random_Anim", [](SceneObject& place) { AddActor<Random_Anim>(place, APE, "ape"); }},
    {"Volcano_Anim: tap", [](SceneObject& place) { AddActor<Volcano_Anim>(place, VOLCANO, "volcano"); }},
    {"TiggerZur: tap", [](SceneObject& place) { AddActor<TiggerZurAnimation>(place, APE, "ape"); }},
    {"BrainAnimation", [](SceneObject& place) { AddSign(place, "ui/icons/ideas").Add<BrainAnimation>(); }},
    {"LoadZoo",
     [](SceneObject& place) {
         // The return type has to be written out. Without it the lambda would return the object by
         // value and not the reference that AddToy gives.
         place.Add<LoadZoo>().zoo = {"zoo", [](SceneObject& parent) -> SceneObject& { return AddToy(parent); }};
         // Hides and shows whatever children the place has at that moment; with none, the loop
         // does nothing. The timer belongs to the place, which stays active itself and can
         // therefore bring hidden children back.
         Every(place, 1_s, [&place] {
             for (const auto& zoo : place.Children()) zoo->SetActive(!zoo->IsActive());
         });
     }},
    {"RigidBody", AddCoins},
};

}   // namespace

void BuildMotion(SceneObject& page) { AddShelf(page, MOTIONS, 8); }

}   // namespace game::Gallery

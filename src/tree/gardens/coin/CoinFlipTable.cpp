// The piece "garden/pieces/coin_table". Lengths are those of a table of the usual size.

#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ManualPhysics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "presentation/audio/AudioController.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/CameraSmoothTarget.h"
#include "tree/gardens/coin/CoinFlipCoin.h"
#include "tree/gardens/coin/CoinFlipManager.h"
#include "tree/gardens/pieces/PieceParts.h"
#include "tree/gardens/pieces/SecretParts.h"

using namespace engine;

namespace game {

namespace {

// The coin and the table figure are scaled by this, so below a parent of scale USUAL_SCALE one
// unit of the lengths here comes out as one unit again.
constexpr float UNIT = 1 / CoinFlipManager::USUAL_SCALE;
constexpr float TABLE_RADIUS = 5.2f, TABLE_HEIGHT = 2.5f, FENCE_HEIGHT = 14, CEILING = 18;
constexpr float COIN_RADIUS = 0.65f, COIN_THICKNESS = 0.16f;
constexpr float CUP_RADIUS = 0.95f, CUP_HEIGHT = 1.1f, CUP_DISTANCE = 3.7f;

// Gives the box a child object of its own, so that callers can turn it, name it or add components
// to it without touching the parent. Pointers pass through unless the caller sets takesPointer
// afterwards.
BoxCollider& AddBox(SceneObject& parent, const Vector3& center, const Vector3& size, bool isTrigger = false) {
    return parent.AddChild("box").Add<BoxCollider>([&](BoxCollider& box) {
        box.center = center, box.size = size;
        box.isTrigger = isTrigger;
        box.takesPointer = false;
        box.bounciness = 0.2f;
    });
}

// Adds a round wall of boards around this inner radius.
void AddRing(SceneObject& parent, float radius, float height, float thickness) {
    constexpr int BOARDS = 10;
    // A polygon with 10 sides whose middles lie at distance d from the centre has sides of 2 * d *
    // tan(18°). With the outer faces as d, the boards meet there without a gap and overlap further
    // in. A cup has d = 0.95 + 0.1, which gives boards about 0.68 wide.
    float width = 2 * (radius + thickness) * std::tan(std::numbers::pi_v<float> / BOARDS);
    for (int i = 0; i < BOARDS; ++i) {
        SceneObject& board =
            AddBox(parent, {0, height / 2, radius + thickness / 2}, {width, height, thickness}).object();
        // The distance from the centre is in the box's center and not in the object's position, so
        // turning the object swings the board around the ring, here in steps of 36 degrees.
        board.SetRotation(Euler({0, 360.f * float(i) / BOARDS, 0}));
    }
}

void AddConfetti(CoinFlipCupTrigger& cup) {
    cup.pfx = AddSparks(cup.object(), "confetti", WHITE, 70, 2.4f);
    cup.pfx->object().SetPosition(Y_AXIS * CUP_HEIGHT);
    cup.pfx->startColor = {{0, Color::Hex(0xf07a62)}, {0.5f, Color::Hex(0xf8e17c)}, {1, Color::Hex(0x6db8e6)}};
    cup.pfx->softness = cup.pfx->additive = 0;
    cup.pfx->size = {0.03f, 0.06f};
}

void AddCup(SceneObject& top, std::string_view figure, float heading) {
    SceneObject& cup = top.AddChild("cup");
    // The heading turns the z axis around the middle of the table: 0 puts the cup 3.7 along z, and
    // 65 puts it about 1.56 along z and 3.35 to the side.
    cup.SetPosition(Euler({0, heading, 0}) * Z_AXIS * CUP_DISTANCE);
    AddFigure(cup, figure);
    AddRing(cup, CUP_RADIUS, CUP_HEIGHT, 0.1f);
    // The trigger that notices a coin reaches from the floor up to 0.6, well below the rim at 1.1,
    // and its corners stay inside the ring. A coin that touches the cup from outside or lies on
    // the rim doesn't reach it.
    SceneObject& inside = AddBox(cup, Y_AXIS * 0.3f, {CUP_RADIUS, 0.6f, CUP_RADIUS}, true).object();
    // Taps get a separate, larger box, about 2.1 wide, that encloses the walls. It is a trigger,
    // so coins don't bounce off it.
    BoxCollider& touch = AddBox(cup, Y_AXIS * CUP_HEIGHT / 2.f, Vector3(2.2f, 1.6f, 2.2f) * CUP_RADIUS, true);
    touch.takesPointer = true;
    touch.object().name = "coin cup";
    auto& trigger = inside.Add<CoinFlipCupTrigger>([&](CoinFlipCupTrigger& added) { added.tapCollider = touch; });
    touch.object().Add<CoinFlipCupTap>().cup = trigger;
    AddConfetti(trigger);
}

// Builds a coin from nothing. Build hands this function to the manager as the coin's prefab.
SceneObject& MakeCoin(SceneObject& parent) {
    SceneObject& object = AddFigure(parent, "garden/coin");
    object.name = "coin";
    object.SetScale(UNIT);
    SceneObject& disc = object.AddChild("disc");
    disc.SetRotation(Euler({90, 0, 0}));
    disc.SetPosition(-Z_AXIS * COIN_THICKNESS / 2.f);
    MeshCollider& form = disc.Add<MeshCollider>();
    form.mesh = MakeCylinder(COIN_RADIUS, COIN_RADIUS, COIN_THICKNESS, 20);
    form.bounciness = 0.35f;
    // About 1.7 wide against the coin's diameter of 1.3, so that a finger finds the coin easily.
    // As a trigger it takes no part in collisions; the disc does that.
    BoxCollider& touch = AddBox(object, Vector3(0), Vector3(2.6f, 2.6f, 0.4f) * COIN_RADIUS, true);
    touch.takesPointer = true;

    RigidBody& body = object.Add<RigidBody>([](RigidBody& added) { added.angularDamping = 0.7f; });
    body.OnContact.Connect(&object, [](const Contact& contact) {
        // Takes just the part of the speed that goes into the surface, so a coin that slides along
        // makes no clink. Speeds up to 0.3 are silent, 1.5 passes on 0.5, and from 3 on the value
        // stays at 1.
        float force = std::abs(glm::dot(contact.relativeVelocity, contact.normal));
        if (contact.phase == Contact::Phase::Begin && !contact.isTrigger && force > 0.3f)
            AudioController::getSingleton().PlayOneOfMany("coinClink"_sound, std::min(force / 3, 1.f));
    });
    object.Add<CameraHandlerTarget>([](CameraHandlerTarget& closeUp) {
        closeUp.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
        closeUp.showReticule2 = false;
    });
    object.Add<CoinFlipCoin>([&](CoinFlipCoin& coin) {
        coin.rb = body;
        coin.zPosScale = 2.6f;
        coin.coinCollider = form, coin.triggerCollider = touch;
    });
    return object;
}

void Build(SceneObject& piece) {
    // Starts switched off, as do the colliders that the loop below collects.
    piece.Add<ManualPhysics>([](ManualPhysics& physics) { physics.customGravity = {0, -15, 0}; }).SetEnabled(false);
    CoinFlipManager& manager = piece.Add<CoinFlipManager>();
    manager.coinPrefab = {"coin", MakeCoin};
    manager.coinFollower = piece.AddChild("follower").Add<CameraSmoothTarget>();

    SceneObject& table = AddFigure(piece, "garden/coin_table");
    table.SetScale(UNIT);
    SceneObject& top = table.AddChild("top");
    top.SetPosition(Y_AXIS * TABLE_HEIGHT);
    manager.coinDummy = AddFigure(top, "garden/coin");
    // Half the thickness lifts the lying dummy so that its lower face rests on the table top.
    manager.coinDummy->SetPosition(Y_AXIS * COIN_THICKNESS / 2.f);
    manager.coinDummy->SetRotation(Euler({90, 0, 0}));

    // The box is 2 thick and its center lies 1 below the top, so its upper face is exactly at
    // height 0 of "top", where the cups stand too.
    AddBox(top, -Y_AXIS, {2 * TABLE_RADIUS, 2, 2 * TABLE_RADIUS});
    AddRing(top, TABLE_RADIUS - 0.25f, FENCE_HEIGHT, 1);
    // The ceiling hangs above the fence, which ends at 14, and is far wider than the table, so a
    // coin that flies out over the fence still meets it on its way up.
    AddBox(top, Y_AXIS * CEILING, {100, 1, 100}, true).object().Add<CoinFlipCeilingTrigger>();
    AddCup(top, "garden/coin_cup_coral", -65);
    AddCup(top, "garden/coin_cup", 0);
    AddCup(top, "garden/coin_cup_lemon", 65);
    // The tap boxes of the cups are switched off here like the rest but stay out of the manager's
    // list; the cup triggers hold them as tapCollider instead.
    for (Collider* collider : top.GetAllInChildren<Collider>(Inactive::Include)) {
        collider->SetEnabled(false);
        if (!collider->Get<CoinFlipCupTap>()) manager.playAreaColliders.emplace_back(collider);
    }

    // Must come after the loop: this box stays enabled and out of playAreaColliders, so the table
    // can be tapped while the other colliders are off.
    BoxCollider& area = AddBox(top, Vector3(0), {2 * TABLE_RADIUS, TABLE_HEIGHT, 2 * TABLE_RADIUS});
    area.takesPointer = true;
    area.object().name = "coin table";
    area.object().Add<CoinFlipArea>();
}

const RegisterPiece table("coin_table",
                          {"garden/coin_table", "garden/coin", "garden/coin_cup", "garden/coin_cup_coral",
                           "garden/coin_cup_lemon"},
                          Build);

}   // namespace

}   // namespace game

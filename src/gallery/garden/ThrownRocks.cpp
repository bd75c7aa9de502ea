/*
 * Turns a tap into a planted tree and a falling rock. The controller makes both and hands the rock
 * its planet and paint; from then on the rock pulls itself towards the planet in each fixed step.
 * Its first contact destroys it, leaves a flash, and colours the mesh if the thing hit has a
 * PaintTarget.
 */
#include "gallery/garden/ThrownRocks.h"

#include "engine/base/RandomPlaces.h"
#include "engine/input/Input.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "tree/gardens/pieces/SecretParts.h"

using namespace engine;

namespace game {

static const RegisterTemplate flash("particle/RockHitParticle", [](SceneObject& parent) -> SceneObject& {
    ParticleSystem& sparks = AddSparks(parent, "RockHitParticle", Color::Hex(0xff7a2a), 40, 1);
    sparks.playsAtOnce = true;
    return sparks.object();
});

void PaintTarget::Splat(const Vector3& point, const PaintBrush& brush) {
    MeshRenderer& renderer = *Get<MeshRenderer>();
    // The first splat gives this object its own copy of the mesh, so that others with the same
    // mesh stay unpainted.
    if (!own) {
        own = std::make_shared<Mesh>();
        own->Add(*renderer.mesh, Matrix(1));
        renderer.mesh = own;
    }
    // Vertices and `brush.radius` are in the object's space, so the point is brought there first.
    Vector3 middle(glm::inverse(object().WorldMatrix()) * Vector4(point, 1));
    for (Vertex& vertex : own->vertices) {
        if (glm::distance(vertex.position, middle) < brush.radius) vertex.color = brush.color.Packed();
    }
    own->MarkChanged();
}

void KillerRock::OnCreate() {
    Get<RigidBody>()->OnContact.Connect(this, [this](const Contact& contact) {
        if (contact.phase == Contact::Phase::Begin && contact.other && !object().IsDestroyed()) Hit(contact);
    });
}

void KillerRock::OnFixedStep() {
    if (!planet) return;
    Vector3 way = planet->WorldPosition() - object().WorldPosition();
    RigidBody& body = *Get<RigidBody>();
    // The pull falls with the square of the distance: twice as far means a quarter. At distance 0
    // there is no direction, and the division must not happen.
    if (DirectionOf(way) != Vector3(0))
        body.AddForce(DirectionOf(way) * body.mass * gravityFactor / glm::dot(way, way));
}

void KillerRock::Hit(const Contact& contact) {
    // The flash lies on neither of the two, since two rocks that meet are both destroyed.
    SceneObject& place = scene().Add("hit");
    place.SetWorldPosition(contact.point);
    place.SetWorldRotation(LookRotation(contact.relativeVelocity));
    Template::Find("particle/RockHitParticle").Make(place);
    place.Destroy(1_s);
    object().Destroy();
    if (auto* target = contact.other->Get<PaintTarget>()) target->Splat(contact.point, paint);
}

void ExtinctionController::OnFrame() {
    constexpr float TAP_REACH = 10;   // in pixels
    for (const InputEvent& event : input().Events()) {
        if (event.pointer != LEFT_BUTTON && event.pointer != 0) continue;
        if (event.kind == InputEvent::PointerDown) pressedAt = event.position;
        if (event.kind != InputEvent::PointerUp) continue;
        // Taking the press away lets no more than one release use it.
        std::optional<Vector2> start = std::exchange(pressedAt, std::nullopt);
        // A release 10 pixels or more from its press is a drag, not a tap.
        if (!start || glm::distance(*start, event.position) >= TAP_REACH || !Camera::Main() || !planet) continue;
        Plant(event.position);   // plants before the rock falls, or the ray might meet the rock
        DropRock(event.position);
    }
}

void ExtinctionController::DropRock(Vector2 pointer) const {
    const Camera& camera = *Camera::Main();
    // The rock appears under the pointer, about as far before the camera as this controller's
    // object.
    float depth = camera.WorldToScreen(object().WorldPosition()).z;
    SceneObject& rock = RockObject.Make(*planet);
    rock.Get<KillerRock>()->planet = planet;
    rock.Get<KillerRock>()->paint = paint;
    rock.SetWorldPosition(camera.ScreenToWorld({pointer, depth}) + RandomInBall() * 0.2f);
}

void ExtinctionController::Plant(Vector2 pointer) const {
    std::optional<RayHit> hit = CastRay(Camera::Main()->ScreenToRay(pointer), 10000);
    // A tap that meets nothing plants nothing, though its rock still falls.
    if (!hit) return;
    SceneObject& tree = TreeObject.Make(*planet);
    tree.SetWorldPosition(hit->point);
    tree.SetWorldRotation(LookRotation(hit->normal));
}

}   // namespace game

#include "events/money/FallingMoney.h"

#include "core/GameController.h"
#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ManualPhysics.h"
#include "engine/physics/RigidBody.h"
#include "events/money/MoneyHall.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;

namespace game {

PhysicsMoney& PhysicsMoney::Add(SceneObject& parent, std::string_view figure, bool isRound) {
    SceneObject& object = AddFigure(parent, figure);
    PhysicsMoney& money = object.Add<PhysicsMoney>();
    // A heap of boxes costs half as much as one of discs, and looks the same.
    money.col = &object.Add<BoxCollider>([&](BoxCollider& box) {
        const BoundingBox& bounds = object.Get<Figure>()->Bounds();
        box.center = bounds.Center(), box.size = bounds.Size() * (isRound ? 0.82f : 1);
    });
    money.rb = &object.Add<RigidBody>([](RigidBody& body) {
        body.mass = MASS;
        body.isContinuous = true;
        body.linearDamping = 0.4f, body.angularDamping = 4;
        body.sleepSpeed = 0.9f;   // a trembling coin would keep its whole heap awake
    });
    return money;
}

void PhysicsMoney::ApplyForce(const Vector3& newForce) {
    MoneyGardenCustom::instance->Spark(object().WorldPosition());
    force = newForce;
    waiting = ManualPhysics::onPhysics.Connect([this] { OnPhysics(); });
}

void PhysicsMoney::OnPhysics() {
    object().SetActive(true);
    rb->AddForce(force);
    for (int axis = 0; axis < 3; ++axis)
        rb->angularVelocity[axis] = float(engine::random().Range(-maxAngularVel, maxAngularVel));
    waiting.Disconnect();
}

void PhysicsMoney::Sleep() {
    object().SetActive(false);
    rb->velocity = rb->angularVelocity = Vector3(0);
}

void PhysicsMoney::Place(const Vector3& position, const Quaternion& rotation) {
    object().SetWorldPosition(position);
    object().SetWorldRotation(rotation);
    rb->velocity = rb->angularVelocity = Vector3(0);
    // A thrown coin crosses the pointer on its way into the tray, and would take the next tap from the machine.
    col->takesPointer = false;
    landing = CallLater(*this, 1.2_s, [this] { col->takesPointer = true; });
}

void PhysicsMoney::OnPointerClick(PointerEvent& event) {
    Ray ray = GameController::camHandler->cam().ScreenToRay(event.position);
    ApplyForce(ray.direction * float(engine::random().Range(minTapForce, maxTapForce)));
}

void MoneyZone::OnCreate() {
    Get<Collider>()->OnContact.Connect(this, [this](const Contact& contact) {
        if (contact.phase != Contact::Phase::Begin || !contact.other) return;
        if (auto* money = contact.other->object().GetInParents<PhysicsMoney>()) Take(*money);
    });
}

void MoneyTeleporter::Take(PhysicsMoney& money) {
    money.Place(spawnPoints[money.spawnerIdx]->WorldPosition(), money.object().WorldRotation());
}

}   // namespace game

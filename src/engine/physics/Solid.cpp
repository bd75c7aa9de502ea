/*
 * Turns a plan of colliders, with or without a rigid body, into one Bullet body and keeps the two
 * sides in step. The constructor builds the shape and joins the Bullet world. BeforeStep then
 * carries changed settings, a moved object and pushes into Bullet, and AfterStep carries the
 * result back. Bullet places a body by its centre of mass, so middle converts between that and the
 * object's own place. The velocities and world version last seen are kept to tell changes from
 * outside from those that the step itself made.
 */
#include "engine/physics/Solid.h"

#include <BulletCollision/CollisionShapes/btShapeHull.h>
#include <LinearMath/btConvexHullComputer.h>

#include "engine/render/Mesh.h"

namespace engine {

namespace {

Vector3 WorldScale(const SceneObject& object) {
    const Matrix& place = object.WorldMatrix();
    return {glm::length(Vector3(place[0])), glm::length(Vector3(place[1])), glm::length(Vector3(place[2]))};
}

// Leaves the scale out, since a Bullet transform holds only rotation and position. The scale goes
// into the shapes instead.
btTransform PlaceOf(const SceneObject& object, const Vector3& point = {0, 0, 0}) {
    Quaternion turn = object.WorldRotation();
    return btTransform({turn.x, turn.y, turn.z, turn.w}, ToBullet(Vector3(object.WorldMatrix() * Vector4(point, 1))));
}

// Half the shortest side of the shape's box along its own axes: 2 x 2 x 0.1 gives 0.05.
float HalfThickness(const btCollisionShape& shape) {
    btVector3 low, high;
    shape.getAabb(btTransform::getIdentity(), low, high);
    return (high - low)[(high - low).minAxis()] / 2;
}

// A hull around the middle of the mesh. Bullet rounds hulls off by a margin, so this one is made smaller by as much.
std::shared_ptr<btConvexHullShape> MakeHull(const Mesh& mesh, const Vector3& scale) {
    constexpr int MOST_CORNERS = 64;
    btConvexHullShape all;
    all.setMargin(0);
    for (const Vertex& vertex : mesh.vertices) all.addPoint(ToBullet((vertex.position - mesh.Center()) * scale), false);
    all.optimizeConvexHull();
    all.recalcLocalAabb();
    btShapeHull fewer(&all);
    // The simplified hull is only an approximation, so hulls of up to 64 corners stay exact, as
    // does one that can't be simplified.
    bool isSimplified = all.getNumPoints() > MOST_CORNERS && fewer.buildHull(0);
    const btVector3* corners = isSimplified ? fewer.getVertexPointer() : all.getUnscaledPoints();
    int count = isSimplified ? fewer.numVertices() : all.getNumPoints();

    btConvexHullComputer inner;
    // Asks to move the faces inwards by 0.4 of the half thickness, 0.02 for a mesh 0.1 thick, but
    // by no more than half the hull's inner radius. The result is the distance really used, and as
    // the margin it gives the hull its full size back. A flat mesh yields 0 and keeps its corners.
    float margin = inner.compute(&corners->x(), sizeof(btVector3), count, HalfThickness(all) * 0.4f, 0.5f);
    bool isShrunk = margin > 0 && inner.vertices.size() > 0;
    auto hull = isShrunk ? std::make_shared<btConvexHullShape>(&inner.vertices[0].x(), inner.vertices.size())
                         : std::make_shared<btConvexHullShape>(&corners->x(), count);
    hull->setMargin(isShrunk ? margin : 0.005f);
    hull->recalcLocalAabb();
    return hull;
}

std::shared_ptr<btConvexHullShape> FindHull(HullCache& hulls, const std::shared_ptr<const Mesh>& mesh,
                                            const Vector3& scale) {
    // Rounding to thousandths lets nearly equal scales share a hull: 0.9996 and 1.0004 both become
    // 1000.
    glm::ivec3 size = glm::round(scale * 1000.f);
    // The version in the key gives a changed mesh a new hull. The cache holds hulls weakly, so one
    // lives only while something else uses it. A new entry starts out expired.
    std::weak_ptr<btConvexHullShape>& known = hulls[{mesh, mesh->Version(), size.x, size.y, size.z}];
    std::shared_ptr<btConvexHullShape> hull = known.expired() ? MakeHull(*mesh, scale) : known.lock();
    known = hull;
    return hull;
}

}   // namespace

// -- Form

bool Solid::Plan::IsSolidForm(const Collider& collider) {
    if (auto* mesh = dynamic_cast<const MeshCollider*>(&collider)) return mesh->mesh && !mesh->mesh->indices.empty();
    return dynamic_cast<const BoxCollider*>(&collider) || dynamic_cast<const SphereCollider*>(&collider);
}

void Solid::Plan::Add(Collider& collider) {
    auto* mesh = dynamic_cast<MeshCollider*>(&collider);
    parts.push_back({collider, collider.Extent(), mesh ? mesh->mesh.get() : nullptr});
}

Solid::Form Solid::MakeForm(const Collider& collider, HullCache& hulls) {
    const SceneObject& object = collider.object();
    Vector3 size = glm::max(WorldScale(object), 1e-4f);
    // The place of a collider's point as seen from the owner, with distances in world units.
    // Without rotation, an owner at x = 1 and a point at x = 3 give x = 2.
    auto at = [&](const Vector3& point) { return PlaceOf(plan.owner->object()).inverseTimes(PlaceOf(object, point)); };
    if (auto* box = dynamic_cast<const BoxCollider*>(&collider))
        return {std::make_shared<btBoxShape>(ToBullet(box->size * size / 2.f)), at(box->center)};
    if (auto* ball = dynamic_cast<const SphereCollider*>(&collider))
        return {std::make_shared<btSphereShape>(ball->radius * std::max({size.x, size.y, size.z})), at(ball->center)};

    // The cast is unchecked, so plans may hold only the kinds that IsSolidForm accepts.
    const auto& meshCollider = static_cast<const MeshCollider&>(collider);
    const Mesh& mesh = *meshCollider.mesh;
    // Bullet's triangle shape is meant for things that stand still and has no inside, so bodies
    // and triggers take the hull.
    if (meshCollider.isConvex || plan.body || plan.isTrigger)
        return {FindHull(hulls, meshCollider.mesh, size), at(mesh.Center())};
    // The shape reads these triangles without owning them, so they have to live as long as it
    // does.
    triangles = std::make_unique<btTriangleMesh>();
    auto corner = [&](size_t index) { return ToBullet(mesh.vertices[mesh.indices[index]].position * size); };
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
        triangles->addTriangle(corner(i), corner(i + 1), corner(i + 2));
    return {std::make_shared<btBvhTriangleMeshShape>(triangles.get(), true), at({0, 0, 0})};
}

void Solid::MakeShape(HullCache& hulls) {
    for (const Plan::Part& part : plan.parts) forms.push_back(MakeForm(*part.collider, hulls));
    if (forms.size() == 1) {
        shape = forms[0].shape;
        middle = forms[0].place;
    } else if (forms.empty()) {
        // A body without colliders needs a shape to turn, although it meets nothing.
        shape = std::make_shared<btSphereShape>(0.5f);
    } else {
        auto compound = std::make_shared<btCompoundShape>();
        // The plain mean of the forms' places becomes the centre of mass, whatever their sizes:
        // forms at x = 0 and x = 4 put it at 2.
        for (const Form& form : forms) middle.getOrigin() += form.place.getOrigin() / float(forms.size());
        // The compound doesn't own its children, so forms keeps them alive. Their order is that of
        // the parts, on which ColliderAt relies.
        for (const Form& form : forms) compound->addChildShape(middle.inverseTimes(form.place), form.shape.get());
        shape = compound;
    }
}

Collider* Solid::ColliderAt(int index) const {
    return plan.parts[plan.parts.size() > 1 ? size_t(index) : 0].collider.Get();
}

bool Solid::HasAnotherSize() const {
    const SceneObject& object = plan.owner->object();
    // The cheap version test comes first. At scale (1, 1, 1) the scale has to change by more than
    // about 0.017 to count.
    return object.WorldVersion() != worldVersion &&
           glm::distance(WorldScale(object), scale) > 0.01f * glm::length(scale);
}

// -- In the world

Solid::Solid(Plan planned, btDiscreteDynamicsWorld& world, HullCache& hulls)
    : plan(std::move(planned)), world(world), scale(WorldScale(plan.owner->object())) {
    MakeShape(hulls);
    btRigidBody::btRigidBodyConstructionInfo info(0, nullptr, shape.get());
    info.m_startWorldTransform = PlaceOfObject();
    // Bullet multiplies the values of both sides.
    if (const Collider* first = plan.parts.empty() ? nullptr : ColliderAt(0)) {
        // With the roots, the product is the geometric mean: frictions of 0.4 and 0.9 give 0.6.
        // The first collider speaks for the whole solid.
        info.m_friction = std::sqrt(first->friction);
        info.m_restitution = std::sqrt(first->bounciness);
    }
    rigid = std::make_unique<btRigidBody>(info);
    rigid->setUserPointer(this);
    // Otherwise the world would set its own gravity on each free body that joins. TakePushes sets
    // it instead.
    rigid->setFlags(BT_DISABLE_WORLD_GRAVITY);
    worldVersion = plan.owner->object().WorldVersion();
    Join();
}

Solid::~Solid() {
    // Whatever rested on this solid would otherwise sleep on in the air. The search needs the
    // broadphase entry, so it comes before the removal.
    if (!plan.isTrigger) WakeNeighbours();
    world.removeRigidBody(rigid.get());
}

btTransform Solid::PlaceOfObject() const { return PlaceOf(plan.owner->object()) * middle; }

// Enters the world with the settings that its body has now.
void Solid::Join() {
    // Bullet sorts bodies into moving and static ones as they enter, so a change of kind needs a
    // new entry.
    if (rigid->isInWorld()) world.removeRigidBody(rigid.get());
    if (IsBody()) settings = *plan.body;
    // Mass 0 means immovable to Bullet, so a free body gets at least a tiny one.
    float mass = IsFree() ? std::max(settings.mass, 1e-4f) : 0;
    btVector3 inertia(0, 0, 0);
    if (IsFree()) shape->calculateLocalInertia(mass, inertia);
    rigid->setMassProps(mass, inertia);
    rigid->setAngularFactor(ToBullet(settings.turnFreedom));
    rigid->updateInertiaTensor();
    // Bullet takes the share of speed lost in a second. This form makes speed fall as exp(-damping
    // · time), so a damping of 1 loses about 63 % in a second.
    rigid->setDamping(1 - std::exp(-settings.linearDamping), 1 - std::exp(-settings.angularDamping));
    // A small body may turn fast while its corners hardly move.
    rigid->setSleepingThresholds(settings.sleepSpeed,
                                 std::max(0.5f, settings.sleepSpeed / shape->getAngularMotionDisc()));
    // Bullet sweeps a body that moves farther than this in one step, and 0 turns the sweep off.
    rigid->setCcdMotionThreshold(settings.isContinuous ? HalfThickness(*shape) : 0);
    rigid->setCcdSweptSphereRadius(HalfThickness(*shape) * 0.6f);
    rigid->setCollisionFlags(IsFree()   ? 0
                             : IsBody() ? btCollisionObject::CF_KINEMATIC_OBJECT
                             : plan.isTrigger
                                 ? btCollisionObject::CF_STATIC_OBJECT | btCollisionObject::CF_NO_CONTACT_RESPONSE
                                 : btCollisionObject::CF_STATIC_OBJECT);
    // Bullet's default filters would never pair two solids that don't move by themselves. These
    // let a kinematic body meet a trigger.
    world.addRigidBody(rigid.get(), btBroadphaseProxy::DefaultFilter, btBroadphaseProxy::AllFilter);
    rigid->forceActivationState(ACTIVE_TAG);
    rigid->setDeactivationTime(0);
    isFresh = true;
}

void Solid::WakeNeighbours() const {
    struct Waker : btBroadphaseAabbCallback {
        bool process(const btBroadphaseProxy* proxy) override {
            static_cast<btCollisionObject*>(proxy->m_clientObject)->activate();
            return true;
        }
    } waker;
    const btBroadphaseProxy& own = *rigid->getBroadphaseHandle();
    // The test compares boxes only, so it may also wake bodies that are merely close. Static and
    // kinematic ones ignore activate().
    world.getBroadphase()->aabbTest(own.m_aabbMin, own.m_aabbMax, waker);
}

// -- Steps

void Solid::BeforeStep(float seconds) {
    if (IsBody() && settings != static_cast<const BodySettings&>(*plan.body)) Join();
    // AfterStep stores the version that its own writes lead to, so a difference means that
    // somebody else moved the object.
    bool hasMoved = plan.owner->object().WorldVersion() != worldVersion;
    if (hasMoved) TakePlace();
    if (IsFree()) return TakePushes(seconds);

    // Bullet looks at a solid that doesn't move by itself only when it is new or was moved.
    rigid->forceActivationState(std::exchange(isFresh, false) || hasMoved ? ACTIVE_TAG : ISLAND_SLEEPING);
    rigid->setLinearVelocity({0, 0, 0});
    rigid->setAngularVelocity({0, 0, 0});
    velocity = angularVelocity = Vector3(0);
    if (!IsBody()) return;
    // Pushes are dropped here, or they would all act at once when the body becomes free.
    plan.body->pushes.clear();
    plan.body->isSleeping = !hasMoved;
}

void Solid::TakePlace() {
    worldVersion = plan.owner->object().WorldVersion();
    if (!plan.isTrigger) WakeNeighbours();
    // Bullet computes the speed of a kinematic body from its place before the step.
    if (IsBody() && !IsFree()) rigid->setWorldTransform(PlaceOfObject());
    else rigid->setCenterOfMassTransform(PlaceOfObject());
    // The second search reads the broadphase's box, which has to follow the move first. The first
    // wakes what rested at the old place, the second what is at the new one.
    world.updateSingleAabb(rigid.get());
    if (!plan.isTrigger) WakeNeighbours();
}

void Solid::TakePushes(float seconds) {
    RigidBody& body = *plan.body;
    // The fields differ from the last known values only if somebody set them. Writing equal values
    // too would wake the body in every step.
    if (std::exchange(isFresh, false) || body.velocity != velocity || body.angularVelocity != angularVelocity) {
        rigid->setLinearVelocity(ToBullet(body.velocity));
        rigid->setAngularVelocity(ToBullet(body.angularVelocity));
        rigid->activate();
    }
    for (const RigidBody::Push& push : body.pushes) {
        bool lasts = push.mode == ForceMode::Force || push.mode == ForceMode::Acceleration;
        bool ignoresMass = push.mode == ForceMode::Acceleration || push.mode == ForceMode::VelocityChange;
        float time = lasts ? seconds : 1;
        btVector3 lever = push.point ? ToBullet(*push.point) - rigid->getCenterOfMassPosition() : btVector3(0, 0, 0);
        // Every push becomes an impulse: a force of 10 over 0.02 seconds gives 0.2. Multiplying by
        // the mass cancels Bullet's division by it.
        rigid->applyImpulse(ToBullet(push.force) * time * (ignoresMass ? rigid->getMass() : 1), lever);
        if (ignoresMass) rigid->setAngularVelocity(rigid->getAngularVelocity() + ToBullet(push.torque) * time);
        else rigid->applyTorqueImpulse(ToBullet(push.torque) * time);
        // A steady pull, like a gravity of its own, doesn't keep a body from falling asleep.
        if (!lasts || !rigid->isActive()) rigid->activate();
    }
    body.pushes.clear();
    stepStart = rigid->getCenterOfMassPosition();
    if (!rigid->isActive()) return;

    btVector3 spin = rigid->getAngularVelocity();
    if (spin.length() > settings.maxAngularSpeed)
        rigid->setAngularVelocity(spin.normalized() * settings.maxAngularSpeed);
    // Set anew in each step, so that a change of gravity or of its use reaches bodies that are
    // awake.
    rigid->setGravity(ToBullet(settings.usesGravity ? *Physics::gravity : Vector3(0)));
    velocity = FromBullet(rigid->getLinearVelocity());
}

// Bullet stops fast bodies, but a heap can still press a thin coin through a thin floor. Here the middle of a body is
// kept from crossing anything.
void Solid::KeepFromPassingThrough() {
    struct WallFinder : btCollisionWorld::ClosestRayResultCallback {
        using ClosestRayResultCallback::ClosestRayResultCallback;
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const Solid& met = Of(*static_cast<btCollisionObject*>(proxy->m_clientObject));
            return !met.IsFree() && !met.plan.isTrigger && !met.plan.parts.empty();
        }
    } wall(stepStart, rigid->getCenterOfMassPosition());
    if ((wall.m_rayToWorld - stepStart).fuzzyZero()) return;
    world.rayTest(stepStart, wall.m_rayToWorld, wall);
    if (!wall.hasHit()) return;
    const btVector3& away = wall.m_hitNormalWorld;
    rigid->setCenterOfMassTransform(
        btTransform(rigid->getOrientation(), wall.m_hitPointWorld + away * HalfThickness(*shape)));
    // Takes away only the speed into the wall: with away (0, 1, 0), (3, -4, 0) becomes (3, 0, 0).
    // A body that is already leaving keeps its velocity.
    rigid->setLinearVelocity(rigid->getLinearVelocity() - away * std::min(away.dot(rigid->getLinearVelocity()), 0.f));
}

void Solid::AfterStep() {
    if (!IsFree()) return;
    RigidBody& body = *plan.body;
    bool wasSleeping = std::exchange(body.isSleeping, !rigid->isActive());
    // The step in which a body falls asleep is still written back, so that the object gets its
    // final place.
    if (wasSleeping && body.isSleeping) return;
    // This may change place and velocity, so it has to come before both are read.
    if (settings.isContinuous) KeepFromPassingThrough();
    body.velocity = velocity = FromBullet(rigid->getLinearVelocity());
    body.angularVelocity = angularVelocity = FromBullet(rigid->getAngularVelocity());
    // Undoes PlaceOfObject, which multiplied the object's place by middle.
    btTransform place = rigid->getWorldTransform() * middle.inverse();
    btQuaternion turn = place.getRotation();
    body.object().SetWorldPosition(FromBullet(place.getOrigin()));
    body.object().SetWorldRotation({turn.w(), turn.x(), turn.y(), turn.z()});
    // Without this, the next BeforeStep would take the step's own movement for one from outside
    // and wake the neighbours.
    worldVersion = body.object().WorldVersion();
}

}   // namespace engine

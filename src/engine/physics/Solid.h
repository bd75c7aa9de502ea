#pragma once

#include <btBulletDynamicsCommon.h>

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

namespace engine {

inline btVector3 ToBullet(const Vector3& v) { return {v.x, v.y, v.z}; }
inline Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

// The hulls of meshes in each size. All coins of a heap share one.
using HullCache =
    std::map<std::tuple<std::shared_ptr<const Mesh>, uint64_t, int, int, int>, std::weak_ptr<btConvexHullShape>>;

// What Bullet knows of a body with its solid colliders, or of one collider that is a trigger or stands fast.
class Solid {
public:
    // What a solid is made of. When that changes, the solid is made anew.
    struct Plan {
        struct Part {
            Ref<Collider> collider;
            Vector4 extent;
            const Mesh* mesh;
            bool operator==(const Part&) const = default;
        };
        Ref<Component> owner;   // the body, or the one collider
        Ref<RigidBody> body;    // for a trigger, the body that carries it
        bool isTrigger = false;
        std::vector<Part> parts;

        static bool IsSolidForm(const Collider& collider);
        void Add(Collider& collider);
        bool operator==(const Plan&) const = default;
    };

    Solid(Plan plan, btDiscreteDynamicsWorld& world, HullCache& hulls);
    ~Solid();
    Solid(const Solid&) = delete;
    static Solid& Of(const btCollisionObject& object) { return *static_cast<Solid*>(object.getUserPointer()); }

    const Plan& GetPlan() const { return plan; }
    Collider* ColliderAt(int index) const;   // finds a collider by its number in a contact
    bool IsFree() const { return IsBody() && !settings.isKinematic; }
    bool IsAwake() const { return rigid->isActive(); }
    const Vector3& VelocityBeforeStep() const { return velocity; }
    bool HasAnotherSize() const;

    void BeforeStep(float seconds);   // takes over what was done to the object and the body
    void AfterStep();                 // moves the object and the body to their new place

private:
    struct Form {
        std::shared_ptr<btCollisionShape> shape;
        btTransform place;   // relative to the owner's object, in units of the world
    };

    bool IsBody() const { return plan.body && !plan.isTrigger; }
    Form MakeForm(const Collider& collider, HullCache& hulls);
    void MakeShape(HullCache& hulls);
    btTransform PlaceOfObject() const;
    void Join();
    void TakePlace();
    void TakePushes(float seconds);
    void KeepFromPassingThrough();
    void WakeNeighbours() const;

    Plan plan;
    btDiscreteDynamicsWorld& world;
    std::unique_ptr<btTriangleMesh> triangles;
    std::vector<Form> forms;
    std::shared_ptr<btCollisionShape> shape;
    btTransform middle = btTransform::getIdentity();   // the middle of the mass, relative to the object
    std::unique_ptr<btRigidBody> rigid;

    // The values with which the last step ended.
    BodySettings settings;
    Vector3 scale{1, 1, 1}, velocity{0, 0, 0}, angularVelocity{0, 0, 0};
    btVector3 stepStart{0, 0, 0};
    uint32_t worldVersion = 0;
    bool isFresh = true;   // there was no step with these settings yet
};

}   // namespace engine

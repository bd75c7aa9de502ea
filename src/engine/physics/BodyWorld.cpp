#include "engine/physics/BodyWorld.h"

#include "engine/physics/Solid.h"

namespace engine {

namespace {

// Two solids meet only if one of them is free to move, and a trigger notices only objects with a body.
class PairFilter final : public btOverlapFilterCallback {
public:
    bool needBroadphaseCollision(btBroadphaseProxy* first, btBroadphaseProxy* second) const override {
        const Solid& a = Solid::Of(*static_cast<btCollisionObject*>(first->m_clientObject));
        const Solid& b = Solid::Of(*static_cast<btCollisionObject*>(second->m_clientObject));
        const Solid::Plan &one = a.GetPlan(), &other = b.GetPlan();
        if (one.parts.empty() || other.parts.empty() || one.body == other.body) return false;
        return one.isTrigger || other.isTrigger || a.IsFree() || b.IsFree();
    }
};

RigidBody* BodyOf(const Collider& collider) {
    auto* body = collider.object().GetInParents<RigidBody>();
    return body && body->IsActive() ? body : nullptr;
}

bool Listens(const Solid& solid) {
    const Solid::Plan& plan = solid.GetPlan();
    return (plan.body && plan.body->OnContact.HasListeners()) ||
           std::ranges::any_of(plan.parts, [](auto& part) { return part.collider->OnContact.HasListeners(); });
}

bool HasPair(const std::vector<Contact>& contacts, const Contact& pair) {
    return std::ranges::any_of(contacts,
                               [&](const Contact& each) { return each.own == pair.own && each.other == pair.other; });
}

}   // namespace

struct BodyWorld::Bullet {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    PairFilter filter;
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
    HullCache hulls;
};

BodyWorld::BodyWorld() : bullet(std::make_unique<Bullet>()) {
    gDeactivationTime = 0.5f;
    bullet->world.setForceUpdateAllAabbs(false);
    bullet->world.getPairCache()->setOverlapFilterCallback(&bullet->filter);
}

BodyWorld::~BodyWorld() = default;

void BodyWorld::Step(std::span<RigidBody* const> bodies, float seconds) {
    bool isStale = std::exchange(mirroredChanges, Collider::Changes()) != Collider::Changes() ||
                   std::ranges::any_of(solids, [](auto& solid) { return solid->HasAnotherSize(); });
    if (isStale) Mirror(bodies);
    for (auto& solid : solids) solid->BeforeStep(seconds);
    if (!isStale && std::ranges::none_of(solids, [](auto& solid) { return solid->IsAwake(); })) return;

    bullet->world.stepSimulation(seconds, 0);
    FindContacts();
    for (auto& solid : solids) solid->AfterStep();
    TellContacts();
}

// Solids whose colliders are still the same are kept, asleep or awake.
void BodyWorld::Mirror(std::span<RigidBody* const> bodies) {
    std::vector<Solid::Plan> plans;
    std::unordered_map<const Component*, size_t> planOf;
    auto addPlan = [&](Solid::Plan plan) {
        planOf[plan.owner.Get()] = plans.size();
        plans.push_back(std::move(plan));
    };
    for (RigidBody* body : bodies) addPlan({.owner = body, .body = body});
    for (Collider* collider : Collider::All()) {
        if (!Solid::Plan::IsSolidForm(*collider)) continue;
        RigidBody* body = BodyOf(*collider);
        if (!body || collider->isTrigger) addPlan({.owner = collider, .body = body, .isTrigger = collider->isTrigger});
        (body && !collider->isTrigger ? plans[planOf.at(body)] : plans.back()).Add(*collider);
    }
    std::erase_if(solids, [&](const std::unique_ptr<Solid>& solid) {
        auto plan = planOf.find(solid->GetPlan().owner.Get());
        if (plan == planOf.end() || plans[plan->second] != solid->GetPlan() || solid->HasAnotherSize()) return true;
        planOf.erase(plan);
        return false;
    });
    for (Solid::Plan& plan : plans) {
        if (planOf.contains(plan.owner.Get()))
            solids.push_back(std::make_unique<Solid>(std::move(plan), bullet->world, bullet->hulls));
    }
    std::erase_if(bullet->hulls, [](auto& entry) { return entry.second.expired(); });
}

void BodyWorld::FindContacts() {
    constexpr float TOUCHING = 0.005f;
    touching.swap(touched);
    touching.clear();
    for (int i = 0; i < bullet->dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *bullet->dispatcher.getManifoldByIndexInternal(i);
        const Solid &a = Solid::Of(*manifold.getBody0()), &b = Solid::Of(*manifold.getBody1());
        if (manifold.getNumContacts() == 0 || !(Listens(a) || Listens(b))) continue;
        for (int p = 0; p < manifold.getNumContacts(); ++p) {
            const btManifoldPoint& point = manifold.getContactPoint(p);
            if (point.getDistance() > TOUCHING && point.getAppliedImpulse() <= 0) continue;
            Contact contact{.own = a.ColliderAt(point.m_index0),
                            .other = b.ColliderAt(point.m_index1),
                            .isTrigger = a.GetPlan().isTrigger || b.GetPlan().isTrigger,
                            .point = FromBullet(point.getPositionWorldOnB()),
                            .normal = FromBullet(point.m_normalWorldOnB),
                            .relativeVelocity = b.VelocityBeforeStep() - a.VelocityBeforeStep()};
            if (HasPair(touching, contact)) continue;
            touching.push_back(contact);
            std::swap(contact.own, contact.other);
            contact.normal *= -1, contact.relativeVelocity *= -1;
            touching.push_back(contact);
        }
    }
}

void BodyWorld::TellContacts() {
    for (Contact& contact : touching)
        contact.phase = HasPair(touched, contact) ? Contact::Phase::Stay : Contact::Phase::Begin;
    for (Contact& contact : touched) {
        contact.phase = Contact::Phase::End;
        if (!HasPair(touching, contact)) Tell(contact);
    }
    for (const Contact& contact : touching) Tell(contact);
}

void BodyWorld::Tell(const Contact& contact) {
    if (!contact.own) return;
    contact.own->OnContact.Raise(contact);
    if (RigidBody* body = BodyOf(*contact.own)) body->OnContact.Raise(contact);
}

}   // namespace engine

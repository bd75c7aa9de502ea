/*
 * Lets bodies fall, get pushed and rest in a small scene, then checks their places, speeds and the
 * contacts they tell of. The fixture puts a collider and a body on an object and lets time pass in
 * frames of one fixed step, so a count of steps is also a length of time. The coin test calls the
 * physics directly instead, and the last test hands the stepping to a component and gets it back
 * by destroying that component.
 */
#include "engine/physics/RigidBody.h"

#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ManualPhysics.h"
#include "engine/render/Mesh.h"
#include "support/Stage.h"

using namespace engine;

class RigidBodies : public Stage {
protected:
    // Hands back the object it was given, so that placing fits into a chain and the object is
    // already in its place when a component is added to it.
    static SceneObject& At(SceneObject& object, const Vector3& place) { return object.SetPosition(place), object; }
    // Adds a floor without any thickness, at the height 0.
    MeshCollider& AddFloor() {
        MeshCollider& floor = scene.Add("floor").Add<MeshCollider>();
        floor.mesh = MakeTerrain({200, 200}, 1, [](Vector2) { return 0.f; });
        return floor;
    }
    RigidBody& AddBall(const Vector3& place) {
        SceneObject& ball = At(scene.Add("ball"), place);
        ball.Add<SphereCollider>();
        return ball.Add<RigidBody>();
    }
    // The frame is as long as the fixed step, so each frame brings one step and no rest of time is
    // left over.
    void Steps(int count) { Pass(count * Clocks::FIXED_STEP, Clocks::FIXED_STEP); }
};

TEST_F(RigidBodies, TwoRunsOfFallingCoinsEndAlikeAndNoneFallsThrough) {
    auto run = [&] {
        SceneObject& floor = AddFloor().object();
        SceneObject& heap = scene.Add("heap");
        std::shared_ptr<Mesh> disc = MakeCylinder(0.5f, 0.5f, 0.12f, 12);
        // The same seed in both runs turns the coins alike. With another seed the comparison below
        // would tell nothing about the physics.
        Random dice(7);
        for (int i = 0; i < 200; ++i) {
            // Eight layers of 5 by 5 coins. Coin 37 has i % 5 = 2, i / 25 = 1 and i / 5 % 5 = 2,
            // so it starts at (2.4, 3.3, 2.4).
            SceneObject& coin = At(heap.AddChild("coin"), {i % 5 * 1.2f, 2 + i / 25 * 1.3f, i / 5 % 5 * 1.2f});
            coin.SetRotation(Euler({dice.Range(0, 360), dice.Range(0, 360), 0}));
            coin.Add<MeshCollider>().mesh = disc;
            coin.Add<RigidBody>().isContinuous = true;
        }
        for (int step = 0; step < 150; ++step) Physics::Step(0.02f);
        std::vector<Vector3> places;
        // Takes the point half the disc's 0.12 up the coin's own y axis through the world matrix,
        // so that the tilt of the coin counts too.
        for (auto& coin : heap.Children()) places.push_back(Vector3(coin->WorldMatrix() * Vector4(0, 0.06f, 0, 1)));
        heap.Destroy(), floor.Destroy();
        // Lets a few frames pass after the destruction, so that the second run starts apart from
        // the remains of the first.
        Steps(3);
        return places;
    };
    std::vector<Vector3> first = run();
    // Compares without any tolerance: even the last bit of a coordinate must be the same.
    EXPECT_TRUE(first == run());
    for (const Vector3& place : first) EXPECT_TRUE(place.y > 0 && place.y < 3) << place.y;
}

TEST_F(RigidBodies, AFastOneIsStoppedByAThinFloorOnlyIfItIsContinuous) {
    AddFloor();
    for (bool isContinuous : {false, true}) {
        RigidBody& ball = AddBall({0, 6, 0});
        ball.isContinuous = isContinuous;
        // With steps of 0.02 seconds this is 4 units in a step: from 6 to about 2 and then to
        // about -2, so the ball is never near the floor at the end of a step.
        ball.velocity = {0, -200, 0};
        Steps(10);
        EXPECT_EQ(ball.object().Position().y > 0, isContinuous);
    }
}

TEST_F(RigidBodies, EachKindOfPushActsAsItsNameSays) {
    float x = 0;
    // The speeds follow from a push of 10, a mass of 2 and one step of 0.02 seconds: 10 / 2 * 0.02
    // = 0.1, then 10 * 0.02 = 0.2, then 10 / 2 = 5, and 10 as it is.
    for (auto [mode, speed] : {std::pair{ForceMode::Force, 0.1f},
                               {ForceMode::Acceleration, 0.2f},
                               {ForceMode::Impulse, 5.f},
                               {ForceMode::VelocityChange, 10.f}}) {
        RigidBody& ball = AddBall({x += 5, 0, 0});
        ball.mass = 2;
        ball.usesGravity = false;
        // Pushes upwards half a unit to the right of the middle, which turns the ball about
        // positive z. Three steps follow, but a force lasts for one of them; otherwise the first
        // speed would be 0.3.
        ball.AddForceAt({0, 10, 0}, {x + 0.5f, 0, 0}, mode);
        Steps(3);
        EXPECT_NEAR(ball.velocity.y, speed, 1e-4f);
        EXPECT_GT(ball.angularVelocity.z, 0);
    }
}

TEST_F(RigidBodies, AKinematicOneHangsUntilItIsReleasedThenSleepsUntilItsFloorGoes) {
    MeshCollider& floor = AddFloor();
    SceneObject& geode = At(scene.Add("geode"), {0, 3, 0});
    // The scale of the parent counts for the child's colliders: the halves lie at -1 and 1 and are
    // 2 high, so the body rests with its middle at a height of 1.
    geode.SetScale(2);
    SceneObject& piece = geode.AddChild("piece");
    for (float x : {-0.5f, 0.5f}) At(piece.AddChild("half"), {x, 0, 0}).Add<BoxCollider>();
    RigidBody& body = piece.Add<RigidBody>([](RigidBody& added) { added.isKinematic = true; });
    Steps(20);
    // Moves the parent and not the body itself. The kinematic body must go along, and nothing may
    // pull it down meanwhile.
    geode.SetPosition({4, 3, 0});
    Steps(20);
    EXPECT_EQ(piece.WorldPosition(), Vector3(4, 3, 0));

    body.isKinematic = false;
    Steps(150);
    EXPECT_LT(glm::distance(piece.WorldPosition(), Vector3(4, 1, 0)), 0.1f);
    EXPECT_TRUE(body.IsSleeping());
    // A sleeping body must notice that its support is gone. If it slept on, it would stay at a
    // height of 1.
    floor.SetEnabled(false);
    Steps(50);
    EXPECT_LT(piece.WorldPosition().y, -2);
}

TEST_F(RigidBodies, TriggersAndContactsAreToldOnceAtTheirBeginningAndEnd) {
    AddFloor();
    std::vector<std::string> told;
    auto note = [&](const Contact& contact) {
        // Staying is told for as long as two touch, so it would make the list depend on the number
        // of steps.
        if (contact.phase == Contact::Phase::Stay) return;
        told.push_back(fmt::format("{} {} {}", contact.own->object().name,
                                   contact.phase == Contact::Phase::Begin ? "meets" : "leaves",
                                   contact.other ? contact.other->object().name : "nothing"));
    };
    // The ball falls through the ring, but the cup surrounds the place where it comes to rest. So
    // it leaves the ring by itself and the cup only by being destroyed, when there is no other
    // collider left to name.
    for (auto [name, height] : {std::pair{"ring", 4.f}, {"cup", 0.5f}}) {
        auto& trigger = At(scene.Add(name), {0, height, 0}).Add<BoxCollider>();
        trigger.isTrigger = true;
        trigger.OnContact.Connect(note);
    }
    RigidBody& ball = AddBall({0, 6, 0});
    ball.OnContact.Connect([&](const Contact& contact) {
        // The triggers note their meetings with the ball themselves; without this check those
        // would stand in the list twice.
        if (contact.isTrigger || contact.phase != Contact::Phase::Begin) return;
        note(contact);
        // Positive although the ball falls: it is the floor's velocity as seen from the ball. The
        // normal points up as well, from the floor to the ball.
        EXPECT_GT(contact.relativeVelocity.y, 9);
        EXPECT_NEAR(contact.normal.y, 1, 0.01f);
    });
    // Lands on the same floor away from the triggers, and must leave no trace in the list.
    AddBall({20, 1, 0});
    Steps(200);
    EXPECT_TRUE(ball.IsSleeping());
    ball.object().Destroy();
    Steps(3);
    EXPECT_EQ(told, (std::vector<std::string>{"ring meets ball", "ring leaves ball", "cup meets ball",
                                              "ball meets floor", "cup leaves nothing"}));
}

TEST_F(RigidBodies, ManualPhysicsStepsThemByItsOwnClockAndGivesThemBack) {
    RigidBody& ball = AddBall({0, 0, 0});
    ManualPhysics& physics = scene.Add("driver").Add<ManualPhysics>();
    physics.customGravity = {100, 0, 0};
    int steps = 0, frames = 0;
    physics.beforeSimulation.Connect(&physics, [&] { ++steps; });
    ManualPhysics::onPhysics.Connect(&physics, [&] { ++frames; });
    // The first frame holds two steps of 0.02 and leaves 0.01. The second adds 0.005, too little
    // for a step, so the timer ends at 0.015 while the frame is still counted. Two steps with a
    // gravity of 100 give the speed of 4.
    for (double seconds : {0.05, 0.005}) Pass(seconds, seconds);
    EXPECT_EQ(std::pair(steps, frames), std::pair(2, 2));
    EXPECT_NEAR(physics.timer, 0.015, 1e-4);
    EXPECT_NEAR(glm::distance(ball.velocity, Vector3(4, 0, 0)), 0, 1e-3);

    LogWatch log;
    Physics::isAutomatic = true;
    Steps(1);
    EXPECT_EQ(steps, 2);
    EXPECT_EQ(log.Count("autosim turned on"), 1);
    // Switched off by hand, so that it is the end of the driver that brings back the usual steps
    // and the pull downwards.
    Physics::isAutomatic = false;
    physics.object().Destroy();
    Steps(5);
    EXPECT_LT(ball.velocity.y, -0.5);
}

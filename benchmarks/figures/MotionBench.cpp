#include <benchmark/benchmark.h>

#include "engine/animation/Animator.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "engine/system/Loop.h"

using namespace engine;

namespace {

// 200 animators, each of which moves, turns and scales its object. The limit is 0.2 ms.
void Animators(benchmark::State& state) {
    Scene& scene = world().Create("bench");
    for (int i = 0; i < 200; ++i) AddAnimator(scene.Add("dancer"), "dancer").Play("host_dance", float(i) / 200);
    for (auto frame : state) loop().RunFrame(1.0 / 60);
    world().UnloadAll();
}
BENCHMARK(Animators)->Name("figures/200 animators")->Unit(benchmark::kMicrosecond);

// Layers of coins above a floor, each `side` coins wide and deep.
void Pour(int count, int side) {
    Scene& scene = world().Create("bench");
    scene.Add("floor").Add<BoxCollider>([](BoxCollider& box) { box.size = {200, 2, 200}, box.center.y = -1; });
    std::shared_ptr<Mesh> disc = MakeCylinder(0.5f, 0.5f, 0.12f, 12);
    Random dice(7);
    for (int i = 0; i < count; ++i) {
        SceneObject& coin = scene.Add("coin");
        coin.SetPosition(Vector3(i % side, 1 + i / (side * side), i / side % side) * 1.25f);
        coin.SetRotation(Euler({dice.Range(0, 360), dice.Range(0, 360), 0}));
        coin.Add<MeshCollider>().mesh = disc;
        coin.Add<RigidBody>().isContinuous = true;
    }
}

// While they tumble into a heap. The limit is 4 ms.
void FallingCoins(benchmark::State& state) {
    Pour(200, 5);
    for (int i = 0; i < 50; ++i) Physics::Step(0.02f);
    for (auto step : state) Physics::Step(0.02f);
    world().UnloadAll();
}
BENCHMARK(FallingCoins)->Name("figures/200 falling coins, a step")->Iterations(100)->Unit(benchmark::kMicrosecond);

// The limit is 0.3 ms.
void SleepingCoins(benchmark::State& state) {
    Pour(800, 29);
    for (int i = 0; i < 1000; ++i) Physics::Step(0.02f);
    for (auto step : state) Physics::Step(0.02f);
    world().UnloadAll();
}
BENCHMARK(SleepingCoins)->Name("figures/800 sleeping coins, a step")->Iterations(500)->Unit(benchmark::kMicrosecond);

}   // namespace

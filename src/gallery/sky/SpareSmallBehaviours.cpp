/*
 * Holds small, separate behaviours for the sky, most of which do their work once, at creation or
 * start. The exception is SolarOrigin, whose components share one global origin. Setting that
 * origin raises a token, and each component compares the token with its own in every frame and
 * moves only when they differ.
 */
#include "gallery/sky/SpareSmallBehaviours.h"

#include "beyond/sky/lines/BeyondLineOrbit.h"
#include "beyond/sky/looks/SkyMeshes.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/OrbitalPaths.h"
#include "beyond/sky/orbits/SolarRegistry.h"
#include "core/Constants.h"
#include "engine/base/Lasting.h"
#include "engine/base/RandomPlaces.h"
#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

struct GlobalOrigin {
    DVector3 place;
    int64_t token = 0;
};

Lasting<GlobalOrigin> globalOrigin;

}   // namespace

void BeyondCreateStars::OnCreate() {
    constexpr float POINT = 1.f / 720;   // a point's size, as a part of the picture's height
    Random& dice = engine::random();
    // A negative count becomes 0 first, as it would otherwise turn into a huge size.
    std::vector<Speck> specks(size_t(std::max(numberOfStars, 0)));
    for (Speck& speck : specks) {
        // The size grows with the distance, so stars look equally big at any StarDistance. At 500
        // they measure about 1.04 to 1.74 units.
        speck = {DirectionOf(RandomInBall()) * StarDistance, float(dice.Range(1.5, 2.5)) * POINT * StarDistance,
                 WHITE.Times(float(dice.Range(0.25, 1.0)))};
    }
    object().AddChild("Stars").Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = MakeCloud(specks);
        renderer.materials = {Material::Find("sky stars")};
    });
}

double SolarGardenTimeManager::ReadValue() { return Constants::BOOST_PRODUCTION; }

// Gives the mesh two far corners that no triangle uses, so that its bounds are huge.
void BoundsHack::FixRenderer(MeshRenderer& renderer) {
    constexpr float FAR = 1e18f;
    if (!renderer.mesh) return;
    // The corners go into a copy, because other renderers may use the same mesh.
    auto wide = std::make_shared<Mesh>();
    wide->Add(*renderer.mesh, Matrix(1));
    for (float side : {-FAR, FAR}) wide->Add({Vector3(side)});
    wide->MarkChanged();
    renderer.mesh = wide;
}

void BoundsHack::OnStart() {
    for (MeshRenderer* renderer : object().GetAllInChildren<MeshRenderer>()) FixRenderer(*renderer);
}

// Even an unchanged origin raises the token, so every SolarOrigin places itself again in its next
// frame.
int64_t SolarOrigin::SetGlobalOrigin(const DVector3& origin) {
    globalOrigin->place = origin;
    return ++globalOrigin->token;
}

// Both tokens begin at 0, so an object stays where it is until an origin is first set.
bool SolarOrigin::IsUpToDate() const { return originToken == globalOrigin->token; }

void SolarOrigin::OnFrame() {
    if (IsUpToDate()) return;
    // The subtraction is done in doubles and only the result is narrowed, which keeps small
    // offsets between huge coordinates exact.
    object().SetWorldPosition((solarOrigin - globalOrigin->place).ToVec3());
    originToken = globalOrigin->token;
}

void CharonToggler::OnStart() {
    if (!target) return;
    target->SetEnabled(false);
    // The motion ends up enabled, even if it was off before.
    target->SetEnabled(true);
}

}   // namespace game

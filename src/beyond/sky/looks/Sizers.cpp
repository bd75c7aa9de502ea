/*
 * Sizes bodies and asteroid belts to the state of the sky. The resize manager writes the garden's
 * value into the shared SkyState, each CelestialBodySizer reads it there and scales its object,
 * and the manager raises OnResize a frame later. Belts are filled on demand: a WakeResizer on the
 * belt clears its isFilled flag when it is enabled, and the next OnFrame fills it again from its
 * stored seed.
 */
#include "beyond/sky/looks/Sizers.h"

#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/rules/SpaceTime.h"
#include "engine/base/Log.h"
#include "engine/render/Particles.h"

using namespace engine;

namespace game {

// -- Bodies

void CelestialBodySizer::OnCreate() {
    // The size is a divisor below, so it must be above 0.
    if (unitSize <= 0) {
        LogError("CelestialBodySizer: unitSize <= 0: {}; forcing to 1.", object().name);
        unitSize = 1;
    }
    if (auto* bindings = Get<OrbitBindings>()) modify = bindings->scaleTarget;
    if (!modify && reference) modify = reference->object();
    if (!modify) {
        LogError("CelestialBodySizer: reference AND modify transform null!: {}", object().name);
        return SetEnabled(false);
    }
    double diameter = realDiameter;
    if (!diameterUnits.empty())
        diameter = UnitsManager::ConvertToEngineUnit(nullptr, BaseUnit::Meters, diameterUnits, diameter);
    realScale = diameter / unitSize;
    // Sizes the body at once. lastSizeU starts at -1, outside the clamped range, so this first
    // call isn't skipped as unchanged.
    OnFrame();
}

void CelestialBodySizer::OnFrame() {
    float u = std::clamp(localSizeU + skyState().globalSizeU, 0.f, 1.f);
    if (std::exchange(lastSizeU, u) == u || !modify) return;
    // With a multiplier of 25, a value of 0 gives 25 times the real scale, 0.5 gives 13 times and
    // 1 the real scale itself.
    modify->SetScale(float(realScale * std::lerp(comicScaleMultiplier, 1.0, double(u))));
    OnResize.Raise();
}

void SolarGardenCelestialBodyResizeManager::OnCreate() {
    if (!Instance) Instance = this;
}

void SolarGardenCelestialBodyResizeManager::OnFrame() {
    sky = skyState();
    // Reports the change found in the previous frame, before looking for a new one, so that the
    // bodies have had time to read the value.
    if (std::exchange(bDidResize, false)) OnResize().Raise();
    bDidResize = std::exchange(lastGlobalSizeU, globalSizeU) != globalSizeU;
    if (bDidResize) sky->globalSizeU = globalSizeU;
}

void SolarGardenCelestialBodyResizeManager::OnDestroy() {
    // Only the manager that became Instance resets the sky, and only if it has run a frame, since
    // OnFrame sets `sky`.
    if (Instance != this || !sky) return;
    sky->globalSizeU = 0;
    sky->OnResize.Raise();
}

// -- Belts

void ResizeAsteroidField::OnCreate() {
    for (AsteroidFieldInfo& field : asteroidFields) {
        // Drawn once for each belt and used in every filling, which is why a belt looks the same
        // when it is shown again.
        field.runtimeSeed = engine::random().Next();
        if (field.sys) {
            field.sys->object().Add<WakeResizer>().source = this;
        } else {
            LogError("WARN: null sys in AFI!");
        }
    }
}

void ResizeAsteroidField::OnInvalidateAsteroidField(const SceneObject& belt) {
    for (AsteroidFieldInfo& field : asteroidFields) field.isFilled &= field.sys && &field.sys->object() != &belt;
}

void WakeResizer::OnEnable() {
    if (source) source->OnInvalidateAsteroidField(object());
}

void ResizeAsteroidField::OnDisable() {
    for (AsteroidFieldInfo& field : asteroidFields) field.isFilled = false;
}

void ResizeAsteroidField::OnFrame() {
    for (AsteroidFieldInfo& field : asteroidFields) {
        if (!field.sys) continue;
        bool isSized = enableDistance || enableDispersal;
        field.sys->timeScale = ignoreSpacetime || !isSized ? 1 : float(SpaceTime::Speed());
        // An inactive belt keeps its flag as it is, and is filled in the first frame in which it
        // is active.
        if (!isSized || !field.sys->object().IsActiveInScene()) continue;
        if (!std::exchange(field.isFilled, true)) Fill(field);
    }
}

void ResizeAsteroidField::Fill(AsteroidFieldInfo& field) const {
    UnitsManager::CachedEngineUnit unit(usingUnits.Get(), BaseUnit::Meters, distanceUnits);
    ParticleSystem& belt = *field.sys;
    if (enableDistance) belt.extent.x = float(unit.ConvertToUnitUnits(averageOrbitalDistance * field.distScalar));
    if (enableDispersal) belt.extent.y = float(unit.ConvertToUnitUnits(averageDispersalRadius * field.radiusScalar));
    belt.Stop(true);
    belt.Seed(field.runtimeSeed);
    belt.Emit(belt.most);
}

}   // namespace game

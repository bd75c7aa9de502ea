#pragma once

#include "engine/base/Vector.h"

namespace engine {
class Light;
class SceneObject;
}   // namespace engine

namespace game {

class BeyondSolarGardenObject;
class CameraHandlerTarget;

// What the builder of the solar garden tells its view, once. Distances are in the engine's units.
struct SolarGardenSetup {
    engine::Ref<engine::Light> sunlight;   // lights figures; turned to come from the nearest sun

    // -- The camera's target

    engine::Ref<CameraHandlerTarget> moveableCHT, milkywayCHT;
    engine::Vector3 initialGardenCameraEuler{15, 0, 0};

    // -- Zoom

    double defaultCameraRadius = 4000;
    // The camera comes so near that the target fills this part of the view.
    bool enableAutoMinDist = true;
    float wantedScreenFraction = 0.8f;
    bool bEnableMinClipCase = true;   // the camera never comes nearer than twice the near plane

    // The near plane grows from its least to its greatest distance as the camera's distance goes from minNearDist to
    // maxNearDist.
    bool enableNearClipPlaneFix = true;
    float minNearClipComic = 10, minNearClipReal = 0.005f, maxNearClip = 200;
    double minNearDist = 35, maxNearDist = 156947;

    // -- Far out the camera lies level with the Milky Way, and circles its middle

    engine::Vector3 eulerBasis0{0}, eulerBasis1{-60, 0, 10}, eulerBasis2{-160, 90, 0};
    float eulerLerpRate = 3.25f;
    // Whether the camera is far out depends on this body's fade or, without one, on the square of the distance from
    // eulerDistanceTarget.
    engine::Ref<BeyondSolarGardenObject> eulerBSGO;
    engine::Ref<engine::SceneObject> eulerDistanceTarget;
    double eulerMinDist = 1.4487163650771346e24, eulerMaxDist = 1.8159363799605124e24;
    double eulerMinDistLaniakea = 1.8159363799605123e25, eulerMaxDistLaniakea = 2.2159363799605123e25;
    struct MilkywayGroupLerpInfo {
        engine::Ref<CameraHandlerTarget> cht;
        float lerpValue = 1;
    };
    // With one of these in focus, `lerpValue` counts instead of the distance.
    std::vector<MilkywayGroupLerpInfo> forceMilkywayCases;

    bool applyCHTLerp = false;
    double moveableSolRange = 1443231131022, moveableMilkywayRange = 3166472899970;
    double moveableCHTLerpRate = 10;
};

}   // namespace game

#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class BaseFader;

// Settings of a body: where the camera aims, and at which distances the body and the line art fade.
class BeyondSolarGardenObject final : public engine::Component {
public:
    enum class BSGOFadeMethod : int {
        FadeByDistanceToRegisteredSelection,   // by the camera's radius, while the body or one of its moons is in focus
        // By the square of the distance from an object or, without an object, by the camera's radius.
        FadeByDistanceToSpecificObject,
    };

    bool autoParent = true;   // overrideParent becomes the body that this one circles
    engine::Ref<BeyondSolarGardenObject> overrideParent;
    DVector3 cameraOffset;
    bool optInToRotationFix = false;
    engine::Ref<engine::SceneObject> templateRoot;   // stands for the whole body; found at the start if null

    // While the body is in focus, line art fades in over the distances that follow.
    bool enablePerObjectFade = false, perObjectFadeUseParent = true;
    double perObjectFadeInStart = 0, perObjectFadeInFinish = 0;

    // The settings of `proximityFaders`.
    bool enableFadeByProximity = false, proximityFadeUseParent = true;
    BSGOFadeMethod pfFadeMethod = BSGOFadeMethod::FadeByDistanceToRegisteredSelection;
    engine::Ref<engine::SceneObject> pfSelectedObject;
    double proximityFadeInStart = 0, proximityFadeInFinish = 0;
    bool enableFadeOutByProximity = false;
    double proximityFadeOutStart = 0, proximityFadeOutFinish = 0;
    std::vector<engine::Ref<BaseFader>> proximityFaders;
    bool proximityFadeRegisterWithParent = false;   // a selection that counts for this body counts for its parent, too

    float CalculatePerObject_SpaceLineArt_FadeFraction(double cameraRadius) const;
    float ComputeUpdatedLocalFade() const;
    float GetComputedPerObjectFadeFraction() const { return lastProximityFade; }

    void OnCreate() override;
    void OnFrame() override;

private:
    void SyncStateFromParent();
    void ProximityFadeRegister(const BeyondSolarGardenObject& selection);

    std::set<const engine::SceneObject*> proximityFadeRegisteredSet;   // the pointers are compared, never followed
    float lastProximityFade = 1;
};

}   // namespace game

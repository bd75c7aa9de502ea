#pragma once

#include "beyond/sky/looks/Faders.h"
#include "engine/render/Renderer.h"

namespace game {

// Also fades by the angle under which the camera sees an axis, but only from afar. This fader is for flat things, which
// look poor from their edge.
class DirectionalFader final : public GeneralParticleFader {
public:
    engine::Ref<engine::SceneObject> useForward;
    float fadeShift = 0;
    bool disableDirectionalFade = false;
    double disableDirectionalFadeBelowDistanceNear = 0, disableDirectionalFadeBelowDistanceFar = 0;
    bool invertDot = true;      // the opacity is full when the axis points at the camera
    bool absoluteDot = false;   // the opacity is also full when the axis points away
    bool oneMinusDot = false;

    float CalculateCustomOpacity() const override;
};

// Sets the opacity of particles, or of a mesh's "_TintColor", by the distance between a target and the camera, in up to
// five bands.
class FadeParticlesByDistance final : public engine::Component {
public:
    static constexpr int ORDER = 101;

    engine::Ref<engine::SceneObject> viewTransform, targetTransform;   // null for the camera and for `targetPosition`
    engine::Vector3 targetPosition{0};
    engine::Ref<engine::Renderer> modifyRenderer;   // null for the renderer beside this component
    size_t matIndex = 0;                            // which of a mesh's materials fades
    bool duplicateMaterialAtRuntime = true;         // if false, all that share the material fade with it

    float nearDistance = 1000, nearFalloff = 100, nearAlpha = 0, nearAlphaEdge = 0;
    float farDistance = 1500, farFalloff = 500, farAlpha = 0, farAlphaEdge = 1;
    bool enableVF = false, bVFNonLinear = false;   // switch on the fifth band, very far away
    float vfNear = 1000000, vfFar = 0, vfAlpha = 0;

    bool bDebug = false;   // writes each frame's band into the log

    // A place within a band: the opacity is `part` of the way from `alpha0` to `alpha1`.
    struct Band {
        int number;
        float alpha0, alpha1, part;
        float Alpha() const { return glm::mix(alpha0, alpha1, part); }
    };
    Band BandAt(double distance) const;

    void OnCreate() override;
    void OnAfterFrame() override;

private:
    void SetAlpha(float alpha) const;

    float lastAlpha = -1;   // as it was last set
};

// Makes a sphere more opaque while a fader fades or, with `doReverse`, more transparent.
class VibeSphereController final : public engine::Component {
public:
    engine::Ref<BaseFader> fader;
    engine::Ref<engine::Renderer> myRenderer;   // null for the renderer beside this component
    std::string colorPropName;                  // "" for the main colour
    float minAlpha = 0, maxAlpha = 1;
    bool doReverse = false;

    void OnCreate() override;
    void OnFrame() override;
};

// Colours a sprite by the camera's distance from a target.
class SpriteColorChangerByDistance final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> fadeBasedOnTarget;
    engine::Ref<engine::SpriteRenderer> targetSprite;   // null for the sprite beside this component
    engine::Color nearColor, farColor{1, 1, 1, 0};
    float nearDistance = 10, farDistance = 1000;
    bool alphaOnly = false;
    bool debug = false;   // writes distance and colour into the log

    void SetU(float u) const;   // sets how far away the thing is: 0 is near

    void OnCreate() override;
    void OnFrame() override;
};

}   // namespace game

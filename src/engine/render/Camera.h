#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

class Material;
class Texture;

// The effects on a camera's picture. An effect with a strength or size of 0 is off.
struct ScreenEffects {
    struct {
        float strength = 0;
        float threshold = 0.8f;   // only brighter parts of the picture shine
        float radius = 0.6f;      // 0 to 1: how far the light spreads
        Color tint;
    } bloom;
    struct {
        float strength = 0;   // 1 gives the corners the full colour
        float softness = 0.6f;
        Color color = BLACK;
        float aberration = 0;   // how far red and blue part towards the edges, in pixels
    } vignette;
    struct {
        float size = 0;   // in points
    } blur;
    struct {
        float size = 0;            // in points: the blur of what is far out of focus
        float focalLength = 10;    // the distance at which things are sharp
        float sharpRange = 0.2f;   // things nearer or further by this part of the distance are still sharp
    } depthOfField;
    struct {
        Vector2 strength{0, 0};   // bends the picture outwards, or inwards if negative
    } fisheye;
    struct {
        float angle = 0;              // in degrees
        Vector2 center{0.5f, 0.5f};   // from the lower left
        float radius = 0.5f;
    } vortex;
    struct {
        float strength = 0;   // of all the distortions below together
        Vector2 resolution{640, 480};
        float noise = 1, waves = 1;
        bool blocks = true, shake = true, scanlines = true;
        Color tint;
    } glitch;
    Color fade = CLEAR;    // laid over everything, as far as it is opaque
    float inversion = 0;   // 1 is a negative

    bool Any() const;
};

struct Ray {
    Vector3 origin{0, 0, 0}, direction{0, 0, 1};   // of length 1
    Vector3 At(float distance) const { return origin + direction * distance; }
};

// Light and air.
struct Surroundings {
    Color skyLight{0.5f, 0.55f, 0.6f}, equatorLight{0.35f, 0.38f, 0.42f}, groundLight{0.15f, 0.15f, 0.17f};
    bool hasFog = false;
    Color fogColor = Color::Hex(0x0a1420);
    float fogStart = 0, fogEnd = 500;
    std::shared_ptr<Material> sky;         // for cameras with the background Sky; null: the night
    Color rimLight{0.42f, 0.55f, 0.62f};   // light from behind, along the outlines of figures
};

Surroundings& surroundings();   // those that all cameras share

// A camera looks from its object's place along the object's z axis. Several cameras draw one after the other into the
// same picture.
class Camera final : public Component {
public:
    // What the camera draws on. DepthOnly keeps the picture of the cameras before.
    enum class Background { Sky, Color, DepthOnly, Nothing };

    int order = 0;           // cameras with a higher order draw later
    uint32_t layers = ~0u;   // bit n shows the objects of layer n
    Background background = Background::Color;
    Color backgroundColor = Color::Hex(0x0a1420);
    std::shared_ptr<Material> sky;   // instead of the sky that all cameras share

    float fieldOfView = 60;   // from top to bottom, in degrees
    bool hasPerspective = true;
    float halfHeight = 5;              // without perspective: half the height of what the camera sees, in units
    float near = 0.1f;                 // there is no far plane
    Vector2 lensShift{0, 0};           // moves the view right and up, by so many widths and heights of the picture
    Rect area{{0, 0}, {1, 1}};         // of the screen, from the lower left
    std::shared_ptr<Texture> target;   // a texture of the format Light to draw into, instead of the screen
    ScreenEffects effects;
    bool takesPointers = true;   // the player can press things in the world through this camera
    bool drawsShadows = true;
    bool drawsOnce = false;   // the camera switches itself off after its first picture
    bool keepsRest = false;   // the camera draws only its area of the target, and leaves what lies around it

    // A stage is a small world apart, such as a preview's: all of it lies on STAGE_LAYER below one object. A camera
    // with a stage sees nothing else, lights included, and no other camera sees any of it.
    static constexpr int STAGE_LAYER = 31;
    Ref<SceneObject> stage;
    std::optional<Surroundings> ownSurroundings;   // instead of those that all cameras share

    // Replaces the projection while it is set; depth must run from 1 at the near plane to 0 in the distance.
    std::optional<Matrix> ownProjection;
    // Called after the visible things are chosen and before they are drawn, to move the projection.
    std::function<Matrix(const Matrix&)> beforeDraw;

    // The last camera that was switched on for the screen, or null.
    static Camera* Main();
    static std::vector<Camera*> InOrder();

    float Aspect() const;   // width by height
    Matrix View() const;
    Matrix Projection() const;
    Vector2 PictureSize() const;   // in pixels
    Vector2 DrawnSize() const;     // the same before it is stretched over the screen

    // Screen points are in pixels from the lower left; z is the distance in front of the camera.
    Vector3 WorldToScreen(const Vector3& point) const;
    Vector3 ScreenToWorld(const Vector3& point) const;
    Ray ScreenToRay(Vector2 point) const;

    bool Sees(int layer) const { return layer == STAGE_LAYER ? bool(stage) : !stage && layers >> layer & 1; }
    bool Sees(const SceneObject& object) const { return Sees(object.Layer()) && SharesWorldWith(object); }
    bool SharesWorldWith(const SceneObject& object) const;   // both are on the same stage, or on none

    void OnEnable() override;
    void OnDisable() override;
};

// The sun: light that falls everywhere from where its object looks, with shadows. There is one at a time: the last that
// was switched on.
class Light final : public Component {
public:
    Color color = Color::Hex(0xfff1dc);
    float intensity = 0.6f;
    float shadowStrength = 0.7f;             // 0: no shadows
    float shadowReach = 30;                  // how far from the camera things cast shadows, in units
    std::optional<size_t> mostShadowCalls;   // the most draw calls for shadows; the smallest things go without
    std::optional<Vector3> shadowCenter;     // the reach counts from here instead of the camera
    float shadowSoftness = 0.04f;            // how wide the edges of shadows are, in units

    static Light* Sun();                         // the world's sun
    static Light* SunOf(const Camera& camera);   // the sun on the camera's stage, or else the world's

    void OnEnable() override;
    void OnDisable() override;
};

// A lamp, a fire, a glowing thing: light that falls from its object's place to all sides, without shadows. A camera
// sees the light of the eight that are nearest to it.
class PointLight final : public Component {
public:
    Color color = Color::Hex(0xffd9a0);
    float intensity = 1;
    float range = 5;   // how far the light reaches, in units

    static const std::vector<PointLight*>& All();

    void OnEnable() override;
    void OnDisable() override;
};

}   // namespace engine

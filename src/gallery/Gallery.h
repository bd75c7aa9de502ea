#pragma once

#include "engine/canvas/Canvas.h"

namespace engine {
class Camera;
}

// The pages of the gallery. Each page is an object at the top of its scene; pages for the screen bring their own
// canvas.
namespace game::Gallery {

constexpr int CAMERAS_LAYER = 20;   // only the cameras of one page see this layer

struct Page {
    const char* name;
    const char* icon;
    void (*build)(engine::SceneObject& page);
};
// Makes a gallery of a scene: a camera, and a tab for each page.
void AddPages(engine::Scene& scene, std::span<const Page> pages);

// Adds a canvas as wide as 1280 units or, on a portrait screen, 720.
engine::Canvas& AddPageCanvas(engine::SceneObject& page);

// Builds a scene with the main simulation's items and a camera, but no save.
engine::Camera& BuildShowroom(engine::Scene& scene);

// Lets the player press things on the HUD's canvas, as a game's controller would.
class OpenScreens final : public engine::Component {
public:
    void OnStart() override;
};

// Keeps a camera so far away that a narrow picture shows as much as a wide one.
class StepBack final : public engine::Component {
public:
    engine::Vector3 place{0, 0, -10};
    float most = 2.8f;   // the camera goes at most so many times as far away
    float rise = 0;      // how far the camera of a narrow picture looks up, in parts of the picture's height

    void OnFrame() override;
};

void BuildParts(engine::SceneObject& page);     // the building blocks of panels
void BuildEffects(engine::SceneObject& page);   // the effects of images
void BuildTexts(engine::SceneObject& page);     // scripts, tags and sizes
void BuildWorld(engine::SceneObject& page);     // a garden of solid things, light, shadow and particles
void BuildMotion(engine::SceneObject& page);    // things that shake, spin, roam, play clips and fall
void BuildMatter(engine::SceneObject& page);    // things that dissolve, glitch, glow and sparkle in the world
void BuildCameras(engine::SceneObject& page);   // the effects on a camera's picture

}   // namespace game::Gallery

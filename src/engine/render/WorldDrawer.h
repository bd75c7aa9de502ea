#pragma once

#include "engine/render/DrawQueue.h"
#include "engine/render/Gpu.h"
#include "engine/render/SkyDrawer.h"

namespace engine {

class Camera;

// Draws what a camera sees.
class WorldDrawer {
public:
    // To be called before the picture is drawn: draws the shadows and the sky that the camera sees, each into a picture
    // of its own.
    void Prepare(const Camera& camera);

    // Whether the camera sees solid things, whose edges need several samples a pixel. Flat things have smooth edges by
    // themselves.
    static bool SeesSolids(const Camera& camera);
    static bool HasWords(const Camera& camera);           // whether there is something to read in the camera's world
    static const Material* SkyOf(const Camera& camera);   // the sky behind the camera's picture, or null without one

    // Chooses and orders what the camera sees; needs no window. Answers how many calls to the graphics card it takes.
    size_t Collect(const Camera& camera);
    size_t CollectShadows(const Camera& camera);   // like Collect, for things that cast shadows into the picture
    // The triangles of the last call of Collect or CollectShadows.
    size_t CollectedTriangles() const { return queue.TriangleCount(); }

    // Draws into the present picture, on top of what is there.
    void Draw(const Camera& camera);

    // Once all pictures of a frame are drawn: frees what no picture of this frame needed.
    void EndFrame();

private:
    void DrawShadows(const Camera& camera);

    DrawQueue queue;
    SkyDrawer sky;
    struct Shadows {
        std::shared_ptr<Texture> picture;
        std::optional<RenderTarget> target;
        bool isUsed = false;
    };
    std::map<int, Shadows> shadowsBySize;
    Matrix toShadow{1};
    float shadowStrength = 0;
};

}   // namespace engine

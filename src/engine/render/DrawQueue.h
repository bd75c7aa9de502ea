#pragma once

#include "engine/render/Shape.h"

namespace engine {

class Material;
class Mesh;
class Properties;

// Takes what the renderers of the world draw for one camera, from back to front. Flat things that follow one another go
// to the graphics card together.
class DrawQueue {
public:
    DrawQueue(const Matrix& viewProjection, float pixelsPerUnit) : viewProjection(viewProjection), pixelsPerUnit(pixelsPerUnit) {}
    ~DrawQueue() { Flush(); }
    DrawQueue(const DrawQueue&) = delete;

    void Add(std::span<const Shape> shapes);                    // in the world's space
    void Add(const ShapeList& shapes, const Matrix& place);     // one that seldom changes, in a space of its own
    void Add(const Mesh& mesh, size_t part, const Matrix& place, const Material& material,
             std::initializer_list<const Properties*> overrides = {});   // null is none; later ones win
    void Flush();

private:
    Matrix viewProjection;
    float pixelsPerUnit;
};

}   // namespace engine

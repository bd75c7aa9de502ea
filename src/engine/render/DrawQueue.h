#pragma once

#include "engine/render/MeshCopy.h"
#include "engine/render/Shape.h"
#include "engine/render/ShapeDrawer.h"

namespace engine {

class Camera;
class Material;
class Mesh;
class Properties;

// Takes what the renderers of the world draw for one camera, from back to front. Flat things that follow one another go
// to the graphics card together, and so do all copies of a solid mesh. Everything that is added must live until the
// queue is drawn.
class DrawQueue {
public:
    enum class Purpose { Picture, Shadow };   // for a shadow only the forms of solid things count

    void Clear(const Camera& camera, Purpose newPurpose = Purpose::Picture);

    // The size in the camera's picture of one unit in the space of `place`.
    float PixelsPerUnitOf(const Matrix& place) const;

    void Add(std::span<const Shape> more);                    // in the world's space
    void Add(const ShapeList& shapes, const Matrix& place);   // a list that seldom changes, in a space of its own
    void Add(const Mesh& mesh, size_t part, const MeshCopy& copy, const Material& material,
             std::initializer_list<const Properties*> overrides = {});   // null is skipped; later ones win

    // Keeps only so many draw calls: those whose copies look largest. Meant for shadows, whose meshes may be drawn in
    // any order.
    void KeepLargest(size_t calls);

    // To be called once everything is added: finds what can be drawn together. Answers how many calls that makes. The
    // matrix and length are those of ShapeSorter::Sort.
    size_t Prepare(const Matrix& toPixels = Matrix(1), float pixelsPerUnit = 1);
    size_t TriangleCount() const;   // triangles of all meshes
    // Needs a window. `toScreen` and `pixelsPerUnit` are those of ShapeBuffer::Draw.
    void Draw(const Matrix& toScreen, float pixelsPerUnit);

private:
    // Something drawn by itself, before the shape of this number.
    struct Single {
        size_t before;
        const ShapeList* list = nullptr;
        const Mesh* mesh = nullptr;
        const Material* material = nullptr;
        size_t part = 0;
        Matrix place{1};    // for a list of shapes: its place
        size_t crowd = 0;   // for a mesh: the place of its copies in `crowds`
        std::array<const Properties*, 3> overrides{};
        float area = 0;
    };
    // A single that further copies can join.
    struct Open {
        const Mesh* mesh;
        const Material* material;
        size_t part;
        bool isMirrored;
        bool operator==(const Open&) const = default;
    };
    void DrawSingle(const Single& single, const Matrix& toScreen, float pixelsPerUnit) const;

    Purpose purpose = Purpose::Picture;
    std::vector<Shape> shapes;
    std::vector<Single> singles;
    std::vector<std::vector<MeshCopy>> crowds;   // kept from frame to frame, to use their memory again
    size_t crowdCount = 0;
    std::vector<std::pair<Open, size_t>> open;   // each with the number of its crowd
    Vector3 eye{0};
    float pixelsAtOne = 1;   // pixels to a unit at a distance of 1 from the camera
    bool hasPerspective = true;
    std::vector<size_t> cuts;
    ShapeSorter sorter;
    std::unique_ptr<ShapeBuffer> buffer;
};

}   // namespace engine

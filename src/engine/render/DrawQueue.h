#pragma once

#include "engine/render/Shape.h"
#include "engine/render/ShapeDrawer.h"

namespace engine {

class Material;
class Mesh;
class Properties;

// Takes what the renderers of the world draw for one camera, from back to front. Flat things that follow one another go
// to the graphics card together. What it is given must live until the queue is drawn.
class DrawQueue {
public:
    enum class Purpose { Picture, Shadow };   // for a shadow only the forms of solid things count

    void Clear(Purpose newPurpose = Purpose::Picture);

    void Add(std::span<const Shape> more);                    // in the world's space
    void Add(const ShapeList& shapes, const Matrix& place);   // one that seldom changes, in a space of its own
    void Add(const Mesh& mesh, size_t part, const Matrix& place, const Material& material,
             std::initializer_list<const Properties*> overrides = {});   // null is none; later ones win

    // Once everything is there: finds what can be drawn together. Answers how many calls that makes. The matrix and
    // length are those of ShapeSorter::Sort.
    size_t Prepare(const Matrix& toPixels = Matrix(1), float pixelsPerUnit = 1);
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
        Matrix place{1};
        std::array<const Properties*, 3> overrides{};
    };
    void DrawSingle(const Single& single, const Matrix& toScreen, float pixelsPerUnit) const;

    Purpose purpose = Purpose::Picture;
    std::vector<Shape> shapes;
    std::vector<Single> singles;
    std::vector<size_t> cuts;
    ShapeSorter sorter;
    std::unique_ptr<ShapeBuffer> buffer;
};

}   // namespace engine

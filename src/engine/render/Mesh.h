#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace engine {

class CloseUp;

struct Vertex {
    Vector3 position{0, 0, 0};
    Vector3 normal{0, 1, 0};
    Vector2 uv{0, 0};
    uint32_t color = 0xffffffff;   // Color::Packed()
    uint32_t finish = 0;           // packed like the colour: the vertex's depth in a crease, its glow, its gloss
};

// How a vertex of something alive moves: by the sine and the cosine of its beat (steps, strokes, flaps) and of its much
// slower breath.
struct Stir {
    Vector3 beatSine{0}, beatCosine{0}, breathSine{0}, breathCosine{0};
    float lift = 0;   // how far a foot is lifted: in the first half of the beat, or with a negative value in the second
};

// Another form that a mesh can take, wholly or in part.
struct BlendShape {
    struct Move {
        uint32_t vertex;
        Vector3 position, normal;   // what the shape adds to the vertex
    };
    std::string name;
    std::vector<Move> moves;
};

// Triangles, clockwise as seen from outside. Each part can have a material of its own.
class Mesh {
public:
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<size_t> partEnds;   // in `indices`; empty for a single part
    std::vector<Stir> stirs;        // one for each vertex, or none
    std::vector<BlendShape> blendShapes;

    // This mesh with fewer triangles, and with more. Each is null if there is none.
    std::shared_ptr<const Mesh> coarser;
    std::shared_ptr<CloseUp> finer;
    float grain = 0;            // length of the details; if smaller than a pixel, this mesh is fine enough
    bool isForCrowds = false;   // the mesh is only seen so small that light by vertex is enough

    // To be called after a change: the graphics card gets the mesh anew, and its extent is measured.
    void MarkChanged();
    uint64_t Version() const { return version; }

    size_t PartCount() const { return std::max<size_t>(partEnds.size(), 1); }
    std::pair<size_t, size_t> Part(size_t index) const;   // the first index of the part, and the one behind its last

    const Vector3& Center() const { return center; }
    float Radius() const { return radius; }   // the radius of the sphere around the mesh

    // A copy with the blend shapes applied, each by its weight from 0 to 100.
    std::shared_ptr<Mesh> Blended(std::span<const float> weights) const;
    void BlendInto(Mesh& blended, std::span<const float> weights) const;   // like Blended, into an existing copy

    // -- Making

    uint32_t Add(const Vertex& vertex) { return vertices.push_back(vertex), uint32_t(vertices.size() - 1); }
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c) { indices.insert(indices.end(), {a, b, c}); }
    void AddQuad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) { AddTriangle(a, b, c), AddTriangle(a, c, d); }
    void Add(const Mesh& other, const Matrix& place, const Color& tint = WHITE);
    void EndPart() { partEnds.push_back(indices.size()); }
    void Bend(const std::function<Vector3(const Vector3&)>& shape);   // moves every vertex, then finds the normals anew
    void SmoothNormals();
    void Paint(const std::function<Color(const Vertex&)>& color);

private:
    uint64_t version = 1;
    Vector3 center{0, 0, 0};
    float radius = 0;

    friend class MeshDrawer;
    mutable std::shared_ptr<struct MeshBuffer> buffer;   // its copy on the graphics card
};

// -- Forms to build from, around the origin

std::shared_ptr<Mesh> MakeQuad(Vector2 size = {1, 1});   // upright, seen from the front
std::shared_ptr<Mesh> MakeBox(const Vector3& size = {1, 1, 1});
std::shared_ptr<Mesh> MakeSphere(float radius = 0.5f, int rings = 24);
std::shared_ptr<Mesh> MakeRing(float inner, float outer, int pieces = 96);                     // flat on the ground
std::shared_ptr<Mesh> MakeCylinder(float lower, float upper, float height, int pieces = 24);   // stands on the ground
// A copy in which each triangle has corners of its own, with (0, 0), (1, 0) and (0, 1) as their places in a texture:
// the material "wireframe" needs these to find the edges.
std::shared_ptr<Mesh> MakeWireframe(const Mesh& mesh);
// Ground with `height` above each point, from -size/2 to size/2.
std::shared_ptr<Mesh> MakeTerrain(Vector2 size, int pieces, const std::function<float(Vector2)>& height);

}   // namespace engine

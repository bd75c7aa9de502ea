#include "engine/figures/FieldMesh.h"

#include <meshoptimizer.h>

#include <bit>

namespace engine {

namespace {

using Cell = glm::ivec3;

Cell CornerOf(int number) { return {number & 1, number >> 1 & 1, number >> 2}; }

// Finds the cubes that the surface crosses, puts a vertex into each, and joins the four around each crossed edge.
class Net {
public:
    Net(const Field& field, const BoundingBox& bounds, float side)
        : field(field),
          side(side),
          origin(bounds.min - 2 * side),
          size(Cell(bounds.Size() / side) + 6),
          values(size_t(size.x) * size.y * size.z, std::numeric_limits<float>::quiet_NaN()) {}

    Mesh Weave() && {
        Search({0, 0, 0}, int(std::bit_ceil(unsigned(std::max({size.x, size.y, size.z})))));
        for (const Cell& cell : crossed) {
            for (int axis = 0; axis < 3; ++axis) Join(cell, axis);
        }
        mesh.MarkChanged();
        return std::move(mesh);
    }

private:
    size_t IndexOf(const Cell& cell) const { return (size_t(cell.z) * size.y + cell.y) * size.x + cell.x; }
    Vector3 PlaceOf(const Vector3& cell) const { return origin + cell * side; }

    float ValueAt(const Cell& corner) {
        float& value = values[IndexOf(corner)];
        if (std::isnan(value)) value = field(PlaceOf(corner));
        return value;
    }

    void Search(const Cell& first, int cells) {
        if (glm::any(glm::greaterThanEqual(first, size - 1))) return;
        if (cells == 1) return AddVertex(first);
        // Skips a block that is far from the surface. Half its diagonal isn't enough, since lumps make a field steeper
        // than a true distance.
        if (std::abs(field(PlaceOf(Vector3(first) + float(cells) / 2))) > float(cells) * side * 1.4f) return;
        for (int i = 0; i < 8; ++i) Search(first + CornerOf(i) * (cells / 2), cells / 2);
    }

    void AddVertex(const Cell& cell) {
        std::array<float, 8> at;
        for (int i = 0; i < 8; ++i) at[i] = ValueAt(cell + CornerOf(i));
        Vector4 crossings(0);
        for (int from = 0; from < 8; ++from) {
            for (int to : {from | 1, from | 2, from | 4}) {
                if ((at[from] < 0) == (at[to] < 0)) continue;
                float part = at[from] / (at[from] - at[to]);
                crossings += Vector4(glm::mix(Vector3(CornerOf(from)), Vector3(CornerOf(to)), part), 1);
            }
        }
        if (crossings.w == 0) return;
        Vector3 place = PlaceOf(Vector3(cell) + Vector3(crossings) / crossings.w);
        Vector3 normal = NormalOf(field, place, side * 0.4f);
        vertexOf[IndexOf(cell)] = mesh.Add({place - normal * std::clamp(field(place), -side / 2, side / 2), normal});
        crossed.push_back(cell);
    }

    void Join(const Cell& cell, int axis) {
        Cell along(0), u(0), v(0);
        along[axis] = u[(axis + 1) % 3] = v[(axis + 2) % 3] = 1;
        bool isInside = ValueAt(cell) < 0;
        if (isInside == (ValueAt(cell + along) < 0)) return;
        std::array<uint32_t, 4> quad;
        const Cell around[] = {cell - u - v, cell - v, cell, cell - u};
        for (size_t i = 0; i < 4; ++i) {
            auto found = vertexOf.find(IndexOf(around[i]));
            if (found == vertexOf.end()) return;
            quad[isInside ? i : 3 - i] = found->second;
        }
        mesh.AddQuad(quad[0], quad[1], quad[2], quad[3]);
    }

    const Field& field;
    float side;
    Vector3 origin;
    Cell size;                   // in corners
    std::vector<float> values;   // NaN where nobody has asked yet
    std::unordered_map<size_t, uint32_t> vertexOf;
    std::vector<Cell> crossed;
    Mesh mesh;
};

template <class T>
std::vector<T> Renumbered(const std::vector<T>& values, const std::vector<uint32_t>& numbers, size_t count) {
    if (values.empty()) return {};
    std::vector<T> kept(count);
    meshopt_remapVertexBuffer(kept.data(), values.data(), values.size(), sizeof(T), numbers.data());
    return kept;
}

}   // namespace

Vector3 NormalOf(const Field& field, const Vector3& point, float step) {
    Vector3 sum(0);
    for (Vector3 corner : {Vector3(1, -1, -1), {-1, -1, 1}, {-1, 1, -1}, {1, 1, 1}})
        sum += corner * field(point + corner * step);
    float length = glm::length(sum);
    return length > 0 ? sum / length : Vector3(0, 1, 0);
}

Mesh MeshOfField(const Field& field, const BoundingBox& bounds, float cell) {
    return bounds.IsEmpty() ? Mesh() : Net(field, bounds, cell).Weave();
}

Mesh Simplified(const Mesh& mesh, size_t triangles, float tolerance) {
    if (mesh.indices.empty()) return {};
    // The simplifier sees only forms, so colours are added to the form as a relief.
    std::vector<Vector3> relief;
    for (const Vertex& vertex : mesh.vertices) {
        float height = (0.5f * float(vertex.color & 255) + 0.7f * float(vertex.color >> 8 & 255) -
                        0.2f * float(vertex.color >> 16 & 255)) /
                       255;
        relief.push_back(vertex.position + vertex.normal * height * mesh.Radius() * 0.11f);
    }
    const float* places = &relief[0].x;
    float scale = std::max(meshopt_simplifyScale(places, relief.size(), sizeof(Vector3)), 1e-9f);

    Mesh simple;
    std::vector<uint32_t>& indices = simple.indices;
    indices.resize(mesh.indices.size());
    indices.resize(meshopt_simplify(indices.data(), mesh.indices.data(), mesh.indices.size(), places, relief.size(),
                                    sizeof(Vector3), std::min(triangles * 3, indices.size()), tolerance / scale, 0,
                                    nullptr));
    if (indices.empty()) return {};
    meshopt_optimizeVertexCache(indices.data(), indices.data(), indices.size(), relief.size());

    std::vector<uint32_t> numbers(relief.size());
    size_t count = meshopt_optimizeVertexFetchRemap(numbers.data(), indices.data(), indices.size(), relief.size());
    for (uint32_t& index : indices) index = numbers[index];
    simple.vertices = Renumbered(mesh.vertices, numbers, count);
    simple.stirs = Renumbered(mesh.stirs, numbers, count);
    simple.MarkChanged();
    return simple;
}

std::shared_ptr<const Mesh> ChainSizes(std::array<Mesh, std::size(FIGURE_SIZES)> sizes, float diagonal) {
    if (sizes[0].indices.empty()) return nullptr;
    std::shared_ptr<const Mesh> chain;
    for (size_t i = sizes.size(); i-- > 0;) {
        if (i > 0) sizes[i].grain = diagonal / FIGURE_SIZES[i - 1].pixels;
        sizes[i].isForCrowds = FIGURE_SIZES[i].isForCrowds;
        sizes[i].coarser = chain;
        sizes[i].MarkChanged();
        chain = std::make_shared<const Mesh>(std::move(sizes[i]));
    }
    return chain;
}

}   // namespace engine

#include "engine/render/Mesh.h"

#include <numbers>

namespace engine {

static constexpr float TURN = 2 * std::numbers::pi_v<float>;

void Mesh::MarkChanged() {
    ++version;
    if (vertices.empty()) return;
    Vector3 low = vertices[0].position, high = low;
    for (const Vertex& vertex : vertices) {
        low = glm::min(low, vertex.position);
        high = glm::max(high, vertex.position);
    }
    center = (low + high) * 0.5f;
    radius = 0;
    for (const Vertex& vertex : vertices) radius = std::max(radius, glm::distance(center, vertex.position));
}

std::pair<size_t, size_t> Mesh::Part(size_t index) const {
    if (partEnds.empty()) return {0, indices.size()};
    return {index == 0 ? 0 : partEnds[index - 1], partEnds[index]};
}

std::shared_ptr<Mesh> Mesh::Blended(std::span<const float> weights) const {
    auto blended = std::make_shared<Mesh>();
    blended->indices = indices;
    blended->partEnds = partEnds;
    blended->stirs = stirs;
    BlendInto(*blended, weights);
    return blended;
}

void Mesh::BlendInto(Mesh& blended, std::span<const float> weights) const {
    blended.vertices = vertices;
    for (size_t i = 0; i < std::min(weights.size(), blendShapes.size()); ++i) {
        if (weights[i] == 0) continue;
        for (const BlendShape::Move& move : blendShapes[i].moves) {
            blended.vertices[move.vertex].position += move.position * (weights[i] / 100);
            blended.vertices[move.vertex].normal += move.normal * (weights[i] / 100);
        }
    }
    blended.MarkChanged();
}

void Mesh::Add(const Mesh& other, const Matrix& place, const Color& tint) {
    auto first = uint32_t(vertices.size());
    glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(place)));
    for (Vertex vertex : other.vertices) {
        vertex.position = Vector3(place * Vector4(vertex.position, 1));
        vertex.normal = glm::normalize(turn * vertex.normal);
        Color own{float(vertex.color & 255) / 255, float(vertex.color >> 8 & 255) / 255,
                  float(vertex.color >> 16 & 255) / 255, float(vertex.color >> 24) / 255};
        vertex.color = (own * tint).Packed();
        vertices.push_back(vertex);
    }
    for (uint32_t index : other.indices) indices.push_back(first + index);
}

void Mesh::Bend(const std::function<Vector3(const Vector3&)>& shape) {
    for (Vertex& vertex : vertices) vertex.position = shape(vertex.position);
    SmoothNormals();
}

void Mesh::Paint(const std::function<Color(const Vertex&)>& color) {
    for (Vertex& vertex : vertices) vertex.color = color(vertex).Packed();
    ++version;
}

void Mesh::SmoothNormals() {
    // Vertices at one place but with different texture places share their normal, so that no seam shows.
    auto hash = [](const Vector3& p) {
        auto cell = [](float value) { return size_t(int64_t(std::lround(value * 4096))); };
        return cell(p.x) * 73856093 ^ cell(p.y) * 19349663 ^ cell(p.z) * 83492791;
    };
    std::unordered_map<size_t, Vector3> sums;
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const Vector3 &a = vertices[indices[i]].position, &b = vertices[indices[i + 1]].position,
                      &c = vertices[indices[i + 2]].position;
        Vector3 normal = glm::cross(b - a, c - a);   // longer for larger triangles, which then count more
        for (const Vector3* corner : {&a, &b, &c}) sums.try_emplace(hash(*corner), 0).first->second += normal;
    }
    for (Vertex& vertex : vertices) {
        Vector3 sum = sums[hash(vertex.position)];
        float length = glm::length(sum);
        vertex.normal = length > 0 ? sum / length : Vector3(0, 1, 0);
    }
}

// A grid of columns x rows vertices, each from its place (0 to 1) in it.
template <class Place>
static std::shared_ptr<Mesh> MakeGrid(int columns, int rows, Place place) {
    auto mesh = std::make_shared<Mesh>();
    for (int row = 0; row <= rows; ++row) {
        for (int column = 0; column <= columns; ++column) {
            Vector2 uv{float(column) / float(columns), float(row) / float(rows)};
            mesh->Add(place(uv));
        }
    }
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            auto corner = uint32_t(row * (columns + 1) + column), next = corner + uint32_t(columns) + 1;
            mesh->AddQuad(corner, next, next + 1, corner + 1);
        }
    }
    mesh->MarkChanged();
    return mesh;
}

std::shared_ptr<Mesh> MakeQuad(Vector2 size) {
    return MakeGrid(1, 1, [&](Vector2 uv) {
        return Vertex{{(uv.x - 0.5f) * size.x, (uv.y - 0.5f) * size.y, 0}, {0, 0, -1}, {uv.x, 1 - uv.y}};
    });
}

std::shared_ptr<Mesh> MakeBox(const Vector3& size) {
    auto box = std::make_shared<Mesh>();
    const Vector3 FRONTS[] = {{0, 0, -1}, {0, 0, 1}, {-1, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, -1, 0}};
    for (const Vector3& front : FRONTS) {
        Vector3 up = front.y != 0 ? Vector3(0, 0, 1) : Vector3(0, 1, 0), right = glm::cross(front, up);
        uint32_t first = 0;
        for (int i = 0; i < 4; ++i) {
            Vector2 uv{i == 2 || i == 3, i == 1 || i == 2};
            Vector3 corner = front + right * (uv.x * 2 - 1) + up * (uv.y * 2 - 1);
            uint32_t index = box->Add({corner * size * 0.5f, front, {uv.x, 1 - uv.y}});
            if (i == 0) first = index;
        }
        box->AddQuad(first, first + 1, first + 2, first + 3);
    }
    box->MarkChanged();
    return box;
}

std::shared_ptr<Mesh> MakeSphere(float radius, int rings) {
    return MakeGrid(rings * 2, rings, [&](Vector2 uv) {
        float around = uv.x * TURN, height = (uv.y - 0.5f) * TURN * 0.5f;
        Vector3 normal{std::cos(height) * std::sin(around), std::sin(height), -std::cos(height) * std::cos(around)};
        return Vertex{normal * radius, normal, {uv.x, 1 - uv.y}};
    });
}

std::shared_ptr<Mesh> MakeRing(float inner, float outer, int pieces) {
    return MakeGrid(pieces, 1, [&](Vector2 uv) {
        float radius = glm::mix(inner, outer, uv.y);
        return Vertex{{std::cos(uv.x * TURN) * radius, 0, -std::sin(uv.x * TURN) * radius}, {0, 1, 0}, uv};
    });
}

std::shared_ptr<Mesh> MakeCylinder(float lower, float upper, float height, int pieces) {
    auto side = MakeGrid(pieces, 1, [&](Vector2 uv) {
        float radius = glm::mix(lower, upper, uv.y), around = uv.x * TURN;
        Vector3 out{std::sin(around), 0, -std::cos(around)};
        Vector3 normal = glm::normalize(out + Vector3(0, height != 0 ? (lower - upper) / height : 0, 0));
        return Vertex{out * radius + Vector3(0, uv.y * height, 0), normal, {uv.x, 1 - uv.y}};
    });
    for (bool top : {false, true}) {
        float radius = top ? upper : lower;
        if (radius <= 0) continue;
        Vector3 normal{0, top ? 1 : -1, 0};
        uint32_t middle = side->Add({{0, top ? height : 0, 0}, normal, {0.5f, 0.5f}});
        for (int i = 0; i <= pieces; ++i) {
            float around = float(i) / float(pieces) * TURN;
            Vector3 out{std::sin(around), 0, -std::cos(around)};
            uint32_t index = side->Add(
                {out * radius + Vector3(0, top ? height : 0, 0), normal, Vector2(out.x, out.z) * 0.5f + 0.5f});
            if (i > 0) top ? side->AddTriangle(middle, index, index - 1) : side->AddTriangle(middle, index - 1, index);
        }
    }
    side->MarkChanged();
    return side;
}

std::shared_ptr<Mesh> MakeWireframe(const Mesh& mesh) {
    constexpr Vector2 CORNERS[] = {{0, 0}, {1, 0}, {0, 1}};
    auto frame = std::make_shared<Mesh>();
    for (size_t i = 0; i < mesh.indices.size(); ++i) {
        Vertex vertex = mesh.vertices[mesh.indices[i]];
        vertex.uv = CORNERS[i % 3];
        frame->indices.push_back(frame->Add(vertex));
    }
    frame->partEnds = mesh.partEnds;
    frame->MarkChanged();
    return frame;
}

std::shared_ptr<Mesh> MakeTerrain(Vector2 size, int pieces, const std::function<float(Vector2)>& height) {
    auto ground = MakeGrid(pieces, pieces, [&](Vector2 uv) {
        Vector2 place = (uv - 0.5f) * size;
        return Vertex{{place.x, height(place), place.y}, {0, 1, 0}, uv};
    });
    ground->SmoothNormals();
    return ground;
}

}   // namespace engine

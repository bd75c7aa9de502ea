#include "engine/figures/Lamplight.h"

#include "engine/figures/BoundingBox.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

namespace {

// The mesh as its blend shapes make it now.
std::shared_ptr<const Mesh> ShapeOf(const MeshRenderer& renderer) {
    const std::shared_ptr<const Mesh>& mesh = renderer.mesh;
    std::vector<float> weights;
    for (int i = 0; i < std::ssize(mesh->blendShapes); ++i) weights.push_back(renderer.GetBlendShapeWeight(i));
    if (!weights.empty()) return mesh->Blended(weights);
    // The finest size has more points than this needs.
    return mesh->grain == 0 && mesh->coarser ? mesh->coarser : mesh;
}

// Points in the world. Hidden children are left out, but the object itself may be hidden.
void CollectPoints(const SceneObject& object, std::vector<Vector3>& points) {
    for (const auto& component : object.Components()) {
        auto* renderer = dynamic_cast<const MeshRenderer*>(component.get());
        if (!renderer || !renderer->mesh || !renderer->IsEnabled()) continue;
        std::shared_ptr<const Mesh> shape = ShapeOf(*renderer);
        const Mesh& mesh = *shape;
        for (size_t i = 0; i < mesh.vertices.size(); ++i) {
            Vector3 stirred = mesh.stirs.empty() ? Vector3(0) : mesh.stirs[i].beatSine * (i % 2 ? 1.f : -1.f);
            points.emplace_back(object.WorldMatrix() * Vector4(mesh.vertices[i].position + stirred, 1));
        }
    }
    for (const auto& child : object.Children()) {
        if (child->IsActive() && !child->IsDestroyed()) CollectPoints(*child, points);
    }
}

std::vector<Vector3> Swept(const std::vector<Vector3>& points, const Vector3& pivot) {
    std::vector<Vector3> swept;
    for (float angle = 0; angle < 360; angle += 22.5f) {
        Quaternion turn = glm::angleAxis(glm::radians(angle), Vector3(0, 1, 0));
        for (const Vector3& point : points) swept.push_back(pivot + turn * (point - pivot));
    }
    return swept;
}

// The outline of a thing that turns about its axis: at each height the points furthest from the axis, and its two ends.
std::vector<Vector3> Outline(const std::vector<Vector3>& points, const Vector3& pivot) {
    constexpr int BANDS = 96;
    auto [lowest, highest] = std::ranges::minmax(points, {}, [](const Vector3& point) { return point.y; });
    std::vector<Vector3> outline(BANDS, lowest);
    std::array<float, BANDS> reaches{};
    for (const Vector3& point : points) {
        auto band = size_t((BANDS - 1) * (point.y - lowest.y) / std::max(highest.y - lowest.y, 1e-6f));
        float reach = std::hypot(point.x - pivot.x, point.z - pivot.z);
        if (reach > reaches[band]) std::tie(reaches[band], outline[band]) = std::pair(reach, point);
    }
    outline.insert(outline.end(), {lowest, highest});
    return outline;
}

// Roughly the middle of the smallest circle around all points, as one sees them from the front.
Vector2 MiddleOfCircle(const std::vector<Vector3>& points) {
    // Only the points that lie furthest out in some direction can touch the circle.
    std::array<Vector2, 24> outer;
    for (size_t i = 0; i < outer.size(); ++i) {
        float angle = glm::radians(360.f) * float(i) / float(outer.size());
        Vector2 way(std::cos(angle), std::sin(angle));
        outer[i] = std::ranges::max(points, {}, [&](const Vector3& point) { return glm::dot(Vector2(point), way); });
    }
    // Each step goes a little towards the point that is then furthest away.
    Vector2 middle = outer[0];
    for (float step = 2; step < 100; ++step) {
        auto away = [&](Vector2 point) { return glm::distance(point, middle); };
        middle += (std::ranges::max(outer, {}, away) - middle) / step;
    }
    return middle;
}

}   // namespace

Surroundings LamplightAir() {
    return {
        .skyLight = Color::Hex(0x8a9bb4), .equatorLight = Color::Hex(0x77808f), .groundLight = Color::Hex(0x5c5350)};
}

Light& AddKeyLight(SceneObject& parent, float cameraYaw) {
    SceneObject& key = parent.AddChild("key light");
    key.SetRotation(Quaternion(glm::radians(Vector3(46, cameraYaw + 42, 0))));
    return key.Add<Light>([](Light& light) {
        light.color = Color::Hex(0xffdcae);
        light.intensity = 0.6f;
        light.shadowStrength = 0.85f;
    });
}

std::optional<Vector3> FitCamera(Camera& camera, const SceneObject& subject, const Framing& framing) {
    std::vector<Vector3> points;
    CollectPoints(subject, points);
    if (points.empty()) return std::nullopt;
    if (framing.isTurning) points = Swept(Outline(points, subject.WorldPosition()), subject.WorldPosition());

    Quaternion turn = camera.object().WorldRotation();
    BoundingBox seen;
    for (Vector3& point : points) seen.Include(point = glm::conjugate(turn) * point);
    Vector2 slope = Vector2(camera.Aspect(), 1) * std::tan(glm::radians(camera.fieldOfView) / 2) / framing.margin;
    Vector3 middle = seen.Center();
    if (framing.isRound) middle = {MiddleOfCircle(points), middle.z};
    float distance = 0;
    for (const Vector3& point : points) {
        Vector3 off = point - middle;
        Vector2 reach = glm::abs(Vector2(off) / slope);
        distance = std::max(distance, (framing.isRound ? glm::length(reach) : std::max(reach.x, reach.y)) - off.z);
    }
    camera.object().SetWorldPosition(turn * (middle - Vector3(0, 0, distance)));
    camera.near = distance / 100;
    return turn * middle;
}

}   // namespace engine

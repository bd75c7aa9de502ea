#include "engine/render/WorldDrawer.h"

#include "engine/base/Clocks.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawQueue.h"
#include "engine/render/MeshDrawer.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

// The sides of what a camera sees, each as a plane whose inside is positive. There is none in the distance.
struct Sides {
    std::array<Vector4, 5> planes;

    explicit Sides(const Matrix& viewProjection) {
        Matrix rows = glm::transpose(viewProjection);
        planes = {rows[3] + rows[0], rows[3] - rows[0], rows[3] + rows[1], rows[3] - rows[1], rows[3] - rows[2]};
        for (Vector4& plane : planes) plane /= std::max(glm::length(Vector3(plane)), 1e-30f);
    }
    bool Meet(const Vector4& sphere) const {
        if (sphere.w < 0) return true;
        return std::ranges::all_of(planes, [&](const Vector4& plane) {
            return glm::dot(Vector3(plane), Vector3(sphere)) + plane.w > -sphere.w;
        });
    }
};

struct Item {
    Renderer* renderer;
    int queue, order;
    float distance;
    size_t index;
};

// Solid things from the nearest, so that they hide the others before these are painted; the rest from the furthest.
bool IsBefore(const Item& a, const Item& b) {
    if (a.queue != b.queue) return a.queue < b.queue;
    if (a.queue < Material::TRANSPARENT) return a.distance < b.distance;
    if (a.order != b.order) return a.order < b.order;
    if (a.distance != b.distance) return a.distance > b.distance;
    return a.index < b.index;
}

Vector4 Light(const Color& color) { return {color.r, color.g, color.b, color.a}; }

void SendFrameValues(const Camera& camera, const Matrix& view, const Matrix& viewProjection, float pixelsPerUnit) {
    const Surroundings& air = surroundings();
    Vector2 size = camera.PictureSize();
    FrameValues values{
        .viewProjection = viewProjection,
        .view = view,
        .camera = Vector4(camera.object().WorldPosition(), pixelsPerUnit),
        .target = {size, 1.f / size},
        .time = {float(clocks().Time()), float(clocks().RealTime()), 0, 0},
        .sky = Light(air.skyLight),
        .equator = Light(air.equatorLight),
        .ground = Light(air.groundLight),
        .fog = Light(air.fogColor.WithAlpha(air.hasFog)),
        .fogRange = {air.fogStart, 1 / std::max(air.fogEnd - air.fogStart, 1e-6f), 0, 0},
    };
    values.Send();
}

}   // namespace

void WorldDrawer::Draw(Camera& camera) {
    Matrix view = camera.View(), projection = camera.Projection();
    Sides sides(projection * view);
    Vector3 forward = camera.object().WorldRotation() * Vector3(0, 0, 1), eye = camera.object().WorldPosition();

    static std::vector<Item> items;
    items.clear();
    for (size_t i = 0; i < Renderer::All().size(); ++i) {
        Renderer* renderer = Renderer::All()[i];
        if (!camera.Sees(renderer->object().Layer())) continue;
        Vector4 extent = renderer->Extent();
        if (!sides.Meet(extent)) continue;
        renderer->seenInFrame = clocks().FrameCount();
        items.push_back({renderer, renderer->Queue(), renderer->order, glm::dot(forward, Vector3(extent) - eye), i});
    }
    std::ranges::sort(items, IsBefore);

    if (camera.beforeDraw) projection = camera.beforeDraw(projection);
    float pixelsPerUnit = projection[1][1] * camera.PictureSize().y * 0.5f;
    SendFrameValues(camera, view, projection * view, pixelsPerUnit);
    if (camera.background == Camera::Background::Sky) {
        MeshDrawer::DrawScreen(surroundings().sky ? *surroundings().sky : *Material::Find("night"));
    }
    DrawQueue queue(projection * view, pixelsPerUnit);
    for (const Item& item : items) item.renderer->Draw(queue, camera);
}

}   // namespace engine

#pragma once

#include "engine/base/Event.h"
#include "engine/physics/Contact.h"
#include "engine/render/Camera.h"

namespace engine {

class Collider;
class Mesh;

// Where a ray meets something.
struct RayHit {
    Ref<Collider> collider;
    Vector3 point{0, 0, 0}, normal{0, 0, 0};
    float distance = 0;
};

// The form that an object has for pointers, rays and rigid bodies, in its own space. Flat colliders are met from both
// sides.
class Collider : public Component {
public:
    bool takesPointer = true;   // otherwise only rays that ask for everything meet this collider

    // -- For rigid bodies, which meet boxes, spheres and meshes

    bool isTrigger = false;   // bodies pass through this collider, which notices them
    float friction = 0.6f, bounciness = 0;
    Event<const Contact&> OnContact;

    // To be called after a change to the form of a collider that bodies may have met.
    static void MarkChanged() { ++changes; }
    static uint64_t Changes() { return changes; }
    static const std::vector<Collider*>& All();   // all colliders that are switched on

    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override { MarkChanged(); }

    // The sphere around the collider: middle and radius.
    virtual Vector4 Extent() const = 0;

    // The nearest place where the ray meets the collider, in the world.
    std::optional<RayHit> Meet(const Ray& ray);

protected:
    struct LocalHit {
        float distance;   // in lengths of the ray's direction
        Vector3 normal;
    };
    virtual std::optional<LocalHit> MeetLocal(const Ray& ray) const = 0;

private:
    inline static uint64_t changes = 0;
    size_t index = 0;
};

class BoxCollider final : public Collider {
public:
    Vector3 center{0, 0, 0}, size{1, 1, 1};

private:
    Vector4 Extent() const override { return {center, glm::length(size) * 0.5f}; }
    std::optional<LocalHit> MeetLocal(const Ray& ray) const override;
};

class SphereCollider final : public Collider {
public:
    Vector3 center{0, 0, 0};
    float radius = 0.5f;

private:
    Vector4 Extent() const override { return {center, radius}; }
    std::optional<LocalHit> MeetLocal(const Ray& ray) const override;
};

// The triangles of a mesh, which are met only from outside.
class MeshCollider final : public Collider {
public:
    std::shared_ptr<const Mesh> mesh;
    bool isConvex = false;   // bodies meet the mesh's hull instead

private:
    Vector4 Extent() const override;
    std::optional<LocalHit> MeetLocal(const Ray& ray) const override;
};

// Flat forms lie in the plane of the object's x and y axes.
class CircleCollider final : public Collider {
public:
    Vector2 center{0, 0};
    float radius = 0.5f;

private:
    Vector4 Extent() const override { return {center, 0, radius}; }
    std::optional<LocalHit> MeetLocal(const Ray& ray) const override;
};

class PolygonCollider final : public Collider {
public:
    std::vector<Vector2> corners;   // in their order around the form, in either direction
    static std::vector<Vector2> Box(const Rect& area);

private:
    Vector4 Extent() const override;
    std::optional<LocalHit> MeetLocal(const Ray& ray) const override;
};

// Several rectangles, such as the words around a sign.
class PatchesCollider final : public Collider {
public:
    std::vector<Rect> patches;

private:
    Vector4 Extent() const override;
    std::optional<LocalHit> MeetLocal(const Ray& ray) const override;
};

constexpr uint32_t ALL_LAYERS = ~0u;

// What a ray meets first, and everything that it meets, from the nearest on.
std::optional<RayHit> CastRay(const Ray& ray, float reach = std::numeric_limits<float>::max(),
                              uint32_t layers = ALL_LAYERS);
std::vector<RayHit> CastRayThrough(const Ray& ray, float reach = std::numeric_limits<float>::max(),
                                   uint32_t layers = ALL_LAYERS);

}   // namespace engine

/*
 * Casts rays against all enabled colliders and finds what a pointer meets. Enabled colliders stand
 * in one shared list. CastRayThrough asks those on the wanted layers through Meet, which rejects
 * by bounding sphere, takes the ray into the object's own space and leaves the exact test to the
 * form's MeetLocal. The hits are then sorted by distance, and both CastRay and the pointer search
 * take theirs from that order.
 */
#include "engine/physics/Collider.h"

#include "engine/canvas/Pointers.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

std::vector<Collider*>& Colliders() {
    static std::vector<Collider*> colliders;
    return colliders;
}

// What pointers meet in the world: the upper cameras first, then the nearest that is for pointers.
std::optional<PointerHit> Find(Vector2 screenPoint) {
    std::vector<Camera*> cameras = Camera::InOrder();
    for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
        if ((*camera)->target || !(*camera)->takesPointers) continue;
        // Hits come nearest first, so the first that takes pointers wins. One that doesn't is
        // looked through and hides nothing behind it.
        for (const RayHit& hit : CastRayThrough((*camera)->ScreenToRay(screenPoint), std::numeric_limits<float>::max(),
                                                (*camera)->layers)) {
            if (!hit.collider->takesPointer) continue;
            return PointerHit{
                .object = &hit.collider->object(), .camera = *camera, .position = hit.point, .normal = hit.normal};
        }
    }
    return {};
}

}   // namespace

const std::vector<Collider*>& Collider::All() { return Colliders(); }

void Collider::OnEnable() {
    MarkChanged();
    // The initialiser of this static runs once, with the first collider ever enabled, so the
    // finder isn't added again by later ones.
    static const bool isFound = [] { return pointers().AddFinder(0, Find), true; }();
    (void)isFound;
    index = Colliders().size();
    Colliders().push_back(this);
}

void Collider::OnDisable() {
    MarkChanged();
    // Removal takes constant time: the last collider moves into the free place. Its index has to
    // be set before the swap, while back() still means that collider. From A, B, C, removing A
    // leaves C, B, so the list doesn't keep the order of enabling.
    Colliders().back()->index = index;
    std::swap(Colliders()[index], Colliders().back());
    Colliders().pop_back();
}

std::optional<RayHit> Collider::Meet(const Ray& ray) {
    const Matrix& place = object().WorldMatrix();
    Vector4 extent = Extent();
    // The longest axis counts, so that the sphere still covers an unevenly scaled form: scales of
    // 1, 2 and 3 turn a radius of 0.5 into 1.5.
    float scale =
        std::max({glm::length(Vector3(place[0])), glm::length(Vector3(place[1])), glm::length(Vector3(place[2]))});
    Vector3 middle = Vector3(place * Vector4(Vector3(extent), 1)) - ray.origin;
    // The dot product is a length along the ray only if the direction has length 1. A sphere
    // behind the start is measured from the start itself.
    float ahead = std::max(glm::dot(middle, ray.direction), 0.f);
    if (glm::distance(middle, ray.direction * ahead) > extent.w * scale * 1.001f) return {};

    Matrix back = glm::inverse(place);
    // The direction isn't normalised again, so a distance means the same on both rays. At scale 2
    // the local direction has length 0.5, and the local hit at distance 3 is the world hit at
    // distance 3.
    Ray local{Vector3(back * Vector4(ray.origin, 1)), Vector3(back * Vector4(ray.direction, 0))};
    std::optional<LocalHit> hit = MeetLocal(local);
    if (!hit) return {};
    // The inverse transpose keeps normals upright on their surface under uneven scales. Forms may
    // return normals of any length but 0.
    Vector3 normal = glm::normalize(glm::transpose(glm::mat3(back)) * hit->normal);
    return RayHit{this, ray.At(hit->distance), normal, hit->distance};
}

// -- Solid forms

std::optional<Collider::LocalHit> BoxCollider::MeetLocal(const Ray& ray) const {
    float first = -std::numeric_limits<float>::max(), last = -first;
    Vector3 normal(0);
    for (int axis = 0; axis < 3; ++axis) {
        float start = ray.origin[axis] - center[axis], half = size[axis] * 0.5f, way = ray.direction[axis];
        if (way == 0) {
            if (std::abs(start) > half) return {};
            continue;
        }
        // These are the distances to the side met first and the one behind it. With half 0.5,
        // start -2 and way 1, near is 1.5 and far is 2.5. The ray is inside the box from the
        // largest near to the smallest far.
        float near = (-std::copysign(half, way) - start) / way, far = (std::copysign(half, way) - start) / way;
        if (near > first) {
            first = near;
            normal = Vector3(0);
            normal[axis] = -std::copysign(1.f, way);
        }
        last = std::min(last, far);
    }
    // A ray that starts inside the box meets nothing.
    if (first > last || first < 0) return {};
    return LocalHit{first, normal};
}

std::optional<Collider::LocalHit> SphereCollider::MeetLocal(const Ray& ray) const {
    Vector3 from = ray.origin - center;
    float a = glm::dot(ray.direction, ray.direction), b = glm::dot(from, ray.direction),
          c = glm::dot(from, from) - radius * radius;
    // A quarter of the discriminant of a·t² + 2b·t + c = 0: if negative, the line misses the
    // sphere. A negative c means that the ray starts inside, which counts as no hit, as with the
    // box.
    float inside = b * b - a * c;
    if (inside < 0 || c < 0) return {};
    float distance = (-b - std::sqrt(inside)) / a;
    if (distance < 0) return {};
    return LocalHit{distance, from + ray.direction * distance};
}

Vector4 MeshCollider::Extent() const { return mesh ? Vector4(mesh->Center(), mesh->Radius()) : Vector4(0); }

std::optional<Collider::LocalHit> MeshCollider::MeetLocal(const Ray& ray) const {
    std::optional<LocalHit> nearest;
    if (!mesh) return nearest;
    for (size_t i = 0; i + 2 < mesh->indices.size(); i += 3) {
        const Vector3& a = mesh->vertices[mesh->indices[i]].position;
        Vector3 ab = mesh->vertices[mesh->indices[i + 1]].position - a,
                ac = mesh->vertices[mesh->indices[i + 2]].position - a;
        Vector3 normal = glm::cross(ab, ac);
        // Positive only if the ray runs against the triangle's normal. This drops back faces and
        // also triangles seen edge-on, which would divide by zero below.
        float against = -glm::dot(ray.direction, normal);
        if (against <= 0) continue;
        Vector3 from = ray.origin - a, turned = glm::cross(from, ray.direction);
        // u and v are the shares of ab and ac that lead from corner a to the hit.
        float u = glm::dot(ac, turned) / against, v = -glm::dot(ab, turned) / against,
              distance = glm::dot(from, normal) / against;
        if (u < 0 || v < 0 || u + v > 1 || distance < 0) continue;
        if (!nearest || distance < nearest->distance) nearest = LocalHit{distance, normal};
    }
    return nearest;
}

// -- Flat forms

// Where the ray goes through the plane z = 0.
static std::optional<std::pair<float, Vector2>> MeetPlane(const Ray& ray) {
    if (ray.direction.z == 0) return {};
    float distance = -ray.origin.z / ray.direction.z;
    if (distance < 0) return {};
    return std::pair(distance, Vector2(ray.At(distance)));
}

static Vector3 Facing(const Ray& ray) { return {0, 0, ray.direction.z > 0 ? -1 : 1}; }

std::optional<Collider::LocalHit> CircleCollider::MeetLocal(const Ray& ray) const {
    auto met = MeetPlane(ray);
    if (!met || glm::distance(met->second, center) > radius) return {};
    return LocalHit{met->first, Facing(ray)};
}

std::vector<Vector2> PolygonCollider::Box(const Rect& area) {
    return {area.min, {area.min.x, area.max.y}, area.max, {area.max.x, area.min.y}};
}

Vector4 PolygonCollider::Extent() const {
    float reach = 0;
    for (Vector2 corner : corners) reach = std::max(reach, glm::length(corner));
    return {0, 0, 0, reach};
}

std::optional<Collider::LocalHit> PolygonCollider::MeetLocal(const Ray& ray) const {
    auto met = MeetPlane(ray);
    if (!met) return {};
    // For a point inside, a line to the right crosses the sides an odd number of times.
    Vector2 at = met->second;
    bool isInside = false;
    // last trails i by one and starts at the final corner, which closes the outline. Without
    // corners it wraps around, but the loop doesn't run.
    for (size_t i = 0, last = corners.size() - 1; i < corners.size(); last = i++) {
        Vector2 a = corners[i], b = corners[last];
        // The first test skips level sides, so the division is never by zero. For a side from (0,
        // 0) to (2, 2) and a point at (0.5, 1), the crossing lies at x = 1, to the right, and
        // counts.
        if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + (b.x - a.x) * (at.y - a.y) / (b.y - a.y)) isInside = !isInside;
    }
    if (!isInside) return {};
    return LocalHit{met->first, Facing(ray)};
}

Vector4 PatchesCollider::Extent() const {
    float reach = 0;
    // The farthest corner has the larger absolute value on each axis: min (-3, 1) and max (1, 2)
    // give (3, 2).
    for (const Rect& patch : patches)
        reach = std::max(reach, glm::length(glm::max(glm::abs(patch.min), glm::abs(patch.max))));
    return {0, 0, 0, reach};
}

std::optional<Collider::LocalHit> PatchesCollider::MeetLocal(const Ray& ray) const {
    auto met = MeetPlane(ray);
    if (!met || std::ranges::none_of(patches, [&](const Rect& patch) { return patch.Contains(met->second); }))
        return {};
    return LocalHit{met->first, Facing(ray)};
}

// -- Rays

std::vector<RayHit> CastRayThrough(const Ray& ray, float reach, uint32_t layers) {
    std::vector<RayHit> hits;
    for (Collider* collider : Colliders()) {
        if (!(layers >> collider->object().Layer() & 1)) continue;
        std::optional<RayHit> hit = collider->Meet(ray);
        if (hit && hit->distance <= reach) hits.push_back(*hit);
    }
    // Stable, so that hits at equal distances keep the order of the list.
    std::ranges::stable_sort(hits, {}, &RayHit::distance);
    return hits;
}

std::optional<RayHit> CastRay(const Ray& ray, float reach, uint32_t layers) {
    std::vector<RayHit> hits = CastRayThrough(ray, reach, layers);
    return hits.empty() ? std::optional<RayHit>() : hits.front();
}

}   // namespace engine

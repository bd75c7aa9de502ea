#include "tree/camera/FreeSide.h"

#include "core/GameController.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "tree/camera/CameraHandler.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game {

// Whether the way between two places leads through one of the triangles of a figure.
static bool IsSkinBetween(const Figure& figure, const Vector3& eye, const Vector3& seen) {
    for (const MeshRenderer* part : figure.object().GetAllInChildren<MeshRenderer>()) {
        glm::mat4 toLocal = glm::inverse(part->object().WorldMatrix());
        Vector3 from(toLocal * Vector4(eye, 1)), way = Vector3(toLocal * Vector4(seen, 1)) - from;
        const Mesh& mesh = *part->mesh;
        for (size_t first = 0; first < mesh.indices.size(); first += 3) {
            auto corner = [&](size_t i) { return mesh.vertices[mesh.indices[first + i]].position - from; };
            Vector3 a = corner(0), b = corner(1), c = corner(2);
            // The way passes all three edges on the same side.
            Vector3 sides(glm::dot(way, glm::cross(a, b)), glm::dot(way, glm::cross(b, c)),
                          glm::dot(way, glm::cross(c, a)));
            if (glm::any(glm::greaterThan(sides, Vector3(0))) && glm::any(glm::lessThan(sides, Vector3(0)))) continue;
            Vector3 normal = glm::cross(b - a, c - a);
            float share = glm::dot(a, normal) / glm::dot(way, normal);
            if (share > 0 && share < 1) return true;
        }
    }
    return false;
}

// Whether a figure hides one place from another. Its box is looked at first: most figures are far from the way.
static bool IsBetween(const Figure& figure, const Vector3& eye, const Vector3& seen) {
    glm::mat4 toLocal = glm::inverse(figure.object().WorldMatrix());
    Vector3 from(toLocal * Vector4(eye, 1)), to(toLocal * Vector4(seen, 1));
    const BoundingBox& box = figure.Bounds();
    float enter = 0, leave = 1;
    for (int axis = 0; axis < 3; ++axis) {
        float way = to[axis] - from[axis], low = box.min[axis] - from[axis], high = box.max[axis] - from[axis];
        if (std::abs(way) < 1e-6f) {
            if (low > 0 || high < 0) return false;
            continue;
        }
        enter = std::max(enter, std::min(low / way, high / way));
        leave = std::min(leave, std::max(low / way, high / way));
    }
    return enter < leave && IsSkinBetween(figure, eye, seen);
}

float FreeSideOf(const SceneObject& thing, float furthest) {
    const CameraHandler& camera = *GameController::camHandler;
    std::vector<Figure*> figures = GameController::CurrentView()->object().GetAllInChildren<Figure>();
    std::erase_if(figures, [&](const Figure* figure) { return figure->object().IsChildOf(thing); });
    Vector3 seen = camera.PanTarget(), angles = camera.GetRotation();
    auto hindrancesAt = [&](float yaw) {
        constexpr float BESIDE = 0.12f;   // how far the thing itself reaches, as a part of the distance
        Quaternion turn = Euler({angles.x, yaw, angles.z});
        Vector3 eye = seen + turn * Vector3(0, camera.ViewHeightTarget(), -camera.GetCameraZoomTarget());
        Vector3 beside = turn * X_AXIS * (glm::distance(eye, seen) * BESIDE);
        return std::ranges::count_if(figures, [&](const Figure* figure) {
            return std::ranges::any_of(std::array{seen, seen - beside, seen + beside},
                                       [&](const Vector3& place) { return IsBetween(*figure, eye, place); });
        });
    };
    constexpr float STEP = 25;
    std::vector<float> sides{angles.y};
    for (float aside = STEP; aside <= furthest; aside += STEP)
        sides.insert(sides.end(), {angles.y + aside, angles.y - aside});
    return *std::ranges::min_element(sides, {}, hindrancesAt);   // the first of the best
}

}   // namespace game

#pragma once

#include "engine/base/Color.h"
#include "engine/figures/BoundingBox.h"

namespace figures {

using engine::BoundingBox;
using engine::Color;
using engine::Matrix;
using engine::Vector2;
using engine::Vector3;
using engine::Vector4;

// The colours and the finish of a form.
struct Coat {
    struct Pattern {
        enum class Kind { Stripes, Bands, Rays, Spots, Patches, Belly, Tip };
        Kind kind;
        Color color;
        float size, share;   // how far apart; how much of the form it covers
    };
    Color color;
    std::vector<Pattern> patterns;
    float glow = 0, gloss = 0, opacity = 1;
};

// One limb, ball, box or whatever a line of a recipe makes, in its place in the figure.
struct Form {
    enum class Kind {
        Chain,   // of `points`, each with its radius
        Ball,    // of radius 1
        Sheet,   // a fan between `points`, as thick as twice their radius
        Lathe,   // `outline` (radius, height), closed, turned about the y axis
        Prism,   // `outline` (x, y), from -depth/2 to depth/2 along z
    };
    enum class Role {
        Soft,    // melts into the skin
        Hard,    // has a mesh of its own
        Cut,     // is taken out of the skin
        Paint,   // only colours the skin
    };
    Kind kind = Kind::Ball;
    Role role = Role::Soft;
    std::vector<Vector4> points;
    std::vector<Vector2> outline;
    float depth = 0;
    int sides = 0;                        // of a lathe with flat faces; 0 is round
    bool isCurved = false;                // a chain without corners
    bool isEye = false, clings = false;   // what clings is moved onto the nearest skin

    Coat coat;
    float blend = 0;   // over what length it melts into the others
    float lumpHeight = 0, lumpSize = 1;
    int mover = -1;   // in the blueprint

    const Matrix& Place() const { return place; }
    void SetPlace(const Matrix& newPlace);   // once its points are there
    const BoundingBox& Bounds() const { return bounds; }
    float Thickness() const;   // a radius that is typical of it, in the figure

    // From its surface, negative inside. A soft form is made no thinner than `leastRadius`.
    float Distance(const Vector3& point, float leastRadius = 0) const;
    // Is all of it further away than this? Much quicker than asking for the distance.
    bool IsBeyond(const Vector3& point, float distance) const {
        Vector3 outside = glm::max(glm::max(bounds.min - point, point - bounds.max), 0.f);
        float reach = std::max(distance, 0.f);
        return glm::dot(outside, outside) > reach * reach;
    }

    Color ColorAt(const Vector3& point, const Vector3& normal, float edge) const;   // patterns have edges this wide

private:
    float PlainDistance(const Vector3& own) const;

    Matrix place{1}, inverse{1};
    float leastScale = 1;
    BoundingBox bounds;
};

}   // namespace figures

#pragma once

#include "figures/Form.h"

namespace figures {

// Soft forms, melted into one surface. A cut or a paint acts on the forms that come before it.
class Skin {
public:
    // Takes of these forms what it is made of: glass and what is solid have a skin each.
    Skin(std::span<const Form> forms, bool isGlass);

    const BoundingBox& Bounds() const { return bounds; }
    float cell = 0;   // the cells of the net with which the skin is meshed; nothing is thinner

    float Distance(const Vector3& point) const;

    // The forms that make the skin at a point, each with its share: by their flesh, or by their colours.
    using Shares = std::vector<std::pair<const Form*, float>>;
    enum class By { Flesh, Coat };
    void FindShares(const Vector3& point, By by, Shares& shares) const;

private:
    float DistanceFrom(const Form& form, const Vector3& point) const { return form.Distance(point, cell * 0.9f); }

    std::vector<const Form*> forms;
    BoundingBox bounds;
};

}   // namespace figures

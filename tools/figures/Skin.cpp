/*
 * Computes a signed distance to many forms melted together, negative inside, and tells which forms
 * make the surface at a point. Both queries walk the forms in the given order, because a cut or a
 * paint acts only on what came before. `cell` widens their limits and belongs to the distance of
 * soft forms, so it has to be set before they are asked.
 */
#include "figures/Skin.h"

namespace figures {

namespace {

constexpr float FAR = 1e9f;

// The smaller of two distances, and a little less where they are within `blend` of each other.
float Melt(float a, float b, float blend) {
    float overlap = std::max(blend - std::abs(a - b), 0.f);
    // Where both distances are 1 and `blend` is 1, the result is 0.75. Testing the overlap avoids
    // 0 / 0 when `blend` is 0.
    return std::min(a, b) - (overlap > 0 ? overlap * overlap / (4 * blend) : 0);
}

void Cover(Skin::Shares& shares, const Form* form, float share) {
    if (share <= 0) return;
    // A form that covers fully drops those below; otherwise they shrink, so shares that add up to
    // 1 still do.
    if (share >= 1) shares.clear();
    for (auto& below : shares) below.second *= 1 - share;
    shares.emplace_back(form, share);
}

}   // namespace

Skin::Skin(std::span<const Form> all, bool isGlass) {
    for (const Form& form : all) {
        bool isFlesh = form.role == Form::Role::Soft && (form.coat.opacity < 1) == isGlass;
        if (isFlesh) bounds.Include({form.Bounds().min - form.blend / 2, form.Bounds().max + form.blend / 2});
        // Keeps pointers, so the forms must outlive the skin.
        if (isFlesh || (!forms.empty() && (form.role == Form::Role::Cut || form.role == Form::Role::Paint)))
            forms.push_back(&form);
    }
}

float Skin::Distance(const Vector3& point) const {
    float distance = FAR;
    for (const Form* form : forms) {
        if (form->role == Form::Role::Soft && !form->IsBeyond(point, distance + form->blend + cell))
            distance = Melt(distance, DistanceFrom(*form, point), form->blend);
        // Negating turns the smooth minimum into a smooth maximum, which takes the cut away.
        if (form->role == Form::Role::Cut && !form->IsBeyond(point, form->blend - distance))
            distance = -Melt(-distance, form->Distance(point), form->blend);
    }
    return distance;
}

void Skin::FindShares(const Vector3& point, By by, Shares& shares) const {
    shares.clear();
    float distance = FAR;
    for (const Form* form : forms) {
        bool isFlesh = form->role == Form::Role::Soft;
        // Colours meet more sharply than forms do; motion passes on more gently.
        float softness = by == By::Flesh ? 1.4f : form->role == Form::Role::Paint ? 1 : 0.3f;
        float edge = std::max(form->blend * softness, cell * 0.8f);
        if (form->IsBeyond(point, isFlesh ? distance + edge + cell : edge)) continue;
        float own = isFlesh ? DistanceFrom(*form, point) : form->Distance(point);
        if (isFlesh) {
            // Equal distances give half a share; the first form meets FAR and gets all.
            Cover(shares, form, glm::smoothstep(-edge, edge, distance - own));
            distance = std::min(distance, own);
        } else if (by == By::Coat) {
            Cover(shares, form, glm::smoothstep(edge, form->role == Form::Role::Cut ? 0 : -edge, own));
        }
        if (form->role == Form::Role::Cut) distance = std::max(distance, -own);
    }
}

}   // namespace figures

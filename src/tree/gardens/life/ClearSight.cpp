/*
 * Shrinks and restores garden objects frame by frame. OnAfterFrame follows the selected object if
 * it belongs to this garden, LookAt collects the others, and IsInTheWay decides for each whether
 * it shrinks or grows.
 */
#include "tree/gardens/life/ClearSight.h"

#include "engine/base/Clocks.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "tree/gardens/life/GardenObject.h"

using namespace engine;

namespace game {

static float RadiusOf(const GardenObject& thing) {
    const auto* box = thing.object().Get<BoxCollider>();
    if (!box) return 0;
    // The w of 0 leaves out the translation, so just turn and scale affect the size.
    Vector3 size = glm::abs(Vector3(thing.object().WorldMatrix() * Vector4(box->size, 0)));
    return std::max({size.x, size.y, size.z}) / 2;
}

void ClearSight::LookAt(GardenObject* chosen) {
    if (life == chosen) return;
    life = chosen;
    if (!chosen) return;
    // Entries that are still shrunk stay with their size, so they can grow back after a change of
    // selection.
    std::erase_if(others, [](const Other& other) { return other.size == 1; });
    for (GardenObject* other : object().GetAllInChildren<GardenObject>()) {
        bool isKnown = std::ranges::any_of(others, [&](const Other& known) { return known.object == other; });
        if (!isKnown && !other->ModelPath().empty()) others.push_back({*other});
    }
}

bool ClearSight::IsInTheWay(const GardenObject& other) const {
    if (!life || life == &other || !Camera::Main()) return false;
    Vector3 eye = Camera::Main()->object().WorldPosition();
    Vector3 sight = life->Body().WorldPosition() - eye, there = other.Body().WorldPosition() - eye;
    // The place along the line of sight, 0 at the eye and 1 at the chosen object. At 0.4 of the
    // way, radii of 0.5 and 2 allow 0.5 + 2 * 0.4 = 1.3 of distance, since the view narrows
    // towards the eye.
    float part = glm::dot(there, sight) / std::max(glm::dot(sight, sight), 0.001f);
    return part > 0 && part < 1 && glm::distance(there, sight * part) < RadiusOf(other) + RadiusOf(*life) * part;
}

void ClearSight::OnAfterFrame() {
    constexpr float SHRINKING = 0.3f;   // how long others take to shrink, in seconds
    GardenObject* chosen = GardenObject::selected.Get();
    LookAt(chosen && chosen->object().IsChildOf(object()) ? chosen : nullptr);
    if (others.empty()) return;

    auto step = float(clocks().DeltaTime()) / SHRINKING;
    bool areBack = !life;
    for (Other& other : others) {
        if (!other.object) continue;
        float size = std::clamp(other.size + (IsInTheWay(*other.object) ? -step : step), 0.001f, 1.f);
        if (size != other.size) other.object->Body().SetScale(size);
        other.size = size;
        areBack = areBack && size == 1;
    }
    if (areBack) others.clear();
}

}   // namespace game

/*
 * Tries the wanted spot, clamped into the allowed area, then the crossings of columns and lines
 * just outside the taken areas, and keeps the nearest that is free.
 */
#include "engine/base/FreePlace.h"

namespace engine {

Vector2 NearestFreePlace(Vector2 wanted, const Rect& allowed, std::span<const Rect> taken) {
    constexpr float A_HAIR = 0.01f;
    // A spot a hair beyond an area that ends at the edge still counts.
    const Rect within = allowed.Grown(A_HAIR);
    auto isFree = [&](Vector2 spot) {
        return within.Contains(spot) &&
               std::ranges::none_of(taken, [&](const Rect& area) { return area.Contains(spot); });
    };
    wanted = glm::clamp(wanted, allowed.min, allowed.max);
    if (isFree(wanted)) return wanted;
    Vector2 nearest = wanted;
    float least = std::numeric_limits<float>::max();
    auto consider = [&](Vector2 spot) {
        if (float way = glm::distance(spot, wanted); way < least && isFree(spot)) nearest = spot, least = way;
    };
    // The nearest free place touches one of the areas, or lies in a corner between two.
    std::vector<float> columns{wanted.x}, lines{wanted.y};
    for (const Rect& area : taken) {
        if (!area.Overlaps(within)) continue;
        // For wanted (5, 5) and an area from (4, 0) to (7, 10), the columns are 5, 3.99 and 7.01,
        // and (3.99, 5) wins if it is free.
        columns.insert(columns.end(), {area.min.x - A_HAIR, area.max.x + A_HAIR});
        lines.insert(lines.end(), {area.min.y - A_HAIR, area.max.y + A_HAIR});
    }
    for (float x : columns) {
        for (float y : lines) consider({x, y});
    }
    return nearest;
}

}   // namespace engine

#include "tree/nodes/Landmarks.h"

using namespace engine;

namespace game {

Rect NameArea(const LandmarkPlace& place, const Landmark& landmark) {
    Vector2 size = Vector2(place.nameWidth + 0.6f, 1.3f) * landmark.nameSize;
    float away = landmark.radius + size.y / 2;
    return Rect::Around(place.place + Vector2(0, landmark.isNameBelow ? -away : away), size);
}

std::vector<Landmark> ArrangeLandmarks(std::span<const LandmarkPlace> places, float pixel) {
    constexpr float RADIUS = 14, NAME = 12.5f;   // the least sizes on the screen, in units of the UI
    constexpr float GROWTH = 1.3f;               // landmarks grow into the room that price and count leave
    std::vector<Landmark> landmarks;
    std::vector<Rect> taken;
    for (const LandmarkPlace& one : places) {
        float radius = std::max(one.radius * GROWTH, RADIUS * pixel);
        for (const LandmarkPlace& other : places) {
            if (&other != &one) radius = std::min(radius, glm::distance(one.place, other.place) / 2);
        }
        landmarks.push_back({.radius = radius});
        taken.push_back(Rect::Around(one.place, Vector2(radius * 1.8f)));
    }
    for (size_t i = 0; i < places.size(); ++i) {
        for (bool isBelow : {false, true}) {
            Landmark named{landmarks[i].radius, NAME * pixel, isBelow};
            Rect area = NameArea(places[i], named);
            if (std::ranges::any_of(taken, [&](const Rect& other) { return area.Overlaps(other); })) continue;
            landmarks[i] = named;
            taken.push_back(area);
            break;
        }
    }
    return landmarks;
}

}   // namespace game

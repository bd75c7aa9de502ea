#include "engine/render/Shape.h"

namespace engine {

void Shape::Transform(const Matrix& place) {
    origin = Vector3(place * Vector4(origin, 1));
    right = Vector3(place * Vector4(right, 0));
    up = Vector3(place * Vector4(up, 0));
}

void ShapeList::Clear() {
    if (shapes.empty() && specials.empty()) return;
    shapes.clear();
    specials.clear();
    ++version;
}

void ShapeList::Add(std::shared_ptr<const Mesh> mesh, std::shared_ptr<const Material> material, const Matrix& place,
                    const Rect& clip) {
    specials.push_back({shapes.size(), std::move(mesh), std::move(material), place, clip});
    ++version;
}

}   // namespace engine

#include "beyond/sky/lines/SkyLine.h"

#include "beyond/sky/rules/Ramps.h"
#include "engine/base/Clocks.h"
#include "engine/render/DrawQueue.h"

using namespace engine;

namespace game {

SkyLine::SkyLine() : material(Material::Find("sky line")) {
    constexpr int BELOW_THE_BODIES = -10;
    order = BELOW_THE_BODIES;
}

void SkyLine::Clear() {
    mesh.vertices.clear();
    mesh.indices.clear();
}

// Each corner of a piece also holds the piece's other end, in place of the normal, and how far to the side the corner
// lies.
void SkyLine::AddPiece(const Point& from, const Point& to) {
    auto corner = [this](const Point& end, const Point& other, float side) {
        return mesh.Add({end.position, other.position, {end.along, side * end.width}, end.color.Packed()});
    };
    uint32_t a = corner(from, to, -1), b = corner(from, to, 1), c = corner(to, from, -1), d = corner(to, from, 1);
    mesh.AddQuad(a, b, c, d);
}

void SkyLine::Finish() {
    mesh.MarkChanged();
    ++builds;
}

std::pair<Vector3, Vector3> SkyLine::Piece(size_t index) const {
    return {mesh.vertices[index * 4].position, mesh.vertices[index * 4].normal};
}

void SkyLine::SetLook(const Color& tint, float width, Cut cut) {
    static const PropertyId TINT("_TintColor"), WIDTH("_Width"), WHOLE("_DropsWholePieces");
    overrides.Set(TINT, tint);
    overrides.Set(WIDTH, width);
    overrides.Set(WHOLE, float(cut == Cut::WholePiece));
}

void SkyLine::SetTrail(const Trail& trail) {
    static const PropertyId HEAD("_Head"), FRACTION("_FadeFraction"), FADE("_FadeParams");
    overrides.Set(HEAD, trail.head);
    overrides.Set(FRACTION, trail.length);
    overrides.Set(FADE, Vector4(trail.fadeStart, trail.least, trail.most, trail.liesBefore));
}

void SkyLine::SetDashes(float count, float offset) {
    static const PropertyId DASHES("_Dashes");
    overrides.Set(DASHES, Vector4(count, offset, 0, 0));
}

void SkyLine::SetOpacity(float newOpacity) {
    static const PropertyId OPACITY("_DistFadeAlpha");
    if (std::exchange(opacity, newOpacity) != newOpacity) overrides.Set(OPACITY, opacity);
}

void SkyLine::FadeTowards(float wanted) { SetOpacity(Ramps::Approach(opacity, wanted, clocks().RealDeltaTime())); }

void SkyLine::Draw(DrawQueue& queue, const Camera&) {
    if (opacity > 0) queue.Add(mesh, 0, {.place = object().WorldMatrix()}, *material, {&overrides});
}

}   // namespace game

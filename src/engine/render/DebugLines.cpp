#include "engine/render/DebugLines.h"

#include <numbers>

#include "engine/base/Clocks.h"
#include "engine/render/DrawQueue.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"

namespace engine::DebugLines {

namespace {

class Drawer final : public Renderer {
public:
    std::vector<Piece>& Pieces() {
        if (std::exchange(frame, clocks().FrameCount()) != clocks().FrameCount()) pieces.clear();
        return pieces;
    }

    int Queue() const override { return Material::OVERLAY; }
    void Draw(DrawQueue& queue, const Camera&) override {
        constexpr float WIDTH = 1.5f;
        shapes.clear();
        for (const Piece& piece : Pieces()) {
            std::array<LinePoint, 2> ends{{{piece.from, WIDTH, piece.color}, {piece.to, WIDTH, piece.color}}};
            AddLine(shapes, ends, {.isInPixels = true});
        }
        queue.Add(shapes);
    }

private:
    int64_t frame = -1;
    std::vector<Piece> pieces;
    std::vector<Shape> shapes;
};

Ref<Drawer> drawer;

}   // namespace

void Line(const Vector3& from, const Vector3& to, const Color& color) {
    if (!drawer) drawer = world().Active().Add("Debug lines").Add<Drawer>();
    drawer->Pieces().push_back({from, to, color});
}

void WireCube(const Vector3& middle, float edge, const Color& color) {
    auto corner = [&](int bits) { return middle + (Vector3(bits & 1, bits >> 1 & 1, bits >> 2) - 0.5f) * edge; };
    for (int from = 0; from < 8; ++from) {
        for (int axis : {1, 2, 4}) {
            if (!(from & axis)) Line(corner(from), corner(from | axis), color);
        }
    }
}

void WireSphere(const Vector3& middle, float radius, const Color& color) {
    constexpr int PIECES = 16;
    for (int axis = 0; axis < 3; ++axis) {
        auto point = [&](int index) {
            float angle = 2 * std::numbers::pi_v<float> * float(index) / PIECES;
            Vector3 way(0);
            way[axis] = std::cos(angle);
            way[(axis + 1) % 3] = std::sin(angle);
            return middle + way * radius;
        };
        for (int i = 0; i < PIECES; ++i) Line(point(i), point(i + 1), color);
    }
}

std::span<const Piece> OfThisFrame() { return drawer ? drawer->Pieces() : std::span<const Piece>(); }

}   // namespace engine::DebugLines

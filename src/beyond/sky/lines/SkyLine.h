#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace game {

// Lines in space whose width on the screen is the same at any distance: trails, rings and splines. They are built once,
// in their object's space; fades, the place of a trail's head and the cut at the camera are left to the shader.
class SkyLine final : public engine::Renderer {
public:
    // What becomes of a piece that reaches behind the camera.
    enum class Cut { AtNearPlane, WholePiece };

    struct Point {
        engine::Vector3 position{0};
        float along = 0;   // from 0 to 1 over the whole line
        engine::Color color = engine::WHITE;
        float width = 1;   // a factor on the width of the line
    };

    SkyLine();

    void Clear();
    void AddPiece(const Point& from, const Point& to);
    void Finish();   // called after the last piece
    size_t PieceCount() const { return mesh.vertices.size() / 4; }
    int Builds() const { return builds; }
    std::pair<engine::Vector3, engine::Vector3> Piece(size_t index) const;

    void SetLook(const engine::Color& tint, float width, Cut cut = Cut::AtNearPlane);   // the width in points
    // A trail is brightest at `head`. Behind the head, the opacity falls to `least` within `length`, from the part
    // `fadeStart` of that length on.
    struct Trail {
        float head = 0, length = 1, fadeStart = 0, least = 0, most = 1;
        bool liesBefore = true;   // the trail lies towards smaller places than `head`
    };
    void SetTrail(const Trail& trail);
    void SetDashes(float count, float offset);   // pulses of light along the line

    float Opacity() const { return opacity; }
    void SetOpacity(float newOpacity);
    void FadeTowards(float wanted);   // called once a frame

    engine::Vector4 Extent() const override { return {object().WorldPosition(), -1}; }
    void Draw(engine::DrawQueue& queue, const engine::Camera& camera) override;

private:
    engine::Mesh mesh;
    std::shared_ptr<const engine::Material> material;
    float opacity = 0;
    int builds = 0;
};

}   // namespace game

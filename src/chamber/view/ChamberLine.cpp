#include "chamber/view/ChamberLine.h"

#include "chamber/view/GlassNode.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "presentation/effects/materials/OffsetLineTexture.h"

using namespace engine;

namespace game {

// The picture of light that swells along the line and breaks off.
static const Texture& Pulses() {
    static const std::shared_ptr<const Texture> pulses = [] {
        constexpr int LENGTH = 32;
        auto texture = std::make_shared<Texture>(LENGTH, 1, PixelFormat::Color);
        texture->repeats = true;
        for (int x = 0; x < LENGTH; ++x) {
            uint32_t pixel = Mix(CLEAR, WHITE, 0.45f + 0.55f * InCubic(float(x) / (LENGTH - 1))).Packed();
            texture->Write(x, 0, 1, 1, reinterpret_cast<const uint8_t*>(&pixel));
        }
        return texture;
    }();
    return *pulses;
}

TerminusLine& TerminusLine::AddTo(SceneObject& parent, std::string name, std::span<const Vector3> points) {
    constexpr float WIDTH = 0.09f;
    SceneObject& object = parent.AddChild(std::move(name));
    auto& line = object.Add<TerminusLine>();
    line.lr = object.Add<LineRenderer>();
    std::vector<LinePoint> way;
    for (const Vector3& point : points) way.push_back({point, WIDTH / lineWidth, WHITE});
    line.lr->SetPoints(std::move(way));
    line.lr->SetWidth(lineWidth);
    line.offsetter = object.Add<OffsetLineTexture>();
    line.offsetter->RandomizeOffsetAndSpeed(0, 100, -1, -0.1f);
    line.CompletedState();
    return line;
}

void TerminusLine::Init(GlassNode& from, GlassNode& to) {
    a = from;
    b = to;
    OnAfterFrame();
}

void TerminusLine::OnAfterFrame() {
    if (!a || !b) return;
    if (CinematicPresentation) return FollowNodes();
    if (a->IsComplete() && b->IsComplete()) CompletedState();
    else if (a->IsDiscovered() && b->IsDiscovered()) InProgressState();
    else NullState();
}

void TerminusLine::Show(State state) {
    lr->SetEnabled(state != State::Null);
    offsetter->SetEnabled(state != State::Null);
    if (state == State::Null) return;
    FollowNodes();
    if (std::exchange(painted, state) == state) return;
    bool isDone = state == State::Completed;
    Color color = Color::Hex(isDone ? 0xffe3a0 : 0x4ae1ff, isDone ? 0.8f : 1);
    lr->SetColors(color, color);
    lr->SetLook({.additive = 1, .texture = Pulses().Id(), .repeats = isDone ? 1.f : 5.f});
}

void TerminusLine::FollowNodes() {
    if (!a || !b) return;
    lr->SetPoint(0, a->FloatingPosition());
    lr->SetPoint(lr->Points().size() - 1, b->FloatingPosition());
}

}   // namespace game

#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class LineRenderer;
}

namespace game {

class GlassNode;
class OffsetLineTexture;

// A line between two glass nodes, which stands beside them in their parent. The line is hidden until both nodes are
// discovered, runs with pulses while one is in progress, and stands in gold when both are complete.
class TerminusLine final : public engine::Component {
public:
    static constexpr float lineWidth = 0.01f;   // the multiplier of the line's renderer

    // Adds a line through these points of the parent's space. A line without nodes at its ends stays as a completed
    // one.
    static TerminusLine& AddTo(engine::SceneObject& parent, std::string name, std::span<const engine::Vector3> points);
    void Init(GlassNode& from, GlassNode& to);

    engine::Ref<GlassNode> a, b;
    engine::Ref<engine::LineRenderer> lr;
    engine::Ref<OffsetLineTexture> offsetter;
    bool CinematicPresentation = false;   // a cutscene sets the line's state

    void CompletedState() { Show(State::Completed); }
    void InProgressState() { Show(State::InProgress); }
    void NullState() { Show(State::Null); }

    void OnAfterFrame() override;

private:
    enum class State { Null, InProgress, Completed };
    void Show(State state);
    void FollowNodes();

    std::optional<State> painted;
};

}   // namespace game

#pragma once

#include "engine/scene/Component.h"
#include "items/ItemRows.h"

namespace game {

// The items of the running simulation. Each that has a tile has the position at which that stands now.
ItemRows CapturePositions();

// Replaces each "." by "_" in the names of its object and of all below that.
class SwapUnderscores final : public engine::Component {
public:
    void SwapEm() const;
};

// Where an editor would hook checks of the Beyond in. The game keeps none.
namespace BeyondIssueChecker {
void RegisterIssueChecker(const engine::SceneObject& object, const std::function<void()>& check);
inline void UnRegisterIssueChecker(const engine::SceneObject&, const std::function<void()>&) {}
}   // namespace BeyondIssueChecker

// Likewise for checks of the orbits' solver. Ours are among the tests, so the running game has nothing to do.
namespace KeplerTestHarness {
inline void RunTests() {}
}   // namespace KeplerTestHarness

}   // namespace game

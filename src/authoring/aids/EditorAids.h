#pragma once

#include "engine/scene/Component.h"
#include "items/ItemRows.h"

namespace game {

// The items of the running simulation, each at the present position of its tile, if it has one.
ItemRows CapturePositions();

// Replaces each "." by "_" in the names of its object and of all below that.
class SwapUnderscores final : public engine::Component {
public:
    void SwapEm() const;
};

// An editor would register its checks of the Beyond here. The game calls none.
namespace BeyondIssueChecker {
void RegisterIssueChecker(const engine::SceneObject& object, const std::function<void()>& check);
inline void UnRegisterIssueChecker(const engine::SceneObject&, const std::function<void()>&) {}
}   // namespace BeyondIssueChecker

// An editor would start the checks of the orbits' solver here. The game has them among its tests.
namespace KeplerTestHarness {
inline void RunTests() {}
}   // namespace KeplerTestHarness

}   // namespace game

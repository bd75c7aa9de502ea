#pragma once

namespace game {

// Six pages that introduce the reality engine.
class RealityRebootInfoButton {
public:
    static void OnPressed() { ShowPage(0); }

private:
    static void ShowPage(int page);
};

}   // namespace game

#pragma once

namespace game {

struct Grant;

// Lets everything that the player is given fly to the place on the screen where it is kept.
class GrantShow final : public engine::Component {
public:
    void OnCreate() override;

private:
    void Show(const Grant& grant);
};

}   // namespace game

#pragma once

namespace game {

struct Grant;

// Lets what the player is given fly to where it is kept.
class GrantShow final : public engine::Component {
public:
    void OnCreate() override;

private:
    void Show(const Grant& grant);
};

}   // namespace game

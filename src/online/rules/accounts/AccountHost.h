#pragma once

#include "engine/scene/Component.h"

namespace game {

// Lives as long as the program, and does what accounts need done from time to time: it fetches the tokens from the
// keyring, keeps them fresh, also while a panel stops the game, and runs the schedule of automatic uploads.
class AccountHost final : public engine::Component {
public:
    void OnStart() override;
    void OnFrame() override;
    void OnApplicationFocus(bool hasFocus) override;

private:
    bool isAway = false;   // the player has left the window
};

}   // namespace game

#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

// The player's own picture and name in their colours, which open their card. It is pressed by "own card"; the picture
// alone, as on the HUD, by "Profile".
class ShowNameInput final : public engine::Component {
public:
    static ShowNameInput& AddTo(engine::SceneObject& parent, bool hasName);

    void OnEnable() override { OnFixedStep(); }
    void OnFixedStep() override;

private:
    engine::Image *bg = nullptr, *icon = nullptr;
    engine::Label* txtPlayerName = nullptr;   // null on the HUD

    // What the labels and the picture show now.
    struct Shown {
        std::string playerId, name, avatar;
        std::optional<int> background, outline;
        int language = 0;
    };
    std::optional<Shown> shown;
};

}   // namespace game

#pragma once

#include "engine/input/Input.h"
#include "engine/scene/Component.h"

namespace game {

// The way back from "EmptyScene", which shows what the program costs without a game.
class PressKeyToReturnToPriorScene final : public engine::Component {
public:
    static constexpr const char* kEmptySceneName = "EmptyScene";
    static constexpr engine::Key returnToPriorSceneKey = engine::Key::F6;

    static void DoEmptyScene();

    void OnEnable() override;
    void OnFrame() override;

private:
    inline static engine::Lasting<std::string> priorScene = "Main";
};

}   // namespace game

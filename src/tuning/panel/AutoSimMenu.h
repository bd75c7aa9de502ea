#pragma once

#include "tuning/rules/autosim/BatchRun.h"

namespace game {

// Plays a complete run in the running game, a round a frame, and shows its values with the buttons "start" and "stop"
// to whoever may use the debug tools. There is at most one, and it outlives the scenes.
class AutoSimMenu final : public engine::Component {
public:
    inline static engine::Ref<AutoSimMenu> instance;
    static AutoSimMenu& Open();

    // Presses "start" a second from now, so that the values can be read first.
    void StartSoon();
    // Plays a run that nobody attends. Its end ends the program.
    void BeginBatch();

    AutoSimComplete run;
    std::optional<BatchRun> batch;

    void OnCreate() override;
    void OnFrame() override;
    void OnApplicationQuit() override;

private:
    void AddView();
    engine::Routine WaitThenStart();

    std::function<void()> refreshView;
    bool wasRunning = false;   // in the last frame
};

}   // namespace game

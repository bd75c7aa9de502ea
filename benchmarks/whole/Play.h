#pragma once

#include "core/GameViewID.h"
#include "engine/render/Window.h"

namespace game {

constexpr double FRAME = 1.0 / 60;

// The places where a simulation runs.
constexpr const char* SCENES[] = {"main", "lte_template", "lte_architects_lounge_vip", "lte_beyond", "EventGame"};

// The program on a data folder of its own, as main() starts it. Nobody sees its window.
class Play {
public:
    enum class Screen { Hidden, Desktop };
    explicit Play(const std::filesystem::path& folder, Screen screen = Screen::Hidden);
    ~Play();

    // --- Plays in real time and draws every frame, until the routine ends. Can be called once

    void Follow(engine::Routine routine);

    // --- As fast as possible, without drawing

    static void Pass(double seconds, double frame = FRAME);
    static void GoTo(const std::string& scene);   // through the game's transition, until all is loaded
    static bool IsLoading();
    static void VisitEachView(const std::function<void()>& visit);   // calls `visit` in each view of the open scene
    static std::string Place();

    // Owns everything in the scene that is open, and saves.
    static void OwnEverything();

    std::unique_ptr<engine::Window> window;
};

}   // namespace game

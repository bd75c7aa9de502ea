// Writes the canned saves of the debug menu beside the program; the build target "canned-saves" runs it.

#include <unistd.h>

#include "core/Room.h"
#include "core/Simulation.h"
#include "debug/saves/CannedSaveMaker.h"
#include "engine/base/LogConsole.h"
#include "engine/system/Application.h"
#include "save/SaveWriter.h"

using namespace game;

int main() {
    // Nobody's own game is touched.
    std::filesystem::path data = std::filesystem::temp_directory_path() / fmt::format("deep-time-canning-{}", getpid());
    if (!create_directory(data)) {
        engine::LogError("{} is in the way", data.string());
        return 1;
    }
    engine::application().dataFolder = data;
    engine::ShowOnConsoleFrom(engine::LogLevel::Error);
    Rooms::Open();
    Simulation::Start(SimulationOrigin::MainSimulation);
    bool isMade = CannedSaveMaker::Make();
    engine::world().UnloadAll();
    Simulation::End();
    Rooms::Close();
    saveWriter().Finish();
    remove_all(data);
    return isMade ? 0 : 1;
}

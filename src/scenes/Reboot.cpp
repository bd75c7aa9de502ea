// The scene of a world that was shut down. The next one starts by itself.

#include "engine/scene/Scene.h"
#include "game/TransitionUI.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

class RebootControler final : public Component {
public:
    void OnStart() override { StartRoutine(Restart()); }

private:
    static Routine Restart() {
        co_await 2_s;
        co_await Until{[] { return !TransitionUI::IsUnderWay(); }};
        UIManager::StartupWorld("");
    }
};

static const RegisterScene rebootScene("reboot",
                                       [](Scene& scene) { scene.Add("RebootControler").Add<RebootControler>(); });

}   // namespace game

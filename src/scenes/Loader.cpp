// The first scene: it lets the game in. The game also starts over from here after its save was replaced or deleted.

#include "engine/canvas/Canvas.h"
#include "engine/render/Window.h"
#include "engine/scene/Scene.h"
#include "game/Preloader.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

// Gives the window the sign of the loading screen, to be known by in task bars.
class WindowIcon final : public Component {
public:
    void OnStart() override {
        Window* window = Window::Current();
        if (!window) return;
        Canvas& canvas = object().Add<Canvas>();
        Image& lens = Look::AddLens(object(), "lens", FindSprite("ui/icons/life"), Look::LIFE, 100);
        ImageStyle style = lens.Style();
        style.glowWidth = 0;
        style.borderWidth *= 2;
        lens.SetStyle(style);
        canvas.LayOut();
        canvas.Paint();
        window->SetIcon(canvas.Shapes(), lens.rect().AreaOnCanvas());
        object().Destroy();
    }
};

static const RegisterScene loader("loader", [](Scene& scene) {
    scene.Add("Preloader").Add<Preloader>();
    scene.Add("icon").Add<WindowIcon>();
});

}   // namespace game

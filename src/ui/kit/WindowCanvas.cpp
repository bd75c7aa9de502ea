#include "ui/kit/WindowCanvas.h"

#include "engine/render/Screen.h"
#include "ui/kit/GameOrientation.h"

using namespace engine;

namespace game {

namespace {

class WindowCanvas final : public Component {
public:
    void OnCreate() override { OnFrame(); }
    void OnFrame() override {
        Vector2 now(screen().width, screen().height);
        if (std::exchange(size, now) == now) return;
        CanvasReference suited = CanvasReferenceFor(OrientationOf(size.x, size.y), size.x, size.y);
        Get<Canvas>()->SetReference(suited.resolution, suited.match);
    }

private:
    Vector2 size{0, 0};
};

}   // namespace

Canvas& AddWindowCanvas(SceneObject& object, int order) {
    Canvas& canvas = object.Add<Canvas>([&](Canvas& created) { created.SetOrder(order); });
    object.Add<WindowCanvas>();
    return canvas;
}

}   // namespace game

#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class CanvasRect;
}   // namespace engine

namespace game {

// The UI while the coin lies still: the game's logo, and a button that closes the game.
class CoinFlipUI final : public engine::Component {
public:
    static CoinFlipUI& AddTo(engine::SceneObject& canvas);   // the new UI is hidden

    void Load();
    void Unload();
    static void OnClosePressed();

private:
    void SlideTo(float shown);

    engine::SceneObject* canvasGroup = nullptr;
    engine::CanvasRect* closeButtonContainer = nullptr;
    engine::CanvasGroup* logo = nullptr;
    engine::Tween sliding, loadUnloadTween;
};

}   // namespace game

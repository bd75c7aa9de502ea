#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Light;
}

namespace game {

class ItemInfo;

// The stage in the garden of the event about music. Its notes, bars and ring appear as their items are bought, each
// only after the one before. A further item makes the garden's light flash in time.
class MusicEventLightController final : public engine::Component {
public:
    struct Part {
        engine::Ref<ItemInfo> info;
        engine::Ref<engine::SceneObject> object;
    };
    Part notes, bars, ring;

    engine::Ref<ItemInfo> strobeInfo;
    std::vector<engine::Color> colors{{1, 0, 0, 1}};   // never empty
    engine::Color targetColor{0, 0, 1, 1};             // the colour on which the light rests
    float interval = 1;                                // seconds from one colour to the next
    bool lerp = false;                                 // each colour fades within a second, not after one frame

    void OnStart() override;
    void OnFrame() override;

private:
    void ShowParts();
    void Strobe();

    engine::Ref<engine::Light> sceneLight;
    engine::Color curColor{1, 0, 0, 1};
    float t = 0;
    size_t colorIdx = 0;
};

}   // namespace game

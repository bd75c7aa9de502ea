#pragma once

#include "engine/render/Camera.h"

namespace game {

// The light and the air of a view or a cutscene.
class LightData final : public engine::Component {
public:
    engine::Color skyColor = engine::WHITE;
    engine::Color equatorColor{0.5f, 0.5f, 0.5f, 1}, groundColor{0.5f, 0.5f, 0.5f, 1};
    engine::Color camBgColor = engine::BLACK;
    bool fog = false;
    engine::Color fogColor = engine::Color::Hex(0x0a1420);
    float fogStartDistance = 0, fogEndDistance = 500;
    float shadowStrength = 0.7f;
    std::string sky;   // the material behind everything; "" stands for `camBgColor`

    void Apply();
    void ShowChanges() const;   // applies fields that were changed, if this light is the present one

    // --- For tests and tools

    // Applies the light before the current one. A second call applies the current one again.
    static void RestoreLastSetting();

private:
    void Show() const;

    inline static engine::Ref<LightData> currentSetting, prevSetting;
};

}   // namespace game

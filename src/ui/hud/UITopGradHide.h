#pragma once

#include "engine/canvas/Image.h"

namespace game {

// The dusk along the upper edge, on which the banks can be read whatever lies behind them. It goes away with the banks.
class UITopGradHide final : public engine::Component {
public:
    static UITopGradHide& Build(engine::SceneObject& parent);

    void OnStart() override;
    void Refresh();
    bool IsLoaded() const { return isLoaded; }

private:
    bool isLoaded = false;
    engine::Tween sliding;
};

}   // namespace game

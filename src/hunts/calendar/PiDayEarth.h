#pragma once

#include "engine/scene/Component.h"

namespace game {

enum class GameOrientation;

// On 14 March the Earth is a pie, with the digits of pi around it. In a tall window the pie lies on its side.
class PiDayEarth final : public engine::Component {
public:
    static engine::SceneObject& AddTo(engine::SceneObject& earthView);

    void OnOrientationChanged(GameOrientation orientation) const;

    void OnCreate() override;
};

}   // namespace game

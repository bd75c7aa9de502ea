#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/scene/Component.h"

namespace game {

// The beat of the generators: every second their tiles show what they earned, as long as the camera is near enough.
// Boosts make the banks' bars fill faster, not the beat.
class GeneratorPulse : public engine::Component {
public:
    static constexpr double timePerCycle = 1;

    inline static engine::Event<> OnGenCalcCycleComplete;
    inline static engine::Lasting<float> genCalcProg = 0;   // how full the banks' bars are, from 0 to 1
    inline static engine::Lasting<engine::Color> genCalcStartColor =
        engine::CLEAR;   // the colour of the amounts that rise from the tiles

    void OnFrame() override;

private:
    double timeSinceCycle = 0;
};

}   // namespace game

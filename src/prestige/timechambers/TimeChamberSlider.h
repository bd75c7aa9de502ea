#pragma once

#include "core/BigNumber.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

class ItemInfo;

// A label with a multiplier that counts up to a greater one, and lights up meanwhile.
class MultiplierText final : public engine::Component {
public:
    float bump = 0;   // how much larger the label is when it begins to count

    bool Show(BigNumber value, bool maxed, bool animate);   // true if it begins to count

private:
    BigNumber shown, target;
    engine::Tween counting;
};

// The bar of one time chamber: how full it is, how long it still needs, and what it multiplies with. A press leads to
// its tile.
class TimeChamberSlider final : public engine::Component {
public:
    static TimeChamberSlider& AddTo(engine::SceneObject& column, const ItemInfo& chamber, int number);

    // Shows the bar if its chamber is owned. Answers whether it is.
    bool TickUpdate(bool animate);
    void ShineIfFull();

private:
    struct Bar {
        void GlideTo(float amount, bool animate);

        engine::Ref<engine::Image> image;
        float target = 0;
        engine::Tween gliding;
    };

    std::string chamberId;
    Bar chamberFill, kickstarterFill;   // how far it is, and where the run began
    engine::Color fillColor, increaseFill;
    engine::Ref<engine::Label> ticksProgress;
    engine::Ref<MultiplierText> chamberMultiplier;
    engine::Tween flashing, shining;
};

}   // namespace game

#pragma once

namespace game {

// When the next quantum charge comes, and to which garden.
class ChargeSchedule {
public:
    // True when it is time to try. The wait begins anew whether or not a charge comes of it.
    bool Step(double seconds);

    // One of so many gardens, by chance. None when ten draws have met only closed ones.
    static std::optional<size_t> ChooseGarden(size_t count, const std::function<bool(size_t)>& isOpen);

private:
    double timer = 0, spawnDuration = 5;
};

}   // namespace game

#pragma once

namespace game {

// Decides when the next quantum charge comes, and to which garden.
class ChargeSchedule {
public:
    // Returns true when it is time to try. The wait begins anew whether or not a charge comes.
    bool Step(double seconds);

    // Draws one of so many gardens. None when ten draws have only met closed ones.
    static std::optional<size_t> ChooseGarden(size_t count, const std::function<bool(size_t)>& isOpen);

private:
    double timer = 0, spawnDuration = 5;
};

}   // namespace game

#pragma once

#include "core/Cry.h"
#include "engine/base/Event.h"

namespace game {

// The tapping half of a run. Tappers take turns evenly, and each tap that falls due is paid, whatever is on the screen.
class NanobotTapController {
public:
    void UpdateCount(int tapCount);                         // another count begins the turns anew; 0 stops them
    Cry Step(double seconds);                               // answers what was paid
    inline static engine::Event<int, CurrencyType> OnTap;   // the tapper, and the currency that it has earned

    static CurrencyType ResolveTapCurrency();
    static CurrencyType ResolveEventTapCurrency(int currencyCount);

private:
    void BuildTapSchedule(size_t count);

    std::vector<double> nextTapTimes;   // the next tap of each tapper, in seconds since the turns began
    double elapsedTime = 0, tapInterval = 0;
};

}   // namespace game

#pragma once

#include "support/players/SomebodyWhoLooksIn.h"

namespace game {

// Somebody who looks in at the Beyond. Besides, they rank up, light stars, and keep their slots busy with missions that
// are back by the next visit.
class Stargazer final : public SomebodyWhoLooksIn {
public:
    Stargazer();

private:
    void TendMissions();
    ItemInfo* Choose();

    size_t turn = 0;
};

}   // namespace game

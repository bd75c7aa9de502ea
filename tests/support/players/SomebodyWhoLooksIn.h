#pragma once

#include <functional>

namespace game {

class ItemInfo;

// Somebody who plays the dinosaurs, the Beyond or an event without a screen, four times a day for ten minutes. They tap
// twice a second, start what stands still, claim what is due, raise their cards, do what the missions ask and buy what
// soon pays off. They watch no interlude and spend no Varadodiz.
class SomebodyWhoLooksIn {
public:
    static constexpr double VISIT = 600, VISITS_A_DAY = 4;
    static constexpr double STEP = 4;   // seconds in which they do everything once

    // For actions that only one simulation has, such as ranking up. It is called after each step.
    std::function<void()> alsoDoes;
    double secondsPassed = 0;   // of play and absence

    double Days() const { return secondsPassed / 86400; }

    // Both end as soon as `isSo`, and answer whether it is.
    bool Play(double seconds, const std::function<bool()>& isSo = {});
    // Plays visits, and passes the hours between them.
    bool LiveUntil(const std::function<bool()>& isSo, double mostDays);

    void StayAway(double seconds);

private:
    void Step(double seconds);
    void TendBars();
    void ClaimPrizes();
    void RaiseCards();
    void FollowMissions();
    void Invest();
    void InvestInGenerators();

    double leftOfVisit = VISIT;
};

}   // namespace game

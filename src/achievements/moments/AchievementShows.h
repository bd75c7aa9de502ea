#pragma once

#include <deque>

#include "engine/scene/Component.h"

namespace game {

class Achievement;
class UIDecisionPanel;
struct AchievementEffect;

// What the player sees and hears when an achievement is earned: notes, music, and panels that tell a piece of the
// story. Panels wait for their turn, so that none covers another or breaks into a sequence.
class AchievementShows final : public engine::Component {
public:
    // Asked for now and then by an achievement; the rooms that can do it listen.
    inline static engine::Event<> OnReviewWanted;

    static void CloseOmen();   // the one that is open, and those that wait

    void OnCreate() override;
    void OnFrame() override;

private:
    struct WaitingPanel {
        std::function<void()> show;
        bool isOmen = false;
    };

    void Queue(std::function<void()> show, bool isOmen = false);
    void Celebrate(const Achievement& achievement);
    void Show(const std::string& key, const AchievementEffect& effect);
    void ShowOmen(const std::string& term);

    inline static engine::Ref<AchievementShows> current;
    std::deque<WaitingPanel> waiting;
    engine::Ref<UIDecisionPanel> omen;
};

// Tells a new player what Varadodiz are. Their achievement is "achievement_tut_riduvi".
void ShowVaradodizExplanation();

}   // namespace game

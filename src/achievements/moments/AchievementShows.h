#pragma once

#include "engine/scene/Component.h"

namespace game {

class Achievement;
class UIDecisionPanel;
struct AchievementEffect;

// What the player sees and hears when an achievement is earned: notes, music, and panels that tell a piece of the
// story.
class AchievementShows final : public engine::Component {
public:
    // Raised when an achievement asks for a review of the game. Rooms that can ask the player listen.
    inline static engine::Event<> OnReviewWanted;

    static void CloseOmen();   // closes the omen on the screen, and drops all that wait

    void OnCreate() override;

private:
    void TellWhatWaits();   // opens the panels that still waited when the game was closed
    void Celebrate(const Achievement& achievement);
    void Show(const std::string& key, const AchievementEffect& effect);
    void ShowOmen(const std::string& term);

    inline static engine::Ref<AchievementShows> current;
    engine::Ref<UIDecisionPanel> omen;
};

// Tells a new player what Varadodiz are. Their achievement is "achievement_tut_riduvi".
void ShowVaradodizExplanation();

}   // namespace game

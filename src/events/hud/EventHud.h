#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
}   // namespace engine

namespace game {

class Hud;

// Adds, below an event's missions, a row with its badge, boost and challenge level, and the button to the next level,
// which appears when everything is collected. Returns the row.
engine::SceneObject& AddEventStatus(Hud& hud);
// The factors of the present challenge level, on a card.
engine::SceneObject& AddEnhancementStatusCard(engine::SceneObject& column);

// Beginning an event anew, after a question.
namespace RebootEvent {

void ShowOffer();                        // offers the next challenge level
void ShowResetOffer(bool resetBadges);   // offers to begin without any progress, for developers

}   // namespace RebootEvent

// The trophy of a race among friends, which is pressed by "race prize" to collect what it brings.
class UIRaceReward final : public engine::Component {
public:
    static UIRaceReward& AddTo(engine::SceneObject& parent);   // hidden at first

    void SetPrize(int rank);   // shows the trophy, for the places 1 to 5
    void ShowReward() { object().SetActive(true); }
    void OnUnlockReqPressed();

private:
    engine::Image* trophyImage = nullptr;
    engine::Label* txtNum = nullptr;
};

}   // namespace game

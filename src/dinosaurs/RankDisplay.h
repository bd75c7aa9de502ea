#pragma once

#include "simulations/nodes/RankMedal.h"

namespace game {

// The dinosaurs' medal, which also leads to a prestige.
class RankDisplay final : public RankMedal {
public:
    static RankDisplay& AddTo(engine::SceneObject& tree, engine::Vector2 place);

    bool bDoNotAllowPrestigeFromButton = false;   // a tap only tells about the rank

    static void TryPrestige();   // offers a prestige, or tells how far the player is from one
    static void ShowPrestigeRanks();
    static void ShowPrestige();
    static void ShowConfirmation();

private:
    Face Read() const override;
    void TileClick() override;
};

// For testers, whatever the rank is. Two of them ask first.
void ResetDinoPrestige();
void AskToResetDinoPrestige();
void AskToResetDinoProgress();

}   // namespace game

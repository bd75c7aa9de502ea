#pragma once

#include "simulations/nodes/RankMedal.h"

namespace game {

class TileFace;
struct GetEntityLeaderboardResponse;

// The player's place among all who have come to the end of the Beyond. Shown once the backend has answered.
class BeyondEndingTrophy final : public RankMedal {
public:
    static BeyondEndingTrophy& AddTo(engine::SceneObject& parent, engine::Vector2 place);

    // Reports the completion to the backend, unless the backend knows it already, and then asks for the place.
    void OnFirstUnlock();

private:
    void Submit();
    void FetchLeaderboardData();
    void PopulateTrophy(const GetEntityLeaderboardResponse& board);
    Face Read() const override;
    void TileClick() override;

    int cachedTotalUniverses = 0, cachedPlayerBranch = 0;
};

// A sign past the last body, in the last rank: it says what is left to do, or that nothing is. It is pressed by "the
// end".
class BeyondEndingMessage final : public engine::Component, public IUINode {
public:
    static void AddTo(engine::SceneObject& tree);

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override;
    void OnFixedStep() override;

private:
    void Show();

    TileFace* sign = nullptr;
    engine::Ref<BeyondEndingTrophy> beyondCompleteTrophy;
    bool isFinished = false, hasAsked = false;
};

}   // namespace game

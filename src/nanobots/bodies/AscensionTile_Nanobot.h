#pragma once

#include "engine/motion/Tween.h"

namespace game {

class AssistantBody;
class LifeTile;

// In the reality engine each nanobot sits in the lens of its own tile, asleep until it is bought. A tap on one makes
// all of them hop, one after the other.
class AscensionTile_Nanobot final : public engine::Component {
public:
    static bool IsNanobotCountNode(std::string_view id);   // "a_nanobot_" and a number
    static void DressTiles();

    void OnCreate() override;
    void OnEnable() override { OnFrame(); }
    void OnFrame() override;   // also while a panel stops the game: the nanobot wakes as soon as it is bought
    void OnDisable() override;

private:
    void StartWave();
    void React(float distance);

    engine::Ref<LifeTile> baseTile;
    engine::Ref<AssistantBody> body;
    std::optional<bool> wasUnlocked;
    engine::Tween pendingReaction;
};

}   // namespace game

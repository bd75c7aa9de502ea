#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "social/rules/boards/PrizeSegments.h"

namespace game {

namespace SegLeaderboardPrizeTextures {
const engine::Sprite* GetSprite(Reward::Kind kind, std::string_view lootboxID);   // null for an unknown box
}

// Rewards as pictures above their amounts. AddRewardBox adds a small one to the row of a segment, AddPrizeSummary a
// larger card for each reward of a prize.
void AddRewardBox(engine::SceneObject& row, const PrizeCardData& part);
engine::SceneObject& AddPrizeSummary(engine::SceneObject& parent, const SegLeaderboardRankGroup& prize);

// A column in the middle of the cutscene, whose parts spring in, the prize from far away. It bursts when it leaves, and
// is hidden until it comes.
class PrizeCard : public engine::Component {
public:
    void Play(engine::Duration duration);
    void Close(engine::Duration duration);   // fades the card out and destroys it

    engine::Image* image = nullptr;
    engine::Label* amount = nullptr;

    void OnCreate() override;
};

// The medal of the player's place, below a congratulation.
class SegLeaderboardCongrats3D final : public PrizeCard {
public:
    void Init(int place);

    static constexpr engine::Color diamond = engine::Color::Hex(0x9ff3ff), platinum = engine::Color::Hex(0xe6e0ff),
                                   gold = engine::Color::Hex(0xf9dc6a), silver = engine::Color::Hex(0xb9c7d3),
                                   bronze = engine::Color::Hex(0xc98a5e), defaultColor = engine::Color::Hex(0x6fb5a8);
};

// One kind of reward: its picture, how many, its name and what it is for. Currency flies from it to its bank.
class SegLeaderboardPrizeUI final : public PrizeCard {
public:
    void Init(const PrizeCardData& part);
};

}   // namespace game

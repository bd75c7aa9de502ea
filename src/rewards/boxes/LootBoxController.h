#pragma once

#include "engine/scene/Component.h"
#include "rewards/rules/PrizeQueue.h"

namespace game {

// Shows the prizes that wait in line, one after the other: a geode that the player breaks, a star, or a single card.
// Each prize was credited when it was won (Lootboxes), so nothing here decides or pays anything. The scenes of the
// dinosaurs and the Beyond have such a controller.
class LootBoxController final : public engine::Component {
public:
    inline static engine::Ref<LootBoxController> instance;
    inline static engine::Event<> OnLootBoxCompleted;   // a show is over, and has given the screen back

    static bool IsInCutscene();

    // The panel that tells what a box may hold, and how the player can have it now. Its buttons are pressed by "claim",
    // "buy" and "watch".
    static void OfferLootbox(std::string_view id);

    // One panel for copies or fragments that were credited just now.
    static void GiveCardAward(const CardAward& award, std::function<void()> onDismiss = {});
    // A panel for the prestige card, which has reached this level.
    static void GivePrestigeCard(int level, std::function<void()> onDismiss = {});

    void OnCreate() override;

    // --- For tests and tools

    static bool ShowLootboxCutscene(std::string id, bool isRankingUp = false, int count = 1) {
        return PrizeQueue::GrantBox(std::move(id), count, {.isRankingUp = isRankingUp});
    }
    static bool LootboxCutsceneExists() { return PrizeQueue::IsWaiting(); }   // true also just before the show begins

private:
    bool MayBegin() const;
    engine::Routine PlayAll();
    static engine::Routine Play(PrizeQueue::Prize prize);

    engine::RoutineHandle playing;
};

}   // namespace game

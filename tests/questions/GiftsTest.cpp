// Is each gift there once, and seen? Whoever has taken that of one world finds those of the others, and none a second
// time.

#include "boosts/rules/Boost.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "rewards/rules/DailyRewards.h"
#include "rewards/rules/Grants.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/LootboxOffers.h"
#include "rewards/rules/OneOffGifts.h"
#include "stores/rules/ActualCardStore.h"
#include "support/AllWorlds.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"

namespace game {

namespace {

using enum SimulationOrigin;
using Turn = LootboxOffers::Turn;

struct Gift {
    const char* name;
    std::set<SimulationOrigin> worlds;
    bool isOneForAll;   // the worlds share it
    bool (*isThere)();
    void (*take)();
};

template <Turn TURN>
void TakeBox() {
    auto isOffered = [](const LootboxInfo& box) {
        return box.IsFree() && box.isInStore && box.simulation == GameScene::Simulation();
    };
    LootboxOffers::Take(*std::ranges::find_if(LootboxInfo::All(), isOffered), {LootboxOffers::Way::Ad, TURN});
}

void TakeCard() {
    for (const std::optional<CardAward>& offer : ActualCardStore::Offers())
        if (offer && offer->mutagenCost < 1) ActualCardStore::ClaimFreeCard(*offer);
}

const Gift GIFTS[] = {
    {"the free hour of boost",
     {MainSimulation, Dinosaurs, Beyond, Event},
     false,
     ADBoostButton::HasFreeBoost,
     [] { ADBoostButton::UseFreeBoost(); }},
    {"the first free box",
     {Dinosaurs, Beyond},
     false,
     [] { return LootboxOffers::NextFreeBox() == Turn::First; },
     TakeBox<Turn::First>},
    {"the second free box",
     {Dinosaurs, Beyond},
     false,
     [] { return LootboxOffers::NextFreeBox() == Turn::Second; },
     TakeBox<Turn::Second>},
    {"the mystery card", {Dinosaurs, Beyond}, true, [] { return !ActualCardStore::claimedFreeCard(); }, TakeCard},
    {"the prize of the day",
     {MainSimulation, Dinosaurs, Beyond, Event},
     true,
     [] { return DailyRewards::instance().AvailableReward() > 0; },
     [] { DailyRewards::instance().ClaimPrize(); }},
};

}   // namespace

class AllGifts : public AllWorlds {
protected:
    // The pictures of all that floats over the game for a while, and the signs in its texts.
    std::pair<std::set<const engine::Sprite*>, std::set<std::string>> SeeWhatFlies() {
        std::set<const engine::Sprite*> pictures;
        std::set<std::string> signs;
        for (int i = 0; i < 12; ++i) {
            Pass(0.1, 0.05);
            for (const engine::SceneObject* layer : {&ui().Popups->object(), &*ui().Popups->front}) {
                for (const auto* image : layer->GetAllInChildren<engine::Image>()) pictures.insert(image->GetSprite());
                for (const auto* label : layer->GetAllInChildren<engine::Label>()) signs.insert(label->Text());
            }
        }
        ui().Popups->ClearAllPopups();
        return {pictures, signs};
    }
};

TEST_F(AllGifts, AreThereOnceInEachWorld) {
    std::set<std::pair<const char*, SimulationOrigin>> taken;
    for (int visit = 0; visit < 2; ++visit)
        for (const World& world : Simulations()) {
            Enter(world);
            ReachAll();
            Pass(1, 0.1);
            for (const Gift& gift : GIFTS) {
                if (!gift.worlds.contains(world.simulation)) continue;
                bool isNew = taken.emplace(gift.name, gift.isOneForAll ? Invalid : world.simulation).second;
                EXPECT_EQ(gift.isThere(), isNew) << gift.name << " in " << world.Name() << ", visit " << visit;
                if (isNew) gift.take();
            }
            SaveAndKill();
        }
}

// But for time and sharks, which have shows of their own.
TEST_F(AllGifts, FlyAsThemselves) {
    for (const char* scene : {"main", "lte_template", "lte_beyond"}) {
        SCOPED_TRACE(scene);
        Open(scene);
        ReachAll();
        PassTitle();
        Pass(2, 0.1);
        for (const Reward& reward : Reward::All()) {
            bool isKept = reward.item && GameScene::IsMainSim();
            bool isAtHome = reward.home == Invalid || reward.home == GameScene::Simulation();
            if (reward.isSingle || !(isKept || reward.IsBox() || (reward.GoesIntoBank() && isAtHome))) continue;
            Grant grant{.kind = reward.kind, .amount = 3};
            Grants::Give(grant);
            auto [pictures, signs] = SeeWhatFlies();
            if (reward.IsBox()) EXPECT_TRUE(pictures.contains(reward.Icon(grant.BoxId()))) << reward.word;
            else EXPECT_EQ(signs, std::set<std::string>{reward.sign}) << reward.word;
        }
        if (GameScene::IsMainSim()) {
            GameController::LoadView(GameViewID::ASCENSION);
            for (auto [upgrade, gift] : {std::pair{"a_free_varadodiz_0", Reward::Kind::Varadodiz},
                                         {"a_free_logits_0", Reward::Kind::Logits},
                                         {"a_free_level_point_0", Reward::Kind::LevelPoints}}) {
                Item(upgrade).SetOwned(1);
                GiveOneOffGift(Item(upgrade));
                EXPECT_EQ(SeeWhatFlies().second, std::set<std::string>{Reward::Of(gift).sign}) << upgrade;
            }
        }
        Kill();
    }
}

}   // namespace game

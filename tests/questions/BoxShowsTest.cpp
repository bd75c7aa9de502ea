// Is all shown that was won? Whoever watches a box open sees and reads of everything in it.

#include "beyond/starbox/LootboxStarUI.h"
#include "core/GameController.h"
#include "engine/canvas/Image.h"
#include "items/ItemCards.h"
#include "items/ItemMatchers.h"
#include "rewards/boxes/RewardTiles.h"
#include "rewards/rules/PrizeQueue.h"
#include "stores/cards/CardFace.h"
#include "support/AllWorlds.h"
#include "support/looks/WithoutMarkup.h"
#include "support/looks/Words.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "ui/Turns.h"

namespace game {

namespace {

class BoxShows : public AllWorlds {
protected:
    // What the player meets on the screen until the show is over.
    void Watch() {
        words.clear();
        pictures.clear();
        isFramed.clear();
        for (int i = 0; i < 200 && !IsPlayerFree(); ++i) {
            words += WithoutMarkup(WordsOn(ui().object()));
            for (const engine::Image* image : ui().object().GetAllInChildren<engine::Image>())
                pictures.insert(image->GetSprite());
            for (const RewardCardUI* card : ui().object().GetAllInChildren<RewardCardUI>()) {
                isFramed[card->object().name] = card->face->object().FindDescendant("frame")->IsActiveInScene();
                EXPECT_FALSE(ui().object().GetInChildren<LootboxStarUI>()) << "the star's facts lie over the prizes";
            }
            GoOn(false);
            Pass(1.2, 0.2);
        }
    }
    bool Read(const std::string& text) const { return words.find(WithoutMarkup(text)) != words.npos; }

    std::string words;
    std::set<const engine::Sprite*> pictures;
    std::map<std::string, bool> isFramed;   // whether each card looked like one in the end
};

}   // namespace

TEST_F(BoxShows, TellOfAllThatWasWon) {
    for (const auto& [world, box] :
         {std::pair{SimulationOrigin::Dinosaurs, "gold"}, {SimulationOrigin::Beyond, "yellow_dwarf"}}) {
        SCOPED_TRACE(box);
        OpenWithoutScene(world);
        Item("stat_dino_rank").SetOwned(12);
        Item("stat_beyond_rank").SetOwned(12);
        for (ItemInfo* bar : Earners()) bar->SetOwned(1);
        const std::vector<ItemInfo*>& cards = ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER);
        for (size_t i = 0; i < cards.size(); i += 2) cards[i]->progress = 1;   // the player knows every other card
        SaveAndKill();
        Open(world);
        Pass(2, 0.1);
        PrizeQueue::GrantBox(box);
        LootboxResult won = PrizeQueue::Next()->won;
        Pass(1, 0.1);
        Watch();
        EXPECT_GT(won.cards.size(), 0u);
        for (const Cry& amount : won.currencies)
            EXPECT_TRUE(Read(MakeReadableNumber(Cry::FirstNonZeroTerm(amount))))
                << "nobody tells of the amount " << amount.ToString();
        for (const CardAward& award : won.cards) {
            const ItemInfo& card = *award.info;
            EXPECT_TRUE(Read(card.DisplayName())) << "nobody tells of " << card.type;
            EXPECT_TRUE(Read(fmt::format("×{}", award.quantity))) << "nobody tells how many of " << card.type;
            std::string copies = LocalizedUiText::Format("d_promo", CardCopies(card), CopiesNeeded(card));
            EXPECT_TRUE(Read(copies)) << "nobody tells that there are " << copies << " of " << card.type;
            EXPECT_TRUE(pictures.contains(card.icon())) << card.type << " isn't shown";
            EXPECT_TRUE(isFramed["reward " + card.type]) << card.type << " has no frame";
        }
        Kill();
    }
}

}   // namespace game

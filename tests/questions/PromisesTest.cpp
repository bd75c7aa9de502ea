// Does the game keep its word? What a card asks for opens its item, and what its button costs is what is paid.

#include "achievements/moments/ThankYouNote.h"
#include "core/Currencies.h"
#include "core/GameScene.h"
#include "economy/Garden.h"
#include "economy/PurchaseOrder.h"
#include "engine/canvas/Label.h"
#include "items/ItemKindTexts.h"
#include "items/ItemNeeds.h"
#include "items/ItemTiles.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/PrimaryMissionController.h"
#include "stores/rules/BurstsAndWarps.h"
#include "stores/rules/StoreRules.h"
#include "support/AllWorlds.h"
#include "support/Goods.h"
#include "support/WithoutMarkup.h"
#include "tree/cards/ItemCard.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

namespace {

class Promises : public AllWorlds {
protected:
    // Enters a world in which all levels are reached, and answers what can be had in its tree.
    std::vector<ItemInfo*> EnterTree(const World& world) {
        Enter(world);
        ReachAll();
        std::vector<ItemInfo*> tiles;
        for (auto& [id, item] : ItemInfo::items()) {
            bool isPlaced = item->nodeType != NodeType::NONE && !IsNeverPlaced(id) && !IsReplacedUpgrade(id);
            if (!isPlaced || item->startOwned > 0 || item->origin != world.simulation) continue;
            if (NeedsMissionUnlock(*item)) item->SetOwned(0);
            tiles.push_back(item);
        }
        return tiles;
    }
};

// "Needs Air ×5 first." asks for five; 0 if the text doesn't name the item.
double AmountIn(const std::string& needs, const std::string& name) {
    size_t at = needs.find(name);
    if (at == needs.npos) return 0;
    std::string_view rest = std::string_view(needs).substr(at + name.size());
    constexpr std::string_view TIMES = " ×";
    return rest.starts_with(TIMES) ? std::atof(rest.substr(TIMES.size()).data()) : 1;
}

}   // namespace

TEST_F(Promises, TheLevelOnACardOpensItsItem) {
    int asked = 0;
    for (const World& world : Simulations()) {
        for (ItemInfo* item : EnterTree(world)) {
            MeetNeeds(*item);
            item->SetOwned(0);   // others may need it
            for (const char* id : {"stat_total_player_level", "stat_dino_rank", "stat_beyond_rank"}) {
                if (!std::ranges::count(item->required, id, &Req::id)) continue;
                auto isOpenAt = [&](int level) {
                    Item(id).SetOwned(level);
                    item->OnResetInstanceCaches();
                    return IsOnOffer(*item, true);
                };
                isOpenAt(0);
                auto card = DescribeItem(*item);
                if (card && card->gate) {
                    int level = card->gate->level;
                    EXPECT_FALSE(isOpenAt(level - 1)) << item->type << " opens before " << id << " " << level;
                    EXPECT_TRUE(isOpenAt(level)) << item->type << " is still shut at " << id << " " << level;
                    ++asked;
                }
                ReachAll();
            }
        }
    }
    EXPECT_GT(asked, 300);
}

TEST_F(Promises, WhatACardNeedsOpensItsItem) {
    int asked = 0;
    for (const World& world : Worlds()) {
        SCOPED_TRACE(world.Name());
        for (ItemInfo* item : EnterTree(world)) {
            std::vector<ItemInfo*> named;
            for (const Req& req : item->required) {
                if (Item(req.id).IsErrorItem() || req.OpensLock()) continue;
                // Stores and the story have words of their own.
                if (IsDrawn(req.type)) named.push_back(&Item(req.id));
                else Item(req.id).SetOwned(req.need + 1);
            }
            std::string needs = GetMissingNeeds(*item);
            for (ItemInfo* one : named) one->SetOwned(AmountIn(needs, one->DisplayName()));
            item->OnResetInstanceCaches();
            EXPECT_FALSE(item->locked()) << item->type << " needs more than it says: " << needs;
            for (ItemInfo* one : named) one->SetOwned(0);
            asked += !named.empty();
        }
    }
    EXPECT_GT(asked, 1000);
}

TEST_F(Promises, AMissionSaysWhatItCounts) {
    OpenWithoutScene();
    std::map<std::string, std::string> said;
    for (const MissionsV2::Mission* mission : primaryMissions()->Unit().AllMissions()) {
        for (MissionsV2::Objective goal : mission->objectives) {
            goal.hidden = false;
            if (goal.reqItemId == "stat_total_player_level") continue;   // it says the level
            const std::string& wanted = said.try_emplace(goal.GetCaption(false), goal.reqItemId.Id()).first->second;
            EXPECT_EQ(goal.reqItemId.Id(), wanted) << mission->id << " says \"" << goal.GetCaption(false) << '"';
        }
    }
    EXPECT_GT(said.size(), 100u);
}

TEST_F(Promises, ACardNamesTheGardenOfItsItem) {
    Enter(Worlds().front());
    ReachAll();
    std::map<std::string, Garden> named;
    for (const ItemInfo* generator : Earners()) {
        std::string name = WithoutMarkup(GetTagText(*generator));
        name.erase(0, name.find('>') + 1);   // its icon
        if (auto garden = GardenOf(*generator))
            EXPECT_EQ(named.try_emplace(name, *garden).first->second, *garden)
                << generator->type << " is said to live in " << name;
    }
    EXPECT_EQ(named.size(), size_t(GARDENS));
}

TEST_F(Promises, EachNoteOfThanksHasWordsOfItsOwn) {
    Open();
    std::map<std::string, std::string> said;
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->category != CategoryType::ACHIEVEMENT) continue;
        ThankYouNote::ShowFor(*item);
        auto* note = UIBasePanel::ActivePanel();
        if (!note) continue;
        for (engine::Label* line : note->object().GetAllInChildren<engine::Label>())
            if (line->Text().size() > 60)
                EXPECT_EQ(said.try_emplace(line->Text(), id).first->second, id) << "both say: " << line->Text();
        note->ClosePanel();
        Pass(1, 0.1);
    }
    EXPECT_GE(said.size(), 5u);
}

TEST_F(Promises, ABurstPaysTheCurrencyOfItsRow) {
    OpenWithoutScene();
    for (const char* id : {"item_amino_acid", "tech_survival"}) Item(id).SetOwned(500);
    for (CurrencyType currency : {CurrencyType::ZEZ, CurrencyType::IDEA}) {
        Calculator::RestoreBank(Cry::MakeC(CurrencyBurst::PRICE));
        BigNumber said = CurrencyBurst::CurrentPayOut(currency);
        EXPECT_TRUE(CurrencyBurst::Buy(currency));
        EXPECT_EQ(Calculator::bank().GetField(SlotOf(currency)), said) << engine::NameOf(currency);
    }
}

TEST_F(Promises, AButtonTakesThePriceOnItsCard) {
    int asked = 0;
    for (const World& world : Worlds()) {
        SCOPED_TRACE(world.Name());
        for (ItemInfo* item : EnterTree(world)) {
            MeetNeeds(*item);
            if (PreventFutureGateUnlock(*item)) continue;
            for (PurchaseOrder order : {PurchaseOrder::One, PurchaseOrder::Ten, PurchaseOrder::Next}) {
                Calculator::RestoreBank({BigNumber(1, 290), BigNumber(1, 290), 1e9, 1e50, 1e9, 1e50, 1e50, 0});
                ChoosePurchaseOrder(order);
                auto card = DescribeItem(*item);
                if (!card || card->action.empty() || card->cost.IsZero()) continue;
                int count = CountOnCard(*item);
                Calculator::RestoreBank(card->cost);
                EXPECT_TRUE(Calculator::BuyItem(*item, count)) << item->type << " costs more than its card says";
                Cry::Slot price = Cry::SelectSingle(card->cost);
                EXPECT_EQ(Calculator::bank().GetField(price.field), 0)
                    << item->type << " costs less than its card says";
                ++asked;
            }
        }
    }
    ChoosePurchaseOrder(PurchaseOrder::One);
    EXPECT_GT(asked, 2000);
}

}   // namespace game

#include "rewards/rules/OneOffGifts.h"

#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "support/FreshItems.h"
#include "support/Goods.h"
#include "support/WholeGame.h"

#include <gtest/gtest.h>

using namespace game;

TEST(OneOffGifts, ComeWithTheFirstPurchase) {
    FreshItems fresh;
    ItemInfo& upgrade =
        ItemInfo::RegisterMe({.type = "a_free_varadodiz_1", .effects = {{"", 25, EffectMetaType::FREE_VARADODIZ}}});
    ItemInfo& bundle = ItemInfo::RegisterMe({.type = "store_riduvi_one_time_2", .effects = {{}, {}, {"", 100}}});
    ItemInfo::RegisterMe({.type = "stat_durire"});

    upgrade.SetOwned(1);
    GiveOneOffGift(upgrade);
    EXPECT_EQ(Calculator::bank().c, 25);
    upgrade.SetOwned(2);
    GiveOneOffGift(upgrade);
    EXPECT_EQ(Calculator::bank().c, 25);

    for (int count : {1, 2}) {
        bundle.SetOwned(count);
        GiveOneOffGift(bundle);
        EXPECT_EQ("stat_durire"_item->owned(), count * 100);
    }
}

using Gifts = WholeGame;

TEST_F(Gifts, ComeWithAPurchaseAlsoWithoutAScreen) {
    OpenWithoutScene();
    ItemInfo& upgrade = *"a_free_varadodiz_0"_item;
    MeetNeeds(upgrade);
    Calculator::GivePayment(upgrade.cost());
    double before = Calculator::bank().c;
    ASSERT_TRUE(Calculator::BuyItem(upgrade));
    EXPECT_EQ(Calculator::bank().c - before, upgrade.GetEffect(EffectMetaType::FREE_VARADODIZ)->production);
}

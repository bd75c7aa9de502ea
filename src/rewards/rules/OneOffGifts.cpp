#include "rewards/rules/OneOffGifts.h"

#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"

namespace game {

using enum EffectMetaType;

namespace {

OneOffGift GiftOf(const ItemInfo& item) {
    const std::string& id = item.GetId();
    auto amountOf = [&](EffectMetaType type) {
        const Effect* effect = item.GetEffect(type);
        return effect ? effect->production : 0;
    };
    // This bundle can be bought again and again. The others bring their gift only with the first purchase.
    if (id == "store_riduvi_one_time_2"_id) return {.logits = item.effects.size() > 2 ? item.effects[2].production : 0};
    if (item.owned() > 1) return {};
    if (id.starts_with("a_free_varadodiz")) return {.amount = Cry::MakeC(amountOf(FREE_VARADODIZ))};
    if (id.starts_with("a_free_logits")) return {.logits = amountOf(FREE_LOGITS)};
    if (id.starts_with("a_free_level_point") || id.starts_with("store_riduvi_one_time"))
        return {.levelPoints = amountOf(FREE_LEVEL_POINT)};
    if (id == "a_ideabit_compiler"_id) return {.amount = Cry::MakeG(2.0)};
    return {};
}

}   // namespace

OneOffGift GiveOneOffGift(const ItemInfo& item) {
    OneOffGift gift = GiftOf(item);
    if (gift.IsNothing()) return gift;
    if (!gift.amount.IsZero()) Calculator::GivePayment(gift.amount);
    if (gift.logits > 0) "stat_durire"_item->ModifyOwned(gift.logits);
    if (gift.levelPoints > 0) "stat_level_points"_item->ModifyOwned(gift.levelPoints);
    SaveSystem::QueueSaveAtEndOfFrame();
    OnOneOffGift.Raise(item, gift);
    return gift;
}

}   // namespace game

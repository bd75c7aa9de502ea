#include "rewards/rules/OneOffGifts.h"

#include "engine/base/Log.h"
#include "items/ItemLiterals.h"
#include "rewards/rules/Grants.h"

namespace game {

namespace {

OneOffGift GiftOf(const ItemInfo& item) {
    using enum EffectMetaType;
    using enum Reward::Kind;
    const std::string& id = item.GetId();
    auto amountOf = [&](EffectMetaType type) {
        const Effect* effect = item.GetEffect(type);
        return effect ? effect->production : 0;
    };
    // This bundle can be bought again and again. The others bring their gift only with the first purchase.
    if (id == "store_riduvi_one_time_2"_id) return {Logits, item.effects.size() > 2 ? item.effects[2].production : 0};
    if (item.owned() > 1) return {};
    if (id.starts_with("a_free_varadodiz")) return {Varadodiz, amountOf(FREE_VARADODIZ)};
    if (id.starts_with("a_free_logits")) return {Logits, amountOf(FREE_LOGITS)};
    if (id.starts_with("a_free_level_point") && !item.GetEffect(FREE_LEVEL_POINT)) engine::LogError("NO EFFECT FOUND");
    if (id.starts_with("a_free_level_point") || id.starts_with("store_riduvi_one_time"))
        return {LevelPoints, amountOf(FREE_LEVEL_POINT)};
    if (id == "a_ideabit_compiler"_id) return {Knowledge, 2};
    return {};
}

}   // namespace

void GiveOneOffGift(const ItemInfo& item) {
    OneOffGift gift = GiftOf(item);
    if (!(gift.amount > 0)) return;
    // The player has the level points of an upgrade for as long as they own it: ResearchChips counts them.
    if (gift.kind != Reward::Kind::LevelPoints) Grants::GiveUnseen(gift.kind, gift.amount);
    OnOneOffGift.Raise(item, gift);
}

}   // namespace game

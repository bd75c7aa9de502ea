/*
 * Pays the prizes of a mission and supplies their icons and amount texts. ClaimPrize calls Collect
 * on each prize; the overrides first charge a price or check the prize, then pass on to
 * Prize::Collect, which hands it to Grants. MakePrize has to choose the right class, since a plain
 * Prize of the same kind would skip those steps.
 */
#include "missions/rules/Prize.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/MissionData.h"
#include "online/rules/telemetry/Analytics.h"
#include "text/ReadableNumbers.h"

namespace MissionsV2 {

using namespace game;
using enum Reward::Kind;
using engine::FindSprite;
using engine::Sprite;

void ClaimPrize(Mission& mission) {
    // The flag is set before anything is paid, so a second claim, even one made during the
    // payment, pays nothing.
    if (std::exchange(mission.collected, true)) return;
    for (const auto& prize : mission.prizes) prize->Collect(mission);
}

std::unique_ptr<Prize> MakePrize(Reward::Kind kind, BigNumber amount, std::string id) {
    if (kind == Unlock) return std::make_unique<ProgressBarUnlockPrize>(std::move(id));
    // The amount is cut to a whole number: 2.9 boxes become 2, and 0.5 becomes 0, which Collect
    // then refuses.
    if (kind == Geode) return std::make_unique<GeodePrize>(std::move(id), int(amount.ToDouble()));
    if (kind == Star) return std::make_unique<StarPrize>(std::move(id), int(amount.ToDouble()));
    return std::make_unique<Prize>(kind, amount, std::move(id));
}

void Prize::Collect(const Mission& mission) const {
    Grants::Give({.kind = kind, .amount = amount, .id = id, .reason = Grant::Reason::Mission});
    if (kind == Varadodiz && !mission.id.empty())
        Analytics::LogMissionVaradodizRewardV2(mission.ChapterId, mission.id, amount.ToDouble());
}

const Sprite* Prize::GetIcon() const {
    if (kind != Varadodiz) return Reward::Of(kind).Icon(id);
    // There are three pictures: amounts up to 1 show the first, up to 2 the second, and anything
    // above, such as 3 or 50, the one for 5.
    return FindSprite(fmt::format("sprites/ui/reward-{}cube", amount <= 1 ? 1 : amount <= 2 ? 2 : 5));
}

std::string Prize::GetAmountText() const {
    return Reward::Of(kind).isSingle ? "" : MakeReadableNumber(amount, {.compact = true, .omitsZeros = true});
}

Reward::Kind KindOf(PrizeCurrency currency) {
    switch (currency) {
        case PrizeCurrency::ENTROPY: return Entropy;
        case PrizeCurrency::IDEA: return Ideas;
        case PrizeCurrency::VARADODIZ: return Varadodiz;
        case PrizeCurrency::ENTROBIT: return Metabits;
        case PrizeCurrency::DARK_MATTER: return DarkMatter;
        case PrizeCurrency::IDEABIT: return Knowledge;
        // Leaves the switch to share the return below with numbers outside the enum, such as the
        // unused 6.
        case PrizeCurrency::MUTAGEN: break;
    }
    return Mutagen;
}

Reward::Kind KindOf(SpecialCurrencyType currency) {
    return currency == SpecialCurrencyType::DURIRE        ? Logits
           : currency == SpecialCurrencyType::LEVEL_POINT ? LevelPoints
                                                          : Shards;
}

void ProgressBarUnlockPrize::Collect(const Mission& mission) const {
    MissionPrice price;
    // Only Cost objectives are charged; what a Collect objective asked for stays with the player.
    for (const Objective& objective : mission.objectives)
        if (objective.type == ObjectiveType::Cost) price.Add(objective.reqItemId.Id(), objective.reqAmount);
    // The price is summed up first and paid in one go, before the item is granted. With
    // Constants::SkipMissions the item comes without payment.
    if (!Constants::SkipMissions) price.Pay();
    Prize::Collect(mission);
    Analytics::LogFirstUpgrade(id, true);
}

void PrimaryLootboxPrize::Collect(const Mission& mission) const {
    if (!GameScene::IsMainSim())
        return engine::LogError("Primary lootbox rewards can only be collected in the Primary simulation.");
    // An amount below 1 or an id that the subclass doesn't list is logged, and nothing is granted.
    if (!IsValid()) return engine::LogError("Invalid Primary lootbox reward: {} x{}.", id, amount.ToDouble());
    Prize::Collect(mission);
}

const Sprite* PrimaryLootboxPrize::GetIcon() const {
    // Null for an unsupported id, so whoever draws the icon must be ready for none.
    return std::ranges::count(SupportedIds(), id) > 0 ? Reward::Of(kind).Icon(ResolveLootboxId()) : nullptr;
}

}   // namespace MissionsV2

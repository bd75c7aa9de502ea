#pragma once

#include "rewards/rules/Grants.h"

namespace engine {
struct Sprite;
}

// What chapter missions pay. Everything is credited in the moment of the claim, through the grants.
namespace MissionsV2 {

struct Mission;

// An amount of a reward, or one box or item.
class Prize {
public:
    Prize(game::Reward::Kind kind, game::BigNumber amount, std::string id = "")
        : kind(kind), amount(amount), id(std::move(id)) {}
    virtual ~Prize() = default;
    virtual void Collect(const Mission& mission) const;
    virtual const engine::Sprite* GetIcon() const;
    std::string GetAmountText() const;   // "" for a prize that isn't counted

    game::Reward::Kind kind;
    game::BigNumber amount;
    std::string id;   // the id of a box or an item; "" for an amount
};

std::unique_ptr<Prize> MakePrize(game::Reward::Kind kind, game::BigNumber amount, std::string id);

// Pays all prizes of a mission and marks it as collected. Does nothing for a mission that is collected already.
void ClaimPrize(Mission& mission);

// --- By name, for missions that are written in code

enum class PrizeCurrency : int { ENTROPY = 1, IDEA, VARADODIZ, ENTROBIT, DARK_MATTER, IDEABIT = 7, MUTAGEN };
game::Reward::Kind KindOf(PrizeCurrency currency);

struct CurrencyPrize final : Prize {
    CurrencyPrize(PrizeCurrency currencyType, game::BigNumber amount) : Prize(KindOf(currencyType), amount) {}
};

enum class SpecialCurrencyType : int { DURIRE = 1, LEVEL_POINT, SINGULARITY_SHARD };
game::Reward::Kind KindOf(SpecialCurrencyType currency);

struct SpecialCurrency final : Prize {
    SpecialCurrency(SpecialCurrencyType currencyType, double amount) : Prize(KindOf(currencyType), amount) {}
};

struct LeaderboardScorePrize final : Prize {
    explicit LeaderboardScorePrize(double amount) : Prize(game::Reward::Kind::EventScore, amount) {}
};

// A box that is opened at once.
struct LootboxPrize final : Prize {
    explicit LootboxPrize(std::string lootboxId) : Prize(game::Reward::Kind::Lootbox, 1, std::move(lootboxId)) {}
};

struct CardPrize final : Prize {
    explicit CardPrize(std::string itemId) : Prize(game::Reward::Kind::Card, 1, std::move(itemId)) {}
};

struct BadgeUnlockPrize final : Prize {
    explicit BadgeUnlockPrize(std::string itemId) : Prize(game::Reward::Kind::Badge, 1, std::move(itemId)) {}
};

// --- Prizes that do more than to pay

// Takes what the mission's Cost objectives asked for, and brings the item.
struct ProgressBarUnlockPrize final : Prize {
    explicit ProgressBarUnlockPrize(std::string itemId) : Prize(game::Reward::Kind::Unlock, 1, std::move(itemId)) {}
    void Collect(const Mission& mission) const override;
};

// Boxes for the stock of another simulation, where the player opens them later.
struct PrimaryLootboxPrize : Prize {
    using Prize::Prize;
    void Collect(const Mission& mission) const override;
    const engine::Sprite* GetIcon() const override;

    virtual std::vector<std::string_view> SupportedIds() const = 0;
    bool IsValid() const { return amount >= 1 && std::ranges::count(SupportedIds(), id) > 0; }
    std::string ResolveLootboxId() const { return game::Grants::ResolveBoxId(id); }
};

struct GeodePrize final : PrimaryLootboxPrize {
    explicit GeodePrize(std::string lootboxId = "gold", int amount = 1)
        : PrimaryLootboxPrize(game::Reward::Kind::Geode, amount, std::move(lootboxId)) {}
    std::vector<std::string_view> SupportedIds() const override { return {"gold", "diamond"}; }
};

struct StarPrize final : PrimaryLootboxPrize {
    explicit StarPrize(std::string lootboxId = "yellow_dwarf", int amount = 1)
        : PrimaryLootboxPrize(game::Reward::Kind::Star, amount, std::move(lootboxId)) {}
    std::vector<std::string_view> SupportedIds() const override {
        return {"yellow_dwarf", "blue_giant", "s2_yellow_dwarf", "s2_blue_giant"};
    }
};

}   // namespace MissionsV2

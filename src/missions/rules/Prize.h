#pragma once

#include "core/BigNumber.h"

namespace engine {
struct Sprite;
}

// What chapter missions pay. Everything is credited in the moment of the claim, through the grants.
namespace MissionsV2 {

struct Mission;

class Prize {
public:
    virtual ~Prize() = default;
    virtual void Collect(const Mission& mission) const = 0;
    virtual const engine::Sprite* GetIcon() const = 0;
    virtual std::string GetAmountText() const { return ""; }   // "" for what isn't counted
};

// Pays all prizes of a mission and marks it as collected; nothing for one that is.
void ClaimPrize(Mission& mission);

enum class PrizeCurrency : int { ENTROPY = 1, IDEA, VARADODIZ, ENTROBIT, DARK_MATTER, IDEABIT = 7, MUTAGEN };

struct CurrencyPrize final : Prize {
    CurrencyPrize(PrizeCurrency currencyType, game::BigNumber amount) : currencyType(currencyType), amount(amount) {}
    void Collect(const Mission& mission) const override;
    const engine::Sprite* GetIcon() const override;
    std::string GetAmountText() const override;

    PrizeCurrency currencyType;
    game::BigNumber amount;
};

enum class SpecialCurrencyType : int { DURIRE = 1, LEVEL_POINT, SINGULARITY_SHARD };

struct SpecialCurrency final : Prize {
    SpecialCurrency(SpecialCurrencyType currencyType, double amount) : currencyType(currencyType), amount(amount) {}
    void Collect(const Mission& mission) const override;
    const engine::Sprite* GetIcon() const override;
    std::string GetAmountText() const override;

    SpecialCurrencyType currencyType;
    double amount;
};

struct LeaderboardScorePrize final : Prize {
    explicit LeaderboardScorePrize(double amount) : amount(amount) {}
    void Collect(const Mission& mission) const override;
    const engine::Sprite* GetIcon() const override;
    std::string GetAmountText() const override;

    double amount;
};

// A box that is opened at once.
struct LootboxPrize final : Prize {
    explicit LootboxPrize(std::string lootboxId) : lootboxId(std::move(lootboxId)) {}
    void Collect(const Mission& mission) const override;
    const engine::Sprite* GetIcon() const override;

    std::string lootboxId;
};

struct ItemPrize : Prize {
    explicit ItemPrize(std::string itemId) : itemId(std::move(itemId)) {}
    const engine::Sprite* GetIcon() const override;

    std::string itemId;
};

struct CardPrize final : ItemPrize {
    using ItemPrize::ItemPrize;
    void Collect(const Mission& mission) const override;
};

struct BadgeUnlockPrize final : ItemPrize {
    using ItemPrize::ItemPrize;
    void Collect(const Mission& mission) const override;
};

// Takes what the mission's Cost objectives asked for, and brings the item.
struct ProgressBarUnlockPrize final : ItemPrize {
    using ItemPrize::ItemPrize;
    void Collect(const Mission& mission) const override;
};

// Boxes for the stock of another simulation, where the player opens them later.
struct PrimaryLootboxPrize : Prize {
    PrimaryLootboxPrize(std::string lootboxId, int amount) : lootboxId(std::move(lootboxId)), amount(amount) {}
    void Collect(const Mission& mission) const override;
    const engine::Sprite* GetIcon() const override;
    std::string GetAmountText() const override;

    virtual std::vector<std::string_view> SupportedIds() const = 0;
    bool IsValid() const { return amount >= 1 && std::ranges::count(SupportedIds(), lootboxId) > 0; }
    std::string ResolveLootboxId() const;

    std::string lootboxId;
    int amount;
};

struct GeodePrize final : PrimaryLootboxPrize {
    using PrimaryLootboxPrize::PrimaryLootboxPrize;
    std::vector<std::string_view> SupportedIds() const override { return {"gold", "diamond"}; }
};

struct StarPrize final : PrimaryLootboxPrize {
    using PrimaryLootboxPrize::PrimaryLootboxPrize;
    std::vector<std::string_view> SupportedIds() const override {
        return {"yellow_dwarf", "blue_giant", "s2_yellow_dwarf", "s2_blue_giant"};
    }
};

}   // namespace MissionsV2

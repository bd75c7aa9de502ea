#pragma once

#include "economy/Calculator.h"
#include "economy/PurchaseAdvice.h"

namespace game {

// What rules of preference may look at in an upgrade of the reality engine. The effect is its first one.
struct PriorityContext {
    std::string_view itemId, effectId;
    bool hasEffect = false;
    EffectMetaType effectType = EffectMetaType::STANDARD;
    double production = 0;
    bool isTimeBased = false;
    int owned = 0;
    int oomsDiff = 0;     // by how many powers of ten the bank exceeds the price
    int gardenRank = 0;   // how its garden stands among the three of its currency: 1 is the best, 0 for no garden
};

// Chooses the next upgrade of the reality engine.
struct RealityEngineAdvisor {
    enum class Mode { Preferred, Cheapest };
    Mode mode = Mode::Preferred;

    // Higher is preferred. Without a rule all are alike, and what costs least of the bank comes first.
    std::function<int(const PriorityContext&)> priority;
    std::optional<int> stackPriorityLimit;   // upgrades that are owned more often come after all others
    float gardenLevelsWeight = 1, gardenIncomeWeight = 1;

    struct Question {
        Cry bank = Calculator::bank();
        bool anyCost = false;                        // also counts upgrades that the bank doesn't pay yet
        CurrencyType currency = CurrencyType::ZEZ;   // metabits or knowledge; ZEZ for whatever it costs
        std::function<bool(const ItemInfo&)> filter{};
        std::string_view start{};   // this upgrade takes the place of whatever was chosen before it
    };
    // The engine itself and the compiler of knowledge are the answer also while they can't be paid, as long as
    // something before them can: the player is to save for them.
    PotentialPurchase GetPotentialPurchase(const Question& question) const;
    PriorityContext ContextOf(const ItemInfo& item) const;

private:
    bool ChooseOverNode(const PotentialPurchase& next, const PotentialPurchase& best, const Question& question) const;
    bool IsPreferredNode(const PotentialPurchase& next, const PotentialPurchase& best) const;
    int GardenRank(EffectMetaType type) const;
};

}   // namespace game

#pragma once

#include "engine/base/Lasting.h"
#include "items/EventData.h"
#include "nanobots/rules/BuyPass.h"

// What nanobots buy in each simulation. All go the same way: first a generator that is new, then what there is one of,
// then more of what can be paid; whoever is still idle waits at a generator that can't be paid yet.
namespace game {

std::unique_ptr<BuyPass> MakeBuyer(SimulationOrigin simulation);

// Buys only generators that the player has bought before, in some universe, and follows the order of the stores.
class MainAutomationManager final : public BuyPass {
public:
    MainAutomationManager();
    ItemInfo* Home() const override;
    void OnReset() override;

private:
    void ChooseTargets(int buyers) override;

    UnownedItems ideaGenerators, entropyGenerators, research;
};

// An event has up to four currencies, and the later ones go first. Its first generators and trophies are left to the
// player until the last badge is won.
class EventAutomationManager final : public BuyPass {
public:
    explicit EventAutomationManager(LTEData event);
    ItemInfo* Home() const override;   // the cheapest item, unless the event names one
    void OnReset() override;

private:
    struct Lane {
        Cry::FieldSelector slot;
        ItemInfoMatcher generators;
        UnownedItems unowned;
    };
    void ChooseTargets(int buyers) override;
    bool MayBuyFirstOnes() const;
    std::vector<ItemInfo*> OwnedByOutput(const Lane& lane) const;

    LTEData event;
    std::vector<Lane> lanes;   // the last currency first
    UnownedItems research;
    ItemInfoMatcher priced;
    mutable engine::Ref<ItemInfo> cheapest;   // stays the same in a visit, though each purchase raises prices
};

// Buys only what the player was introduced to, and takes the ranks that its purchases earn.
class BeyondAutomationManager final : public BuyPass {
public:
    BeyondAutomationManager();
    ItemInfo* Home() const override;
    void OnReset() override;

    inline static engine::Event<ItemInfo&> OnRankedUp;   // by one rank or by several

private:
    void ChooseTargets(int buyers) override;
    void AfterGeneratorPurchase(ItemInfo& item) override;

    ItemInfoMatcher generators;
    UnownedItems unownedGenerators, trophies;
};

// Buys only what the player was introduced to. It follows the dinosaurs' store, and collects the mutagen that its
// purchases earn.
class MesoAutomationManager final : public BuyPass {
public:
    MesoAutomationManager();
    ItemInfo* Home() const override;
    void OnReset() override { unownedGenerators.Forget(); }

    // The rows of the store, sorted anew. Until somebody sets this, the dearest generator comes first.
    inline static engine::Lasting<std::function<std::vector<ItemInfo*>()>> sortedStore;
    inline static engine::Event<ItemInfo&> OnScienceCollected;

private:
    void ChooseTargets(int buyers) override;
    void AfterGeneratorPurchase(ItemInfo& item) override;
    std::vector<ItemInfo*> StoreRows() const;

    ItemInfoMatcher generators;
    UnownedItems unownedGenerators;
};

}   // namespace game

#pragma once

#include "items/ItemInfo.h"

namespace game {

// What the two artifact stores sell, for logits or for Varadodiz: artifacts, each of which opens a tile of a tree, and
// customisations, which are worn or heard.
class Artifacts {
public:
    // The owned amount of a customisation.
    static constexpr int DurireCount_NotOwned = 0, DurireCount_Enabled = 1, DurireCount_Disabled = 2;
    // Something was bought, put on or taken off.
    inline static engine::Event<ItemInfo&> OnCosmeticChange;

    static ItemInfo& GetDurireItemInfo();   // its owned amount is the player's logits
    static bool AreLogitsUnlocked();
    // Says what logits are for, to a player who gets some before their store opens. "" once it is open.
    static std::string WhatLogitsAreFor();

    // --- The shelves
    enum class Section { Primary, Dinosaurs, Beyond, Cosmetic, NanobotSkin, Sound, Profile };
    static std::optional<Section> SectionOf(const ItemInfo& item);   // none for an item that no store lists
    static bool IsSectionOpen(Section section);                      // the player has met what its items are for
    // The items that a store has tiles for, sorted by the level that they need.
    static std::vector<ItemInfo*> Listed(bool isCubeStore);
    static std::optional<SimulationOrigin> OriginOf(const ItemInfo& item);

    // --- One item
    static bool IsArtifact(const ItemInfo& item) { return item.ContainsMetaTag(MetaTag::STORE_NODE); }
    static bool CanBeWorn(const ItemInfo& item);
    static bool IsWorn(const ItemInfo& item) { return CanBeWorn(item) && item.OwnedInt() == DurireCount_Enabled; }
    static std::string GetStoreItemCatigoryText(const ItemInfo& item);

    static bool CostsVaradodiz(const ItemInfo& item) { return item.baseCost.c > 0; }
    // The price behind its currency's sign.
    static std::string PriceText(const ItemInfo& item, std::string_view between = "");
    static bool CanAfford(const ItemInfo& item);

    static bool IsLocked(const ItemInfo& item);   // one of the item's requirements isn't exceeded
    // Whether the item's tile shows a lock instead of the price. The price shows once the item's level is reached, even
    // if something else is missing.
    static bool ShowsLock(const ItemInfo& item);
    struct Level {
        SimulationOrigin simulation;
        double required, current;
    };
    static std::optional<Level> LevelOf(const ItemInfo& item);   // the level or rank that the item asks for
    static bool IsNameHidden(const ItemInfo& item);              // names are hidden while their level is far away

    // The tile of the running simulation that the item opens; null if there is none.
    static ItemInfo* GetArtifactNodeInCurrentScene(const ItemInfo& item);
    // The unowned artifact that a tile waits for; null if there is none.
    static ItemInfo* MissingFor(const ItemInfo& node);

    // --- Buying and wearing. Both save.
    enum class Outcome { Bought, TooDear, NotForSale };
    static Outcome Buy(ItemInfo& item);
    static void ToggleWorn(ItemInfo& item);
    // If this item is worn, takes off all that can't be worn together with it.
    static void AdjustVariants(const ItemInfo& item);

    // --- The confirmation
    enum class Offer {
        Buy,
        ViewNode,       // the tile that the item opens
        ViewRequired,   // the tile that the item needs
        ViewJukebox,
        Move,   // the way to the item's simulation
    };
    static std::vector<Offer> OffersFor(const ItemInfo& item);
    static ItemInfo* RequiredTile(const ItemInfo& item);   // the item's second requirement; null if there is none
    struct Prerequisite {
        std::string text;
        bool locked;
    };
    static std::vector<Prerequisite> PrerequisitesOf(const ItemInfo& item);

    // --- What all owned items of a store give together
    struct Boosts {
        double entropy = 1, ideas = 1, speed = 1;
    };
    static Boosts CombinedBoosts(bool isCubeStore);
    static double GetCosmeticSimulationSpeed();
};

}   // namespace game

#pragma once

#include "core/Cry.h"
#include "engine/base/Vector.h"
#include "items/ItemParts.h"
#include "items/ItemSpriteReference.h"

namespace game {

// What an item is, as content files and tables write it down. The record in the game starts as a copy of it.
struct ItemDefinition {
    std::string type;          // the id
    std::string displayType;   // the item whose name and picture are shown, when not its own
    // What to show where the language has no text for the id. The description may be another text's term.
    std::string title, description;

    SimulationOrigin origin = SimulationOrigin::Invalid;
    CategoryType category = CategoryType::NONE;
    NodeType nodeType = NodeType::NONE;
    std::vector<MetaTag> tags;
    std::vector<Effect> effects;
    std::vector<Req> required;

    engine::Vector3 position{0, 0, 0};   // the place of its node in the tree
    float customSortOrder = 0;
    ItemSpriteReference spriteReference;
    int spriteIndex = 0;   // number of the picture, for items without a reference

    BigNumber startOwned;   // how many there are before a save is loaded
    Cry baseCost;
    Cry baseIncomeRate;         // per second and unit owned; of a progress bar, per cycle and unit
    float multiplier = 1.15f;   // how much dearer each unit makes the next
    CostMode costMode = CostMode::Exponential;
    bool isCurated = false;   // the price comes from a list of its own

    // Owned counts at which a progress bar reaches a level, and the science that each of them pays.
    std::vector<int> levels = {10, 25, 50, 100, 150, 250, 500, 600, 800, 1000, 2000, 5000};
    std::vector<int> collectionAward = {2, 4, 6, 10, 20, 40, 60, 80, 100, 150, 250, 500};
    // Of a progress bar, the first level that pays; of an upgrade of the reality engine, its price step in Varadodiz.
    double scienceStartSlot = -1;
    // The meaning of dVar3 depends on the kind of item: see the names that ItemInfo gives it.
    double dVar3 = 0;

    // The id of the item whose name, description and picture to show.
    const std::string& UseDisplayType() const { return displayType.empty() ? type : displayType; }
    // True for an item that earns every second, and can be bought again and again.
    bool IsGenerator() const { return category == CategoryType::UPGRADE || category == CategoryType::UPGRADE_TECH; }
    // What a tree of life sells: generators, what makes them better, and trophies.
    bool IsSoldInTree() const {
        using enum CategoryType;
        return IsGenerator() || category == RESEARCH || category == RESEARCH_TECH || category == TROPHY;
    }
    bool ContainsMetaTag(MetaTag tag) const { return std::ranges::find(tags, tag) != tags.end(); }
    const Effect* GetEffect(EffectMetaType effectType) const;   // the first of this kind, or null
    bool ContainsEffect(EffectMetaType effectType) const {
        return std::ranges::find(effects, effectType, &Effect::type) != effects.end();
    }
};

}   // namespace game

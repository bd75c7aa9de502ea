#pragma once

#include "core/SimulationOrigin.h"

namespace engine {
class DataFile;
struct Sprite;
}   // namespace engine

namespace game {

// One kind of loot box: a geode of the dinosaurs, or a star of the Beyond. content/tables/lootboxes.txt has them all,
// and explains the fields.
struct LootboxInfo {
    // Whether a factor multiplies what the player's rank gives, or is the amount itself.
    enum class ValueType { RankMultiplier, Fixed };

    std::string id;
    SimulationOrigin simulation = SimulationOrigin::Invalid;
    std::string locText, stackedLocText;
    int series = 0;
    int purchaseCost = 0;
    bool isInStore = false;
    int requiredRank = 0;

    ValueType mutagenValueType{}, cardValueType{}, epicCardValueType{}, rareCardValueType{};
    float minMutagenValue = 1, maxMutagenValue = 1;
    float cardValue = 1;
    float epicChance = 0, rareChance = 0;
    int epicCardValue = 1, rareCardValue = 1;

    int epicDraws = 1, mostRareDraws = 2;
    int maxUniqueCards = 3, minUniqueRecentCard = 2, maxUniqueRareCards = 1;
    bool isDuplicateCapped = false;

    float constellationChance = 0;
    int constellationAmount = 0;

    bool IsFree() const { return purchaseCost < 1; }
    std::string GetDisplayName(bool newLine = false) const;
    const engine::Sprite* sprite() const;

    static const std::vector<LootboxInfo>& All();
    static const LootboxInfo* Find(std::string_view id);   // finds a box of either simulation; null if there is none
    // Faults are reported; of two boxes with one id the first counts.
    static std::vector<LootboxInfo> Read(const engine::DataFile& file);
};

}   // namespace game

#include "rewards/rules/LootboxRolls.h"

#include "core/BySimulation.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionController.h"
#include "online/rules/telemetry/Analytics.h"
#include "rewards/rules/LootboxInfo.h"

namespace game {

using engine::random;
using enum LootboxInfo::ValueType;

namespace {

constexpr int MinScience = 20, MaxScienceBaseValue = 25;
constexpr float MinSciencePower = 1.8f, MaxSciencePower = 1.85f;
constexpr float MinDarkMatterPower = 1.05f, MaxDarkMatterPower = 1.15f;
constexpr float CardPower = 1.35f, CardPowerBeyond = 1.15f, EpicPower = 1.05f;
constexpr int MOST_CARDS_BY_RANK = 3000;

// How the contents of boxes grow with the rank: the powers, and the rank above which more epic cards come.
struct Growth {
    float cards, leastScience, mostScience;
    int epicsFrom;
};
constexpr Growth GEODES{CardPower, MinSciencePower, MaxSciencePower, 4};
constexpr Growth STARS{CardPowerBeyond, MinDarkMatterPower, MaxDarkMatterPower, 3};
constexpr BySimulation<Growth> GROWTH{.main = GEODES, .beyond = STARS};

// Works in single precision and cuts toward zero, since all amounts were balanced with such numbers.
int Power(int base, float exponent) { return base > 0 ? int(std::min(std::pow(float(base), exponent), 1e6f)) : 0; }

int CurrentRank() { return ItemInfo::GetCurrentRank(); }

int CompletedMissions() {
    MissionController* missions = MissionController::GetMissionController();
    return missions ? missions->currentRank().completed : 0;
}

// The stones of the first rank's missions have contents of their own. Any other geode that comes so early, by a code or
// at the end of the rank, is an ordinary one, or it would be empty.
bool IsTutorial(const LootboxInfo& info) {
    return GameScene::IsDinosaurSim() && info.id == "stone" && CompletedMissions() > 0 &&
           IsInitialMesoTutorialRank(CurrentRank(), ItemInfo::GetPrestigeRank());
}

std::vector<Cry> TutorialCurrency() {
    int completed = CompletedMissions();
    constexpr std::array MILESTONES = {Analytics::EVENT_DINO_LOOTBOX_1, Analytics::EVENT_DINO_LOOTBOX_2,
                                       Analytics::EVENT_DINO_LOOTBOX_3};
    if (completed >= 1 && completed <= 3) Analytics::LogEvent(MILESTONES[size_t(completed) - 1]);
    if (completed == 1) return {Cry::MakeF(800)};
    if (completed == 3) return {Cry::MakeC(1)};
    return {};
}

int CardsByRank(const LootboxInfo& info, std::string_view generatorID) {
    if (IsTutorial(info)) return CompletedMissions() == 2 ? 1 : 0;
    if (!RunningTraits().hasCards) return 1;
    if (!GameScene::IsBeyond()) return CalculateMesoCardBaseValue(CurrentRank());
    int rank = info.id == "beyond_rank_up" ? ItemInfo::FindItem(generatorID).maxLevelReached
               : info.series == 2          ? CurrentRank() - LAST_RANK_OF_SERIES_1
                                           : CurrentRank();
    return Power(rank, GROWTH->cards) + 1;
}

int GetEpicCardScalar() { return Power(CurrentRank() - GROWTH->epicsFrom, EpicPower); }

// Luck may add a fragment, then another, and so on up to `mostExtra`.
CardAward Fragments(int amount, int mostExtra) {
    int extra = 0;
    while (PassesChance(0.15f)) ++extra;
    return {.info = &*"stat_constellation_currency"_item,
            .quantity = amount + std::min(extra, mostExtra),
            .isBonus = extra > 0};
}

}   // namespace

bool PassesChance(float chance) { return float(random().Value()) <= chance; }

bool IsInitialMesoTutorialRank(int rank, int prestige) { return rank < 2 && prestige == 0; }

std::vector<Cry> GetCurrencyRewards(const LootboxInfo& info) {
    if (!RunningTraits().hasCards) return {};
    if (IsTutorial(info)) return TutorialCurrency();
    std::vector<Cry> rewards{Cry::MakeE(random().Range(GetMinScience(info), GetMaxScience(info)))};
    if (random().Range(0, 15) == 0) rewards.push_back(Cry::MakeC(random().Range(0, 3) + 1));
    return rewards;
}

int GetMinScience(const LootboxInfo& info) {
    if (info.mutagenValueType == Fixed) return int(info.minMutagenValue);
    if (!RunningTraits().hasCards) return 0;
    int base = Power(CurrentRank() - 2, GROWTH->leastScience) + MinScience;
    return int(info.minMutagenValue * float(base));
}

int GetMaxScience(const LootboxInfo& info) {
    if (info.mutagenValueType == Fixed) return int(info.minMutagenValue);
    int base = Power(CurrentRank() - 2, GROWTH->mostScience) + MaxScienceBaseValue;
    return int(info.maxMutagenValue * float(base));
}

int GetNumCardsInLootBox(const LootboxInfo& info, std::string_view generatorID) {
    if (info.cardValueType == Fixed) return int(info.cardValue);
    int count = CardsByRank(info, generatorID);
    if (count > MOST_CARDS_BY_RANK) engine::LogError("{} too large", count);
    return int(info.cardValue * float(std::min(count, MOST_CARDS_BY_RANK)));
}

int CalculateMesoCardBaseValue(int rank) { return Power(rank - 2, GEODES.cards) + 1; }

int GetNumEpicCardsInLootbox(const LootboxInfo& info) {
    return info.epicCardValue * (info.epicCardValueType == Fixed ? 1 : GetEpicCardScalar());
}

int GetNumRareCardsInLootbox(const LootboxInfo& info) {
    return info.rareCardValue * (info.rareCardValueType == Fixed ? 1 : GetEpicCardScalar());
}

bool AreFragmentsUnlocked() { return GameScene::IsBeyond() && CurrentRank() >= 3; }

std::vector<CardAward> GiveConstellationRewards(const LootboxInfo& info) {
    if (!PassesChance(info.constellationChance)) return {};
    return {Fragments(info.constellationAmount, std::numeric_limits<int>::max())};
}

CardAward GetDispatchConstellationAwards() { return Fragments(1, 3); }

CardAward GetDispatchCardReward(ItemInfo& card) {
    constexpr std::array BY_LEVEL = {5, 5, 5, 5, 5, 10, 10, 20, 20, 40, 40, 80, 125};
    int level = card.OwnedInt();
    bool isLevel = level == card.owned() && level >= 0 && level <= Constants::MAX_CARD_RANK;
    return {&card, BY_LEVEL[isLevel ? std::min(size_t(level), BY_LEVEL.size() - 1) : 0]};
}

CardAward GetPrestigeAward(int level) {
    size_t index = size_t(std::clamp(level - 1, 0, int(Calculator::cardsNeeded.size()) - 1));
    return {&**RunningTraits().cards.prestige, Calculator::cardsNeeded[index]};
}

}   // namespace game

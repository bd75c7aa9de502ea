/*
 * Holds the list of rewards and answers what each is called, how it looks and how it is paid.
 * MakeList writes a row for each kind, in which a slot, an item or a give function tells the way
 * of paying; InBank fills the rows of the bank's currencies from what FindCurrency knows of them.
 * All builds the list at its first use, and Of and Find look rows up in it by kind or by word.
 * Icon, Name and Use describe the reward itself, or a certain box or item when they get an id.
 */
#include "rewards/rules/Reward.h"

#include "core/Currencies.h"
#include "core/GameScene.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "rewards/rules/Grants.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/PrizeQueue.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"

namespace game {

using engine::Duration;

namespace {

// A currency has the word, the name and the sign of the simulation that counts in it.
Reward InBank(Reward::Kind kind, SimulationOrigin home, Cry::FieldSelector slot, const char* picture,
              const ItemInCode* waitsIn = nullptr, const char* use = nullptr) {
    // The home and the slot must lead to a known currency, since the result is used without a
    // check. This holds for the home Invalid too, with which Varadodiz is looked up.
    const Currency& currency = *FindCurrency(home, slot);
    // Without a use of its own, the row takes the currency's description. Mutagen and dark matter
    // bring a term and also an item, in which they wait outside their home.
    return {.kind = kind,
            .word = currency.word,
            .term = currency.name,
            .use = use ? use : currency.description,
            .picture = picture,
            .sign = currency.icon,
            .currency = currency.type,
            .slot = slot,
            .item = waitsIn,
            .home = home};
}

// Only whole points are added: an amount of 12.9 brings 12.
void GiveScore(const Grant& grant) {
    "stat_event_leaderboard_currency"_item->ModifyOwned(std::trunc(grant.amount.ToDouble()));
}

void GiveIncome(const Grant& grant) {
    constexpr int ICONS = 15;
    constexpr Duration SECOND = Duration::Seconds(1);
    // Only the amount and the origin come from the grant. The icons and both times are the same
    // for an income of 5 minutes and for one of 500.
    Grants::GiveRewardOfTime(grant.amount.ToDouble(), ICONS, SECOND, SECOND, grant.origin);
}

// Splits a theme into two grants of their own, so the science finds its way into the bank or the
// waiting item like any other grant of its kind. Both keep the reason and the origin of the theme,
// whose amount isn't read: it brings 50 of the science in any case. The box shows 1.7 seconds
// later, when the flight of the science is over.
void GiveTheme(const Grant& grant, Reward::Kind science, Reward::Kind box) {
    constexpr double SCIENCE = 50;
    constexpr Duration FLIGHT_OF_SCIENCE = Duration::Seconds(1.7);
    Grants::Give({.kind = science, .amount = SCIENCE, .reason = grant.reason, .origin = grant.origin});
    Grants::Give({.kind = box, .reason = grant.reason, .origin = grant.origin, .showsAfter = FLIGHT_OF_SCIENCE});
}

// Only boxes that another simulation opens can be kept.
void KeepBoxes(const Grant& grant) {
    // The stock is an item whose name ends in the id of the box, so a new kind of kept box needs
    // such an item. Without it nothing is added, and the log names the reward and the id.
    ItemInfo* stock = ItemInfo::FindItemOrNull("stat_event_leaderboard_" + grant.BoxId());
    if (stock) stock->ModifyOwned(grant.amount.ToDouble());
    else engine::LogError("{}: stat_event_leaderboard_{} not found", Reward::Of(grant.kind).word, grant.BoxId());
}

// The id is also the name of the picture's file. If there is no such sprite, MissingSprite answers
// for the same path, so the log or the screen can be traced to the id.
const engine::Sprite* BoxIcon(std::string_view id) {
    std::string path = fmt::format("sprites/boxes/{}", id);
    const engine::Sprite* sprite = engine::FindSprite(path);
    return sprite ? sprite : engine::MissingSprite(path);
}

// The id of the grant names the badge, and the amount isn't read.
void GiveBadge(const Grant& grant) {
    UnlockBadge(ItemInfo::FindItem(grant.id));
    PlayerStatistics::SubmitProfileStats(1);
}

// In the order of the kinds.
std::vector<Reward> MakeList() {
    using enum Reward::Kind;
    using enum Cry::FieldSelector;
    constexpr auto MAIN = SimulationOrigin::MainSimulation, DINOSAURS = SimulationOrigin::Dinosaurs,
                   BEYOND = SimulationOrigin::Beyond;
    // Of takes a row by the number of its kind, so a new kind needs its row at the same place in
    // both lists. Logits, for example, is kind 10 and stands at index 10. A row out of place would
    // make Of answer with a wrong reward, and nothing would report it.
    return {
        InBank(Entropy, MAIN, A, "sprites/ui/entropy"),
        InBank(Ideas, MAIN, B, "sprites/ui/idea"),
        InBank(Varadodiz, SimulationOrigin::Invalid, C, "sprites/ui/cube"),
        InBank(Metabits, MAIN, D, "sprites/uiNobake/entrobitTut"),
        InBank(Knowledge, MAIN, G, "sprites/uiNobake/ideabitTut"),
        InBank(Stardust, BEYOND, A, "sprites/atlases/SimulationShared/stat_stardust_tap"),
        InBank(Energy, BEYOND, B, "sprites/atlases/SimulationShared/stat_energy"),
        InBank(Sentience, BEYOND, F, "sprites/atlases/SimulationShared/stat_sentience"),
        InBank(Mutagen, DINOSAURS, E, "sprites/atlases/SimulationShared/stat_science", &"stat_stored_muta"_item,
               "seg_claim_mutagen"),
        InBank(DarkMatter, BEYOND, E, "sprites/atlases/SimulationShared/stat_dark_matter", &"stat_stored_dark"_item,
               "seg_claim_dark_matter"),
        {.kind = Logits,
         .word = "logits",
         .term = "w_logits",
         .use = "seg_claim_logits",
         .picture = "sprites/atlases/SimulationShared/stat_durire",
         .sign = logitCurrencyText,
         .currency = CurrencyType::LOGIT,
         .item = &"stat_durire"_item},
        // ResearchChips counts these from the chapter missions that paid them, and takes back any others.
        {.kind = LevelPoints,
         .word = "level_points",
         .term = "stat_level_points",
         .picture = "sprites/uiNobake/_levelPoint",
         .sign = levelPointText,
         .currency = CurrencyType::LEVELPOINT,
         .item = &"stat_bonus_level_points"_item},
        {.kind = Shards,
         .word = "shards",
         .term = "stat_singularity_shard",
         .picture = "sprites/uiNobake/singularity_shard",
         .sign = singularityShardText,
         .currency = CurrencyType::SINGULARITY_SHARD,
         .item = &"stat_singularity_shard"_item},
        {.kind = EventScore,
         .word = "points",
         .term = "ach_science",
         .picture = "sprites/atlases/SimulationShared/stat_event_leaderboard_currency",
         .sign = eventCurrencyText,
         .currency = CurrencyType::EVENT,
         .give = GiveScore},

        // Time and other gifts
        {.kind = Income, .word = "income", .term = "reward_income", .picture = "ui/rewards/income", .give = GiveIncome},
        {.kind = Boost,
         .word = "boost",
         .term = "reward_boost",
         .picture = "ui/rewards/boost",
         .give = [](const Grant& grant) { Grants::GiveIncomeBoost(grant.amount.ToDouble()); }},
        {.kind = TimeFlux,
         .word = "time_flux",
         .term = "reward_time_flux",
         .picture = "ui/rewards/time_flux",
         .give = [](const Grant&) { Grants::InstantTimeFlux(); }},
        {.kind = Shark,
         .word = "shark",
         .term = "reward_shark",
         .picture = "ui/rewards/shark",
         .give = [](const Grant&) { Grants::GiveShark(); }},
        {.kind = DinoTheme,
         .word = "dino_theme",
         .term = "reward_dino_theme",
         .picture = "ui/rewards/dino_theme",
         .give = [](const Grant& grant) { GiveTheme(grant, Mutagen, Geode); }},
        {.kind = BeyondTheme,
         .word = "beyond_theme",
         .term = "reward_beyond_theme",
         .picture = "ui/rewards/beyond_theme",
         .give = [](const Grant& grant) { GiveTheme(grant, DarkMatter, Star); }},

        // Boxes and items
        {.kind = Geode,
         .word = "geode",
         .term = "reward_geode",
         .use = "seg_claim_lootbox_mv",
         .picture = "ui/rewards/geode",
         .sign = goldGeodeText,
         .give = KeepBoxes},
        {.kind = Star,
         .word = "star",
         .term = "reward_star",
         .use = "seg_claim_lootbox_beyond",
         .picture = "ui/rewards/star",
         .sign = yellowDwarfText,
         .give = KeepBoxes},
        {.kind = Lootbox,
         .word = "lootbox",
         .give = [](const Grant& grant) { PrizeQueue::GrantBox(grant.id, int(grant.amount.ToDouble())); },
         .isSingle = true},
        {.kind = Card,
         .word = "card",
         .give =
             [](const Grant& grant) {
                 // The cast drops a fraction, so an amount of 2.7 grants 2 copies.
                 PrizeQueue::GrantCard(ItemInfo::FindItem(grant.id), int(grant.amount.ToDouble()));
             },
         .isSingle = true},
        {.kind = Badge, .word = "badge", .give = GiveBadge, .isSingle = true},
        {.kind = Unlock,
         .word = "unlock",
         .give = [](const Grant& grant) { BringByMission(ItemInfo::FindItem(grant.id)); },
         .isSingle = true},
    };
}

}   // namespace

bool Reward::GoesIntoBank() const {
    // A slot without an item is paid into the bank in every simulation, as with Entropy. With an
    // item the home decides: Mutagen goes into the bank among the dinosaurs and is kept in
    // stat_stored_muta elsewhere. Logits have no slot, so the answer for them is false everywhere.
    return slot != Cry::FieldSelector::Invalid && (!item || home == GameScene::Simulation());
}

// The row's own picture serves when no id is given. Lootbox, Card, Badge and Unlock have none in
// their rows, so they need an id. For the three kinds of box the id is that of a box, for all
// others that of an item.
const engine::Sprite* Reward::Icon(std::string_view id) const {
    if (id.empty()) return engine::FindSprite(picture);
    return IsBox() ? BoxIcon(id) : ItemInfo::FindItem(id).icon();
}

std::string Reward::Name(std::string_view id) const {
    if (id.empty()) return LocalizedUiText::Get(term);
    if (!IsBox()) return ItemInfo::FindItem(id).DisplayName();
    const LootboxInfo* box = LootboxInfo::Find(id);
    // A box that LootboxInfo doesn't know has an empty name, so callers must be ready for one.
    return box ? box->GetDisplayName() : "";
}

// A reward without a term for its use, such as Shards, answers with an empty text.
std::string Reward::Use(std::string_view id) const {
    // Only logits name the store that takes them.
    return *use ? LocalizedUiText::Format(use, Utility::Highlighted(Name(id)), LocalizedUiText::Get("w_logit_store"))
                : "";
}

std::span<const Reward> Reward::All() {
    // Built at the first call and not when the program starts, because the rows need the
    // currencies. The list never changes afterwards, so references and pointers to its rows stay
    // valid.
    static const std::vector<Reward> list = MakeList();
    return list;
}

// The kind is the index, and it isn't checked: a number read from elsewhere must be a valid kind
// before it comes here.
const Reward& Reward::Of(Kind kind) { return All()[size_t(kind)]; }

const Reward* Reward::Find(std::string_view word) {
    // The word must match exactly, in case too. If two rows had the same word, the first would be
    // found.
    auto found = std::ranges::find(All(), word, &Reward::word);
    return found == All().end() ? nullptr : &*found;
}

}   // namespace game

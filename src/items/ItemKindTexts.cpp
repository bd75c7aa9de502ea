#include "items/ItemKindTexts.h"

#include "core/BySimulation.h"
#include "core/ConstantColors.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Garden.h"
#include "engine/base/Text.h"
#include "items/ItemCards.h"
#include "items/ItemLiterals.h"
#include "items/ItemSearches.h"
#include "items/ItemUnlocks.h"
#include "items/TrophyTexts.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"

namespace game {

using CategoryType::UPGRADE, CategoryType::RESEARCH, CategoryType::ACHIEVEMENT, CategoryType::UPGRADE_TECH,
    CategoryType::ASCENSION, CategoryType::STAT, CategoryType::TROPHY, CategoryType::GLITCH, CategoryType::DISPATCH;
using enum MetaTag;
using LocalizedUiText::Format;
using LocalizedUiText::Get;
using Utility::CapitalizeFirstLetter;

namespace {

struct TagTerm {
    MetaTag tag;
    const char* term;
};
const char* TermOfFirst(const ItemInfo& item, std::initializer_list<TagTerm> terms, const char* otherwise) {
    auto found = std::ranges::find_if(terms, [&](const TagTerm& term) { return item.ContainsMetaTag(term.tag); });
    return found == terms.end() ? otherwise : found->term;
}

bool IsOneOf(const ItemInfo& item, std::initializer_list<std::string_view> ids) {
    return std::ranges::find(ids, item.type) != ids.end();
}

std::string CardLevelText(const ItemInfo& card) {
    auto colored = [](const char* color, const char* term) {
        return fmt::format("<color=#{}>{}</color>", color, Get(term));
    };
    std::string rarity = IsEpicCardMetatype(card)   ? colored(Constants::COLOR_EPIC_HEX, "d_epic")
                         : IsPrestigeMetatype(card) ? colored("3bc6e3", "d_prestige")
                         : IsRareCardMetatype(card) ? colored(Constants::COLOR_RARE_HEX, "d_rare")
                                                    : Get("d_traits");
    return fmt::format("{} · {}", Format("w_level_number", card.OwnedInt()), rarity);
}

// Trophies that cost ideas, or need something that does, belong to the mind.
bool CostsIdeas(const ItemInfo& trophy) {
    return trophy.baseCost.b > 0 || std::ranges::any_of(trophy.required, [](const Req& req) {
               const ItemInfo* needed = req.GetMatchedId();
               return needed && needed->baseCost.b > 0;
           });
}

const char* TermOfProgressBar(const ItemInfo& bar) {
    const char* name = RunningTraits().bars.name;
    if (!GameScene::IsBeyond()) return name;
    return TermOfFirst(bar, {{BEYOND_CELESTIAL, "stype_celestial_body"}, {BEYOND_SENTIENCE, "stype_interstellar"}},
                       name);
}

const char* TermOfAchievement(const ItemInfo& achievement) {
    return TermOfFirst(achievement,
                       {{ACHIEVEMENT_SECRET, "w_secret_ach"},
                        {ACHIEVEMENT_BADGE, "w_badges"},
                        {ACHIEVEMENT_BADGE_INIVS, "w_badges"},
                        {ACHIEVEMENT_LEGACY, "w_legacy_achievement"},
                        {ACHIEVEMENT_NARRATOR, "tooltip_narrator_class"}},
                       "w_achievement");
}

const char* TermOfTrophy(const ItemInfo& trophy) {
    if (trophy.ContainsMetaTag(BEYOND_CONSTELLATION)) return "s_constellation";
    if (!GameScene::IsMainSim()) return "lte_trophy";
    return CostsIdeas(trophy) ? "w_tech" : "w_life";
}

constexpr BySimulation<const char*> GENERATOR_TERM{.main = "w_life", .event = "lte_generator"};
constexpr BySimulation<const char*> RESEARCH_TERM{.main = "w_zez", .event = "w_research"};

const char* TermOf(const ItemInfo& item) {
    if (IsLogitStoreNode(item)) {
        return TermOfFirst(item,
                           {{STORE_COSMETIC, "w_cosmetic"},
                            {STORE_PROFILE_ICON, "w_profile"},
                            {STORE_SOUNDPACK, "w_nanobots"},
                            {STORE_SOUND_OTHER, "w_nanobots"},
                            {STORE_NANOBOT_SKIN, "w_nanobot_skin"}},
                           "w_augment");
    }
    if (item.nodeType == NodeType::PROGRESS_BAR) return TermOfProgressBar(item);
    if (item.type == "s_voyager_golden_disc") return "lte_trophy";
    if (item.type == "s_deimos") return "s_astromission";
    if (IsOneOf(item, {"stat_47tucanae"_id, "stat_nearfar_3kpc_arm"_id, "stat_virgo_stream"_id,
                       "stat_magellanic_stream"_id})) {
        return "stype_interstellar";
    }
    if (IsOneOf(item,
                {"item_the_rock"_id, "item_the_rock_after"_id, "item_the_blackhole"_id, "item_the_blackhole_after"_id,
                 "item_exploration_hub"_id, "k_real_singularity"_id, "w_architects_lounge"}))
        return "w_anomaly";
    switch (item.category) {
        case UPGRADE: return *GENERATOR_TERM;
        case UPGRADE_TECH: return "w_civ";
        case ACHIEVEMENT: return TermOfAchievement(item);
        case RESEARCH: return *RESEARCH_TERM;
        case ASCENSION: return "a_ascension"_id;
        case STAT: return "a_module";
        case TROPHY: return TermOfTrophy(item);
        case GLITCH: return "w_anomaly";
        case DISPATCH: return "s_astromission";
        default: return "w_tech";
    }
}

// --- Tags

struct Trait {
    MetaTag tag;
    const char *icon, *color, *term;
    std::string Text() const {
        // A line breaks between traits, not within one.
        constexpr std::string_view JOINT = "\u00A0";
        std::string words = engine::ReplaceAll(CapitalizeFirstLetter(Get(term)), " ", JOINT);
        return fmt::format("{}{}<color=#{}>{}</color>", icon, JOINT, color, words);
    }
};

void AddFirst(std::vector<std::string>& texts, const ItemInfo& item, std::initializer_list<Trait> traits) {
    auto found = std::ranges::find_if(traits, [&](const Trait& trait) { return item.ContainsMetaTag(trait.tag); });
    if (found != traits.end()) texts.push_back(found->Text());
}

std::vector<std::string> DinosaurTraits(const ItemInfo& item) {
    using namespace Constants;
    std::vector<std::string> texts;
    if (item.ContainsMetaTag(DINO_CARNIVORE) && item.ContainsMetaTag(DINO_HERBIVORE)) {
        texts.push_back(Trait{DINO_CARNIVORE, "<sprite=19>", COLOR_DIETOMNI_HEX, "d_omnivore"}.Text());
    } else {
        AddFirst(texts, item,
                 {{DINO_CARNIVORE, "<sprite=21>", COLOR_DIETCARN_HEX, "d_carnivore2"},
                  {DINO_HERBIVORE, "<sprite=20>", COLOR_DIETHERB_HEX, "d_herbivore2"}});
    }
    AddFirst(texts, item,
             {{DINO_BIPEDAL, "<sprite=22>", COLOR_MOVEBI_HEX, "d_bipedal2"},
              {DINO_QUADRUPEDAL, "<sprite=23>", COLOR_MOVEQUAD_HEX, "d_quadrupedal2"},
              {DINO_FLIGHT, "<sprite=25>", COLOR_MOVEFLY_HEX, "d_parallel"},
              {DINO_AQUATIC, "<sprite=24>", COLOR_MOVEAQUA_HEX, "d_aquatic2"}});
    AddFirst(texts, item,
             {{DINO_TRIASSIC, "<sprite=16>", COLOR_AGE_HEX, "d_triassic2"},
              {DINO_JURASSIC, "<sprite=17>", COLOR_AGE_HEX, "d_jurassic2"},
              {DINO_CRETACEOUS, "<sprite=18>", COLOR_AGE_HEX, "d_cretaceous2"}});
    return texts;
}

std::vector<std::string> BeyondKinds(const ItemInfo& item) {
    std::vector<std::string> texts;
    if (item.ContainsMetaTag(BEYOND_CONSTELLATION) || item.ContainsMetaTag(BEYOND_HISTORIC) || NeedsMissionUnlock(item))
        return texts;
    for (MetaTag tag : item.tags) {
        if (item.nodeType == NodeType::MANAGER) {
            if (tag == BEYOND_SERIES_1)
                texts.push_back("<color=yellow>" + Format("stype_series_1", "<sprite name=series_1>") + "</color>");
            if (tag == BEYOND_SERIES_2)
                texts.push_back("<color=yellow>" + Format("stype_series_2", "<sprite name=series_2>") + "</color>");
        } else if (item.nodeType == NodeType::PROGRESS_BAR) {
            texts.push_back(BeyondMetaTagToName(tag));
        }
    }
    std::erase(texts, "");
    return texts;
}

// The garden of the item. It matters once there are upgrades for whole gardens.
std::vector<std::string> GardenOfLife(const ItemInfo& item) {
    using namespace Constants;
    constexpr std::array<Trait, GARDENS> LOOKS = {{{PRIMORDIAL_SOUP, "<sprite=88>", COLOR_SOUP_HEX, "d_primordial"},
                                                   {OCEAN_GARDEN, "<sprite=89>", COLOR_OCEAN_HEX, "d_ocean"},
                                                   {LAND_GARDEN, "<sprite=90>", COLOR_LAND_HEX, "d_land"},
                                                   {CIV_GARDEN, "<sprite=91>", COLOR_ANCIENT_HEX, "d_ancient"},
                                                   {MODERN_GARDEN, "<sprite=92>", COLOR_MODERN_HEX, "d_modern"},
                                                   {FUTURE_GARDEN, "<sprite=93>", COLOR_FUTURE_HEX, "d_future"}}};
    auto garden = GardenOf(item);
    if (!garden || !item.IsGenerator() || !"stat_ascend"_item->OwnsAnyAmountOf()) return {};
    return {LOOKS[size_t(*garden)].Text()};
}

}   // namespace

std::string GetCategoryText(const ItemInfo& item) {
    return item.nodeType == NodeType::MANAGER ? CardLevelText(item) : CapitalizeFirstLetter(Get(TermOf(item)));
}

std::string GetTagText(const ItemInfo& item) {
    constexpr BySimulation<std::vector<std::string> (*)(const ItemInfo&)> TAGS{
        .main = GardenOfLife, .dinosaurs = DinosaurTraits, .beyond = BeyondKinds};
    std::vector<std::string> texts = (*TAGS)(item);
    for (std::string& text : texts) text = "<nobr>" + text + "</nobr>";   // a line breaks between them only
    return fmt::format("{}", fmt::join(texts, "  "));
}

}   // namespace game

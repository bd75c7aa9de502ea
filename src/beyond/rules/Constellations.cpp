#include "beyond/rules/Constellations.h"

#include "economy/Calculator.h"
#include "engine/system/Resources.h"
#include "items/BeyondCards.h"
#include "items/ItemLiterals.h"
#include "rewards/rules/LootboxRolls.h"
#include "save/SaveSystem.h"
#include "text/LocalizedUiText.h"
#include "text/Utility.h"

namespace game {

// -- Figures

static ConstellationFigure ReadFigure(const engine::DataNode& node) {
    ConstellationFigure figure{node.Word(2), {}, {}};
    for (const engine::DataNode& line : node.Children()) {
        auto number = [&](size_t word) { return float(line.Number(word)); };
        if (line.Key() == "star") figure.stars.push_back({line.Word(1), {number(2), number(3)}, number(4), number(5)});
        else if (line.Key() != "lines") line.Report("expected \"star\" or \"lines\"");

        for (size_t word = 1; line.Key() == "lines" && line.Has(word); word += 2) {
            auto from = size_t(line.Int(word)), to = size_t(line.Int(word + 1));
            if (std::max(from, to) < figure.stars.size()) figure.lines.emplace_back(from, to);
            else line.Report("a line leads to a star that isn't there");
        }
    }
    return figure;
}

const ConstellationFigure& ConstellationFigure::Of(const ItemInfo& constellation) {
    static std::map<std::string, ConstellationFigure> figures = [] {
        std::map<std::string, ConstellationFigure> read;
        auto file = engine::resources().Data("sky/constellations");
        for (const engine::DataNode& node : *file) read.emplace(node.Word(1), ReadFigure(node));
        return read;
    }();
    return figures[constellation.type];
}

std::vector<std::vector<size_t>> ConstellationFigure::Waves() const {
    std::vector<std::vector<size_t>> waves;
    std::vector<bool> isReached(stars.size());
    std::vector<size_t> next;
    auto reach = [&](size_t star) {
        if (!isReached[star]) isReached[star] = true, next.push_back(star);
    };
    for (size_t first = 0; first < stars.size(); ++first) {
        for (reach(first); !next.empty();) {
            const std::vector<size_t>& wave = waves.emplace_back(std::exchange(next, {}));
            for (auto [from, to] : lines) {
                if (std::ranges::count(wave, from)) reach(to);
                if (std::ranges::count(wave, to)) reach(from);
            }
        }
    }
    return waves;
}

namespace Constellations {

enum Level { STARS = 1, FINISHED };   // what a constellation keeps among its levels

const std::vector<ItemInfo*>& All() {
    static const ItemInfoMatcher constellations([](const ItemInfo& item) {
        return item.ContainsMetaTag(MetaTag::BEYOND_CONSTELLATION) && item.levels.size() > FINISHED;
    });
    return constellations.Matches();
}

bool CheckUnlockRank() { return AreFragmentsUnlocked(); }

bool IsSkyOpen() {
    return CheckUnlockRank() && (Fragments() > 0 || "achievement_constellation"_item->OwnsAnyAmountOf());
}

int Fragments() { return std::max("stat_constellation_currency"_item->OwnedInt(), 0); }

int StarCount(const ItemInfo& constellation) { return constellation.levels[STARS]; }

bool IsWhole(const ItemInfo& constellation) { return constellation.owned() >= StarCount(constellation); }

// -- Lighting

static int MostToLight(const ItemInfo& constellation) {
    if (constellation.locked()) return 0;
    return std::clamp(StarCount(constellation) - constellation.OwnedInt(), 0, Fragments());
}

std::vector<int> Offers(const ItemInfo& constellation) {
    int most = MostToLight(constellation);
    return most > 1 ? std::vector{1, most} : std::vector<int>(size_t(most), 1);
}

int Light(ItemInfo& constellation, int stars) {
    stars = std::clamp(stars, 0, MostToLight(constellation));
    if (stars == 0) return 0;
    "stat_constellation_currency"_item->ModifyOwned(-stars);
    constellation.ModifyOwned(stars);
    CheckConstellationProgress();
    Calculator::SetRateCache();
    SaveSystem::SaveGame();
    return stars;
}

void CheckConstellationProgress() {
    int finished = 0;
    for (ItemInfo* constellation : All()) {
        if (!IsWhole(*constellation)) continue;
        constellation->levels[FINISHED] = 1;
        constellation->didShowCutscene = false;
        ++finished;
    }
    "stat_finished_constellation"_item->SetOwned(finished);
    "stat_finished_constellation_total"_item->SetOwned(int(All().size()));
}

static int CountForBank(bool (*counts)(const ItemInfo&)) {
    return int(std::ranges::count_if(
        All(), [&](const ItemInfo* each) { return each->type != "constellation_argo_navis"_id && counts(*each); }));
}

int GetFinishedConstellationNum() {
    return CountForBank([](const ItemInfo& each) { return each.IsFinishedConstellation() && each.HasRequiredRank(); });
}

int GetTotalNumberConstellations() {
    return CountForBank([](const ItemInfo& each) { return !each.locked(); });
}

// -- Observing

bool IsObserved(const ItemInfo& constellation) { return constellation.didShowCutscene; }

void Observe(const ItemInfo& constellation) {
    for (ItemInfo* each : All()) each->didShowCutscene = each == &constellation && !IsWhole(*each);
    SaveSystem::SaveGame();
}

// -- What they do

std::string GetConstellationTooltip(const ItemInfo& constellation) {
    constexpr const char *SPEED = "s_constellation_effect", *TAPS = "s_constellation_effect_click";
    constexpr const char* METEOR = "s_constellation_effect_gold_meteor";
    struct Bonus {
        const char *id, *subject, *sentence = SPEED;
    };
    // In the order of BeyondCards::ConstellationMultiplier.
    static constexpr Bonus BONUSES[] = {
        {"constellation_aquarius"_id, "stype_oort"},
        {"constellation_capricorn"_id, "stype_spacerock1"},
        {"constellation_sagittarius"_id, "stype_dwarf_planet"},
        {"constellation_scorpio"_id, "stype_celestial_body"},
        {"constellation_libra"_id, "stype_moon"},
        {"constellation_virgo"_id, "stype_spacerock2"},
        {"constellation_leo"_id, "stype_ice_planet"},
        {"constellation_cancer"_id, "stype_solid_planet"},
        {"constellation_gemini"_id, "s_reserachboost", "s_constellation_effect_research"},
        {"constellation_taurus"_id, "stype_gas_planet"},
        {"constellation_aries"_id, "stype_star"},
        {"constellation_pisces"_id, "s_click_power", TAPS},
        {"constellation_ursamajor"_id, "stype_main_sequence"},
        {"constellation_perseus"_id, "stype_nebula"},
        {"constellation_orion"_id, "stype_late_stage"},
        {"constellation_lynx"_id, "stype_super_earth"},
        {"constellation_ursaminor"_id, "stype_giant"},
        {"constellation_hercules"_id, "s_milky_way"},
        {"constellation_pegasus"_id, "stype_satellite"},
        {"constellation_cygnus"_id, "s_lootbox_black_hole"},
        {"constellation_cassiopeia"_id, "s_golden_asteroid", METEOR},
        {"constellation_auriga"_id, "s_lootbox_dwarf", "s_constellation_effect_red_dwarf"},
        {"constellation_lyra"_id, "stype_earth_like"},
        {"constellation_eridanus"_id, "stype_interstellar"},
        {"constellation_canismajor"_id, "stype_exoplanet"},
        {"constellation_hydra"_id, "s_click_power", TAPS},
        {"constellation_ara"_id, "stype_planetary"},
        {"constellation_serpens"_id, "stype_diffuse"},
        {"constellation_carina"_id, "stype_supernova"},
        {"constellation_vela"_id, "stype_cluster"},
        {"constellation_puppis"_id, "s_golden_asteroid", METEOR},
        {"constellation_ophiuchus"_id, "stype_galaxy"},
        {"constellation_andromeda"_id, "stype_spiral"},
        {"constellation_draco"_id, "stype_superstructure"},
        {"constellation_aquila"_id, "stype_elliptical"},
        {"constellation_pavo"_id, "stype_supercluster"},
        {"constellation_bootes"_id, "stype_void"},
        {"constellation_cetus"_id, "stype_universe"},
        {"constellation_centaurus"_id, "s_lootbox_white_dwarf", "s_constellation_effect_white_dwarf"},
        {"constellation_dorado"_id, "stype_genesis"},
        {"constellation_phoenix"_id, "stype_terminus"},
    };
    using LocalizedUiText::Format;
    auto name = [](const char* term) { return Utility::Highlighted(LocalizedUiText::Get(term)); };
    if (constellation.type == "constellation_argo_navis"_id) {
        return Format("s_constellation_effect_argo", name("constellation_carina"_id), name("constellation_vela"_id),
                      name("constellation_puppis"_id));
    }
    auto bonus = std::ranges::find(BONUSES, constellation.type, &Bonus::id);
    if (bonus == std::end(BONUSES)) return LocalizedUiText::Get("s_constellation_effect_none");
    float factor = BeyondCards::ConstellationMultiplier(int(bonus - BONUSES));
    bool isShare = std::string_view(bonus->sentence) == METEOR;
    return Format(bonus->sentence, name(bonus->subject),
                  isShare ? InPercent("+" + FormatNumber(factor * 100, "0.##")) : "x" + FormatNumber(factor, "0.##"));
}

}   // namespace Constellations

}   // namespace game

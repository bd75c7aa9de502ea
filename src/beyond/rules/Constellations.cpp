#include "beyond/rules/Constellations.h"

#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "engine/system/Resources.h"
#include "items/BeyondCards.h"
#include "items/ItemLiterals.h"
#include "rewards/rules/LootboxRolls.h"
#include "save/SaveSystem.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"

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

enum Level { STARS = 1, FINISHED };   // the item's levels in which a constellation keeps its state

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

int UsefulFragments() {
    bool isOfUse = std::ranges::any_of(All(), [](const ItemInfo* each) { return MostToLight(*each) > 0; });
    return isOfUse ? Fragments() : 0;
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

void GetContellationCount() {
    CheckConstellationProgress();
    engine::LogInfo("{}/{} constellations unlocked", "stat_finished_constellation"_item->OwnedInt(), All().size());
    SaveSystem::SaveGame();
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

// -- What a finished constellation does

std::string GetConstellationTooltip(const ItemInfo& constellation) {
    using LocalizedUiText::Format;
    auto name = [](const char* term) { return Utility::Highlighted(LocalizedUiText::Get(term)); };
    if (constellation.type == "constellation_argo_navis"_id) {
        return Format("s_constellation_effect_argo", name("constellation_carina"_id), name("constellation_vela"_id),
                      name("constellation_puppis"_id));
    }
    const BeyondCards::Constellation* bonus = BeyondCards::FindConstellation(constellation.type);
    if (!bonus) return LocalizedUiText::Get("s_constellation_effect_none");
    float factor = bonus->factor;
    return Format(
        bonus->sentence, name(bonus->subject),
        factor < 1 ? InPercent("+" + FormatNumber(factor * 100, "0.##")) : TimesText(FormatNumber(factor, "0.##")));
}

}   // namespace Constellations

}   // namespace game

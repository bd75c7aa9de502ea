#include "events/rules/GardenProgress.h"

#include "economy/Calculator.h"
#include "items/ItemLiterals.h"

namespace game {

LTEM_TreeProgress::LTEM_TreeProgress(int numPhases, std::vector<CategoryType> includeTypes,
                                     std::vector<std::string> excludeSpecificKeys)
    : numPhases(numPhases), includeTypes(std::move(includeTypes)), excludeSpecificKeys(std::move(excludeSpecificKeys)) {
    Calculator::OnItemBought.Connect(this, [this](ItemInfo&) { UpdateCount(); });
}

void LTEM_TreeProgress::UpdateCount() {
    owned = counted = 0;
    for (auto& [id, item] : ItemInfo::items()) {
        if (!std::ranges::count(includeTypes, item->category) || std::ranges::count(excludeSpecificKeys, id)) continue;
        if (item->origin != SimulationOrigin::Event) continue;
        ++counted;
        owned += item->OwnsAnyAmountOf();
    }
}

std::string LTEM_TreeProgress::GetVisStatus() const {
    return fmt::format("P={:.3f} (R={:.3f}): {} / {}", Share() * float(numPhases), Share(), owned, counted);
}

GardenPhase GardenPhase::At(double progress) {
    int phase = int(std::max(progress, 0.0));
    auto fraction = float(std::clamp(progress - phase, 0.0, 1.0));
    return fraction == 0 && phase > 0 ? GardenPhase{phase - 1, 1} : GardenPhase{phase, fraction};
}

GardenPhase GardenPhase::Sanitized(int maxPhases) const {
    return {std::max(std::min(shownPhase, maxPhases - 1), 0), shownPhaseU > 0 ? std::min(shownPhaseU, 1.f) : 0};
}

void GardenPhase::StepTowards(GardenPhase target, float step) {
    int way = (target.shownPhase > shownPhase) - (target.shownPhase < shownPhase);
    float goal = way == 0 ? target.shownPhaseU : way > 0 ? 1 : 0;
    step = std::clamp(step, 0.f, 1.f);
    shownPhaseU = shownPhaseU < goal ? std::min(shownPhaseU + step, goal) : std::max(shownPhaseU - step, goal);
    if (way != 0 && shownPhaseU == goal) *this = {shownPhase + way, 1 - goal};
}

// -- In the save

namespace LteModelSerialization {

bool SaveKey(std::string_view key, double value) {
    ItemInfo* statistic = ItemInfo::FindItemOrNull(key);
    if (statistic) statistic->SetOwned(value);
    else engine::LogError("Save to Key: '{}' failed! value={}", key, value);
    return statistic;
}

std::optional<double> LoadKey(std::string_view key) {
    if (const ItemInfo* statistic = ItemInfo::FindItemOrNull(key)) return statistic->owned();
    engine::LogError("Load from Key: '{}' failed!", key);
    return {};
}

std::optional<GardenPhase> LoadStateV2() {
    auto version = LoadKey("lte_stat_garden_version"_id), phase = LoadKey("lte_stat_garden_shown_phase"_id),
         fraction = LoadKey("lte_stat_garden_shown_phase_u"_id);
    if (!version || !phase || !fraction) return {};
    return GardenPhase{int(*phase), float(*fraction)};
}

bool SaveStateV2(GardenPhase state) {
    bool hasVersion = SaveKey("lte_stat_garden_version"_id, CURRENT_VERSION),
         hasPhase = SaveKey("lte_stat_garden_shown_phase"_id, state.shownPhase),
         hasFraction = SaveKey("lte_stat_garden_shown_phase_u"_id, state.shownPhaseU);
    return hasVersion && hasPhase && hasFraction;
}

}   // namespace LteModelSerialization

}   // namespace game

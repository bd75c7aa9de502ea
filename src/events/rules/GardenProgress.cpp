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

static std::optional<std::array<ItemInfo*, 3>> Keys() {
    std::array keys = {"lte_stat_garden_version"_item.OrNull(), "lte_stat_garden_shown_phase"_item.OrNull(),
                       "lte_stat_garden_shown_phase_u"_item.OrNull()};
    return std::ranges::count(keys, nullptr) ? std::nullopt : std::optional(keys);
}

std::optional<GardenPhase> LteModelSerialization::LoadStateV2() {
    auto keys = Keys();
    if (!keys) return {};
    auto [version, phase, fraction] = *keys;
    return GardenPhase{phase->OwnedInt(), float(fraction->owned())};
}

bool LteModelSerialization::SaveStateV2(GardenPhase state) {
    auto keys = Keys();
    if (!keys) return false;
    auto [version, phase, fraction] = *keys;
    version->SetOwned(CURRENT_VERSION);
    phase->SetOwned(state.shownPhase);
    fraction->SetOwned(state.shownPhaseU);
    return true;
}

}   // namespace game

/*
 * Holds the conversion factors and the default scale in one registry that all managers share.
 * Rules write factors into it under a base unit and a cleaned name; a CachedEngineUnit looks its
 * factor up there and keeps a share of it. Rules should therefore be registered before units are
 * cached.
 */
#include "beyond/sky/rules/Units.h"

#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

using namespace engine;

namespace game {

struct UnitRegistry {
    UnitsManager::UnitsScale defaultUnits;
    // Each factor is shared with the cached units that found it, so a new value reaches them
    // without another lookup.
    std::map<std::pair<BaseUnit, std::string>, std::shared_ptr<double>> factors;
};

static UnitRegistry& Registry() {
    static Lasting<UnitRegistry> registry;
    return registry;
}

UnitsManager::CachedEngineUnit::CachedEngineUnit(const UnitsManager* man, BaseUnit baseUnit, std::string_view fromUnit)
    : man(man), baseUnit(baseUnit), fromUnit(fromUnit) {
    Sync();
}

void UnitsManager::CachedEngineUnit::Sync() {
    const auto& factors = Registry().factors;
    // The scale is copied, unlike the factor, so a changed scale is seen only after another
    // Sync().
    scale = ResolveUnits(man.Get()).Of(baseUnit);
    auto found = factors.find({baseUnit, FixUnitName(fromUnit)});
    factor = found == factors.end() ? nullptr : found->second;
    if (factor) return;
    if (std::ranges::any_of(factors, [this](const auto& rule) { return rule.first.first == baseUnit; }))
        LogInfo("FAILED TO FIX MISSING CACHED FOR UNIT: '{}'", fromUnit);
    LogError("Missing conversion for {}: '{}'->engine units", baseUnit == BaseUnit::Meters ? "Meters" : "Seconds",
             fromUnit);
}

std::string UnitsManager::FixUnitName(std::string_view unitName) { return ToLower(Trim(unitName)); }

void UnitsManager::RegisterConversionRule(BaseUnit baseUnit, std::string_view fromUnit, double mult) {
    std::shared_ptr<double>& factor = Registry().factors[{baseUnit, FixUnitName(fromUnit)}];
    // An existing number is overwritten in place; replacing the pointer would cut off the units
    // that hold it.
    if (!factor) factor = std::make_shared<double>();
    *factor = mult;
}

UnitsManager::UnitsScale UnitsManager::ResolveUnits(const UnitsManager* optMan) {
    return optMan ? optMan->units : Registry().defaultUnits;
}

double UnitsManager::ConvertToEngineUnit(const UnitsManager* man, BaseUnit baseUnit, std::string_view fromUnit,
                                         double input) {
    // With a factor of 1e9 and a distance scale of 1e-9, an input of 2 gives 2 * 1e9 * 1e-9 = 2.
    return CachedEngineUnit(man, baseUnit, fromUnit).ConvertToUnitUnits(input);
}

void UnitsManager::OnCreate() {
    // The last global manager to be created sets the default scale.
    if (isGlobal) Registry().defaultUnits = units;
}

void UnitConversionRule::Register() const {
    for (const RuleDefinition& rule : rules)
        UnitsManager::RegisterConversionRule(rule.baseUnit, rule.fromUnitName, rule.toBaseUnit * masterScale);
}

}   // namespace game

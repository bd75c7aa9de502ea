#pragma once

#include "engine/scene/Component.h"

namespace game {

enum class BaseUnit : int { Meters, Seconds };

// Turns what astronomers write ("Gm", "d") into units of the engine: the amount, times the metres or seconds in its
// unit, times the scale. A manager may have a scale of its own; null stands for the global one. Rules and the global
// scale outlive their scene.
class UnitsManager final : public engine::Component {
public:
    struct UnitsScale {
        double Time = 1, Distance = 1;   // units of the engine in a second, and in a metre
        double Of(BaseUnit baseUnit) const { return baseUnit == BaseUnit::Meters ? Distance : Time; }

        // --- Called by nobody today

        double TimeToEngine(double seconds) const { return Time * seconds; }
        double DistanceToEngine(double metres) const { return Distance * metres; }
    };

    // A conversion that is looked up once. It follows changes of its rule.
    class CachedEngineUnit {
    public:
        CachedEngineUnit(const UnitsManager* man, BaseUnit baseUnit, std::string_view fromUnit);
        void Sync();   // looks the rule and the scale up again
        double ConvertToUnitUnits(double input) const { return (factor ? *factor : 1) * input * scale; }

    private:
        engine::Ref<const UnitsManager> man;
        BaseUnit baseUnit;
        std::string fromUnit;
        std::shared_ptr<const double> factor;
        double scale = 1;
    };

    UnitsScale units;
    bool isGlobal = false;

    static std::string FixUnitName(std::string_view unitName);   // trimmed, in lower case
    static void RegisterConversionRule(BaseUnit baseUnit, std::string_view fromUnit, double mult);
    static UnitsScale ResolveUnits(const UnitsManager* optMan);
    // A unit without a rule is logged and counts as 1.
    static double ConvertToEngineUnit(const UnitsManager* man, BaseUnit baseUnit, std::string_view fromUnit,
                                      double input);

    void OnCreate() override;
};

// Registers units when it is created. Register() can be called earlier, if units are needed before the garden is
// opened.
class UnitConversionRule final : public engine::Component {
public:
    struct RuleDefinition {
        std::string fromUnitName = "Gm";
        BaseUnit baseUnit = BaseUnit::Meters;
        double toBaseUnit = 1;
    };
    std::vector<RuleDefinition> rules;
    double masterScale = 1;

    void Register() const;
    void OnCreate() override { Register(); }
};

}   // namespace game

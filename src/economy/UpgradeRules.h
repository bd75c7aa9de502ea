#pragma once

#include "economy/Counters.h"

namespace game {

// How strong an upgrade is: one formula of content/economy/upgrades.txt. The top of that file explains the formulas.
class UpgradeRule {
public:
    // Groups are the headings of that file. An id without a line has the formula (1+p)^n.
    static const UpgradeRule& Find(std::string_view group, std::string_view id);

    BigNumber Value(double p, double n, const Counters& counters) const;

private:
    using Form = BigNumber (*)(double p, double n, BigNumber k);
    friend struct UpgradeRuleTable;
    static std::optional<UpgradeRule> Parse(std::string formula);

    Form form = nullptr;
    std::optional<Counter> counter;
    int decimals = 15;   // the result is rounded to so many
};

}   // namespace game

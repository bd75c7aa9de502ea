#pragma once

#include "core/Cry.h"

namespace game {

class ItemInfo;

// Why a generator earns what it earns, at one moment: income = base × owned × total.
struct ProductionBreakdown {
    struct Source {
        std::string name;
        BigNumber factor;
    };
    // The factors of one kind, the largest first.
    struct Section {
        const char* term;
        BigNumber factor;
        std::vector<Source> sources;
        const char* total = nullptr;   // names the factor once more, above the sources; null for most
    };

    static ProductionBreakdown Of(const ItemInfo& generator);

    Cry income, base;
    double owned = 0;
    BigNumber total;
    // Speed, reality engine, garden, mastery and evolution; a section without a source is left out.
    std::vector<Section> sections;
    // The sources in one list, the largest first, without the reality engine's upgrades of this one generator, and
    // without those that do nothing yet.
    std::vector<Source> sources;
};

}   // namespace game

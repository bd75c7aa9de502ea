#pragma once

#include "core/SimulationOrigin.h"
#include "engine/base/Color.h"

namespace game {

// content/tables/stores.txt, read at the first question.
struct StoreTable {
    using Ids = std::set<std::string, std::less<>>;

    struct Module {
        std::string id;
        // Empty for a module that is bought step by step.
        std::string letter, titleTerm;
        engine::Color color;
    };
    struct ModuleRow {
        int lockLevel = 0;
        std::vector<Module> modules;
    };

    static const StoreTable& Loaded();

    std::map<std::string, SimulationOrigin, std::less<>> logitOrigins;
    std::vector<Ids> variants;
    std::map<std::string, std::vector<ModuleRow>> shelves;   // the pages of modules, by the id of their tab
};

}   // namespace game

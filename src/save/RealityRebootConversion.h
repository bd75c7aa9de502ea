#pragma once

#include "items/ItemLiterals.h"
#include "save/SavedValue.h"

namespace game {

// What the conversion of a save from the time before reality reboots leaves behind.
struct RealityRebootConversion {
    // How often the main simulation was rebooted when that happened; 0 for a save that needed no conversion.
    inline static SavedValue<int> convAscensions{"rebootConvAscensions"};

    // False for the parts of the reality engine that nothing takes back.
    static bool IsNotIgnoredType(std::string_view id) {
        constexpr std::string_view IGNORED[] = {"a_neutrino_relic"_id,
                                                "achievement_ai"_id,
                                                "achievement_terraform"_id,
                                                "a_entrobit_compiler"_id,
                                                "achievement_self_assembly"_id,
                                                "a_ideabit_compiler"_id,
                                                "achievement_mind_upload"_id,
                                                "achievement_singularity"_id,
                                                "achievement_reality_machine"_id,
                                                "a_ascension"_id};
        return std::ranges::count(IGNORED, id) == 0;
    }
};

}   // namespace game

#pragma once

#include "save/SavedValue.h"

namespace game {

// What the conversion of a save from the time before reality reboots leaves behind.
struct RealityRebootConversion {
    // How often the main simulation was rebooted when that happened; 0 for a save that needed no conversion.
    inline static SavedValue<int> convAscensions{"rebootConvAscensions"};

    // False for the parts of the reality engine that nothing takes back.
    static bool IsNotIgnoredType(std::string_view id) {
        constexpr std::string_view IGNORED[] = {"a_neutrino_relic",
                                                "achievement_ai",
                                                "achievement_terraform",
                                                "a_entrobit_compiler",
                                                "achievement_self_assembly",
                                                "a_ideabit_compiler",
                                                "achievement_mind_upload",
                                                "achievement_singularity",
                                                "achievement_reality_machine",
                                                "a_ascension"};
        return std::ranges::count(IGNORED, id) == 0;
    }
};

}   // namespace game

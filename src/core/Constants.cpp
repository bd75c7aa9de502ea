#include "core/Constants.h"

#include "core/Settings.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"

namespace game {

APPLICATION_MODE Constants::mode() {
    static const APPLICATION_MODE mode = [] {
        auto named = engine::MemberNamed<APPLICATION_MODE>(Setting("mode"));
        if (!named)
            engine::LogError("The setting \"mode\" is \"{}\", which is none; it counts as PRODUCTION", Setting("mode"));
        return named.value_or(APPLICATION_MODE::PRODUCTION);
    }();
    return mode;
}

}   // namespace game

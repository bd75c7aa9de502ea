#include "text/LocalizedUiText.h"

namespace game::LocalizedUiText {

std::string Mission(std::string_view action, std::string_view target, bool forceNewline, bool highlight) {
    std::string shown = highlight ? fmt::format("<b><color=#ffffff>{}</color></b>", target) : std::string(target);
    return Format(fmt::format("mission_{}_target", action), shown, forceNewline ? "\n" : " ");
}

}   // namespace game::LocalizedUiText

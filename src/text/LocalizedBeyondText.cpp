#include "text/LocalizedBeyondText.h"

#include "text/LocalizedRewardText.h"
#include "text/LocalizedUiText.h"

namespace game::LocalizedBeyondText {

using LocalizedUiText::Format;

std::string SeriesEnhancement(bool seriesTwo) {
    return Format("beyond_series_enhancement_header", LocalizedRewardText::SeriesIcon(seriesTwo ? 2 : 1));
}

std::string RareUpgrade(const std::string& highlightedType, bool interstellar) {
    return Format(interstellar ? "beyond_upgrade_interstellar_type" : "beyond_upgrade_celestial_type", highlightedType);
}

}   // namespace game::LocalizedBeyondText

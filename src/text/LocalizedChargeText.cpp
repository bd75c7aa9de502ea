#include "text/LocalizedChargeText.h"

#include "text/Localization.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"

namespace game::LocalizedChargeText {

using LocalizedUiText::Format;

std::string Highlight(const std::string& value) {
    return "<color=yellow><b>" + (localization().Code() == "en" ? value : Utility::KeepIconsWithAmounts(value)) +
           "</b></color>";
}

std::string QuantumReward(const std::string& formattedReward) {
    return Format("charge_quantum_reward", Highlight(formattedReward));
}

std::string EventReward(const std::string& formattedReward) {
    return Format("charge_event_reward", Highlight(formattedReward));
}

std::string EventHeader(const std::string& eventSubject) { return Format("charge_event_header", eventSubject); }

}   // namespace game::LocalizedChargeText

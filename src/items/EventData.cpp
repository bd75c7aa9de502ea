/*
 * Looks up an event's logline by its term, if it has one.
 */
#include "items/EventData.h"

#include "text/LocalizedUiText.h"

namespace game {

std::string LTEData::GetLogline() const { return loglineKey.empty() ? "" : LocalizedUiText::Get(loglineKey); }

}   // namespace game

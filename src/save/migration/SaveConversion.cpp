/*
 * Keeps the stage of the conversion in the save by name and answers questions about it.
 */
#include "save/migration/SaveConversion.h"

#include "engine/base/EnumNames.h"

namespace game {

using enum ConversionStage;

static SavedValue<std::string> stageName("rebootConvStage", "Disabled");

// A name that no stage has counts as Disabled.
ConversionStage SaveConversion::Stage() { return engine::MemberNamed<ConversionStage>(*stageName).value_or(Disabled); }
void SaveConversion::SetStage(ConversionStage stage) { stageName = std::string(engine::NameOf(stage)); }

bool SaveConversion::IsUnderWay() { return Stage() != Disabled && Stage() != PopupsShown; }
// ConversionComplete is still under way, but awaits nothing.
bool SaveConversion::AwaitsCompletion() { return IsUnderWay() && Stage() != ConversionComplete; }

}   // namespace game

/*
 * Supplies the version that translation notifiers compare with the last one seen, and logs how
 * many cached texts were rebuilt.
 */
#include "core/ChangeNotifiers.h"

#include "engine/base/Log.h"
#include "text/Localization.h"

namespace Tarn::Util {

// Neither count may fall, or it could hide a rise in the other.
int64_t LightweightTranslationNotifier::Current() { return invalidations + game::localization().Version(); }

void CacherManager::TryPrintStats() {
    static FrameTrigger trigger;
    if (!trigger.TryTrigger() || numChangesThisFrame == 0) return;
    engine::LogError("numChanges this frame = {}, totalChanges = {}", numChangesThisFrame, totalChanges);
    numChangesThisFrame = 0;
}

}   // namespace Tarn::Util

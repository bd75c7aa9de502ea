/*
 * Settles which labels of a ranked list are hidden; an occluderCount above zero means hidden. The
 * first pass carries over what still holds from the last call, and the second compares the labels
 * in pairs. lastOccluder is the memory between calls, so a label has to keep the same
 * OccludableLabel from frame to frame.
 */
#include "beyond/sky/labels/Occlusion.h"

namespace game {

namespace {

bool TakesPart(const OccludableLabel& label) {
    return label.wasValidRect && !(label.distanceCase && label.distanceCase->disableOcclusion);
}

bool MayHide(const OccludableLabel& occluder, const OccludableLabel& victim) {
    return TakesPart(occluder) &&
           !(occluder.distanceCase && occluder.distanceCase->Spares(victim.sourceTemplateRoot.Get()));
}

bool IsStillHidden(const OccludableLabel& label) {
    const OccludableLabel* last = label.lastOccluder.Get();
    // Only equals keep up an old hiding. Once their importance differs, the pair is judged anew.
    return last && MayHide(*last, label) && label.cachedImportance == last->cachedImportance &&
           label.cachedRect.Overlaps(last->cachedRect);
}

}   // namespace

void SolveOcclusion(std::span<OccludableLabel* const> labels) {
    for (OccludableLabel* label : labels) {
        bool isStillHidden = label->wasValidRect && IsStillHidden(*label);
        if (!isStillHidden) label->lastOccluder = nullptr;
        label->occluderCount = isStillHidden || !label->wasValidRect;
    }
    // Say A and B overlap with equal importance, and B hid A last time. If A now comes first in
    // the list it would win, but its lastOccluder is B, so the pair is passed over and A stays
    // hidden.
    for (size_t i = 0; i < labels.size(); ++i) {
        OccludableLabel& earlier = *labels[i];
        if (!earlier.wasValidRect) continue;
        for (OccludableLabel* later : labels.subspan(i + 1)) {
            if (!TakesPart(*later) || (earlier.occluderCount > 0 && later->occluderCount > 0)) continue;
            if (!earlier.cachedRect.Overlaps(later->cachedRect)) continue;
            bool laterWins = earlier.cachedImportance > later->cachedImportance;
            OccludableLabel &occluder = laterWins ? *later : earlier, &victim = laterWins ? earlier : *later;
            // If two labels hid each other, neither would ever show again.
            if (!MayHide(occluder, victim) || occluder.lastOccluder == &victim) continue;
            victim.lastOccluder = occluder;
            ++victim.occluderCount;
        }
    }
}

}   // namespace game

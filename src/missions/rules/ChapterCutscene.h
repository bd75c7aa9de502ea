#pragma once

#include "engine/base/Event.h"

namespace game {

enum class SingularityPhase : int;

// What the terminus chamber shows when a glitch opens or a chapter ends. By then the chapter has started or ended, and
// has done so also where nobody plays the cutscene.
struct ChapterCutscene {
    enum class Kind { GlitchOpens, ChapterCompletes };

    Kind kind = Kind::GlitchOpens;
    std::string glitch;
    std::string endOn;            // the item whose tile the player is left at; "" if there is none
    bool startInactive = false;   // for a glitch without a chapter, which opens and completes at once

    std::optional<SingularityPhase> phaseBefore{};   // if the semblance has reached its next phase with this chapter
    bool followsPrize = false;   // a claim has opened the glitch, and the player reads first what it has paid

    // Does nothing before the first reboot, while cutscenes are skipped, and while missions claim themselves.
    void Ask() const;
    inline static engine::Event<const ChapterCutscene&> OnAsked;
    // Raised when the popups of claims have closed: the chamber plays it now.
    inline static engine::Event<const ChapterCutscene&> OnDue;
};

}   // namespace game

#pragma once

#include "engine/base/Event.h"

namespace game {

enum class SingularityPhase : int;

// What the terminus chamber shows when a glitch opens or a chapter ends. Everything that counts has happened by then,
// so chapters start and end all the same where nobody plays it.
struct ChapterCutscene {
    enum class Kind { GlitchOpens, ChapterCompletes };

    Kind kind = Kind::GlitchOpens;
    std::string glitch;
    std::string endOn;            // the item whose tile the player is left at; "" for none
    bool startInactive = false;   // a glitch without a chapter opens and completes in one

    std::optional<SingularityPhase> phaseBefore{};   // the semblance has left it with this chapter

    // There is none before the first reboot, nor while cutscenes are skipped or missions claim themselves.
    void Ask() const;
    inline static engine::Event<const ChapterCutscene&> OnAsked;
    // Raised when the popups of claims have closed: the chamber plays it now.
    inline static engine::Event<const ChapterCutscene&> OnDue;
};

}   // namespace game

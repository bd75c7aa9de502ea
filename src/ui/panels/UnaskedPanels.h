#pragma once

#include "engine/base/Lasting.h"
#include "engine/scene/Component.h"

namespace game {

// Whether stories and the calendar open by themselves. This is off while nobody is there to read them; what they would
// have told is not kept for later.
inline engine::Lasting<bool> opensUnaskedPanels = true;

// The panels that open by themselves, one after another: each waits until the player has dealt with the one before, and
// until no sequence runs. If the player leaves a simulation first, the panels come at the next visit.
class UnaskedPanels final : public engine::Component {
public:
    // Opens a panel when its turn has come, which may be in another scene. Panels with a topic can be taken back.
    static void Open(std::function<void()> show, std::string_view topic = {});
    static void TakeBack(std::string_view topic);   // removes panels that wait, not those that are open
    // Called by a sequence that is about to close all panels: what the player is still reading comes again afterwards.
    static void ComeAgain();
    // The player reads words in the middle of the picture for so long. Whatever opens by itself waits until then.
    static void LetRead(engine::Duration duration);
    static bool IsReading();

    void OnCreate() override;
    void OnFrame() override;
};

}   // namespace game

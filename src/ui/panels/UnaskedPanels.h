#pragma once

#include "engine/base/Lasting.h"
#include "engine/scene/Component.h"
#include "ui/Turns.h"

namespace game {

// Whether stories and the calendar open by themselves. This is off while nobody is there to read them; what they would
// have told is not kept for later.
inline engine::Lasting<bool> opensUnaskedPanels = true;

// The panels that open by themselves, one after another, each when its turn has come. If the player leaves a simulation
// first, its panels come at the next visit.
class UnaskedPanels final : public engine::Component {
public:
    // Opens a panel when its turn has come, which may be in another scene. Panels with a topic can be taken back. One
    // that lets the player look around first comes when they have been free for a while, don't click, and follow no
    // arrow.
    static void Open(std::function<void()> show, std::string_view topic = {}, Weight weight = Weight::Told,
                     bool letsLook = false);
    static void TakeBack(std::string_view topic);   // removes panels that wait, not those that are open

    static bool AreHandsAtRest();   // a player who is clicking isn't called away

    void OnCreate() override;
    void OnFrame() override;
};

}   // namespace game

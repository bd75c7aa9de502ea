#pragma once

#include "engine/base/Lasting.h"
#include "ui/panels/UIDecisionPanelParams.h"

namespace game {

// Shows messages that follow one another. The buttons of the first panel, and of all but the last message, need the
// action ShowMessage.
class PopupChain {
public:
    static void ClearMessages();
    // Keeps what the message says and shows, and its buttons; all else is as usual.
    static void AddMessage(const UIDecisionPanelParams& param);
    // Shows the next message, and then the last one again and again; does nothing without messages.
    static void ShowMessage();

private:
    inline static engine::Lasting<std::vector<UIDecisionPanelParams>> messages;
    inline static engine::Lasting<size_t> currentIndex = 0;
};

}   // namespace game

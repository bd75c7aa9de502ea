#pragma once

#include "engine/base/Lasting.h"
#include "ui/panels/UIDecisionPanelParams.h"

namespace game {

// Messages that follow one another: give the buttons of the first panel, and of all but the last message, the action
// ShowMessage.
class PopupChain {
public:
    static void ClearMessages();
    static void AddMessage(UIDecisionPanelParams param);
    static void ShowMessage();   // the next one, and then the last one again and again; nothing if there is none

private:
    inline static engine::Lasting<std::vector<UIDecisionPanelParams>> messages;
    inline static engine::Lasting<size_t> currentIndex = 0;
};

}   // namespace game

/*
 * Keeps a list of messages and an index into it, and shows one message per call.
 */
#include "gallery/widgets/PopupChain.h"

#include "engine/base/Log.h"
#include "ui/UIManager.h"

namespace game {

void PopupChain::ClearMessages() {
    engine::LogInfo("Clearing data");
    messages->clear();
    // An index left from a longer list could lie past the end of the next one.
    currentIndex = 0;
}

void PopupChain::AddMessage(const UIDecisionPanelParams& param) {
    messages->push_back({.headerText = param.headerText,
                         .subheaderText = param.subheaderText,
                         .bodyText = param.bodyText,
                         .spriteURL = param.spriteURL,
                         .spriteHeight = param.spriteHeight,
                         .buttonParams = param.buttonParams});
}

void PopupChain::ShowMessage() {
    if (messages->empty()) return;
    UIDecisionPanelParams next = (*messages)[currentIndex];
    // With three messages the index runs 0, 1, 2, 2. The subtraction can't wrap below 0, as an
    // empty list has returned above.
    currentIndex = std::min(currentIndex + 1, messages->size() - 1);
    ui().ShowDecisionPanel(next);
}

}   // namespace game

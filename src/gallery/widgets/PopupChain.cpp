#include "gallery/widgets/PopupChain.h"

#include "engine/base/Log.h"
#include "ui/UIManager.h"

namespace game {

void PopupChain::ClearMessages() {
    engine::LogInfo("Clearing data");
    messages->clear();
    currentIndex = 0;
}

void PopupChain::AddMessage(UIDecisionPanelParams param) { messages->push_back(std::move(param)); }

void PopupChain::ShowMessage() {
    if (messages->empty()) return;
    UIDecisionPanelParams next = (*messages)[currentIndex];
    currentIndex = std::min(currentIndex + 1, messages->size() - 1);
    ui().ShowDecisionPanel(next);
}

}   // namespace game

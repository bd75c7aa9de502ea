#include "ui/panels/UnaskedPanels.h"

#include "ui/UIManager.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

void UnaskedPanels::Open(std::function<void()> show, std::string_view topic) {
    if (opensUnaskedPanels)
        ui().object().GetOrAdd<UnaskedPanels>().waiting.push_back({std::move(show), std::string(topic)});
}

void UnaskedPanels::TakeBack(std::string_view topic) {
    std::erase_if(ui().object().GetOrAdd<UnaskedPanels>().waiting,
                  [topic](const Waiting& panel) { return panel.topic == topic; });
}

void UnaskedPanels::OnFrame() {
    if (waiting.empty() || UIBasePanel::HasActivePanels() || !UIManager::IsInputEnabled) return;
    std::function<void()> show = std::move(waiting.front().show);
    waiting.pop_front();
    show();
}

}   // namespace game

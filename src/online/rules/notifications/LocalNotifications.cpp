#include "online/rules/notifications/LocalNotifications.h"

#include "engine/base/Clocks.h"
#include "engine/system/DesktopNotices.h"

namespace game {

using namespace engine;

LocalNotifications::LocalNotifications()
    : desktop(*desktopStandIn ? *desktopStandIn : DesktopNotices::OfThisDesktop()) {}

void LocalNotifications::Schedule(int id, Planned notice) {
    DeliverWhatIsDue();
    pending[id] = std::move(notice);
}

void LocalNotifications::Dismiss(int id) {
    if (shown.erase(id)) desktop->Withdraw(id);
}

void LocalNotifications::DismissAll() {
    for (int id : std::exchange(shown, {})) desktop->Withdraw(id);
}

void LocalNotifications::Update() {
    DeliverWhatIsDue();
    if (std::optional<int> clicked = desktop->TakeClick()) OnOpened.Raise(*clicked);
}

void LocalNotifications::DeliverWhatIsDue() {
    TimePoint now = clocks().Utc();
    auto isDue = [now](const auto& entry) { return entry.second.due <= now; };
    for (auto due = std::ranges::find_if(pending, isDue); due != pending.end();
         due = std::ranges::find_if(pending, isDue)) {
        auto entry = pending.extract(due);
        if (!hasFocus) {
            desktop->Show(entry.key(), entry.mapped().title, entry.mapped().text);
            shown.insert(entry.key());
        }
        OnDelivered.Raise(entry.key());
    }
}

}   // namespace game

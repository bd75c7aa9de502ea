#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/base/Time.h"

namespace engine {
class DesktopNotices;
}

namespace game {

// Keeps notices until their time. A phone's system would do that for the game; a desktop doesn't, so they end with the
// program. A notice that is due is shown only while the player is in another window.
class LocalNotifications {
public:
    struct Planned {
        std::string title, text;
        engine::TimePoint due;   // UTC
    };

    LocalNotifications();
    // Stands in for the desktop in tests.
    inline static engine::Lasting<std::shared_ptr<engine::DesktopNotices>> desktopStandIn;

    bool hasFocus = true;
    engine::Event<int> OnDelivered, OnOpened;

    void Schedule(int id, Planned notice);   // replaces a notice with this id that isn't due yet
    void Cancel(int id) { pending.erase(id); }
    void CancelAll() { pending.clear(); }
    const std::map<int, Planned>& Pending() const { return pending; }

    void Dismiss(int id);   // removes a shown notice from the desktop
    void DismissAll();

    void Update();   // once a frame

private:
    void DeliverWhatIsDue();

    std::shared_ptr<engine::DesktopNotices> desktop;
    std::map<int, Planned> pending;
    std::set<int> shown;
};

}   // namespace game

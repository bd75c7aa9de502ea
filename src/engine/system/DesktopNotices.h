#pragma once

namespace engine {

// The notices that a desktop shows at the edge of its screen. No call waits for the desktop.
class DesktopNotices {
public:
    // The desktop's own. Without a window, or without a notification service, it shows nothing.
    static std::shared_ptr<DesktopNotices> OfThisDesktop();
    virtual ~DesktopNotices() = default;

    virtual void Show(int id, const std::string& title, const std::string& text) = 0;   // in place of one with this id
    virtual void Withdraw(int id) = 0;
    // The notice that the player has clicked since the last call. The game's window comes forward with it.
    virtual std::optional<int> TakeClick() = 0;
};

}   // namespace engine

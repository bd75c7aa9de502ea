#pragma once

namespace engine {

// The notices that a desktop shows at the edge of its screen. No call waits for the desktop.
class DesktopNotices {
public:
    // The notices of the player's desktop. Without a window or a notification service, nothing is shown.
    static std::shared_ptr<DesktopNotices> OfThisDesktop();
    virtual ~DesktopNotices() = default;

    virtual void Show(int id, const std::string& title, const std::string& text) = 0;   // replaces one with this id
    virtual void Withdraw(int id) = 0;
    // The notice that the player has clicked since the last call. The click also brings the game's window to the front.
    virtual std::optional<int> TakeClick() = 0;
};

}   // namespace engine

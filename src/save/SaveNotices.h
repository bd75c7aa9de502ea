#pragma once

namespace game {

// What the player has to be told about the saves. It waits until there is a screen that can show it.
struct SaveNotice {
    std::string header, body;   // terms, or texts of their own
    std::string details;        // below the body, as it stands: a path, the words of an error
    std::string picture;
    bool offersBackups = false;      // adds a way to the list of backups beside "ok"
    bool offersGameOnDisk = false;   // adds a button that goes on from what another game has saved meanwhile
    std::string dueKey;              // the state of the save that keeps the notice due from one start to the next

    static void Add(SaveNotice notice);   // adds no notice that waits already
    static bool IsWaiting();
    static std::optional<SaveNotice> TakeNext();
    void MarkAsRead() const;   // the notice is due no longer
};

}   // namespace game

#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace game {

// Starting over. Everything is gone but the copies of saves, of which the game that is left makes one more.
class DeleteSave {
public:
    // Asks three times, so that nobody does it in passing.
    static void ShowInitialPanel() { OnWanted.Raise(); }
    inline static engine::Event<> OnWanted;

    // Deletes the Varadodiz, too, as the player was told before they agreed. False, and the game goes on, when the
    // files can't be written.
    static bool DeleteWithCubes();
    static bool Delete();   // the same, but the Varadodiz stay

    inline static engine::Event<> OnDeleted;   // the files and the preferences are new
};

// Stands alone in the scene between the old game and the new one, and opens the new one.
class DeleteSaveController : public engine::Component {
public:
    void OnStart() override;
};

}   // namespace game

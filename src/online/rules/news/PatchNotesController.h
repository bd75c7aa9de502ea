#pragma once

#include "engine/base/Lasting.h"
#include "engine/base/Owner.h"

namespace game {

// What is new in this version. The global variables "notes_url" and "notes_date" name the address and the date of the
// notes; the file holds one XML element for each language, and no root.
class PatchNotesController {
public:
    // True if the save was written by another version, and the player hasn't opened the notes since.
    inline static engine::Lasting<bool> newVersion = false;

    // Calls `then` with the notes in the player's language, or with none if they can't be loaded.
    static void Load(engine::Owner owner, std::function<void(const std::optional<std::string>& notes)> then);
    // The version, and below it the date of the notes.
    static std::string Details(bool hasNotes = true);

    // English stands in for a language that the file lacks. None for a file that can't be read, or has neither.
    static std::optional<std::string> NotesFor(std::string_view file, std::string_view languageCode);
    static const char* ElementFor(std::string_view languageCode);   // what a language's element is called
};

}   // namespace game

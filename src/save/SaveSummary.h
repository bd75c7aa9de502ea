#pragma once

#include "engine/base/Time.h"

namespace game {

struct SaveFile;

// What the player is told of a save before choosing it, wherever it lies.
struct SaveSummary {
    enum class State { Missing, Unreadable, Readable };

    State state = State::Missing;
    engine::TimePoint saved;   // UTC
    engine::Duration playTime;
    // The game's version, such as "1_10_2"; "" if it isn't known. Of unreadable files, only newer ones tell theirs.
    std::string version{};

    static SaveSummary Of(const SaveFile& record, engine::TimePoint saved);
    static SaveSummary OfFile(const std::filesystem::path& file);
    static SaveSummary OfRunningGame();

    bool IsReadable() const { return state == State::Readable; }
    // True if this program may not understand all of the save.
    bool IsOfNewerVersion() const;
    static bool IsNewerVersion(std::string_view fileVersion, std::string_view appVersion);

    // The order of every list: the longer play time first, and what can't be read last.
    bool ComesBefore(const SaveSummary& other) const;
};

// A file of the data folder that the player can go back to.
struct LocalSave {
    enum class Kind { Special, Automatic, Manual };   // as they follow each other in the list

    Kind kind = Kind::Automatic;
    std::filesystem::path file;
    std::string caption{};   // the term that names a special save
    int number = 0;          // the number of any other save, as the player reads it
    SaveSummary summary{};

    // The backups that exist, and all manual slots where these are offered. None is read yet.
    static std::vector<LocalSave> Find();
    // Once all saves have their summary: brings them into order, and numbers the automatic ones from 1.
    static void Arrange(std::vector<LocalSave>& saves);
};

}   // namespace game

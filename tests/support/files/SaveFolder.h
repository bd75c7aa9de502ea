#pragma once

#include "engine/system/Application.h"
#include "engine/system/Preferences.h"
#include "save/SaveNotices.h"
#include "save/SaveWriter.h"
#include "support/files/TemporaryFolder.h"

namespace game {

// A data folder of the test's own, without saves and preferences, as a second base of its fixture.
class SaveFolder {
protected:
    SaveFolder() {
        engine::application().dataFolder = folder.path;
        engine::preferences().DeleteAll();
        while (SaveNotice::TakeNext()) {
        }
    }
    ~SaveFolder() {
        saveWriter().Finish();   // nothing is written any more when the folder goes
        saveWriter().TakeOutcomes();
    }

    // The names in the folder, in alphabetical order.
    std::vector<std::string> Files() const {
        std::vector<std::string> names;
        for (auto& entry : std::filesystem::directory_iterator(folder.path))
            names.push_back(entry.path().filename().string());
        std::ranges::sort(names);
        return names;
    }

    TemporaryFolder folder;
};

}   // namespace game

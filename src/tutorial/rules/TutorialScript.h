#pragma once

#include <functional>
#include <memory>

#include "core/GameViewID.h"
#include "engine/base/Time.h"
#include "tutorial/rules/TutorialStep.h"

namespace engine {
class DataFile;
}

namespace game {

// When a tutorial starts. It does so once for a save: its flag is set and saved before anything is shown.
struct TutorialStartRule {
    struct Amount {
        ItemById item;
        double atLeast = 1;
        bool IsOwned() const { return item->owned() >= atLeast; }
    };

    std::optional<ItemById> flag{};
    std::vector<Amount> triggers{};   // all of them are needed
    std::vector<Amount> skips{};      // a player who arrives with one of these is past the tutorial
    bool isForFirstRun = false;       // a player who has rebooted is past the tutorial, too
    std::optional<GameViewID> view{};
    engine::Duration delay{};
    bool waitsForService = true;   // waits for the remote configuration

    // The start in the variant of the first run.
    int variantStep = 0;
    bool variantStartsAnywhere = false;

    bool HasStarted() const { return flag && (*flag)->OwnsAnyAmountOf(); }
    bool IsDue() const;
    bool IsSkipped() const;   // asked once, when the scene starts
    void SetFlag() const;
    int FirstStep() const;
};

// A tutorial as its file in content/tutorials has it; docs/tutorials.md says how one is written.
struct TutorialScript {
    std::string analytics_name, remoteConfigName;
    TutorialStartRule start;
    std::vector<TutorialStep> steps, groupA, groupB;

    static TutorialScript Load(std::string_view name);
    static TutorialScript Read(std::shared_ptr<const engine::DataFile> file);

    // What a step can ask of its tutorial.
    enum class Operation { Unknown, Plain, ClosesPopup, EndsStep };
    // Reports things that the script names and the running simulation lacks, and steps that nothing can finish.
    void Check(const std::function<Operation(const std::string&)>& operationNamed,
               const std::function<bool(const std::string&)>& hasButton) const;

private:
    std::shared_ptr<const engine::DataFile> file;   // the file whose lines the steps refer to
};

}   // namespace game

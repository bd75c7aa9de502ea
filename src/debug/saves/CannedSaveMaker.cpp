/*
 * Plays the game automatically and writes a copy of the save whenever a milestone's condition
 * first holds. Make() keeps the milestones not yet reached in one list and moves them to another
 * as they are recorded; the play ends when the first list is empty. One record can go to several
 * places, depending on the milestone's fields. The manifests come last, because they list just the
 * milestones that were recorded.
 */
#include "debug/saves/CannedSaveMaker.h"

#include "debug/rules/CannedSaves.h"
#include "debug/rules/PressSaveManager.h"
#include "economy/Calculator.h"
#include "engine/net/Json.h"
#include "engine/system/Files.h"
#include "items/ItemLiterals.h"
#include "save/LiveRecord.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "simulations/rules/Worlds.h"
#include "tuning/HeadStart.h"
#include "tuning/rules/BreachSteps.h"
#include "tuning/rules/autosim/AutoSimComplete.h"

using namespace engine;
using std::filesystem::path;

namespace game {

namespace {

using Condition = std::function<bool(const AutoSim&)>;

// A milestone is recognised by what the player has, never by a time: prices may change.
struct Milestone {
    // `name` serves as the file's name, as the template's name and as the word by which Make()
    // finds its last milestone.
    const char *folder, *name;
    Condition isReached;
    bool isTemplate = false;
    const char* atConventions = nullptr;   // the name of its file for fairs; null if it isn't offered there
    const char* forThePress = nullptr;     // its caption for the press; null if it isn't offered there

    std::string File() const { return fmt::format("{}.gd", name); }
};

// The condition keeps the bare pointer, so `id` has to outlive it, as a literal does.
Condition Owns(const char* id) {
    return [id](const AutoSim&) { return ItemInfo::FindItem(id).OwnsAnyAmountOf(); };
}

Condition IsOpen(SimulationOrigin world) {
    return [world](const AutoSim&) { return IsWorldOpen(world); };
}

// The order counts: Make() cuts the list after its last milestone, and milestones found in the
// same check are recorded in this order. The first condition is always true, so that record is
// made at the first check outside a reboot.
std::vector<Milestone> Milestones() {
    return {
        {"story", "new-player", [](const AutoSim&) { return true; }, true, "newplayer"},
        {"story", "before-first-reboot", [](const AutoSim& run) { return run.state == SimState::WaitForReboot; }},
        {"story", "after-first-reboot", [](const AutoSim&) { return Calculator::HasPrestigedMainSim(); }, true},
        {"gardens", "soup", Owns("item_amino_acid"_id)},
        {"gardens", "ocean", Owns("item_sponge"_id)},
        {"gardens", "land", Owns("item_lizard"_id)},
        {"gardens", "ancient-world", Owns("tech_survival"_id)},
        {"gardens", "modern-world", Owns("tech_scientific_rev"_id), false, "lategame"},
        {"simulations", "dinosaurs", IsOpen(SimulationOrigin::Dinosaurs), true, "meso"},
        {"simulations", "beyond", IsOpen(SimulationOrigin::Beyond), true, "beyond"},
        {"story", "breach", [](const AutoSim&) { return DueBreachStep() == BreachStep::Rock; }, true},
        {"story", "future", Owns("k_future_space"_id), false, nullptr, "The future begins"},
        {"gardens", "moon", Owns("k_lunar_base"_id)},
        {"gardens", "mars", Owns("k_crewed_mars"_id)},
        {"story", "end", &AutoSim::HasReachedEnd, true, nullptr, "The end of the future"},
    };
}

// Records the present game for one milestone. The tutorials are passed before the save is copied,
// so the copy has them behind it; the live game is then stored into the copy, not into the save
// itself.
bool Can(const Milestone& milestone) {
    PassTutorials();
    SaveFile record = SaveSystem::save();
    StoreLiveGame(record);
    // The testers' file is written for each milestone, the others by its fields. "dinosaurs", for
    // example, goes to simulations/dinosaurs.gd, to its template path and, as meso.gd, to the
    // Convention folder.
    std::vector<path> files = {QADebugSaveManager::GetQASavesDir() / milestone.folder / milestone.File()};
    if (milestone.isTemplate) files.push_back(LocalSaveLoader::TemplatePath(milestone.name));
    if (milestone.atConventions)
        files.push_back(CannedSaves::Folder() / "Convention" / fmt::format("{}.gd", milestone.atConventions));
    if (milestone.forThePress) files.push_back(PressSaveManager::pressDir() / milestone.File());
    LogInfo("Canned: {}", milestone.name);
    // Stops at the first file that fails, so the places after it in the list get no new copy.
    return std::ranges::all_of(files, [&](const path& file) {
        return SaveToolsCommon::TryCreateDirectory(file.parent_path()) && SaveFileIO::WriteSaveToFilename(file, record);
    });
}

bool WriteJson(const path& file, const Json& json) {
    return SaveToolsCommon::TryCreateDirectory(file.parent_path()) && WriteFile(file, json.ToIndentedString());
}

bool WriteLists(const std::vector<Milestone>& canned) {
    OrderedMap<std::string, Json::Array> folders;
    Json::Array dirs, pressSaves;
    for (const Milestone& milestone : canned) {
        // Milestones of one folder needn't stand together in the list: those of "story" are spread
        // over it and are gathered here.
        folders[milestone.folder].push_back(milestone.File());
        if (milestone.forThePress)
            pressSaves.push_back(
                Json::Object{{"Caption", milestone.forThePress}, {"Filename", milestone.File()}, {"Desc", ""}});
    }
    for (const auto& [folder, files] : folders) dirs.push_back(Json::Object{{"relPath", folder}, {"filenames", files}});
    // The list for the press is written only if the manifest could be.
    return WriteJson(QADebugSaveManager::GetQATestManifestJSONFilename(), Json::Object{{"dirs", dirs}}) &&
           WriteJson(PressSaveManager::pressJsonfilename(), Json::Object{{"Caption", "Deep Time"},
                                                                         {"Desc", "Two games from late in the story."},
                                                                         {"Saves", pressSaves}});
}

}   // namespace

bool CannedSaveMaker::Make(std::string_view last) {
    std::vector<Milestone> waiting = Milestones(), canned;
    // With "soup" as the last, the first four milestones remain. A name that isn't found cuts
    // nothing, and the whole list is played.
    auto stop = std::ranges::find(waiting, last, &Milestone::name);
    if (stop != waiting.end()) waiting.erase(stop + 1, waiting.end());

    bool isWritten = true;
    AutoSimComplete run;
    run.endsWhen = [&] {
        // Between two worlds there is nothing to look at.
        if (Calculator::isAscending) return false;
        // The test also does the work: it records a milestone that is reached and has it removed
        // from the list, so none is recorded twice, not even after a failed write.
        std::erase_if(waiting, [&](const Milestone& milestone) {
            if (!milestone.isReached(run)) return false;
            // A failed write is remembered but doesn't end the play, so later milestones still get
            // their files.
            isWritten &= Can(canned.emplace_back(milestone));
            return true;
        });
        return waiting.empty();
    };
    run.Play();
    // One more check after the play, for what was reached since the last one.
    run.endsWhen();
    for (const Milestone& missed : waiting) LogError("Automated play ended before the milestone \"{}\"", missed.name);
    // The lists are written first, whatever went wrong before, so that they describe the
    // milestones that were recorded.
    return WriteLists(canned) && isWritten && waiting.empty();
}

}   // namespace game

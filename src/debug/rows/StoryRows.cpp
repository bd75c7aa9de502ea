/*
 * Fills the Story page with ways to jump through the breach, the singularity and the cutscenes.
 * Most actions need an object that exists only at some points of the story, so they look for it at
 * the press and answer with a miss when it is absent. AtRock and AtSingularity wrap this search
 * for their objects and take either a member function or a lambda. The breach and singularity
 * groups pass through Only, which ties all of their rows to the main simulation.
 */
#include "beyond/portal/MassClickObject.h"
#include "chamber/breach/FutureRock.h"
#include "chamber/rules/Singularity.h"
#include "chamber/semblance/SemblanceCutscenes.h"
#include "chamber/singularity/SingularityNode.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "debug/menu/DebugMenu.h"
#include "debug/rows/Rows.h"
#include "debug/tools/TutorialDump.h"
#include "engine/base/Digits.h"
#include "level/LevelCutscenes.h"
#include "simulations/hub/TappedRock.h"
#include "simulations/rules/Worlds.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/views/WorldTouchHandler.h"

using namespace engine;

namespace game::DebugTables {

namespace {

// With looks for the rock at each press, hidden or not, so the row can be built before there is
// one.
template <class Act>
Row AtRock(const char* label, Act act) {
    return Row::Button(label, With<FutureRock>("rock of the breach", act)).Closing();
}

template <class Act>
Row AtSingularity(const char* label, Act act) {
    auto action = [act] {
        Singularity_Node* node = Singularity_Node::instance.Get();
        // The node alone is not enough: it must also have its item before an action may run on it.
        node && node->itemInfo ? void(std::invoke(act, *node)) : DebugAnswer::Miss("singularity on the tree");
    };
    return Row::Button(label, action).Closing();
}

// The answer is given after the flip, so it names the new state.
void ToggleAlwaysShowNewLife() {
    Constants::AlwaysShowAllCutscenes = !Constants::AlwaysShowAllCutscenes;
    DebugAnswer::Say("Always force show NewLife cutscenes = {}", Constants::AlwaysShowAllCutscenes ? "True" : "False");
}

// Needs a selected garden object with a GameStateManager above it, active or not. The menu is
// closed only once both are found, so a failed try leaves it open with the warning.
void TriggerNewLifeOnCurrentSelection() {
    if (!GardenObject::selected) return DebugAnswer::Give(LogLevel::Warning, "no gardenObject selection!");
    auto* manager = GardenObject::selected->object().GetInParents<GameStateManager>(Inactive::Include);
    if (!manager) return DebugAnswer::Give(LogLevel::Warning, "Failed to find gardenobject root!");
    DebugMenu::Close();
    GameStateManager::DebugTriggerNewLife(manager);
}

void OpenDinoRock() {
    // The cast gives null both for an empty tile and for a tile of another type, so both end in
    // the same answer.
    auto* rock = dynamic_cast<TappedRock*>(WorldGate::Of(DINOSAURS).rock->lifeTile.Get());
    rock ? rock->SkipTheRock() : DebugAnswer::Miss("rock");
}

const DebugGroup breach(DebugPage::Story, "Breach and black hole", [] {
    // Static, because the rows outlive this function: the field writes the text and the jump reads
    // it later.
    static Lasting<std::string> stage = "2";
    auto jump = [](FutureRock& rock) {
        // The text is trimmed and read at the press. "2" gives stage 2, while a text that is no
        // number gives -1. The answer comes when the rock turns the stage down.
        if (!rock.JumpToBreachStage(ReadInteger<int>(Trim(*stage)).value_or(-1))) DebugAnswer::Miss("such stage now");
    };
    auto end = [](FutureRock& rock) {
        if (!rock.PlayBreachEnding()) DebugAnswer::Miss("ending to play now");
    };
    // Only replaces the simulations of each row, so an In on a single row in this list would have
    // no effect.
    return Only(MAIN,
                {Row::Field("Stage", stage), AtRock("Jump to stage", jump), AtRock("Play the ending", end),
                 AtRock("Reset the breach", &FutureRock::ResetBreachProgress),
                 Row::Button("Open the dinosaurs' rock", OpenDinoRock).Closing(),
                 Row::Button("Open the black hole", With<MassClickObject>("black hole", &MassClickObject::SkipTheRock))
                     .Closing()});
});

const DebugGroup cutscenes(DebugPage::Story, "Cutscenes and tutorials", []() -> Rows {
    return {Row::Switch("Skip Cutscenes", Constants::SkipCutscenes),
            Row::Switch(
                "Always show new life", [] { return *Constants::AlwaysShowAllCutscenes; }, ToggleAlwaysShowNewLife),
            Row::Button("New life of the selection", TriggerNewLifeOnCurrentSelection),
            Row::Button("What a level opens", TestNodeCutscene).In(MAIN).Closing(),
            Row::Button("Welcome back", RuzizudedCutscene::TestCutscene1).In(MAIN).Closing(),
            Row::Button("The engine's introduction", RealityEngineRuzizudedCutscene::TestCutscene1).In(MAIN).Closing(),
            Row::Switch("Log touches of the world", WorldTouchHandler::logEvents),
            Logging("Log tutorials", LogTutorialState)};
});

const DebugGroup singularity(DebugPage::Story, "Singularity", [] {
    using Node = Singularity_Node;
    return Only(MAIN, {Cheat("A shard", Singularity::GetShard), Cheat("Last level", Singularity::CompleteFinalSequence),
                       AtSingularity("Next head", &Node::PhaseUp), AtSingularity("Head before", &Node::PhaseDown),
                       AtSingularity("Pan to the fake", [](Node& node) { node.PanToFake({}); }),
                       AtSingularity("Its new life", [](Node& node) {
                           // The call gives a routine that still has to be run, and the game
                           // controller runs it, not the node.
                           GameController::instance()->StartRoutine(node.ShowNewLifeCS());
                       })});
});

}   // namespace

}   // namespace game::DebugTables

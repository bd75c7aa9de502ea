/*
 * Decides what is shown by asking small functions again and again, so nothing has to announce a
 * change in the game's state. A gate comes from the table by name or from one of the factories,
 * and gates can be wrapped in others. ShowWhile hands the finished gate to a component, which
 * copies its answer to the object's active state. The gates keep their parameters but no earlier
 * answers, so an object can disappear again as soon as its condition fails.
 */
#include "ui/kit/ShowGate.h"

#include "core/Constants.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "items/ItemLiterals.h"
#include "text/Localization.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

bool Has(const ItemInCode& item) { return item->OwnsAnyAmountOf(); }
// An item can be open while the player owns none of it, so this doesn't stand in for Has.
bool IsOpen(const ItemInCode& item) { return !item->locked(); }
bool IsPastFirstBeyondRank() { return !GameScene::IsBeyond() || ItemInfo::GetCurrentRank() > 1; }

// The entries are plain function pointers, so their lambdas can't capture anything. Items are
// looked up when a gate is asked, not when the table is built. The keys are views and need text
// that lives as long as the table, such as literals.
const std::map<std::string_view, bool (*)()> TABLE = {
    // --- The shapes on the tree that are seen while the way to another simulation is still closed
    {"Beyond ghost",
     [] { return !IsOpen("item_the_blackhole"_item) && !Has("achievement_beyond"_item) && Has("item_humen"_item); }},
    {"Mesozoic ghost",
     [] { return !IsOpen("item_the_rock"_item) && Has("item_flat_worm"_item) && Has("stat_ascend"_item); }},
    {"explorations ghost", [] { return !IsOpen("item_exploration_hub"_item) && Has("item_sponge"_item); }},

    // --- Things that the Beyond hides while the player learns its first rank; open in the other simulations
    {"past the Beyond's first rank", IsPastFirstBeyondRank},
    {"Beyond boost", [] { return IsPastFirstBeyondRank() || Has("s_mercury"_item); }},
    {"Beyond cards", [] { return IsPastFirstBeyondRank() || IsOpen("s_sol_speed"_item); }},

    // --- Steps of the main simulation
    {"dashboard",
     [] {
         // Outside the main simulation the first test already opens the gate; the other two matter
         // only within it.
         return !GameScene::IsMainSim() || Has("achievement_building_blocks_of_life"_item) ||
                Calculator::HasPrestigedMainSim();
     }},
    {"Varadodiz bank",
     [] {
         return Calculator::HasPrestigedMainSim() || Has("item_eukayoitc_cell"_item) ||
                Has("stat_main_simulation_reset_count"_item);   // a reset leaves the player their Varadodiz
     }},

    // --- Gates that no scene uses yet
    {"main simulation", [] { return GameScene::IsMainSim(); }},
    {"testers only", [] { return !Constants::IsProduction(); }},
    {"not for early testers",
     [] { return Constants::mode() != APPLICATION_MODE::ALPHA || Constants::ZUR_DEBUG_OVERRIDE; }},
    {"Beyond", [] { return IsOpen("item_the_blackhole"_item) || Has("achievement_beyond"_item); }},
    {"Beyond is complete", [] { return Has("s_limit_of_knowledge"_item); }},
    {"HideOnBeyondGarden",
     [] {
         // Shut only when both tests fail: in the SOLAR view while the orientation isn't
         // landscape.
         return UIManager::Orientation() == GameOrientation::Landscape ||
                GameController::currentViewID != GameViewID::SOLAR;
     }},
    {"Mesozoic", [] { return IsOpen("item_the_rock"_item) || Has("item_the_rock_after"_item); }},
    {"Mesozoic lock", [] { return !Has("a_ascension"_item); }},   // while this gate is shut, a number takes its place
    {"explorations", [] { return IsOpen("item_exploration_hub"_item) || Has("achievement_explore_fix"_item); }},
    {"explorations door", [] { return Has("achievement_explore_fix"_item); }},
    {"events", [] { return Has("stat_doobers_unlocked"_item); }},
    {"event enhancement", [] { return "stat_enhancement_level"_item->owned() > 1; }},
    {"EnableForRussia", [] { return localization().Code() == "ru"; }},
    {"DisableForChina", [] { return localization().Code() != "zh-CN"; }},
    {"EnableForChina", [] { return localization().Code() == "zh-CN" || localization().Code() == "zh-TW"; }},
    {"before the earth", [] { return !Has("item_earth"_item); }},
    {"culture panel", [] { return Has("achievement_first_life"_item); }},
    {"story", [] { return Has("achievement_first_multicellular"_item) || Has("achievement_singularity"_item); }},
    {"singularity", [] { return Has("achievement_singularity"_item); }},
    {"before the first reboot", [] { return !Calculator::HasPrestigedMainSim(); }},
};

}   // namespace

namespace Gates {

// The name is looked up once, when the gate is made, so a wrong name is logged here and not at
// every step.
Gate Named(std::string_view name) {
    auto found = TABLE.find(name);
    if (found != TABLE.end()) return found->second;
    LogError("There is no gate \"{}\"; what it was to hide is shown", name);
    return [] { return true; };
}

Gate Owned(std::string id, double atLeast) {
    return [id = std::move(id), atLeast] { return ItemInfo::FindItem(id).owned() >= atLeast; };
}

// The comparison is exact: with an amount of 0 the gate is open at 0 and shut at 1 or at 0.5.
Gate OwnedExactly(std::string id, double amount) {
    return [id = std::move(id), amount] { return ItemInfo::FindItem(id).owned() == amount; };
}

// An empty list keeps this gate shut, in contrast to InViews.
Gate InSimulations(std::vector<SimulationOrigin> simulations) {
    return
        [simulations = std::move(simulations)] { return std::ranges::count(simulations, GameScene::Simulation()) > 0; };
}

Gate TechUnlocked(std::string achievement, bool ignorePrestige) {
    // The lambda captures just the flag, so moving the achievement's id away in the same call
    // doesn't affect it.
    return Any(Owned(std::move(achievement)), [=] { return !ignorePrestige && Calculator::HasPrestigedMainSim(); });
}

Gate Unlocked(std::string id) {
    return [id = std::move(id)] { return !ItemInfo::FindItem(id).locked(); };
}

Gate BarStands(std::string id) {
    return [id = std::move(id)] { return !ItemInfo::FindItem(id).running; };
}

// Without a view in the list, the gate is always open.
Gate InViews(std::vector<GameViewID> views) {
    return [views = std::move(views)] {
        return views.empty() || std::ranges::find(views, *GameController::currentViewID) != views.end();
    };
}

Gate InTheWorld(Gate gate) {
    // The view test is made once and kept. The inner gate comes last, so it isn't asked between
    // worlds or in other views.
    return [gate = std::move(gate), isHere = InViews({GameViewID::TREE, GameViewID::EARTH, GameViewID::ASCENSION})] {
        return !Calculator::IsBetweenWorlds() && isHere() && gate();
    };
}

Gate BeyondRank(int atLeast) {
    // With 2, the gate is shut at rank 1 in the Beyond and opens at rank 2.
    return [atLeast] { return !GameScene::IsBeyond() || ItemInfo::GetCurrentRank() >= atLeast; };
}

Gate Not(Gate gate) {
    return [gate = std::move(gate)] { return !gate(); };
}

Gate Any(Gate first, Gate second) {
    return [first = std::move(first), second = std::move(second)] { return first() || second(); };
}

// The second gate is asked only if the first is open, so the first can guard a condition that the
// second relies on.
Gate All(Gate first, Gate second) {
    return [first = std::move(first), second = std::move(second)] { return first() && second(); };
}

}   // namespace Gates

void ShowGate::OnFixedStep() {
    // This overrules whatever else sets the object's active state, at the latest at the next fixed
    // step. Two gates on one object would overwrite each other; join them with Any or All instead.
    if (target) target->SetActive(gate());
}

// The parent is read at the time of the call, so give the object its parent first. Without one the
// component stands on the object itself and would stop looking once that is hidden.
void ShowWhile(SceneObject& object, Gate gate) {
    SceneObject& keeper = object.Parent() ? *object.Parent() : object;
    // Both fields are filled in within the callback, because OnCreate already asks the gate.
    keeper.Add<ShowGate>([&](ShowGate& created) {
        created.target = object;
        created.gate = std::move(gate);
    });
}

void ShowWhile(SceneObject& object, std::string_view namedGate) { ShowWhile(object, Gates::Named(namedGate)); }

}   // namespace game

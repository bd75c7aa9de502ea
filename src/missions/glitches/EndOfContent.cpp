#include "missions/glitches/EndOfContent.h"

#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionController.h"
#include "simulations/hub/GhostPortal.h"
#include "tree/nodes/ComingSoonNode.h"

namespace game {

using namespace engine;
using ComingSoon = ActiveInHierarchyComingSoon;

void ComingSoon::OnCreate() {
    instance = this;
    endOfContent = GetEndOfContent();
    for (ComingSoonInstructions& instruction : instructions) {
        if (instruction.required.empty() && !endOfContent->IsErrorItem())
            instruction.required = {{endOfContent->type, 1, ConnectionType::NORM}};
    }
    HideAll();
    UpdateUnlockedItems();
    Calculator::OnItemBought.Connect(this, [this](ItemInfo&) { UpdateUnlockedItems(); });
    MissionController::OnRankReset.Connect(this, [this] { HideAll(); });
}

void ComingSoon::OnDestroy() {
    if (instance == this) instance = nullptr;
    else LogError("{} is not the registered list of placeholders", object().name);
}

ItemInfo& ComingSoon::GetEndOfContent() {
    const PrimaryMissionController* missions = primaryMissions();
    if (!missions) return *"item_error"_item;
    auto isLockedAway = [](const MissionsV2::Req& req) {
        return req.type == MissionsV2::ReqType::PrimaryLevelLock && req.level >= "primary_lock_level"_item->owned();
    };
    std::string_view end = "item_error", beforeEnd = end, previous = end;
    for (MissionsV2::TreeType track : MissionsV2::TRACKS) {
        for (const MissionsV2::Chapter& chapter : missions->GetAllChaptersOnTrack(track)) {
            bool isOpen = std::ranges::none_of(chapter.reqs, isLockedAway);
            for (const MissionsV2::Mission& mission : chapter.missions) {
                if (isOpen && !chapter.itemIdEnd.empty() && mission.AsksFor(chapter.itemIdEnd))
                    end = chapter.itemIdEnd, beforeEnd = previous;
                if (!mission.objectives.empty()) previous = mission.objectives.front().reqItemId.Id();
            }
        }
    }
    return ItemInfo::FindItem(ItemInfo::FindItem(end).IsGenerator() ? beforeEnd : end);
}

ItemInfo& ComingSoon::GetMostRecentGenerator() {
    ItemInfo* latest = &*"item_error"_item;
    double highest = 0;
    for (auto& [id, item] : ItemInfo::items()) {
        auto lock = std::ranges::find(item->required, "primary_lock_level", &Req::id);
        if (!item->IsGenerator() || item->origin != SimulationOrigin::MainSimulation || lock == item->required.end())
            continue;
        if (lock->need > highest && lock->need <= "primary_lock_level"_item->owned())
            latest = item, highest = lock->need;
    }
    return *latest;
}

// An item that was owned in an earlier run counts too, except for the end of the content.
bool ComingSoon::MeetsRequirement(const ComingSoonInstructions& instruction) const {
    return std::ranges::all_of(instruction.required, [&](const Req& req) {
        const ItemInfo &item = ItemInfo::FindItem(req.id), *most = Calculator::GetFactoryStat(req.id);
        if (item.owned() >= req.need) return true;
        return &item != endOfContent.Get() && (item.TimesBought() >= req.need || (most && most->owned() >= req.need));
    });
}

void ComingSoon::HideAll() {
    for (const ComingSoonInstructions& instruction : instructions)
        if (instruction.comingSoonNode && !instruction.hasOwnGate)
            instruction.comingSoonNode->object().SetActive(false);
}

void ComingSoon::UpdateUnlockedItems() {
    for (const ComingSoonInstructions& instruction : instructions) {
        if (instruction.ignore || instruction.hasOwnGate) continue;
        if (!instruction.comingSoonNode) LogWarning("{} has an instruction without an object", object().name);
        if (!instruction.comingSoonNode || !MeetsRequirement(instruction)) continue;
        instruction.comingSoonNode->object().SetActive(instruction.intent ==
                                                       ComingSoonInstructions::Intent::SET_ACTIVE);
    }
}

const ComingSoon::ComingSoonInstructions* ComingSoon::Find(std::string_view id) const {
    auto found = std::ranges::find(instructions, id, &ComingSoonInstructions::id);
    if (found != instructions.end()) return &*found;
    LogError("No Coming Soon node has the id:{}", id);
    return nullptr;
}

bool ComingSoon::CheckIfNodeIsActive(std::string_view id) {
    UpdateUnlockedItems();
    const ComingSoonInstructions* instruction = Find(id);
    if (!instruction || instruction->ignore) return false;
    return instruction->hasOwnGate ? instruction->comingSoonNode->object().IsActive() : MeetsRequirement(*instruction);
}

Ghost* ComingSoon::GetComingSoonNode(std::string_view id) const {
    const ComingSoonInstructions* instruction = Find(id);
    return instruction ? instruction->comingSoonNode.Get() : nullptr;
}

void AddEndOfTree(SceneObject& tree) {
    SceneObject& end = tree.AddChild("coming soon");
    end.SetPosition({313.6f, 83.2f, 0});
    // The placeholders' component has an object of its own, so that it hears of purchases also while another view is
    // shown.
    tree.Parent()->AddChild("end of content").Add<ComingSoon>([&](ComingSoon& created) {
        created.instructions.push_back({"future", end.Add<ComingSoonNode>()});
        for (GhostPortal* portal : tree.GetAllInChildren<GhostPortal>(Inactive::Include))
            created.instructions.push_back({.id = portal->object().name, .comingSoonNode = portal, .hasOwnGate = true});
    });
}

}   // namespace game

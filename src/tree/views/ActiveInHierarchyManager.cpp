#include "tree/views/ActiveInHierarchyManager.h"

#include "chamber/breach/GhostFutureNode.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "missions/rules/MissionController.h"
#include "presentation/audio/AudioController.h"

using namespace engine;

namespace game {

void ActiveInHierarchyManager::OnCreate() {
    ResetObjects();
    UpdateUnlockedItems();
    Calculator::OnItemBought.Connect(this, [this](ItemInfo&) { UpdateUnlockedItems(); });
    MissionController::OnRankReset.Connect(this, [this] { ResetObjects(); });
}

void ActiveInHierarchyManager::ResetObjects() {
    for (const Instructions& instruction : instructions) {
        if (instruction.gameObject) instruction.gameObject->SetActive(instruction.forceOnByDefault);
    }
}

// Lets a thing grow out of nothing. True if it contains ghosts of the future.
static bool Bounce(SceneObject& thing) {
    auto ghosts = [&thing] { return thing.GetAllInChildren<GhostFutureNode>(Inactive::Include); };
    for (GhostFutureNode* ghost : ghosts()) ghost->PlayBreachReveal();
    Drive(thing, 1.5_s, [&thing, size = thing.Scale()](float t) { thing.SetScale(size * t); })
        .Ease(OutQuad)
        .InRealTime()
        .Then([ghosts] {
            for (GhostFutureNode* ghost : ghosts()) ghost->CompleteBreachScaleIn();
        });
    thing.SetScale(0);
    return !ghosts().empty();
}

void ActiveInHierarchyManager::UpdateUnlockedItems(bool activeBounce) {
    bool hasGhosts = false;
    for (const Instructions& instruction : instructions) {
        SceneObject* thing = instruction.gameObject.Get();
        if (!thing) LogWarning("{} has an instruction without an object", object().name);
        if (!thing || !std::ranges::all_of(instruction.required, &Req::IsMet)) continue;
        bool isShown = instruction.intent == Instructions::Intent::SET_ACTIVE, isNew = isShown && !thing->IsActive();
        thing->SetActive(isShown);
        if (!isNew || !activeBounce) continue;
        hasGhosts |= Bounce(*thing);
    }
    if (hasGhosts) AudioController::getSingleton().PlaySfx("breachGateEnter"_sound);
}

}   // namespace game

#include "tree/views/ActiveInHierarchyManager.h"

#include "economy/Calculator.h"
#include "engine/motion/Tween.h"
#include "missions/rules/MissionController.h"

using namespace engine;

namespace game {

void ActiveInHierarchyManager::OnCreate() {
    ResetObjects();
    UpdateUnlockedItems();
    Calculator::OnPurchase.Connect(this, [this](const Purchase&) { UpdateUnlockedItems(); });
    MissionController::OnRankReset.Connect(this, [this] { ResetObjects(); });
}

void ActiveInHierarchyManager::ResetObjects() {
    for (const Instructions& instruction : instructions) {
        if (instruction.gameObject) instruction.gameObject->SetActive(instruction.forceOnByDefault);
    }
}

void ActiveInHierarchyManager::UpdateUnlockedItems(bool activeBounce) {
    for (const Instructions& instruction : instructions) {
        SceneObject* thing = instruction.gameObject.Get();
        if (!thing || !std::ranges::all_of(instruction.required, &Req::IsMet)) continue;
        bool isShown = instruction.intent == Instructions::Intent::SET_ACTIVE, isNew = isShown && !thing->IsActive();
        thing->SetActive(isShown);
        if (!isNew || !activeBounce) continue;
        glm::vec3 size = thing->Scale();
        Drive(*thing, 1.5_s, [thing, size](float t) { thing->SetScale(size * t); }).Ease(OutQuad).InRealTime();
    }
}

void ObserverOfTreeState::OnFixedStep() {
    for (const Instructions& instruction : instructions) {
        if (!instruction.gameObject) continue;
        instruction.gameObject->SetActive(instruction.required.IsMet() ==
                                          (instruction.intent == Instructions::Intent::ACTIVE));
    }
}

}   // namespace game

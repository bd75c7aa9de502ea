#include "tree/gardens/life/GameStateManager.h"

#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "presentation/CameraHandlerTarget.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/reveal/Reveal.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game {

bool GameStateManager::Instructions::MeetsRequirement() const {
    return std::ranges::all_of(required, [this](const Req& requirement) { return !locked && requirement.IsMet(); });
}

void GameStateManager::Init() {
    UpdateUnlockedItems();
    purchases = Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) { OnItemBought(purchase); });
}

// Gifts and reboots change what is owned without a purchase.
void GameStateManager::OnEnable() { UpdateUnlockedItems(); }

void GameStateManager::UpdateUnlockedItems() {
    for (const Instructions& instruction : instructions) {
        if (!instruction.gameObject) continue;
        bool isShown = instruction.MeetsRequirement() == (instruction.intent == Instructions::Intent::ACTIVE);
        instruction.gameObject->SetActive(isShown);
        if (instruction.disabledGO) instruction.disabledGO->SetActive(!isShown);
    }
}

bool GameStateManager::IsUnlocked(int index) const {
    return index >= 0 && index < std::ssize(instructions) && instructions[size_t(index)].MeetsRequirement();
}

void GameStateManager::SelectFirst() {
    if (instructions.empty() || !instructions[0].gameObject) return;
    auto* first = instructions[0].gameObject->GetInChildren<GardenObject>();
    if (!first) return;
    first->Select();
    first->CamHandlerTarget().ApplyCamSettings();
}

GardenObject* GameStateManager::SpawnLife(const Instructions& instruction) {
    if (!instruction.gameObject) return nullptr;
    instruction.gameObject->SetActive(true);
    if (instruction.disabledGO) instruction.disabledGO->SetActive(false);
    auto* life = instruction.gameObject->GetInChildren<GardenObject>();
    if (life) life->GrowIn();
    return life;
}

void GameStateManager::OnItemBought(const Purchase& purchase) {
    if (purchase.item->type != itemID) return;
    for (const Instructions& instruction : instructions) {
        bool isWaiting = instruction.gameObject && !instruction.gameObject->IsActive() && !instruction.locked;
        if (!isWaiting || !instruction.MeetsRequirement()) continue;
        if (instruction.showCutscene && DeservesReveal(purchase)) {
            GameViewID view = object().GetInParents<GameView>(Inactive::Include)->viewID;
            return StartReveal(*purchase.item, view, REVEAL_IN_PLACE, [self = Ref(this), instruction] {
                return self ? self->SpawnLife(instruction) : nullptr;
            });
        }
        SpawnLife(instruction);
    }
}

}   // namespace game

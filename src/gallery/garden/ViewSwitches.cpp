/*
 * Switches scene objects by the current view or by item requirements. Two of the components set
 * the state again in each fixed step, while the other two react to OnViewChange. Of those, the
 * caption also reads the current view once at the start.
 */
#include "gallery/garden/ViewSwitches.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "engine/canvas/Label.h"
#include "text/Localization.h"

using namespace engine;

namespace game {

void Hide_Object_Unless_Garden::OnFixedStep() {
    for (const Ref<SceneObject>& part : objs) {
        if (part) part->SetActive(GameController::currentViewID == gardenID);
    }
}

void DestroyOnGameView::OnCreate() {
    GameController::OnViewChange.Connect(this, [this](GameViewID view) {
        if (IsActive() && std::ranges::count(destroyInGameView, view) > 0) object().Destroy();
    });
}

void MainSim_Garden_HUD::OnStart() {
    GameController::OnViewChange.Connect(this, [this](GameViewID view) { UpdateVisibleState(view); });
    UpdateVisibleState(GameController::currentViewID);
}

void MainSim_Garden_HUD::UpdateVisibleState(GameViewID id) const {
    if (gardenNameToggle) gardenNameToggle->SetActive(false);
    if (!gardenNameText || !GameScene::IsMainSim()) return;
    // Any view other than these two leaves the caption's last text in place.
    if (id == GameViewID::EARTH) gardenNameText->SetText(localization().Get("s_earth"));
    if (id == GameViewID::GARDEN_MICRO) gardenNameText->SetText(localization().Get("achievement_soup"));
}

void ObserverOfTreeState::OnFixedStep() {
    for (const Instructions& instruction : instructions) {
        if (!instruction.gameObject || instruction.required.empty()) continue;
        // Only the last requirement counts. With DISABLE the comparison turns round: a met
        // requirement gives true == false, so the object is hidden.
        instruction.gameObject->SetActive(instruction.required.back().IsMet() ==
                                          (instruction.intent == Instructions::Intent::ACTIVE));
    }
}

}   // namespace game

#include "tutorial/hints/FirstHints.h"

#include "chamber/semblance/SemblanceCore.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/render/Renderer.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/hud/DashboardUI.h"
#include "ui/hud/HudDragHandles.h"

using namespace engine;

namespace game {

static constexpr Color GLOW(204 / 256.f, 113 / 256.f, 3 / 256.f);

void TutorialTap::OnCreate() {
    SceneObject* sun = GameController::GetView(GameViewID::TREE)->object().FindChild("Sun");
    if (!sun) return;
    glow = AddHalo(*sun, "glow of the hint", 8, GLOW).object();
    glow->SetActive(false);
}

void TutorialTap::OnFixedStep() {
    constexpr double PATIENCE = 5, ENOUGH = 9;
    // From the first generator on, entropy comes by itself.
    if (Calculator::HasPrestigedMainSim() || "item_amino_acid"_item->OwnsAnyAmountOf()) return object().Destroy();
    BigNumber amount = Calculator::bank().a;
    timer += Clocks::FIXED_STEP;
    timerGlow += Clocks::FIXED_STEP;
    if (glow) glow->SetActive(timerGlow > PATIENCE && !(amount > ENOUGH));
    holder.Show(timer > PATIENCE && amount < ENOUGH);
    if (amount > std::exchange(oldAmount, amount)) timer = 0;
}

void TutorialTap::OnFrame() {
    if (!glow || !glow->IsActiveInScene()) return;
    curTime += clocks().DeltaTime();
    glow->Get<SpriteRenderer>()->SetColor(GLOW.WithAlpha(float(1 - std::abs(std::fmod(curTime, 2) - 1))));
}

void TutorialTap::OnDestroy() {
    if (glow && !world().IsTearingDown()) glow->Destroy();
}

void TutorialBuyItem::OnFrame() {
    const ItemInfo& earth = *"item_earth"_item;
    if (Calculator::HasPrestigedMainSim() || earth.OwnsAnyAmountOf()) return object().Destroy();
    bool isSelected = GameViewTechTree::CurrentInfo() == &earth;
    firstStep.Show(!isSelected);
    nextStep.Show(isSelected);
}

void TutorialKeepTapping::OnFixedStep() {
    if (Calculator::HasPrestigedMainSim() || "item_amino_acid"_item->OwnsAnyAmountOf()) return object().Destroy();
    if (!"item_earth"_item->OwnsAnyAmountOf()) return;
    BigNumber amount = Calculator::bank().a;
    if (amount >= std::exchange(lastAmount, amount) + 1) ResetIdleTimer();
    idleTimer += Clocks::FIXED_STEP;
    if (idleTimer >= idleThreshold) tutHolder.Show();
}

void TutorialKeepTapping::ResetIdleTimer() {
    idleTimer = 0;
    tutHolder.Hide();
    if (++idleResets >= tapLimit) object().Destroy();
}

void TutorialFirstLevel::OnFixedStep() {
    arrow.Show(PlayerLevel::playerCanLevelUp() && PlayerLevel::currentLevel() == 1);
}

void TutorialHideDashTutOnTap::HideDashTutorial() {
    if (!"achievement_tut_store"_item->OwnsAnyAmountOf()) Achievement::MarkAndCheck("achievement_tut_store"_id);
}

void TutorialHideDashTutOnTap::OnCreate() {
    HudHandle::OnMovedByHand.Connect(this, [](HudState state) {
        if (state >= HudState::Split) HideDashTutorial();
    });
    DashboardUI::OnPanelStateChanged.Connect(this, [](auto) {
        if (GameController::currentViewID != GameViewID::ASCENSION) HideDashTutorial();
    });
}

}   // namespace game

#include "tutorial/guides/TutorialDino.h"

#include "boosts/prizes/FloaterRewardSpawner.h"
#include "boosts/prizes/QuantumCharges.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionController.h"
#include "nanobots/rules/UIHideNano.h"
#include "rewards/boxes/LootBoxController.h"
#include "simulations/rules/Bars.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/TapEmptySpace.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

using enum TutorialDino::TUT_STEP;

static bool HasGrown() { return "d_ornithischia"_item->owned() >= 25 || "d_archosaur"_item->owned() >= 15; }

static bool IsAtFirstRank() { return int(MissionController::GetMissionController()->rankLevel) == 1; }

bool TutorialDino::IsTutComplete() { return "stat_dino_prestige"_item->OwnsAnyAmountOf() || !IsAtFirstRank(); }

void TutorialDino::OnStart() {
    constexpr int STEPS_AT_ONCE = 5;
    if (IsTutComplete()) return Complete();
    for (GameViewID id : {GameViewID::TREE, GameViewID::GARDEN_DINOS}) {
        const GameView* view = GameController::GetView(id);
        if (!view) continue;
        for (TapEmptySpace* space : view->object().GetAllInChildren<TapEmptySpace>(Inactive::Include))
            tappers.push_back(SwitchOff(space));
    }
    for (int i = 0; i < STEPS_AT_ONCE; ++i) curstep = NextStep();
    auto look = [this] { looksForCard = true; };
    LootBoxController::OnLootBoxCompleted.Connect(this, look);
    CallLater(*this, 1_s, look);   // for a card of the last visit, once the view has found its place
}

void TutorialDino::OnFrame() {
    if (IsTutComplete()) return Complete();
    if (GameController::currentViewID == GameViewID::TREE) {
        curstep = NextStep();
        if (looksForCard && HasTurn(this, Weight::Told)) LeadToCard();
    }
    if (curstep >= HOW_MISSION) tappers.clear();
    ShowHints();
}

TutorialDino::TUT_STEP TutorialDino::NextStep() const {
    const ItemInfo &archItem = *"d_archosaur"_item, &orniItem = *"d_ornithischia"_item;
    double bank = Calculator::bank().f;
    auto when = [this](bool isSo, TUT_STEP next) { return isSo ? next : curstep; };
    switch (curstep) {
        case STEP_0:
            return archItem.OwnsAnyAmountOf() ? STEP_2 : when(GameViewTechTree::CurrentInfo() == &archItem, STEP_1);
        case STEP_1: return when(bank > 5, STEP_2);
        case STEP_2: return when(archItem.owned() > 1, MORE_CHARGE);
        case MORE_CHARGE: return when(bank > 15, MORE_BUY);
        case MORE_BUY: return when(archItem.owned() > 1, STEP_3);
        case STEP_3: return when(bank >= 60, STEP_4);
        case STEP_4: return when(orniItem.OwnsAnyAmountOf(), STEP_5);
        case STEP_5: return when(HasGrown(), HOW_MISSION);
        case HOW_MISSION:
        case HOW_AUTOMATE: break;
    }
    return curstep;
}

// The last mission asks for a raised card, and the first one may hang behind the missions. The player is led there once
// in a visit.
void TutorialDino::LeadToCard() {
    looksForCard = false;
    auto animal = std::ranges::find_if(Bars::All(), [](const ItemInfo* bar) { return Bars::HasCardToRaise(*bar); });
    if (animal == Bars::All().end()) return;
    LootBoxController::OnLootBoxCompleted.Disconnect(this);
    GameController::CenterMapOnItem(*animal, true);
}

void TutorialDino::ShowHints() {
    const ItemInfo& archItem = *"d_archosaur"_item;
    bool isOnTree = GameController::currentViewID == GameViewID::TREE, hasOne = archItem.OwnsAnyAmountOf();
    bool isToBuy = curstep == STEP_2 || curstep == MORE_BUY, canBuy = Calculator::CanPlayerAffordItem(archItem);
    // In the garden the guide waits. Whoever has the list open there can buy and collect, so no arrow leads them away.
    bool isAtList = !isOnTree && hasOne && ui().hud && ui().hud->GetState() > HudState::Minimized;
    bool isToGrow = isAtList ? curstep < HOW_MISSION : curstep >= STEP_3 && curstep <= STEP_5;
    const std::array isShown = {
        isOnTree && hasOne && (curstep == STEP_1 || (isToBuy && !canBuy)),
        isOnTree && hasOne && isToBuy && canBuy,
        isOnTree && curstep == MORE_CHARGE,
        isOnTree && curstep == STEP_4,
        isToGrow && !HasGrown(),
    };
    for (size_t i = 0; i < parts.size(); ++i) parts[i].Show(isShown[i]);
    opening.Show(isOnTree && !hasOne);
    ArrowOnGardenView.Show(!isOnTree && !isAtList && curstep <= STEP_3);
}

// The tutorial's hints and holds end with its object.
void TutorialDino::Complete() {
    if (object().IsDestroyed()) return;
    object().Destroy();
    UIHideNano::onFUTEComplete.Raise();
}

void HideOnRank1Dino(SceneObject& object) {
    auto hideForTutorial = [&object] { object.SetActive(!IsAtFirstRank()); };
    MissionController::OnRankReset.Connect(&object, hideForTutorial);
    hideForTutorial();
}

void AddDinoTutorial(Scene& scene) {
    if (auto* charges = scene.Find<MutationSpawner>(Inactive::Include)) HideOnRank1Dino(charges->object());
    if (auto* prizes = scene.Find<Floater_Reward_Spawner>(Inactive::Include)) HideOnRank1Dino(prizes->object());
}

}   // namespace game

#include "tutorial/guides/TutorialDino.h"

#include "ads/prizes/FloaterRewardSpawner.h"
#include "ads/prizes/QuantumCharges.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "items/ItemCards.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "missions/rules/MissionController.h"
#include "nanobots/rules/UIHideNano.h"
#include "simulations/rules/Bars.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/TapEmptySpace.h"

using namespace engine;

namespace game {

using enum TutorialDino::TUT_STEP;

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
}

void TutorialDino::OnFrame() {
    if (IsTutComplete()) return Complete();
    if (GameController::currentViewID == GameViewID::TREE) curstep = NextStep();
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
        case STEP_5: return when(orniItem.owned() >= 25 || archItem.owned() >= 15, HOW_MISSION);
        case HOW_MISSION: return when("stat_rankup"_item->OwnsAnyAmountOf(), HOW_AUTOMATE);
        case HOW_AUTOMATE: break;
    }
    return curstep;
}

// "16 / 25 Archosaur", of the herd that is nearest to leaving mutagen.
static std::string NextHerd() {
    const ItemInfo* nearest = nullptr;
    for (const ItemInfo* herd : Bars::All())
        if (Bars::NextLevelAt(*herd) > 0 && (!nearest || Bars::ShareOfLevel(*herd) > Bars::ShareOfLevel(*nearest)))
            nearest = herd;
    if (!nearest) return "";
    return fmt::format("<nobr>{} / {}</nobr> {}", nearest->OwnedInt(), Bars::NextLevelAt(*nearest),
                       nearest->DisplayName());
}

static const ItemInfo* CardToRaise() {
    const std::vector<ItemInfo*>& cards = ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER);
    auto found = std::ranges::find_if(cards, [](const ItemInfo* card) {
        return !card->locked() && IsReadyToRankUp(*card) &&
               Calculator::CanPlayerAffordPrice(Calculator::CardUpgradePrice(*card));
    });
    return found == cards.end() ? nullptr : *found;
}

static const ItemInfo* HerdWithMutagen() {
    auto found = std::ranges::find_if(Bars::All(), [](const ItemInfo* herd) { return Bars::HasAward(*herd); });
    return found == Bars::All().end() ? nullptr : *found;
}

void TutorialDino::PointAtMutagen() {
    const ItemInfo* card = curstep == HOW_MISSION ? CardToRaise() : nullptr;
    const ItemInfo* target = card || curstep != HOW_MISSION ? card : HerdWithMutagen();
    if (std::exchange(pressed, target) == target) return;
    toBePressed.reset();
    if (!target) return;
    toBePressed.emplace(
        HintRow{.kind = Kind::Tile, .target = target->type, .term = card ? "d_tut_raise" : "d_tut_mutagen"});
    toBePressed->Show();
}

void TutorialDino::ShowHints() {
    constexpr size_t MISSIONS = 5;
    PointAtMutagen();

    const ItemInfo& archItem = *"d_archosaur"_item;
    bool isOnTree = GameController::currentViewID == GameViewID::TREE, hasOne = archItem.OwnsAnyAmountOf();
    bool isToBuy = curstep == STEP_2 || curstep == MORE_BUY, canBuy = Calculator::CanPlayerAffordItem(archItem);
    // In the garden the guide waits, but asks for nothing that is done.
    bool isOver = !isOnTree && NextStep() != curstep;
    const std::array isShown = {
        isOnTree && hasOne && (curstep == STEP_1 || (isToBuy && !canBuy)),
        isOnTree && hasOne && isToBuy && canBuy,
        isOnTree && curstep == MORE_CHARGE,
        isOnTree && curstep == STEP_4,
        curstep >= STEP_3 && curstep <= STEP_5 && !isOver,   // the garden reveals the second kind
        curstep == HOW_MISSION && !isOver && !(isOnTree && toBePressed),
    };
    std::vector<std::string> herd;
    if (isShown[MISSIONS]) herd.push_back(NextHerd());
    for (size_t i = 0; i < parts.size(); ++i)
        parts[i].Show(isShown[i], i == MISSIONS ? herd : std::vector<std::string>());
    rankUp.Show(curstep == HOW_AUTOMATE);
    opening.Show(isOnTree && !hasOne);
    ArrowOnGardenView.Show(!isOnTree && curstep <= STEP_3);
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

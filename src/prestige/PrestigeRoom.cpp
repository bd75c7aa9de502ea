// The reboot: canisters fill during a run and pay when the next one starts; the reality engine sells what they buy.

#include "chamber/semblance/SemblanceCutscenes.h"
#include "chamber/semblance/rules/SemblanceSuggestion.h"
#include "core/GameController.h"
#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "economy/TimeTokens.h"
#include "missions/glitches/GlitchNode.h"
#include "missions/rules/PrimaryMissionController.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/engine/EngineDoor.h"
#include "prestige/engine/RealityEngineTile.h"
#include "prestige/reboot/PrestigeManager.h"
#include "prestige/reboot/RebootIndicators.h"
#include "prestige/reboot/RecoveryShow.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/FirstRebootGate.h"
#include "prestige/rules/MegaResetLogic.h"
#include "prestige/rules/ResearchChips.h"
#include "prestige/rules/UpgradeTexts.h"
#include "prestige/stats/MegaResetStore.h"
#include "save/SaveSystem.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/TileFace.h"
#include "tree/views/GameView.h"
#include "ui/kit/ShowGate.h"

namespace game {

namespace {

engine::Lasting<Cry> paidAtStart;

void Start(Simulation& simulation) {
    TickController::onTick.Connect(&simulation, AscensionCanisters::UpdateBankTotals);
    Calculator::OnItemBought.Connect(&simulation, SemblenceSuggestion::OnItemBought);
    Calculator::OnPurchase.Connect(&simulation, [](const Purchase& purchase) {
        if (purchase.item->ContainsEffect(EffectMetaType::FREE_LEVEL_POINT)) ResearchChips::SyncBonusLevelPoints();
        if (purchase.item->category == CategoryType::ASCENSION) AscensionCanisters::UpdateBankTotals();
    });
    MissionsV2::PrimaryMissionRuntime::OnMissionClaimed.Connect(
        &simulation, [](auto&, auto) { ResearchChips::SyncBonusLevelPoints(); });
    TimeManager::pauseSimTimer = *Calculator::isAscending;
    FirstRebootGate::Start();
    AscensionCanisters::RepairStartBonus();
    paidAtStart = AscensionCanisters::PayForLastRun();
    if (!paidAtStart->IsZero()) SaveSystem::SaveGame();
    MegaResetLogic::TryHandleIfJustInitializedLegacyProtocol();
    ResearchChips::SyncBonusLevelPoints();
    SemblenceSuggestion::Init();
}

void Step(double) {
    AscensionCanisters::Fill();
    SemblenceSuggestion::Step();
    FirstRebootGate::Step();
}

void EverySecond() { ResearchChips::UnallocateExtraChips(); }

void AddToHud(Hud& hud) {
    AscensionUI::AddTo(hud);
    AddRebootIndicators(*hud.left);
    GlitchNodeB::OnRebootWanted.Connect(&hud, PrestigeManager::TetrapodRebootConfirmation);
}

void FirstFrame() {
    if (Calculator::isAscending) RealityEngineRuzizudedCutscene::PlayOnFirstVisit([] { Recovery::Start(paidAtStart); });
    if (MegaResetLogic::didJustMegaReset) MegaResetStore::ShowJustResetUI();
}

// Where life outgrows the first world.
void AddFirstGlitch(engine::SceneObject& tree) {
    engine::SceneObject& glitch = tree.AddChild("first glitch");
    glitch.SetPosition({59.3f, 21.4f, 0});
    TileFace::AddTo(glitch, {.state = TileState::BehindLevel,
                             .isFarOff = true,
                             .radius = 1.1f,
                             .icon = engine::FindSprite("sprites/altsheet/glitch"),
                             .glass = engine::Color::Hex(0x2c2148)});
    glitch.Add<PopupEarlyReboot>();
    ShowWhile(glitch, [] { return FirstRebootGate::CurrentState() != FirstRebootGate::State::Hidden; });
}

void DressTrees() {
    DressEngineTiles();
    GameView* tree = GameController::GetView(GameViewID::TREE);
    if (!tree) return;
    TreeSemblenceBtn::AddTo(tree->object());
    AddFirstGlitch(tree->object());
}

std::optional<std::string> EffectText(const ItemInfo& item) {
    if (item.category != CategoryType::ASCENSION) return {};
    return UpgradeStatsStrings::GetRealityEngineTooltip(item);
}

const RegisterRoom room("prestige", {.simulations = {SimulationOrigin::MainSimulation},
                                     .effectText = EffectText,
                                     .start = Start,
                                     .step = Step,
                                     .everySecond = EverySecond,
                                     .afterReboot = SemblenceSuggestion::Init,
                                     .end = [] { TimeManager::pauseSimTimer = false; },
                                     .addToHud = AddToHud,
                                     .firstFrame = FirstFrame,
                                     .treeIsBuilt = DressTrees});

}   // namespace

}   // namespace game

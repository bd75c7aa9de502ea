#include "tutorial/steps/Tutorial_Manager.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "missions/lanes/MissionLanes.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/TapEmptySpace.h"
#include "tree/views/WorldTouchHandler.h"
#include "tutorial/steps/Tutorial.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

// -- The tutorials

void Tutorial_Manager::List(Tutorial& tutorial, std::string_view script) {
    tutorial.script = TutorialScript::Load(script);
    tutorialList.emplace_back(tutorial);
}

void Tutorial_Manager::SetTutorialActive(const Tutorial& tutorial, bool active) {
    if (active) activeTutorials.insert(&tutorial);
    else activeTutorials.erase(&tutorial);
}

void Tutorial_Manager::Begin() {
    for (const Ref<Tutorial>& tutorial : tutorialList) {
        if (tutorial->IsSkipped()) tutorial->script.start.SetFlag();
        if (!tutorial->script.start.waitsForService) tutorial->Initialize();
    }
    GameScene::IsEventScene() ? Init() : InitRemoteConfig();
}

void Tutorial_Manager::Init() {
    for (const Ref<Tutorial>& tutorial : tutorialList) tutorial->Initialize();
}

// Without a request to the service there is no answer to wait for.
void Tutorial_Manager::InitRemoteConfig() {
    if (GameScene::IsEventScene()) return;
    if (!RemoteConfigManager::IsFetching()) return UpdateFromRemote();
    waitingForService = RemoteConfigManager::OnVariablesRetrieved.Connect([this] { UpdateFromRemote(); });
}

// The service names a group for each tutorial. That experiment is off: all keep their own steps.
void Tutorial_Manager::UpdateFromRemote() { Init(); }

// -- Locks

static TutorialHold Raise(Lock& lock) {
    return HoldUntilDropped([hold = lock.Take()]() mutable { hold.reset(); });
}

template <class Handler>
static void SwitchOffInTrees(std::vector<TutorialHold>& holds) {
    for (GameViewID id : {GameViewID::TREE, GameViewID::ASCENSION})
        if (GameView* view = GameController::GetView(id)) holds.push_back(SwitchOff(view->Get<Handler>()));
}

static std::vector<TutorialHold> Take(TutorialLock lock) {
    std::vector<TutorialHold> holds;
    switch (lock) {
        case TutorialLock::Drag: SwitchOffInTrees<WorldTouchHandler>(holds); break;
        case TutorialLock::Tap: SwitchOffInTrees<TapEmptySpace>(holds); break;
        case TutorialLock::Nodes: holds.push_back(Raise(Tutorial_Manager::blockNodeInput)); break;
        case TutorialLock::WorldTouch: holds.push_back(Raise(WorldTouchHandler::blockWorldTouchInput)); break;
        case TutorialLock::Keyboard: holds.push_back(Raise(GameView::disableKeyboardTutorial)); break;
    }
    return holds;
}

TutorialHold Tutorial_Manager::Hold(TutorialLock lock) {
    auto shared = locks[lock].lock();
    if (!shared) locks[lock] = shared = std::make_shared<std::vector<TutorialHold>>(Take(lock));
    return HoldUntilDropped([shared]() mutable { shared.reset(); });
}

TutorialHold Tutorial_Manager::HoldTreeBounds(const std::array<float, 4>& bounds) {
    GameView* tree = GameController::GetView(GameViewID::TREE);
    if (!tree) return nullptr;
    if (!originalTreeBoundsX) originalTreeBoundsX = tree->BoundsX, originalTreeBoundsZ = tree->BoundsZ;
    tree->BoundsX = {bounds[0], bounds[1]};
    tree->BoundsZ = {bounds[2], bounds[3]};
    return HoldUntilDropped([view = Ref(tree), x = *originalTreeBoundsX, z = *originalTreeBoundsZ] {
        if (view) view->BoundsX = x, view->BoundsZ = z;
    });
}

// -- Camera and HUD

void Tutorial_Manager::SetTreeCamFOV(float amt, float duration) { GameController::camHandler->ZoomTo(amt, duration); }

static Routine DelayedEnabledInput(Duration duration) {
    InputHold input = ui().HoldInput();
    co_await RealTime{duration};
}

void Tutorial_Manager::PlaceFocusAt(const Vector3& pos, float duration, bool overrideDefault) {
    if (GameScene::IsMainSim() && GameController::currentViewID != GameViewID::TREE && !overrideDefault) return;
    GameController::camHandler->PanTo(pos, duration);
    StartRoutine(DelayedEnabledInput(Duration::Seconds(std::max(duration, 0.f))));
}

void Tutorial_Manager::PlaceAtInstant(const Vector3& pos) { GameController::camHandler->PlaceAt(pos); }

void Tutorial_Manager::ForceCollapseTooltip() {
    auto* hud = dynamic_cast<Hud*>(ui().hud.Get());
    if (!hud) return;
    hud->Tooltips->expandedTooltip->Unload();
    hud->Tooltips->collapsedTooltip->SetInfo(GameViewTechTree::CurrentInfo());
}

void Tutorial_Manager::FadeMissions(float alpha, Duration duration) {
    auto* lanes = ui().Find<MissionLanes>();
    if (!lanes) return;
    CanvasGroup& group = lanes->object().GetOrAdd<CanvasGroup>();
    group.SetBlocksPointer(alpha > 0);
    fadingMissions = FadeTo(group, alpha, duration).InRealTime();
    if (duration == Duration()) fadingMissions.Finish();
}

}   // namespace game

/*
 * Registers a scene's views by id and switches between them. LoadView refuses a view, shows it, or
 * keeps a single request in pending; CompletePendingViewLoad later sends that request through
 * LoadView again. A switch unloads the old view, loads the new one and then tells the listeners of
 * OnViewChange. The cameras of the trees are kept outside the controller, by simulation and view,
 * so that a later scene can begin where an earlier one stood.
 */
#include "core/NewLife.h"
#include "core/TreeLoadingProfile.h"
#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "game/GameControllerBase.h"
#include "game/Preloader.h"
#include "game/TransitionUI.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/CinemaController.h"
#include "tree/gardens/buttons/MapMode.h"
#include "tree/views/GameViewAscension.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// Where a tree stood when the player left for another scene.
struct TreeCamera {
    Vector3 place;
    float fov;
};
constexpr GameViewID TREES[] = {GameViewID::TREE, GameViewID::ASCENSION};
Lasting<std::map<std::pair<SimulationOrigin, GameViewID>, TreeCamera>> treeCameras;

// The player is not taken out of a sequence, but is always shown a first view.
bool MayLeave(GameViewID view) {
    return view == GameViewID::NONE ||
           (!GameView::disableCamMovement && !newLifeInProgress && !TransitionUI::IsSceneTransitionInProgress);
}

// A new view comes out of the dark, instead of all at once.
void ShowArrival() {
    Camera& eye = GameController::camHandler->cam();
    // The fade starts at alpha 0.9 and falls to 0; when t is 0.5 it is 0.45. It runs in real time,
    // so a change in the speed of the game doesn't stretch it.
    Drive(eye, 0.4_s, [&eye](float t) { eye.effects.fade = Look::NIGHT.WithAlpha(0.9f * (1 - t)); })
        .Ease(OutQuad)
        .InRealTime();
}

// The title has no HUD.
void ShowHudFor(GameViewID view) {
    HudBase* hud = ui().hud.Get();
    HudCanvasGroupController* layer = ui().hudCanvasGroup.Get();
    if (!hud || !layer) return;
    if (view == GameViewID::INTRO) return layer->Hide();
    if (!layer->CanInteract()) layer->FadeIn(0.8_s);
    // Applies to an unloaded panel alone, so one that is pulled out stays out when the view
    // changes.
    if (hud->GetState() == HudState::Unloaded && !newLifeInProgress) hud->SetState(HudState::Minimized);
}

}   // namespace

void GameControllerBase::SetUpGardens(SceneObject& added) {
    for (GameView* view : added.GetAllInChildren<GameView>(Inactive::Include)) {
        // emplace keeps the first view of an id. A duplicate is skipped before InitObject, so the
        // tracker neither sets it up nor cleans it up.
        if (!gameViews.emplace(view->viewID, view).second) {
            LogWarning("Duplicate garden view: {}", NameOf(view->viewID));
            continue;
        }
        initTracker.InitObject(view);
    }
}

void GameControllerBase::CenterOn(ItemInfo& item, bool selectsIt) {
    if (!item.lifeTile) return;
    AudioController::getSingleton().PlaySfx("selectNode"_sound);
    bool isInEngine = item.category == CategoryType::ASCENSION;
    LoadView(isInEngine ? GameViewID::ASCENSION : GameViewID::TREE, &item);
    // The two trees have separate current items. The selection is made even if the view still has
    // to wait for its tree.
    if (selectsIt) isInEngine ? GameViewAscension::SetCurrentInfo(&item) : GameViewTechTree::SetCurrentInfo(&item);
}

void GameControllerBase::RememberTreeCamera() {
    for (GameViewID id : TREES) {
        GameView* tree = GetView(id);
        if (!tree) continue;
        // The tree on the screen saves its camera now; the other one goes by the place it was left
        // with. If a tree has no place yet, an older entry stays.
        if (GameController::currentViewID == id) tree->SaveCamSettings();
        if (tree->lastCamPos) (*treeCameras)[{origin, id}] = TreeCamera{*tree->lastCamPos, tree->fov};
    }
}

void GameControllerBase::RestoreTreeCamera() {
    // After a reboot the player begins at the roots.
    if (Calculator::IsBetweenWorlds()) ForgetTreeCameras(origin);
    for (GameViewID id : TREES) {
        GameView* tree = GetView(id);
        auto camera = treeCameras->find({origin, id});
        if (!tree || camera == treeCameras->end()) continue;
        tree->lastCamPos = camera->second.place;
        tree->fov = camera->second.fov;
    }
}

void GameControllerBase::ForgetTreeCameras(std::optional<SimulationOrigin> simulation) {
    // Without an argument the map is emptied; with one, the entries of other simulations stay.
    std::erase_if(*treeCameras, [=](auto& left) { return !simulation || left.first.first == *simulation; });
}

GameView* GameControllerBase::GetView(GameViewID id) const {
    auto found = gameViews.find(id);
    return found == gameViews.end() ? nullptr : found->second.Get();
}

void GameControllerBase::LoadView(GameViewID id, ItemInfo* info) {
    // The newest request counts: an older one that still waits is dropped, even if this one is
    // then refused.
    pending.reset();
    if (!MayShow(id)) return LogWarning("{} can't be shown now", NameOf(id));
    GameView* view = GetView(id);
    if (!view) {
        const char* reason = origin == SimulationOrigin::MainSimulation ? "not found" : "not supported";
        if (!WantView(id)) return LogError("{} {}", NameOf(id), reason);
        pending = ViewRequest{id, info, GameController::currentViewID};
        return;
    }
    if ((id == GameViewID::TREE || id == GameViewID::ASCENSION) && !Preloader::bLoadComplete) {
        // A tree asked for during a sequence or from the title is not kept in waiting, so its
        // completion doesn't pull the player out of either.
        if (MayLeave(GameController::currentViewID) && GameController::currentViewID != GameViewID::INTRO)
            pending = ViewRequest{id, info, GameController::currentViewID};
        return;
    }
    using Profile = TreeLoadingProfile;
    Profile::Scope opening(Profile::OpenView);
    bool isNew = id != GameController::currentViewID;
    if (isNew) {
        GameController::prevViewID = GameController::currentViewID;
        // CurrentView goes by currentViewID, so the old view has to be unloaded before the id
        // changes below.
        if (GameView* before = GameController::CurrentView()) before->Unload();
    }
    GameController::currentViewID = id;
    if (isNew && !view->enterSfx.empty()) AudioController::getSingleton().PlaySfx(view->enterSfx);
    Profile::Measure(Profile::ActivateView, id == GameViewID::TREE ? "TREE" : "Other", [&] { view->Load(info); });
    UIBtnMapMode::EnforceAvailability(*view);
    // The first crash cuts hard, and keeps the HUD away.
    if (!CinemaController::IsSingularityRunning) {
        if (isNew && GameController::camHandler) ShowArrival();
        ShowHudFor(id);
    }
    Profile::Scope listeners(Profile::ViewChangeListeners);
    // Raised last, so that listeners find the new ids and a view that is already loaded.
    GameController::OnViewChange.Raise(id);
}

void GameControllerBase::DropPendingViewLoad(GameViewID id) {
    if (pending && pending->view == id) pending.reset();
}

void GameControllerBase::CompletePendingViewLoad() {
    if (!pending) return;
    // Taken out first, because LoadView resets pending and may fill it again. For example, a start
    // view asked for at NONE during the build has NONE in from; if the current view is still NONE
    // when the tree is finished, it is shown.
    ViewRequest request = *std::exchange(pending, std::nullopt);
    if (MayLeave(GameController::currentViewID) && GameController::currentViewID == request.from)
        LoadView(request.view, request.info.Get());
}

}   // namespace game

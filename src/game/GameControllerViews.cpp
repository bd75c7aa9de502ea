/*
 * Keeps the main scene's views by id and takes the player from one to another. A view that isn't
 * ready can become the single pending request; when a garden arrives, its views are registered and
 * that request is tried again. A switch has a fixed order: unload the old view, change the ids,
 * load the new one, then raise OnViewChange. One tree camera is remembered outside the controller,
 * for a later scene to start from.
 */
#include "economy/Calculator.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "game/GameController.h"
#include "game/GardenLoader.h"
#include "game/Preloader.h"
#include "game/TransitionUI.h"
#include "game/rules/GameStateManager.h"
#include "presentation/CameraHandler.h"
#include "presentation/audio/AudioController.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// Where the tree stood when the player left for another scene.
struct TreeCamera {
    Vector3 place;
    float fov;
};
// Empty until a tree camera is remembered, and again after ForgetTreeCamera.
Lasting<std::optional<TreeCamera>> treeCamera;

// Nobody who watches a sequence is taken elsewhere. Who sees nothing yet is always shown something.
bool MayLeave(GameViewID view) {
    return view == GameViewID::NONE || (!GameView::disableCamMovement && !GameStateManager::newLifeInProgress &&
                                        !TransitionUI::IsSceneTransitionInProgress);
}

// Another place comes out of the dark, instead of all at once.
void ShowArrival() {
    Camera& eye = GameController::camHandler->cam();
    Drive(eye, 0.4_s, [&eye](float t) { eye.effects.fade = Look::NIGHT.WithAlpha(0.9f * (1 - t)); })
        .Ease(OutQuad)
        .InRealTime();
}

// The title stands alone.
void ShowHudFor(GameViewID view) {
    HudBase* hud = ui().hud.Get();
    HudCanvasGroupController* layer = ui().hudCanvasGroup.Get();
    if (!hud || !layer) return;
    if (view == GameViewID::INTRO) return layer->Hide();
    if (!layer->CanInteract()) layer->FadeIn(0.8_s);
    if (hud->GetState() == HudState::Unloaded) hud->SetState(HudState::Minimized);
}

}   // namespace

void GameController::SetUpViews() {
    SetUpGardens(object());
    if (auto* gardens = Get<GardenLoader>()) {
        gardens->OnGardenLoaded.Connect(this, [this](SceneObject& garden) {
            // Registration comes first, or the retry wouldn't find the new view. If a different
            // garden is awaited, LoadView asks the loader for it again and the request goes back
            // to waiting.
            SetUpGardens(garden);
            CompletePendingViewLoad();
        });
    }
    GameView* tree = GetView(GameViewID::TREE);
    if (!tree || !*treeCamera) return;
    tree->lastCamPos = (*treeCamera)->place;
    tree->fov = (*treeCamera)->fov;
}

void GameController::SetUpGardens(SceneObject& added) {
    for (GameView* view : added.GetAllInChildren<GameView>(Inactive::Include)) {
        // A second view with the same id stays out of both the map and initTracker, so GetView
        // can't return it.
        if (!gameViews.emplace(view->viewID, view).second) {
            LogWarning("There are two views {}; the first one counts", int(view->viewID));
            continue;
        }
        initTracker.InitObject(view);
    }
}

void GameController::RememberTreeCamera() {
    GameView* tree = GetView(GameViewID::TREE);
    if (!tree) return;
    // The camera is read while the tree is on the screen; from another view, the place the tree
    // was left with counts.
    if (currentViewID == GameViewID::TREE) tree->SaveCamSettings();
    if (tree->lastCamPos) *treeCamera = TreeCamera{*tree->lastCamPos, tree->fov};
}

void GameController::ForgetTreeCamera() { treeCamera->reset(); }

GameView* GameController::GetView(GameViewID id) const {
    auto found = gameViews.find(id);
    return found == gameViews.end() ? nullptr : found->second.Get();
}

GameView* GameController::CurrentView() { return live ? live->GetView(currentViewID) : nullptr; }

void GameController::LoadView(GameViewID id, ItemInfo* info) {
    pending.reset();
    // During an ascension no view but ASCENSION is let through. pending is already empty here, so
    // a refusal also ends an older wait.
    if (Calculator::isAscending && id != GameViewID::ASCENSION) return LogWarning("There is no world to look at yet");
    GameView* view = GetView(id);
    if (!view) {
        auto* gardens = Get<GardenLoader>();
        // Without a loader, or with one that declines, there is nothing to wait for, so no request
        // is kept.
        if (!gardens || !gardens->Want(id)) return LogError("There is no view {} to show", int(id));
        pending = ViewRequest{id, info, currentViewID};
        return;
    }
    if ((id == GameViewID::TREE || id == GameViewID::ASCENSION) && !Preloader::bLoadComplete) {
        // From the title or during a sequence the request is forgotten, not put off.
        if (MayLeave(currentViewID) && currentViewID != GameViewID::INTRO)
            pending = ViewRequest{id, info, currentViewID};
        return;
    }
    bool isNew = id != currentViewID;
    if (isNew) {
        // Loading the same view again leaves prevViewID alone, so RestoreLastView still leads back
        // to a different one.
        prevViewID = currentViewID;
        if (GameView* before = CurrentView()) before->Unload();
    }
    currentViewID = id;
    if (isNew && !view->enterSfx.empty()) AudioController::getSingleton().PlaySfx(view->enterSfx);
    view->Load(info);
    if (isNew && camHandler) ShowArrival();
    ShowHudFor(id);
    OnViewChange.Raise(id);
}

void GameController::CompletePendingViewLoad() {
    if (!pending) return;
    // Emptied before LoadView runs, as that may store a new request here.
    ViewRequest request = *std::exchange(pending, std::nullopt);
    if (MayLeave(currentViewID) && currentViewID == request.from) LoadView(request.view, request.info.Get());
}

void GameController::CenterMapOnItem(ItemInfo* item, bool setAsCurrentInfo) {
    // An item without a tile has no place to go to, and isn't selected either.
    if (!live || !item || !item->lifeTile) return;
    live->LoadView(item->category == CategoryType::ASCENSION ? GameViewID::ASCENSION : GameViewID::TREE, item);
    if (setAsCurrentInfo) SelectItem(*item);
}

}   // namespace game

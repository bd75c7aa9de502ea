#pragma once

#include "core/Cry.h"
#include "core/GameViewID.h"
#include "engine/base/Lasting.h"
#include "game/GameControllerBase.h"

namespace game {

class CameraHandler;
class GameView;
class ItemInfo;
class UIManager;

// The main simulation's controller: it starts the scene, changes its views, and answers the keys.
class GameController final : public GameControllerBase {
public:
    GameController() : GameControllerBase(SimulationOrigin::MainSimulation) {}
    static GameController* instance() { return live.Get(); }
    // A world is loaded and its economy runs; nothing of it is on the screen yet.
    inline static engine::Event<> OnWorldLoaded;

    // -- What the running scene is made of, in every simulation

    inline static engine::Ref<CameraHandler> camHandler;
    inline static engine::Ref<UIManager> UI;   // ui() in ui/UIManager.h is the short way there

    // -- Views (GameControllerViews.cpp)

    // What the player looks at, and did before. NONE before the first view.
    inline static engine::Lasting<GameViewID> currentViewID = GameViewID::NONE, prevViewID = GameViewID::NONE;
    inline static engine::Event<GameViewID> OnViewChange;   // after each load of a view, also of the same again

    static GameView* CurrentView();
    GameView* GetView(GameViewID id) const;
    // Shows a view, with an item in its middle if there is one. What isn't there yet is shown as soon as it is, unless
    // the player has gone somewhere else by then.
    void LoadView(GameViewID id, ItemInfo* info = nullptr);
    void RestoreLastView() { LoadView(prevViewID); }
    void CancelPendingViewLoad() { pending.reset(); }
    void CompletePendingViewLoad();
    // Goes to an item wherever it stands, and selects it if asked to.
    static void CenterMapOnItem(ItemInfo* item, bool setAsCurrentInfo);

    void RememberTreeCamera() override;
    static void ForgetTreeCamera();   // another game begins, whose tree may have nothing there

    // -- Keys (GameControllerKeys.cpp)

    // Asks whether the player wants to leave; once at a time.
    static void ShowExitGame();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    // What OnCreate does, in this order: later steps read what earlier ones made.
    void FindParts();
    void RegisterWorld();
    void LoadProgress();
    void StartEconomy();
    void SetUpScreens();
    void SetUpViews();
    void BuildTree();

    void SetUpGardens(engine::SceneObject& added);   // all views below it can be shown from now on

    // What OnStart does, once everything stands.
    void ShowStartView();
    void ShowReborn();
    static engine::Routine StartRecoveryCR(Cry pay);   // RecoveryShow.cpp
    void CatchUpUnlocks();

    void HandleKeys();
    void GoBack();
    void ToggleDashboard();

    struct ViewRequest {
        GameViewID view;
        engine::Ref<ItemInfo> info;
        GameViewID from;   // where the player was then
    };

    inline static engine::Ref<GameController> live;
    std::map<GameViewID, engine::Ref<GameView>> gameViews;
    std::optional<ViewRequest> pending;
};

// How long a finger has to stay on a tile between two purchases.
void SetAutoBuySpeed();

}   // namespace game

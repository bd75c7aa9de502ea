#pragma once

#include "core/GameViewID.h"
#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/base/Lock.h"
#include "engine/scene/Component.h"

namespace game {

class CameraHandler;
class GameControllerBase;
class GameView;
class ItemInfo;
class UIManager;

// The controller that runs the scene of a simulation, as all rooms see it. GameControllerBase does the work.
class SceneController : public engine::Component {
public:
    virtual GameView* GetView(GameViewID id) const = 0;
    // Shows a view, with an item in its middle if there is one. A view or item that isn't there yet is shown as soon as
    // it is, unless the player has gone somewhere else by then.
    virtual void LoadView(GameViewID id, ItemInfo* info = nullptr) = 0;
    virtual void RestoreLastView() = 0;
    virtual void CancelPendingViewLoad() = 0;
    virtual void CenterOn(ItemInfo& item, bool selectsIt) = 0;   // moves the camera to the item's tile, if there is one
    // The player leaves for another scene and may come back: the tree will stand as it does now.
    virtual void RememberTreeCamera() = 0;

    virtual bool MayToggleDashboard() const = 0;
    virtual void CycleHUDState() = 0;   // opens the side panel, or closes it if it is open
};

// The controller of the running simulation, whichever of the four it is.
class GameController {
public:
    // -- The parts of the scene. Each is null where there is no such part.

    static SceneController* instance() { return live.Get(); }
    inline static engine::Ref<CameraHandler> camHandler;
    inline static engine::Ref<UIManager> UI;   // ui() in ui/UIManager.h is the short way there

    inline static engine::Lock changesScene;                   // held until the player sees the whole new scene
    inline static engine::Lasting<bool> isTreeBuilt = false;   // whether the main simulation's tree is built

    // The view that the player sees, and the one before. NONE before the first view.
    inline static engine::Lasting<GameViewID> currentViewID = GameViewID::NONE, prevViewID = GameViewID::NONE;
    inline static engine::Event<GameViewID> OnViewChange;   // raised after each load, also of the same view

    // The buy button of a store's row was used, also in vain, or the purchase order was changed by its button.
    inline static engine::Event<> OnItemBought;
    // The buy button of an upgrade of the reality engine was used, also in vain. For items that really were bought, see
    // Calculator::OnItemBought.
    inline static engine::Event<ItemInfo&> OnItemInfoBought;

    // -- Views. Without a controller there is no view, and none can be loaded.

    static GameView* CurrentView() { return GetView(currentViewID); }
    static GameView* GetView(GameViewID id);
    static void LoadView(GameViewID id, ItemInfo* info = nullptr);
    static void CancelPendingViewLoad();
    // Goes to an item wherever it stands, and selects it if asked to.
    static void CenterMapOnItem(ItemInfo* item, bool setAsCurrentInfo);

    // The player goes a step back. A panel or menu over the views takes the step, and sets the value to true.
    inline static engine::Event<bool&> OnStepBack;

    // Asks whether the player wants to leave; once at a time.
    static void ShowExitGame() { OnExitWanted.Raise(); }
    inline static engine::Event<> OnExitWanted;

    // Seconds between two purchases while a finger stays on something for sale, and how an upgrade changes this time.
    static constexpr float FAST_AUTO_BUY = 0.018f;
    inline static engine::Lasting<float> autoBuyRate = FAST_AUTO_BUY;   // until the main simulation sets it
    static void SetAutoBuySpeed();

private:
    friend class GameControllerBase;
    inline static engine::Ref<SceneController> live;
};

}   // namespace game

#pragma once

#include "core/GameViewID.h"
#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/scene/Component.h"

namespace game {

class CameraHandler;
class GameControllerBase;
class GameView;
class ItemInfo;
class UIManager;

// What GameController asks of the controller that runs.
class ViewKeeper : public engine::Component {
public:
    virtual GameView* GetView(GameViewID id) const = 0;
    virtual void LoadView(GameViewID id, ItemInfo* info = nullptr) = 0;
    virtual void CancelPendingViewLoad() = 0;
    virtual void CenterOn(ItemInfo& item, bool selectsIt) = 0;
};

// The controller of the running simulation, as the rest of the game knows it, whichever of the four it is. The work is
// done by GameControllerBase.
class GameController {
public:
    // -- What the scene is made of. Each is none where there is no such thing.

    static GameControllerBase* instance() { return live.Get(); }
    inline static engine::Ref<CameraHandler> camHandler;
    inline static engine::Ref<UIManager> UI;   // ui() in ui/UIManager.h is the short way there

    // What the player looks at, and did before. NONE before the first view.
    inline static engine::Lasting<GameViewID> currentViewID = GameViewID::NONE, prevViewID = GameViewID::NONE;
    inline static engine::Event<GameViewID> OnViewChange;   // after each load of a view, also of the same again

    // The buy button of a store's row was used, also in vain, or the purchase order was changed by its button.
    inline static engine::Event<> OnItemBought;
    // The same for an upgrade of the reality engine. For what really was bought, see Calculator::OnItemBought.
    inline static engine::Event<ItemInfo&> OnItemInfoBought;

    // -- Without a controller there is no view, and none is loaded.

    static GameView* CurrentView() { return GetView(currentViewID); }
    static GameView* GetView(GameViewID id);
    static void LoadView(GameViewID id, ItemInfo* info = nullptr);
    static void CancelPendingViewLoad();
    // Goes to an item wherever it stands, and selects it if asked to.
    static void CenterMapOnItem(ItemInfo* item, bool setAsCurrentInfo);

    // Asks whether the player wants to leave; once at a time.
    static void ShowExitGame() { OnExitWanted.Raise(); }
    inline static engine::Event<> OnExitWanted;

    // Seconds between two purchases while a finger stays on something for sale, and how an upgrade changes them.
    inline static engine::Lasting<float> autoBuyRate = 0.1f;
    static void SetAutoBuySpeed();

private:
    friend class GameControllerBase;
    inline static engine::Ref<GameControllerBase> live;
    inline static engine::Ref<ViewKeeper> views;   // the same one
};

}   // namespace game

#pragma once

#include "core/GameController.h"
#include "core/InitializationTracker.h"
#include "core/SimulationOrigin.h"
#include "presentation/effects/materials/MaterialCacher.h"
#include "save/SaveSystem.h"

namespace game {

class Simulation;

// What the controllers of all simulations share. Each simulation is a scene with one of them: it starts the simulation,
// lets the rooms add their shows, changes the views, answers the keys, and leaves nothing behind when it goes. A
// derived type says only what its simulation does differently.
class GameControllerBase : public SceneController {
public:
    // What is set up through this is cleaned up with the scene, in the same order.
    Quill::Util::InitializationTracker initTracker;
    GeneralMaterialCacher materialCache;   // for materials that the whole scene shares
    // Asks the cache of the running simulation; there has to be one.
    template <class Args>
    static const std::shared_ptr<engine::Material>& GetInstancedMaterial(const std::shared_ptr<engine::Material>& base,
                                                                         void (*configure)(engine::Material&,
                                                                                           const Args&),
                                                                         const Args& args) {
        auto& running = static_cast<GameControllerBase&>(*GameController::instance());
        return running.materialCache.GetMaterialCacher(base, configure).GetInstancedMaterial(args);
    }

    // -- Views (GameControllerBaseViews.cpp)

    GameView* GetView(GameViewID id) const override;
    void LoadView(GameViewID id, ItemInfo* info = nullptr) override;
    void RestoreLastView() override { LoadView(GameController::prevViewID); }
    void CancelPendingViewLoad() override { pending.reset(); }
    void CenterOn(ItemInfo& item, bool selectsIt) override;
    void CompletePendingViewLoad();

    void RememberTreeCamera() override;
    // To be called when another game begins, or one simulation anew: there may be nothing in that place any more.
    static void ForgetTreeCameras(std::optional<SimulationOrigin> simulation = {});

    // -- The side panel

    bool MayToggleDashboard() const override { return true; }
    void CycleHUDState() override;

    // Derived types that override these call them.
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

    // --- Called by nobody today

    // Tells all who follow the view of it once more, without loading it.
    static void TriggerViewChange() { GameController::OnViewChange.Raise(GameController::currentViewID); }

protected:
    explicit GameControllerBase(SimulationOrigin origin) : origin(origin) {}

    // -- What a simulation may do differently

    virtual std::string EventName() const { return ""; }   // the tree of a limited-time event
    virtual void ShowStartView() { LoadView(GameViewID::TREE); }
    virtual void OnTreeBuilt() {}
    virtual bool MayShow(GameViewID) const { return true; }
    // The player asks for a view that isn't there: true if it will come, by SetUpGardens.
    virtual bool WantView(GameViewID) { return false; }
    virtual void OnHandleDebugKeys() {}   // in each frame, before all other keys
    // Called in each frame without a panel. Any key that means nothing else taps the empty space below the mouse.
    virtual void HandleTapKeys();

    void SetUpGardens(engine::SceneObject& added);   // all views below the object can be shown from now on
    void DropPendingViewLoad(GameViewID id);         // the view won't come after all

private:
    void AddShowsOfRooms();
    void RestoreTreeCamera();
    void BuildTree();
    void FinishLoading();
    void StartBase();

    // -- Keys (GameControllerBaseKeys.cpp)

    void HandleKeys();
    void GoBack(bool mayLeave);
    double lastEscape = -1;   // in real time

    struct ViewRequest {
        GameViewID view;
        engine::Ref<ItemInfo> info;
        GameViewID from;   // the view from which the player asked
    };

    SimulationOrigin origin;
    engine::Ref<Simulation> simulation;
    AutoSavePause autoSavePause;
    std::map<GameViewID, engine::Ref<GameView>> gameViews;
    std::optional<ViewRequest> pending;
};

}   // namespace game

#pragma once

#include "core/InitializationTracker.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "save/SaveSystem.h"
#include "tree/GameViewID.h"

namespace game {

class CameraHandler;
class GameView;
class ItemInfo;
class NodeBase;
class UIManager;

// The main simulation's controller: it starts the scene, changes its views, and leads others to what stands in it.
class GameController : public engine::Component {
public:
    static GameController* instance() { return live.Get(); }

    // -- What the scene is made of. These belong to the running simulation, whichever it is.

    inline static engine::Ref<CameraHandler> camHandler;
    inline static engine::Ref<UIManager> UI;   // ui() in ui/UIManager.h is the short way there

    // -- Views

    // What the player looks at, and did before. NONE before the first view.
    inline static GameViewID currentViewID = GameViewID::NONE, prevViewID = GameViewID::NONE;
    inline static engine::Event<GameViewID> OnViewChange;   // after each load of a view, also of the same again

    static GameView* CurrentView();
    GameView* GetView(GameViewID id) const;
    void LoadView(GameViewID id, ItemInfo* info = nullptr);
    void RestoreLastView() { LoadView(prevViewID); }

    // -- Nodes

    std::vector<engine::Ref<NodeBase>> tiles;   // of the tree, in the order of its items

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    void SetUpGardens();

    inline static engine::Ref<GameController> live;
    std::map<GameViewID, engine::Ref<GameView>> gameViews;
    Quill::Util::InitializationTracker initTracker;
    AutoSavePause autoSavePause;
};

}   // namespace game

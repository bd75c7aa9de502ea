#pragma once

#include <ranges>

#include "core/GameViewID.h"
#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/scene/Component.h"

namespace game {

class ItemInfo;

// One garden of the main simulation on its way into the scene. The garden may have to wait for the item that opens it.
class GardenLoad {
public:
    struct Garden {
        GameViewID gardenId;
        std::string path;             // the path of the garden's template
        std::string loadOnKey;        // the item that opens the garden; "" if the garden is open from the start
        std::string preventLoadAch;   // once the player has this achievement, nobody goes to the garden any more
        bool spawnMutation = false;   // quantum charges appear in the garden
        std::string file;             // what the garden is built from, unless its template is made in another way
    };
    using Callback = std::function<void(GardenLoad&)>;
    using Request = std::function<void(GardenLoad&, bool prioritize)>;

    // `onDone` is called when the garden is there, or can't be built.
    GardenLoad(const Garden& garden, engine::SceneObject& world, Callback onDone, Request requestLoad);

    const Garden& garden;
    bool locked = true;   // the garden isn't loaded yet
    bool cancelled = false, IsLoading = false, LoadedInBackground = false;
    engine::Ref<engine::SceneObject> Instance;

    // Asks for the garden to be loaded and returns true, if that may happen now. Otherwise waits until the player buys
    // `loadOnKey`.
    bool CheckAndLoad();
    bool IsOpen() const;   // false before the player has `loadOnKey`, and for a garden that can't be built
    void LoadGarden();
    engine::Routine LoadGardenAsync();
    void RemoveListeners();   // afterwards no purchase loads the garden any more

private:
    bool MayLoad() const;
    bool IsNoLongerVisited() const;
    void OnItemBought(const ItemInfo& item);
    void InstantiateGarden(bool background);

    engine::Ref<engine::SceneObject> world;
    Callback onDone;
    Request requestLoad;
    engine::ScopedConnection purchases;
};

// Brings the gardens into the main simulation while it runs, one after the other and without a hitch, and gets them
// ready for the first visit.
class GardenLoader final : public engine::Component {
public:
    using Garden = GardenLoad::Garden;
    static const std::vector<Garden>& GardenLoadOrder();
    static auto GardenViewIDs() { return GardenLoadOrder() | std::views::transform(&Garden::gardenId); }

    // True while a garden that was loaded in the background is set up. Its creatures are made later.
    inline static engine::Lasting<bool> DeferGardenPopulation = false;

    // Starts loading gardens. Call it once everything else has been loaded.
    void InitiateGardenLoad();
    // Loads a garden next, since the player wants to go there. False if the garden is still closed, or if the view is
    // no garden.
    bool Want(GameViewID id);
    void LoadGardenNow(GameViewID id);
    bool WillCome(GameViewID id);   // whether the garden is there, or will be soon
    bool IsBusy() const { return loading.IsRunning(); }

    engine::Event<engine::SceneObject&> OnGardenLoaded;   // raised for the component that sets up the garden's views
    engine::Event<GameViewID> OnGardenReady, OnGardenFailed;

    void OnDestroy() override;

private:
    GardenLoad& Entry(const Garden& garden);
    GardenLoad* Find(GameViewID id);
    void QueueGardenLoad(GardenLoad& garden, bool prioritize);
    bool IsShownGardenFilling() const;
    engine::Routine LoadQueuedGardens();
    engine::Routine WarmUp(engine::Ref<engine::SceneObject> garden);
    void Finish(GardenLoad& garden);

    std::map<GameViewID, GardenLoad> gardens;
    std::vector<GardenLoad*> gardenLoadQueue;   // the garden to load next comes first
    std::vector<engine::Ref<engine::SceneObject>> warmUps;
    engine::RoutineHandle loading;
};

}   // namespace game

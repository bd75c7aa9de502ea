/*
 * Loads gardens into the running scene one at a time and prepares them while they are hidden. A
 * GardenLoad decides whether its garden may come now or must wait for a purchase, and asks
 * GardenLoader through requestLoad. GardenLoader keeps the requests in a queue that one routine
 * works off within the shared frame budget, and then fills loaded gardens from warmUps. An attempt
 * to build a garden ends in Finish, which raises the events for success or failure. The queue
 * points into the gardens map, so entries must stay in that map while the routine runs.
 */
#include "tree/gardens/loading/GardenLoader.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/LowMemoryDevice.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"
#include "items/ItemInfo.h"
#include "tree/gardens/building/GardenBuilder.h"
#include "tree/gardens/building/Scenery.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/gardens/loading/GardenResidency.h"
#include "tree/gardens/loading/LoadingFrameBudget.h"
#include "tree/gardens/rules/GardenTable.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game {

static bool IsOwned(const std::string& id) { return ItemInfo::FindItem(id).OwnsAnyAmountOf(); }

// -- One garden

GardenLoad::GardenLoad(const Garden& garden, SceneObject& world, Callback onDone, Request requestLoad)
    : garden(garden), world(world), onDone(std::move(onDone)), requestLoad(std::move(requestLoad)) {}

bool GardenLoad::MayLoad() const { return !cancelled && locked && world && GameScene::IsMainSim(); }

bool GardenLoad::IsNoLongerVisited() const { return !garden.preventLoadAch.empty() && IsOwned(garden.preventLoadAch); }

// Says nothing about whether the garden is loaded: locked plays no part, so a garden already in
// the scene can still count as open.
bool GardenLoad::IsOpen() const {
    return !cancelled && !IsNoLongerVisited() && (garden.loadOnKey.empty() || IsOwned(garden.loadOnKey));
}

bool GardenLoad::CheckAndLoad() {
    if (!MayLoad()) return false;
    purchases.Disconnect();
    if (IsNoLongerVisited()) return false;
    if (!IsOpen()) {
        purchases = Calculator::OnItemBought.Connect([this](ItemInfo& item) { OnItemBought(item); });
        return false;
    }
    requestLoad(*this, false);
    return true;
}

// The garden that the player has just opened comes first.
void GardenLoad::OnItemBought(const ItemInfo& item) {
    if (item.type != garden.loadOnKey) return;
    purchases.Disconnect();
    requestLoad(*this, true);
}

// Builds the garden at once, without asking for the item or the frame budget. A routine that is
// still waiting for the same garden finds locked false afterwards and builds no second one.
void GardenLoad::LoadGarden() {
    if (MayLoad()) InstantiateGarden(false);
}

Routine GardenLoad::LoadGardenAsync() {
    if (!MayLoad() || IsLoading) co_return;
    IsLoading = true;
    do co_await NextFrame();
    while (!LoadingFrameBudget::HasTimeLeft());
    IsLoading = false;
    if (MayLoad()) InstantiateGarden(true);
}

// A garden that can't be built is not tried again.
void GardenLoad::InstantiateGarden(bool background) {
    // LoadGarden can bring a garden whose item was not bought yet, so a listener may still be
    // connected here.
    purchases.Disconnect();
    if (Template::Has(garden.path)) Instance = Template::Find(garden.path).Make(*world);
    else if (!garden.file.empty()) Instance = BuildGardenFile(*world, garden.file);
    if (Instance && Instance->GetInChildren<GameView>(Inactive::Include)) {
        locked = false;
        LoadedInBackground = background;
    } else {
        LogError("[GardenLoading] Missing garden prefab: {}", garden.path);
        // Instance must be null before onDone, because Finish tells failure from success by it.
        if (Instance) std::exchange(Instance, nullptr)->Destroy();
        cancelled = true;
    }
    onDone(*this);
}

void GardenLoad::RemoveListeners() {
    cancelled = true;
    purchases.Disconnect();
}

// -- All gardens

// The chamber is a garden without a file, and comes last.
const std::vector<GardenLoader::Garden>& GardenLoader::GardenLoadOrder() {
    static const auto order = [] {
        std::vector<Garden> gardens;
        for (const GardenInfo& garden : GardenTable()) {
            // The rows keep the table's order, and turn only decides whether a garden is in the
            // list. GardenLoad keeps references to these elements, so the list must not change
            // once it is built.
            if (garden.turn > 0)
                gardens.push_back(
                    {garden.view, garden.path, garden.loadedWith, garden.closedBy, garden.hasCharges, garden.file});
        }
        gardens.push_back({.gardenId = GameViewID::GARDEN_SIMULACRUM, .path = "garden/GardenSimulacrum"});
        return gardens;
    }();
    return order;
}

void GardenLoader::OnDestroy() {
    loading.Stop();
    gardenLoadQueue.clear();
    for (auto& [id, garden] : gardens) garden.RemoveListeners();
}

GardenLoad& GardenLoader::Entry(const Garden& garden) {
    auto onDone = [this](GardenLoad& done) { Finish(done); };
    auto requestLoad = [this](GardenLoad& wanted, bool prioritize) { QueueGardenLoad(wanted, prioritize); };
    // try_emplace makes the load on the first call and returns the same one later, with its state.
    // A map doesn't move its elements, so the queue may hold pointers to them.
    return gardens.try_emplace(garden.gardenId, garden, object(), onDone, requestLoad).first->second;
}

GardenLoad* GardenLoader::Find(GameViewID id) {
    const auto& order = GardenLoadOrder();
    auto found = std::ranges::find(order, id, &Garden::gardenId);
    return found == order.end() ? nullptr : &Entry(*found);
}

void GardenLoader::InitiateGardenLoad() {
    if (Calculator::isAscending) return;
    for (const Garden& garden : GardenLoadOrder()) Entry(garden).CheckAndLoad();
}

bool GardenLoader::Want(GameViewID id) {
    GardenLoad* garden = Find(id);
    if (!garden || Calculator::isAscending || !garden->CheckAndLoad()) return false;
    // CheckAndLoad has put the garden at the back of the queue, and this moves it to the front.
    QueueGardenLoad(*garden, true);
    return true;
}

void GardenLoader::LoadGardenNow(GameViewID id) {
    if (GardenLoad* garden = Find(id)) garden->LoadGarden();
}

bool GardenLoader::WillCome(GameViewID id) {
    const GardenLoad* garden = Find(id);
    return garden && garden->IsOpen();
}

void GardenLoader::QueueGardenLoad(GardenLoad& garden, bool prioritize) {
    if (!garden.locked || garden.IsLoading) return;
    // With A, B, C waiting, a prioritized C is taken out and put first, which gives C, A, B.
    // Without priority, a garden that already waits keeps its place.
    if (prioritize) std::erase(gardenLoadQueue, &garden);
    if (std::ranges::count(gardenLoadQueue, &garden) == 0)
        gardenLoadQueue.insert(prioritize ? gardenLoadQueue.begin() : gardenLoadQueue.end(), &garden);
    if (!loading.IsRunning()) loading = StartRoutine(LoadQueuedGardens());
}

// The garden in view has the first claim to a frame's time.
bool GardenLoader::IsShownGardenFilling() const {
    for (const auto& [id, garden] : gardens) {
        if (!garden.Instance || !garden.Instance->IsActive()) continue;
        const Scenery* scenery = garden.Instance->Get<Scenery>();
        const SpawnOnPlanet* spawner = garden.Instance->GetInChildren<SpawnOnPlanet>();
        if ((scenery && !scenery->IsDone()) || (spawner && spawner->IsTornDown())) return true;
    }
    return false;
}

// Loads the gardens that wait. Warm-ups come after them.
Routine GardenLoader::LoadQueuedGardens() {
    while (!gardenLoadQueue.empty() || !warmUps.empty()) {
        do co_await NextFrame();
        while (!GameController::isTreeBuilt || !LoadingFrameBudget::HasTimeLeft());
        // The queue keeps what is left, and the next QueueGardenLoad starts the routine again.
        if (Calculator::isAscending) break;
        if (gardenLoadQueue.empty()) {
            if (IsShownGardenFilling()) continue;
            // warmUps can't be empty here: outside this routine the queue only loses gardens in
            // OnDestroy, which stops the routine first.
            Ref<SceneObject> next = warmUps.front();
            warmUps.erase(warmUps.begin());
            co_await WarmUp(next);
            continue;
        }
        GardenLoad& next = *gardenLoadQueue.front();
        gardenLoadQueue.erase(gardenLoadQueue.begin());
        co_await next.LoadGardenAsync();
        // This also covers a garden that LoadGardenNow built while it stood in the queue.
        if (next.Instance && !LowMemoryDevice::IsLowMemoryDevice()) warmUps.push_back(next.Instance);
    }
}

// Gets a hidden garden ready for its first visit. If another garden is queued or in view, that garden goes first, and
// this one goes to the end of the line. A garden that is shown gets ready by itself.
Routine GardenLoader::WarmUp(Ref<SceneObject> garden) {
    auto mustGiveWay = [this] { return !gardenLoadQueue.empty() || IsShownGardenFilling(); };
    auto shouldStop = [garden, mustGiveWay] { return !garden || garden->IsActive() || mustGiveWay(); };
    // The garden may have been destroyed while it stood in line.
    if (!garden) co_return;
    Ref<SpawnOnPlanet> spawner = garden->GetInChildren<SpawnOnPlanet>(Inactive::Include);
    Ref<Scenery> scenery = garden->Get<Scenery>();
    if (spawner && spawner->IsTornDown() && !shouldStop()) co_await spawner->RespawnAllCR(shouldStop);
    while (scenery && !shouldStop() && !scenery->WarmUp()) co_await NextFrame();
    if (mustGiveWay()) warmUps.push_back(garden);
}

void GardenLoader::Finish(GardenLoad& load) {
    GameViewID id = load.garden.gardenId;
    if (!load.Instance) return OnGardenFailed.Raise(id);
    DeferGardenPopulation = load.LoadedInBackground;
    OnGardenLoaded.Raise(*load.Instance);
    DeferGardenPopulation = false;
    // Looks the view up by its ID, so it comes after the listeners that set up the views.
    GardenResidency::NotifyGardenBackgroundLoaded(id);
    OnGardenReady.Raise(id);
}

}   // namespace game

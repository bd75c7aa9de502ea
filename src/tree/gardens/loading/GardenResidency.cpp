/*
 * Frees the creatures of gardens that were not visited lately when memory is short. Scene loads,
 * shown views and background loads lead to Evict, which despawns a garden's objects but keeps the
 * garden itself. An eviction can then queue a delayed sweep, which later evictions share while it
 * waits. The list of recent gardens and the routine handles are state that all the static methods
 * have in common.
 */
#include "tree/gardens/loading/GardenResidency.h"

#include "core/GameController.h"
#include "core/LowMemoryDevice.h"
#include "core/MemoryStatsLogger.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game {

namespace {

Lasting<std::vector<Ref<GameView>>> recentGardens;   // the garden that was visited last comes first
Lasting<RoutineHandle> queuedSweep, postLoadRoutine;
Lasting<double> lastSweepTime = -999;

Routine Sweep(std::string reason) {
    // A sweep asked for at 110 s, with the last one at 100 s, wakes at 112 s, looks again every 5
    // s and runs at 132 s, the first check with 30 s gone.
    co_await RealTime{Duration::Seconds(GardenResidency::SweepDelaySeconds)};
    while (clocks().RealTime() - lastSweepTime < GardenResidency::MinSecondsBetweenSweeps) co_await RealTime{5_s};
    lastSweepTime = clocks().RealTime();
    MemoryStatsLogger::SweepAndLog(reason);
}

Routine EvictAfterLoading() {
    // After 60 seconds the eviction goes ahead even if the tree isn't built.
    double deadline = clocks().RealTime() + GardenResidency::LoadCompleteTimeoutSeconds;
    while (!GameController::isTreeBuilt && clocks().RealTime() < deadline) co_await NextFrame();
    co_await RealTime{Duration::Seconds(GardenResidency::SweepDelaySeconds)};
    GardenResidency::EvictAllExceptCurrentView(true);
}

bool IsRecent(GameView& view) { return std::ranges::count(*recentGardens, Ref(view)) > 0; }

}   // namespace

void GardenResidency::Install(const Mortal& run) {
    world().OnSceneLoaded.Connect(&run, [](Scene& scene) {
        if (!LowMemoryDevice::IsLowMemoryDevice() || &scene != &world().Active()) return;
        recentGardens->clear();
        // A scene loaded during the wait starts the wait anew, so one eviction follows the last
        // load.
        postLoadRoutine->Stop();
        postLoadRoutine = StartRoutine(EvictAfterLoading());
    });
}

void GardenResidency::NotifyViewLoaded(GameView& view) {
    if (!view.Spawner || !LowMemoryDevice::IsLowMemoryDevice()) return;
    // Destroyed views leave the list too, so the loop below may dereference its last entry.
    std::erase_if(*recentGardens, [&](const Ref<GameView>& recent) { return !recent || recent == &view; });
    recentGardens->insert(recentGardens->begin(), view);
    for (; recentGardens->size() > ResidentGardenCap; recentGardens->pop_back()) {
        if (Evict(*recentGardens->back())) QueueSweep("gardenEvict");
    }
}

void GardenResidency::NotifyGardenBackgroundLoaded(GameViewID id) {
    GameView* view = GameController::GetView(id);
    if (!LowMemoryDevice::IsLowMemoryDevice() || !view || view->IsActive() || IsRecent(*view)) return;
    if (Evict(*view)) QueueSweep("gardenEvict:backgroundLoad");
}

bool GardenResidency::Evict(GameView& view) {
    if (!view.Spawner || view.Spawner->SpawnedRootCount() == 0) return false;
    view.Spawner->DespawnAll();
    view.ClearDestroyedCamReferences();
    return true;
}

int GardenResidency::EvictAllExceptCurrentView(bool queueSweep) {
    int count = 0;
    for (const auto& scene : world().Scenes()) {
        for (const auto& top : scene->Objects()) {
            for (GameView* view : top->GetAllInChildren<GameView>(Inactive::Include)) {
                // Counted before Evict, which brings the number down.
                int had = view->Spawner ? view->Spawner->SpawnedRootCount() : 0;
                if (!view->IsActive() && Evict(*view)) count += had;
            }
        }
    }
    GameView* current = GameController::CurrentView();
    // The garden in view counts as visited, even if the list was emptied after it was shown. The
    // cap is applied at the next NotifyViewLoaded.
    if (current && current->Spawner && !IsRecent(*current)) recentGardens->insert(recentGardens->begin(), current);
    if (count == 0) return 0;
    LogInfo("[GardenResidency] Despawned {} garden objects.", count);
    if (queueSweep) QueueSweep("gardenEvict:postLoad");
    return count;
}

void GardenResidency::QueueSweep(std::string reason) {
    if (!queuedSweep->IsRunning()) queuedSweep = StartRoutine(Sweep(std::move(reason)));
}

}   // namespace game

#include "hunts/calendar/SeasonalEventLoader.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/scene/Template.h"
#include "engine/system/Resources.h"

using namespace engine;

namespace game {

void SeasonalEventLoader::OnCreate() { RefreshEvents(clocks().Utc()); }

void SeasonalEventLoader::OnFrame() {
    refreshTimer += clocks().RealDeltaTime();
    if (refreshTimer < refreshPeriodSeconds) return;
    refreshTimer = 0;
    RefreshEvents(clocks().Utc());
}

void SeasonalEventLoader::RefreshEvents(TimePoint now) {
    for (SeasonalEvent& entry : events) {
        if (!entry.shouldSpawnEvent || entry.window.HasDayOf(now) == bool(entry.loadedInstance)) continue;
        if (entry.loadedInstance) {
            entry.loadedInstance->SetActive(false);
            std::exchange(entry.loadedInstance, nullptr)->Destroy();
            if (!unloadUnusedAssetsRoutine.IsRunning())
                unloadUnusedAssetsRoutine = StartRoutine(UnloadUnusedAssetsAfterDestroy());
        } else if (Template::Has(entry.resourcePath)) {
            entry.loadedInstance = Template::Find(entry.resourcePath).Make(object());
            entry.loadedInstance->SetActive(true);
        } else {
            LogError("SeasonalEventLoader: missing prefab at Resources/{}", entry.resourcePath);
        }
    }
}

Routine SeasonalEventLoader::UnloadUnusedAssetsAfterDestroy() {
    co_await NextFrame();   // destroyed objects are gone in the next frame
    resources().UnloadUnused();
}

SceneObject& SeasonalContent::AddEventObject(SceneObject& object) { return *eventObjects.emplace_back(object); }

void SeasonalContent::SetEventObjectsActive(bool isActive) const {
    for (const Ref<SceneObject>& object : eventObjects) {
        if (object) object->SetActive(isActive);
    }
}

void SeasonalContent::OnDestroy() {
    for (const Ref<SceneObject>& object : eventObjects) {
        if (object) object->Destroy();
    }
}

}   // namespace game

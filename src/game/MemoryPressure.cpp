#include "game/MemoryPressure.h"

#include "boosts/rules/ADController.h"
#include "core/MemoryStatsLogger.h"
#include "core/Room.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "items/ItemSprites.h"
#include "presentation/audio/AudioController.h"
#include "text/Localization.h"
#include "tree/gardens/loading/GardenResidency.h"

using namespace engine;

namespace game {

namespace {

void Release(std::string_view what, const std::function<void()>& step) {
    try {
        step();
    } catch (const std::exception& fault) {
        LogWarning("[MemPressure] {} failed: {}", what, fault.what());
    }
}

const RegisterRoom memoryRoom("memory", {.open = MemoryPressureResponder::Install});

}   // namespace

void MemoryPressureResponder::Install(const Mortal& run) {
    GardenResidency::Install(run);
    ADController::OnMemoryWanted.Connect(&run, ReleaseCachesAndSweep);
    MemoryStatsLogger::OnLowMemory.Connect(&run, [lastResponse = -kMinSecondsBetweenResponses]() mutable {
        if (clocks().RealTime() - lastResponse < kMinSecondsBetweenResponses) return;
        lastResponse = clocks().RealTime();
        ReleaseCachesAndSweep("lowMemory");
    });
    localization().OnLanguageChanged.Connect(&run, [lastLanguage = std::string()]() mutable {
        const std::string& language = localization().Code();
        std::string before = std::exchange(lastLanguage, language);   // the first notice comes from the start itself
        if (!before.empty() && before != language) MemoryStatsLogger::SweepAndLog("languageSwitch:" + language);
    });
}

void MemoryPressureResponder::ReleaseCachesAndSweep(const std::string& reason) {
    MemoryStatsLogger::LogPoint("pressureResponseBegin:" + reason);
    Release("sprite cache release", [] {
        UnloadCleanup();
        Texture::LetGoOfAll();
        OnRelease.Raise();
    });
    Release("audio release", AudioController::OnUnloadSceneHandler);
    Release("garden despawn", [] { GardenResidency::EvictAllExceptCurrentView(false); });
    MemoryStatsLogger::SweepAndLog(reason);
}

void SweepOnDestroy::OnDestroy() {
    if (!world().IsTearingDown()) MemoryStatsLogger::SweepAndLog("panelClosed:" + object().name);
}

}   // namespace game

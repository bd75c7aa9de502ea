#pragma once

#include <benchmark/benchmark.h>

#include "Game.h"
#include "economy/Calculator.h"
#include "events/rules/EventRun.h"
#include "events/rules/EventSchedule.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {

// The whole tree of an event is bought, with fifty of every generator.
struct FullEvent : Game {
    explicit FullEvent(const std::string& key = "tea") {
        opensUnaskedPanels = false;
        LteServer::openedfromDebug = true;
        LteServer::ForceEvent(key);
        LteServer::ForceReloadEventParams();
        Load();
        for (auto& [id, item] : ItemInfo::items()) {
            if (item->origin != SimulationOrigin::Event || !item->IsSoldInTree()) continue;
            item->SetOwned(item->IsGenerator() ? 50 : 1);
            item->didShowCutscene = true;
        }
        SaveSystem::SaveGameAndWait();
        Load();
    }

    static void RunFrames(int count) {
        for (int i = 0; i < count; ++i) engine::loop().RunFrame(FRAME);
    }
    static void Load() {
        Preloader::bLoadComplete = false;
        engine::world().Load("EventGame");
        do RunFrames(1);
        while (!Preloader::IsSceneReady() || !Preloader::bLoadComplete);
        if (!EventRun::Playing()) throw std::runtime_error("The event didn't load");
    }
    static void Measure(benchmark::State& state) {
        RunFrames(240);
        for (auto _ : state) RunFrames(1);
    }
};

}   // namespace game

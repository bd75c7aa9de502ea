#include "core/CrashReporter.h"
#include "core/Room.h"
#include "core/Telemetry.h"
#include "economy/Calculator.h"
#include "economy/PriceSets.h"
#include "engine/scene/Scene.h"
#include "events/rules/LteServer.h"
#include "game/rules/Simulation.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/live/GlobalVars.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "online/rules/telemetry/Analytics.h"
#include "online/rules/telemetry/Attribution.h"
#include "online/rules/telemetry/MemoryStatsLogger.h"
#include "online/rules/telemetry/SessionManager.h"
#include "online/rules/web/ServerMono.h"
#include "save/SaveFile.h"
#include "social/rules/PlayerLevel.h"

namespace game {

using namespace engine;

namespace {

constexpr const char* EXPERIMENT_KEY = "ftue_experiment";

void NoteScene(const Scene& scene) { CrashReporter::SetKey("current_scene", scene.Name()); }

void Open(const Mortal& run) {
    MemoryStatsLogger::Install();
    ServerMono::ApplySavedDebugMenuSettings();
    SceneObject& home = world().Persistent().Add("| Services |");
    home.Add<SessionManager>();
    home.Add<AttributionController>();
    LteServer::Start(home);
    world().OnActiveSceneChanged.Connect(&run, NoteScene);
    Telemetry::TryInit(RemoteConfigManager::Fetch);
}

void LoadExperiment(SaveFile& save) {
    if (const std::string* group = save.customVars.Find(EXPERIMENT_KEY)) RemoteConfigManager::ProcessFTUEState(*group);
}

void StoreExperiment(SaveFile& save) { save.customVars.Set(EXPERIMENT_KEY, RemoteConfigManager::GetFTUEValue()); }

// Once in a run, and after the save is loaded; from then on the save carries it.
void TakePriceSet() {
    static Lasting<bool> isTaken = false;
    if (!std::exchange(*isTaken, true))
        PriceSets::UpdateFromRemote(RemoteConfigManager::GetServiceValue("pricing_set"));
}

void Start(Simulation& simulation) {
    if (!BackendLogin::instance()) world().Persistent().Add("| BackendLogin |").Add<BackendLogin>();
    world().Active().Add("| StartServer |").Add<StartServer>();
    OnBadgeUnlocked.Connect(&simulation, [](const ItemInfo&, bool) { PlayerStatistics::SubmitProfileStats(1); });
    if (RemoteConfigManager::VariablesRetrieved()) TakePriceSet();
    else RemoteConfigManager::OnVariablesRetrieved.Connect(&simulation, TakePriceSet);
    if (GameScene::IsMainSim()) RemoteConfigManager::ApplyRemoteVariablesFromMain();
}

const RegisterRoom services("services", {.open = Open,
                                         .close = HomeLink::Close,
                                         .load = LoadExperiment,
                                         .store = StoreExperiment,
                                         .start = Start,
                                         .everySecond = PlayerLevel::PostIfDue,
                                         .afterReboot = [] { PlayerStatistics::SubmitProfileStats(20); }});

// This one has its turn late, when all that it reports is there.
void ReportStart(Simulation& simulation) {
    Analytics::LogScreenView();
    if (!GameScene::IsMainSim()) return;
    Analytics::LogInitState();
    Calculator::OnItemBought.Connect(&simulation, [](const ItemInfo& item) {
        if (item.type == "item_earth"_id && !Calculator::HasPrestigedMainSim())
            Analytics::LogEvent(Analytics::EVENT_FIRST_TREE_OPEN);
    });
}

const RegisterRoom telemetry("telemetry",
                             {.start = ReportStart, .afterReboot = Analytics::LogGameRestartPrestigeLevel});

}   // namespace

}   // namespace game

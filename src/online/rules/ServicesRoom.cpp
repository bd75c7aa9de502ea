#include "core/CrashReporter.h"
#include "core/GameScene.h"
#include "core/MemoryStatsLogger.h"
#include "core/Room.h"
#include "core/Simulation.h"
#include "core/Telemetry.h"
#include "economy/Calculator.h"
#include "economy/PriceSets.h"
#include "engine/scene/Scene.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/live/GlobalVars.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "online/rules/platform/GameStats.h"
#include "online/rules/telemetry/Analytics.h"
#include "online/rules/telemetry/Attribution.h"
#include "online/rules/telemetry/PolicyOption.h"
#include "online/rules/telemetry/SessionManager.h"
#include "online/rules/telemetry/StartupAnalytics.h"
#include "online/rules/web/ServerMono.h"
#include "save/SaveFile.h"
#include "save/SaveRestore.h"

namespace game {

using namespace engine;

namespace {

constexpr const char* EXPERIMENT_KEY = "ftue_experiment";

void NoteScene(const Scene& scene) { CrashReporter::SetKey("current_scene", scene.Name()); }

void SendWhatWaited() {
    PolicyOption::TryInit();   // before anything is sent: a refusal also holds for events that have waited
    CrashReporter::FlushPending();
    StartupAnalytics::Shared().FlushPending();
    MemoryStatsLogger::TrySendPendingAnalytics();
    RemoteConfigManager::Fetch();
}

void Open(const Mortal& run) {
    MemoryStatsLogger::Install();
    ServerMono::ApplySavedDebugMenuSettings();
    SceneObject& home = world().Persistent().Add("| Services |");
    home.Add<SessionManager>();
    home.Add<AttributionController>();
    LteServer::Start(home);
    world().OnActiveSceneChanged.Connect(&run, NoteScene);
    SaveRestore::OnRestored.Connect(&run, BackendLogin::LogOut);
    Telemetry::TryInit(SendWhatWaited);
}

void LoadExperiment(SaveFile& save) {
    if (const std::string* group = save.customVars.Find(EXPERIMENT_KEY)) RemoteConfigManager::ProcessFTUEState(*group);
}

void StoreExperiment(SaveFile& save) { save.customVars.Set(EXPERIMENT_KEY, RemoteConfigManager::GetFTUEValue()); }

// The service's price set is taken once in a run, after the save is loaded. From then on it is in the save.
void TakePriceSet() {
    static Lasting<bool> isTaken = false;
    if (!std::exchange(*isTaken, true))
        PriceSets::UpdateFromRemote(RemoteConfigManager::GetServiceValue("pricing_set"));
}

void Start(Simulation& simulation) {
    if (!BackendLogin::instance()) world().Persistent().Add("| BackendLogin |").Add<BackendLogin>();
    world().Active().Add("| StartServer |").Add<StartServer>();
    OnBadgeUnlocked.Connect(&simulation, [](const ItemInfo&) { PlayerStatistics::SubmitProfileStats(1); });
    if (RemoteConfigManager::VariablesRetrieved()) TakePriceSet();
    else RemoteConfigManager::OnVariablesRetrieved.Connect(&simulation, TakePriceSet);
    if (GameScene::IsMainSim()) RemoteConfigManager::ApplyRemoteVariablesFromMain();
}

const RegisterRoom services("services", {.open = Open,
                                         .close = HomeLink::Close,
                                         .load = LoadExperiment,
                                         .store = StoreExperiment,
                                         .start = Start,
                                         .afterReboot = [] { PlayerStatistics::SubmitProfileStats(20); }});

void ReportPurchase(const Purchase& purchase) {
    const ItemInfo& item = *purchase.item;
    const Cry &price = purchase.price, &bank = Calculator::bank();
    auto spent = [&](CurrencyType currency, double amount, double total) {
        if (amount > 0) Analytics::LogSpendVirtualCurrency(currency, amount, total, item.type);
    };
    if (purchase.isCardLevel) return GameScene::IsBeyond() ? spent(CurrencyType::SCI, price.e, bank.e) : void();
    if (!purchase.inBackground) {
        spent(CurrencyType::ENTROPYBIT, price.d, bank.d);
        spent(CurrencyType::IDEABIT, price.g, bank.g);
    }
    if (!purchase.increment) return;
    bool isFirst = purchase.ownedBefore == 0;
    if (item.IsSoldInTree()) {
        if (!isFirst || !GameScene::IsMainSim()) return;
        Analytics::LogFirstUpgrade(item.type, purchase.isFirstEver);
        GameStats::ZorivezivUnlocked(purchase.isFirstEver);
        return;
    }
    // Of what robots buy over and over, only the first counts.
    bool isUpgrade = item.category == CategoryType::ASCENSION;
    bool isNews =
        purchase.inBackground ? isUpgrade && isFirst : isUpgrade || (isFirst && Analytics::IsTrackedKey(item.type));
    if (isNews) Analytics::LogFirstUpgrade(item.type, true);
}

void ReportGains(const Cry& before, const Cry& now) {
    if (now.c > before.c) Analytics::SetVaradodizUserProp(now.c);
    if (now.e <= before.e) return;
    if (GameScene::IsDinosaurSim()) Analytics::SetMutagenUserProp(now.e);
    if (GameScene::IsBeyond()) Analytics::SetDarkMatterUserProp(now.e);
}

// A room of its own, which starts late, when everything that it reports exists.
void ReportStart(Simulation& simulation) {
    Calculator::OnPurchase.Connect(&simulation, ReportPurchase);
    ReportGains({}, Calculator::bank());   // what was loaded, and what the simulation has paid out at its start
    Calculator::OnBankChange.Connect(&simulation, [](const Cry& now) { ReportGains(Calculator::bank(), now); });
    OnBadgeUnlocked.Connect(&simulation, [](const ItemInfo& badge) { Analytics::LogFirstUpgrade(badge.type, true); });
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

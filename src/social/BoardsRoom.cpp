// The player among others: their profile and friends, the level board, and the board of an event with its prize.

#include "boosts/rules/FlyingPrize.h"
#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "events/hub/EventEntry.h"
#include "events/rules/EventRun.h"
#include "items/ItemInfo.h"
#include "save/SaveRestore.h"
#include "social/boards/SegLeaderboardDisplay.h"
#include "social/prizes/SegmentedLeaderboardPrizeCutscene.h"
#include "social/profile/ProfileLook.h"
#include "social/profile/ProfilePanels.h"
#include "social/profile/ShowNameInput.h"
#include "social/race/AssistantPlayer.h"
#include "social/rules/boards/CohortLeaderboard.h"
#include "social/rules/boards/RankRecord.h"
#include "social/rules/boards/SegmentedLeaderboardManager.h"
#include "social/rules/boards/SegmentedLeaderboardPrizeCheck.h"
#include "social/rules/profile/Friends.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/OwnProfile.h"
#include "social/rules/profile/ProfileIconManager.h"
#include "stores/rules/Artifacts.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameViewTechTree.h"

namespace game {

using namespace engine;

namespace {

// Neither this nor PrizeCheck tests its pointer, so code that may run without the two components
// has to ask IsOpen first.
SegmentedLeaderboardManager& Board() { return *SegmentedLeaderboardManager::instance(); }
SegmentedLeaderboardPrizeCheck& PrizeCheck() { return *SegmentedLeaderboardPrizeCheck::instance(); }

// False once all scenes are unloaded, and where a scene runs without the whole program.
bool IsOpen() { return SegmentedLeaderboardManager::instance() && SegmentedLeaderboardPrizeCheck::instance(); }

void ClaimPrize() {
    // GivePrize may come back empty, and then no cutscene is shown.
    if (auto claimed = PrizeCheck().GivePrize()) SegmentedLeaderboardPrizeCutscene::Show(claimed->prize, claimed->rank);
}

void TellDoors() {
    // Cleared first, so that a prize which can no longer be collected leaves nothing behind. When
    // there is one, the entry gets the old event, whether the prize is ready, and an action that
    // shows the final results and from there leads to ClaimPrize.
    EventEntry::waitingPrize->reset();
    if (!PrizeCheck().canCollectPrize) return;
    *EventEntry::waitingPrize = EventEntry::WaitingPrize{PrizeCheck().oldEventData(), PrizeCheck().prizeCollectReady,
                                                         [] { SegLeaderboardDisplay::ShowFinalResults(ClaimPrize); }};
}

// An avatar that is bought is put on.
void WearAvatar(const ItemInfo& item) {
    // An item without an avatar picture gives an empty address, and buying it leaves the avatar
    // alone.
    std::string url = ProfileIconManager::GetURLFromStoreID(item.type);
    if (!url.empty()) OwnProfile::UpdatePlayerAvatarUrl(url);
}

void Open(const Mortal& run) {
    // Both components sit on a persistent object, made before the listeners that use them, and so
    // can serve one simulation after another.
    SceneObject& home = world().Persistent().Add("| Boards |");
    home.Add<SegmentedLeaderboardManager>();
    home.Add<SegmentedLeaderboardPrizeCheck>();
    SegmentedLeaderboardPrizeCheck::OnChanged.Connect(&run, TellDoors);
    BackendLogin::OnLoggedIn.Connect(&run, [](const LoginResult&) {
        // A login can be answered when the components are already gone.
        if (!IsOpen()) return;
        Board().OnLoggedIn();
        // Until a prize is ready, a login is a fresh chance to ask for it.
        if (!PrizeCheck().prizeCollectReady) PrizeCheck().AskAgain();
    });
    SaveRestore::OnRestored.Connect(&run, [] {
        if (IsOpen()) Board().ForgetPlayer();
    });
    BackendLogin::OnProfileRead.Connect(&run, [] {
        Friends::TryToFriendGameDesigner();
        Friends::GetFriends();
    });
    ItemInfo::CleanListeners.Connect(&run, ProfileIconManager::ClearTextureSpriteCache);
    Artifacts::OnCosmeticChange.Connect(&run, WearAvatar);
}

void Start(Simulation& simulation) {
    if (!IsOpen()) return;
    RankRecord::TakeFromPreferences();
    PrizeCheck().AskAgain();
    Board().OnSceneLoad();
    // The rank and the prize concern other simulations too, but the race and the logs below need a
    // running event.
    if (!EventRun::Playing()) return;
    MultiplayerController::Start(simulation);
    Calculator::OnPurchase.Connect(
        &simulation, [](const Purchase& purchase) { Board().LogPurchase(*purchase.item, purchase.count); });
    FlyingPrize::OnPaid.Connect(&simulation, [](const FlyingPrize& prize) {
        if (prize.kind == FlyingPrize::Kind::AdSuperCellTree) Board().LogGoldBoost(prize.isRare());
    });
    EventRun::OnPurged.Connect(&simulation,
                               [] { std::make_shared<CohortLeaderboard>()->CohortLeaderboardFullReset(); });
}

void End() {
    // Outside an event, Start returns before it reaches the controller, so this call also comes
    // without a matching Start.
    MultiplayerController::End();
    if (!IsOpen()) return;
    Board().OnSceneEnd();
    PrizeCheck().AskAgain();
}

void AddToScene(SceneObject& world) {
    ProfilePanels::Listen(world);
    // The tree may be inactive while the scene is put together, so inactive objects are searched
    // too.
    auto* tree = world.GetInChildren<GameViewTechTree>(Inactive::Include);
    if (tree && EventRun::Playing()) tree->object().AddChild("avatars").Add<RaceAvatars>();
}

void AddToHud(Hud& hud) {
    if (!IsOpen()) return;
    ShowWhile(ShowNameInput::AddTo(*hud.views, false).object(), [] {
        // A login is required; beyond that one sign of progress is enough: a registered player, a
        // prestige or a running event.
        return BackendLogin::IsLoggedIn() &&
               (HighScore::isPlayerRegistered() || Calculator::HasPrestigedMainSim() || EventRun::Playing());
    });
    if (SceneObject* status = hud.left->FindChild("status of the event"))
        SegmentedLeaderboardButtonDisplay::AddTo(*status);
    if (SceneObject* door = hud.left->FindDescendant("EventButton")) {
        // Turns while a prize is known but not ready to collect, and goes away as soon as it is
        // ready.
        ShowWhile(ProfileLook::AddSpinner(door->Child(0), 16),
                  [] { return PrizeCheck().canCollectPrize && !PrizeCheck().prizeCollectReady; });
    }
}

const RegisterRoom room("boards", {.open = Open,
                                   .start = Start,
                                   .everySecond = MultiplayerController::EverySecond,
                                   .end = End,
                                   .addToScene = AddToScene,
                                   .addToHud = AddToHud});

}   // namespace

}   // namespace game

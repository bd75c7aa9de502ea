/*
 * Places a sign and a leaderboard trophy beyond the last body. Each fixed step the sign checks
 * whether the end has been reached; then it changes its text and, once the player is logged in,
 * starts the trophy's requests. These run as a chain of callbacks: look for an entry, submit one
 * if there is none, read the board, keep rank and total. The trophy's face and its panel are built
 * from those two kept numbers, so they depend on the last answer and not on a request of their
 * own.
 */
#include "beyond/story/BeyondEnding.h"

#include "beyond/rules/Beyond.h"
#include "core/PlayerPrefsUtil.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "missions/ranks/RankHud.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/BackendLogin.h"
#include "text/LocalizedUiText.h"
#include "text/NumberFormat.h"
#include "text/TextEdits.h"
#include "tree/nodes/TileFace.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/PointerCallback.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

// -- The trophy

static auto Logging(const char* what) {
    // The handler keeps the bare pointer until the request ends, so the text must live that long,
    // as the string literals passed here do.
    return [what](const BackendError& error) { LogWarning("[BeyondComplete] Failed to {}: {}", what, error.Message); };
}

BeyondEndingTrophy& BeyondEndingTrophy::AddTo(SceneObject& parent, Vector2 place) {
    SceneObject& medal = PlaceIn(parent, place);
    medal.name = "galactic traveller";
    return medal.Add<BeyondEndingTrophy>();
}

// The completion is never submitted twice: the board ranks by its time, which a second submission would change.
void BeyondEndingTrophy::OnFirstUnlock() {
    // A failed check reaches neither branch and is only logged, so nothing is submitted while it
    // is unknown whether an entry exists.
    auto goOn = [this](bool hasEntry) { hasEntry ? FetchLeaderboardData() : Submit(); };
    BackendGateway::HasBeyondCompleteEntry(BackendLogin::playerId(), {this, goOn, Logging("read the leaderboard")});
}

void BeyondEndingTrophy::Submit() {
    auto onSubmitted = [this](const EmptyResponse&) {
        // Written only once the backend has confirmed; a failed submission leaves the setting as
        // it was, and the board unread.
        PlayerPrefsUtil::SetInt("beyond_complete_submitted", 1);
        CallLater(*this, 2_s, [this] { FetchLeaderboardData(); });
    };
    BackendGateway::UpdateBeyondCompleteStat({this, onSubmitted, Logging("submit stat")});
}

void BeyondEndingTrophy::FetchLeaderboardData() {
    BackendGateway::GetBeyondCompleteLeaderboard(
        {this, [this](const GetEntityLeaderboardResponse& board) { PopulateTrophy(board); },
         Logging("fetch leaderboard")});
}

// If the player isn't among the rankings, both numbers stay as they were, so after a first miss
// the trophy still has no face. The total is the board's own count, not the number of rankings
// received.
void BeyondEndingTrophy::PopulateTrophy(const GetEntityLeaderboardResponse& board) {
    LogInfo("[BeyondComplete] Leaderboard response — EntryCount={}, Rankings={}", board.EntryCount,
            board.Rankings.size());
    auto own = std::ranges::find(board.Rankings, BackendLogin::playerId(), &EntityLeaderboardEntry::EntityId);
    if (own == board.Rankings.end())
        return LogWarning("[BeyondComplete] No rankings returned — player may not be on the leaderboard yet.");
    cachedTotalUniverses = board.EntryCount;
    cachedPlayerBranch = own->Rank;
}

RankMedal::Face BeyondEndingTrophy::Read() const {
    // Ranks count from 1. The initial 0 means that no place is known yet, and gives an empty face.
    if (cachedPlayerBranch < 1) return {};
    return {LocalizedUiText::Get("b_galactic_traveller"), cachedPlayerBranch, Look::HIGHLIGHT, 0, true};
}

void BeyondEndingTrophy::TileClick() {
    using Utility::Highlighted;
    ui().ShowDecisionPanel(
        {.headerText = "b_galactic_traveller",
         .bodyText = LocalizedUiText::Format(
             "ach_galactic_traveller",
             Counted{double(cachedTotalUniverses), Highlighted(FormatNumber(cachedTotalUniverses, "N0"))},
             Highlighted("#" + FormatNumber(cachedPlayerBranch, "N0"))),
         .spriteURL = "sprites/ach/beyond/universe_complete",
         .spriteHeight = 160,
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

// -- The sign

static const ItemInfo& LastBody() { return *"s_limit_of_knowledge"_item; }

void BeyondEndingMessage::AddTo(SceneObject& tree) {
    constexpr float OUTWARDS = 8.5f;
    SceneObject& place = tree.AddChild("past the last body");
    // Moves outwards along the line from the origin through the body. A body at (3, 4) has the
    // direction (0.6, 0.8), so the place lies at (8.1, 10.8). The body must not be at the origin,
    // which has no direction.
    place.SetPosition(LastBody().position + glm::normalize(LastBody().position) * OUTWARDS);
    SceneObject& sign = place.AddChild("the end");
    sign.Add<BaseButtonWorldSpace>().onButtonDown = UIRank::ShowMaxRankBeyondMessage;
    // The gate covers the sign alone. The trophy hangs on the place beside it and isn't hidden by
    // this gate.
    ShowWhile(sign, Gates::BeyondRank(Beyond::LAST_RANK));
    place.Add<BeyondEndingMessage>([&](BeyondEndingMessage& made) {
        // Must come before Show, which writes to the sign.
        made.sign = &TileFace::AddTo(sign, {});
        made.beyondCompleteTrophy = BeyondEndingTrophy::AddTo(place, {4.2f, -1.4f});
        made.Show();
        // A controller steps from item to item, so the sign gets one that stands for it.
        ItemInfo::MakeSynthetic(ItemDefs::CreateUniqueifiedId("TheEnd")).triggerable_tree = &made;
        localization().OnLanguageChanged.Connect(&made, [&made] { made.Show(); });
    });
}

// Follows the gate on the sign, so a controller can't step to it while it is hidden.
bool BeyondEndingMessage::IsNodeEnabled() const { return sign->IsActive(); }

bool BeyondEndingMessage::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb)) return false;
    UIRank::ShowMaxRankBeyondMessage();
    return true;
}

void BeyondEndingMessage::Show() {
    sign->SetContent({.state = isFinished ? TileState::Complete : TileState::NotYet,
                      .icon = FindSprite("sprites/ui/universe_limit"),
                      .name = LocalizedUiText::Get(isFinished ? "s_story_endbutton_1_2" : "s_story_endbutton_1")});
}

void BeyondEndingMessage::OnFixedStep() {
    bool isOver = LastBody().OwnsAnyAmountOf();
    // The exchange lets Show run once, at the step in which the last body is first owned. The flag
    // isn't taken back afterwards.
    if (isOver && !std::exchange(isFinished, true)) Show();
    // Whoever has been here keeps the trophy, also after a new start.
    if (hasAsked || !BackendLogin::IsLoggedIn() || !(isOver || "ab_end"_item->OwnsAnyAmountOf())) return;
    // Set before the request, so that the following steps don't start a second chain while the
    // first still waits for its answer.
    hasAsked = true;
    beyondCompleteTrophy->OnFirstUnlock();
}

}   // namespace game

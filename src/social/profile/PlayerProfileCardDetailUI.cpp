/*
 * Fills the card of a player and keeps it current. Init builds it, connects the events and shows
 * the profile tab, then starts a chain of reads: first the level, then the profile, then the entry
 * for the beyond-complete icon. ShowProfile marks the loading as finished, and ShowPage swaps the
 * status line for the content. The player's own card also compares itself with their records in
 * each frame. The follow buttons are driven by isAsking, which is true while the state is open.
 */
#include "social/profile/PlayerProfileCardDetailUI.h"

#include "core/GameScene.h"
#include "level/rules/PlayerLevel.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/backend/SimLevel.h"
#include "presentation/audio/AudioController.h"
#include "presentation/figures/UIModelPreview.h"
#include "social/boards/LeaderBoardManager.h"
#include "social/profile/AvatarFigure.h"
#include "social/profile/ProfileLook.h"
#include "social/rules/profile/Friends.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/OwnProfile.h"
#include "social/rules/profile/PlayerNames.h"
#include "social/rules/profile/ProfileIconManager.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game {

using namespace engine;
using Card = PlayerProfileCardDetailUI;
using LocalizedUiText::Format;

void Card::Init(std::string shownPlayer, UIBasePanel& setPanel, bool setBLoadedSidePanel) {
    playerId = std::move(shownPlayer);
    isPlayer = HighScore::isPlayer(playerId);
    bLoadedSidePanel = setBLoadedSidePanel;
    basepanel = setPanel;
    // Other kinds of panel have no footer here, so it is tested before each use.
    if (auto* decisionPanel = dynamic_cast<UIDecisionPanel*>(&setPanel)) footer = decisionPanel->footerText;
    basepanel->extraDarkBG = true;
    // Kept before ShowColors first changes the panel, because each recolouring starts from this
    // style.
    plainGlass = basepanel->panel->Get<Image>()->Style();
    Build();
    // The event reports later changes, so the first layout is asked for by hand. It moves boxes
    // that Build has to make first.
    OnOrientationChanged(UIManager::Orientation());
    UIManager::OnOrientationChanged.Connect(this,
                                            [this](GameOrientation orientation) { OnOrientationChanged(orientation); });

    ShowFollowing(Friends::IsFollowed(playerId));
    // A list read while a request is running may not show its outcome yet, so it is passed over.
    Friends::OnRead.Connect(this, [this] {
        if (!isAsking) ShowFollowing(Friends::IsFollowed(playerId));
    });
    // The four events come down to whether the player is followed now. A failed follow leaves them
    // unfollowed, a failed unfollow still followed.
    Friends::OnFollowSuccess.Connect(this, [this] { TakeAnswer(true); });
    Friends::OnFollowFail.Connect(this, [this](const BackendError&) { TakeAnswer(false); });
    Friends::OnUnfollowSuccess.Connect(this, [this] { TakeAnswer(false); });
    Friends::OnUnfollowFail.Connect(this, [this] { TakeAnswer(true); });
    ShowTab(Tab::Profile);

    // An own level that the backend doesn't have yet is saved before it is read, or the card would
    // show the old one. The card may be closed before the save is answered, hence the Ref.
    if (!isPlayer || !PlayerLevel::LastBackendScoreUpdateIsStale()) return GetPlayerSimScore();
    PlayerLevel::SavePlayerLevelToBackend([self = Ref(*this)] {
        if (self) self->GetPlayerSimScore();
    });
}

// -- Reading

void Card::GetPlayerSimScore() {
    auto read = [this](const GetStatisticsResponse& response) {
        PlayerSimLevelData level = SimLevel::ParsePlayerSimLevelStatistic(response);
        rpProgressBar->SetFillAmount(
            PlayerLevel::GetNormalizedProgressForExpValue(level.SimulationXP, level.PlayerLevel));
        textSimXP->SetText("<sprite=101> " + level.DisplayValue);
        textLevel->SetText(Format("w_level_number", level.PlayerLevel));
        GetPlayerProfile();
    };
    // The chain goes on without the level, so this failure costs the card one line and not the
    // whole profile.
    auto failed = [this](const BackendError& error) {
        LogWarning(" Failed to get player sim score: {}", error.Message);
        textLevel->SetText(LocalizedUiText::Get("w_not_available"));
        GetPlayerProfile();
    };
    BackendGateway::GetPlayerSimLevelStatistic(playerId, {this, read, failed});
}

// After a failure bLOAD_FINISHED stays false, so the profile tab keeps showing the status line,
// now with the reason.
void Card::GetPlayerProfile() {
    auto failed = [this](const BackendError& error) {
        LogWarning("[PlayerProfile] {}", error.GenerateErrorReport());
        Look::SetTerm(*textStatus, "w_profile_failed");
    };
    BackendGateway::GetPlayerProfileUsingAccountId(
        {playerId}, {this, [this](const GetPlayerProfileResult& result) { ShowProfile(result.Profile); }, failed});
}

void Card::ShowProfile(const PlayerProfile& profile) {
    ProfileFacts facts(profile);
    displayName = profile.DisplayName;
    // The own card wears the player's latest colours already.
    if (!background) background = facts.background;
    if (!outline) outline = facts.outline;
    textName->SetText(isPlayer ? OwnProfile::ShownName(displayName) : PlayerNames::Shown(displayName, playerId));
    textSince->SetText(Format(facts.isBeta ? "w_testing_since" : "w_playing_since", facts.playingSinceYear));
    textSince->object().SetActive(!facts.playingSinceYear.empty());
    textLocation->SetText(facts.city);
    textLocation->object().SetActive(!facts.city.empty());
    textLastActive->SetText(facts.lastActive);
    textLastActive->object().SetActive(!facts.lastActive.empty());
    loadProfilePic(profile.AvatarUrl);
    AddProgress(facts);
    AddBadges(facts);
    if (GameScene::IsEventScene() && facts.mission_total >= 1) AddRace(facts);
    // Has to be set before ShowPage, which reads it.
    bLOAD_FINISHED = true;
    ShowPage();

    auto failed = [](const BackendError& error) {
        LogWarning("[PlayerProfile] Failed to fetch beyond complete leaderboard: {}", error.GenerateErrorReport());
    };
    // Asked once the page is up, so a slow or failed answer holds back nothing but the icon.
    BackendGateway::HasBeyondCompleteEntry(
        playerId, {this, [this](bool isComplete) { beyondCompleteIcon->SetActive(isComplete); }, failed});
}

// -- Showing

void Card::OnFrame() {
    if (isPlayer) FollowOwnProfile();
}

// What the player edits is read back from their own records.
void Card::FollowOwnProfile() {
    const PlayerProfile& own = HighScore::playerInfo().Profile;
    // An empty id means that there is no own record yet, and following it would blank the name.
    if (own.PlayerId.empty()) return;
    if (displayName != own.DisplayName) {
        displayName = own.DisplayName;
        textName->SetText(OwnProfile::ShownName());
    }
    if (!own.AvatarUrl.empty()) loadProfilePic(own.AvatarUrl);
    // A known value wins, otherwise the shown one stays. With 4 shown and nothing known the result
    // is 4, so the comparison below finds no change and the panel isn't restyled.
    auto latest = [](const char* stat, std::optional<int> shown) {
        std::optional<int> known = OwnProfile::ColorValue(stat);
        return known ? known : shown;
    };
    std::pair colors(latest(OwnProfile::STAT_COLOR_MAIN, background), latest(OwnProfile::STAT_COLOR_ALT, outline));
    if (colors == std::pair(background, outline)) return;
    std::tie(background, outline) = colors;
    ShowColors();
}

void Card::loadProfilePic(const std::string& url) {
    // FollowOwnProfile comes here in each frame, so the same url must cost nothing.
    if (lastIcon == url) return;
    lastIcon = url;
    Template figure = AvatarFigure(url);
    avatar->SetSprite(ProfileIconManager::GetIcon(url));
    // Picture and figure exclude each other: an empty template shows the sprite, any other the
    // model.
    avatar->object().SetActive(!figure);
    if (figure) premIcon->ConfigureModel(figure);
    premIcon->object().SetActive(bool(figure));
}

void Card::ShowColors() {
    ImageStyle style = plainGlass;
    // An empty optional compares as less than any number, so a missing colour and a negative one
    // both leave the plain glass. The same holds for the outline.
    if (tab == Tab::Profile && background >= 0) {
        style.top = ProfileColor(*background);
        style.bottom = style.top.Times(0.55f);
    }
    if (tab == Tab::Profile && outline >= 0) {
        style.border = ProfileColor(*outline);
        style.borderWidth = 3;
    }
    basepanel->panel->Get<Image>()->SetStyle(style);
    // The swatches may not exist, and unlike the panel they are coloured on each tab. A missing
    // background shows the default card colour, a missing outline is passed on as -1.
    if (SwatchBackground)
        SwatchBackground->SetColor(ProfileColor(background.value_or(ProfileLook::DEFAULT_CARD_COLOR)));
    if (SwatchOutline) SwatchOutline->SetColor(ProfileColor(outline.value_or(-1)));
}

// Places the two boxes side by side, or one above the other.
void Card::OnOrientationChanged(GameOrientation orientation) {
    bool isLandscape = orientation == GameOrientation::Landscape, isWide = isLandscape && !bLoadedSidePanel;
    object().SetScale(isLandscape && bLoadedSidePanel ? 0.8f : 1);
    RectOf(*basepanel->panel).SetWidth(isWide ? 780 : 460);
    SceneObject &portrait = contentHolder->Child(0), &landscape = contentHolder->Child(1);
    for (SceneObject* box : {topBox, botBox}) box->SetParent(isWide ? &landscape : &portrait, Place::Drop);
    portrait.SetActive(!isWide);
    landscape.SetActive(isWide);
}

void Card::ToggleStatus() {
    if (!eventcard) return;
    // Takes the event card's state before the next line flips it, so that one of the two is shown.
    // In the reverse order both would be on or off together.
    minorStats->SetActive(eventcard->IsActive());
    eventcard->SetActive(!eventcard->IsActive());
    AudioController::getSingleton().PlaySfx("buttonTap"_sound);
}

// -- Tabs

void Card::ShowPage() {
    textStatus->object().SetActive(tab == Tab::Profile && !bLOAD_FINISHED);
    contentHolder->SetActive(tab == Tab::Profile && bLOAD_FINISHED);
    ShowColors();
}

void Card::ShowTab(Tab newTab) {
    tab = newTab;
    ShowPage();
    // On a card with tabs the footer keeps its room, so that the tabs don't move.
    if (footer) {
        footer->object().SetActive(friendsBox);
        footer->SetAlpha(tab == Tab::Leaderboard ? 1 : 0);
    }
    if (!friendsBox) return;
    // The index is cast to Tab, so the buttons must stand in the order of the enum.
    for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->SetActiveMenuItem(Tab(i) == tab);
    friendsBox->SetActive(tab != Tab::Profile);
    if (tab == Tab::Friends) leaderBoardManager->DisplayLeaderboardFollowing();
    if (tab == Tab::Leaderboard) leaderBoardManager->DisplayLeaderboardAroundPlayer();
    // Runs after the Display calls, because it reads the view that LeaderBoardManager holds as
    // current.
    UpdateSubtitle();
}

void Card::UpdateSubtitle() {
    using enum LeaderBoardManager::LEADERBOARD_ACTIVEVIEW;
    auto view = *LeaderBoardManager::currentleaderboardActiveview;
    Look::SetTerm(*txtTitle, view == FRIENDS                    ? "a_following_title"
                             : view == GLOBAL                   ? "a_network_top_100"
                             : PlayerStatistics::IsBetaPlayer() ? "a_network_beta"
                                                                : "a_network");
    txtSubtitle->SetText(view == AROUNDPLAYER ? Format("w_level_number", PlayerLevel::GetCurrentLevelString()) : "");
    if (footer) Look::SetTerm(*footer, "leaderboard_reset_msg");
}

// -- Following

void Card::ShowFollowing(std::optional<bool> isFollowed) {
    isAsking = !isFollowed.has_value();
    // Compares with false on purpose: an empty optional equals neither false nor true, while a
    // plain negation would show the button during a request.
    follow->SetActive(!isPlayer && isFollowed == false);
    unfollow->SetActive(!isPlayer && isFollowed == true);
}

// The answer may belong to a card that was closed before this one opened.
void Card::TakeAnswer(bool isFollowed) {
    if (isAsking) ShowFollowing(isFollowed);
}

void Card::FollowPlayer() {
    using enum Friends::FriendIdType;
    // Must come before the request, since TakeAnswer drops answers while isAsking is false. It
    // also hides the button, so it can't be pressed twice.
    ShowFollowing({});
    // Until the profile is read the name is empty, and the request goes by the id instead.
    Friends::AddFriend(displayName.empty() ? PlayerId : DisplayName, displayName.empty() ? playerId : displayName, true,
                       true);
}

}   // namespace game

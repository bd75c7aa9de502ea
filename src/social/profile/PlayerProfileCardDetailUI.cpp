#include "social/profile/PlayerProfileCardDetailUI.h"

#include "core/GameScene.h"
#include "engine/figures/Figure.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/backend/SimLevel.h"
#include "presentation/figures/UIModelPreview.h"
#include "social/boards/LeaderBoardManager.h"
#include "social/profile/ProfileLook.h"
#include "social/rules/PlayerLevel.h"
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

void Card::Init(std::string shownPlayer, UIDecisionPanel& decisionPanel) {
    playerId = std::move(shownPlayer);
    isPlayer = HighScore::isPlayer(playerId);
    basepanel = decisionPanel;
    basepanel->extraDarkBG = true;
    plainGlass = basepanel->panel->Get<Image>()->Style();
    Build();
    OnOrientationChanged(UIManager::Orientation());
    UIManager::OnOrientationChanged.Connect(this,
                                            [this](GameOrientation orientation) { OnOrientationChanged(orientation); });

    ShowFollowing(Friends::IsFollowed(playerId));
    Friends::OnFollowSuccess.Connect(this, [this] { ShowFollowing(true); });
    Friends::OnFollowFail.Connect(this, [this] { ShowFollowing(false); });
    Friends::OnUnfollowSuccess.Connect(this, [this] { ShowFollowing(false); });
    Friends::OnUnfollowFail.Connect(this, [this] { ShowFollowing(true); });
    ShowTab(Tab::Profile);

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
    auto failed = [this](const BackendError& error) {
        LogWarning(" Failed to get player sim score: {}", error.Message);
        textLevel->SetText(LocalizedUiText::Get("w_not_available"));
        GetPlayerProfile();
    };
    BackendGateway::GetPlayerSimLevelStatistic(playerId, {this, read, failed});
}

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
    background = facts.background;
    outline = facts.outline;
    textName->SetText(isPlayer ? OwnProfile::ShownName() : PlayerNames::Shown(displayName, playerId));
    textSince->SetText(Format(facts.isBeta ? "w_testing_since" : "w_playing_since", facts.playingSinceYear));
    textSince->object().SetActive(!facts.playingSinceYear.empty());
    textLastActive->SetText(facts.lastActive);
    textLastActive->object().SetActive(!facts.lastActive.empty());
    loadProfilePic(profile.AvatarUrl);
    AddProgress(facts);
    AddBadges(facts);
    if (GameScene::IsEventScene() && facts.mission_total >= 1) AddRace(facts);
    bLOAD_FINISHED = true;
    ShowTab(tab);

    auto failed = [](const BackendError& error) {
        LogWarning("[PlayerProfile] Failed to fetch beyond complete leaderboard: {}", error.GenerateErrorReport());
    };
    BackendGateway::HasBeyondCompleteEntry(
        playerId, {this, [this](bool isComplete) { beyondCompleteIcon->SetActive(isComplete); }, failed});
}

// -- Showing

void Card::OnFrame() {
    if (isPlayer && bLOAD_FINISHED) FollowOwnProfile();
}

// Edits come back by way of the player's own records.
void Card::FollowOwnProfile() {
    const PlayerProfile& own = HighScore::playerInfo().Profile;
    if (own.PlayerId.empty()) return;
    if (displayName != own.DisplayName) {
        displayName = own.DisplayName;
        textName->SetText(OwnProfile::ShownName());
    }
    loadProfilePic(own.AvatarUrl);
    std::pair colors(OwnProfile::ColorValue(OwnProfile::STAT_BACKGROUND),
                     OwnProfile::ColorValue(OwnProfile::STAT_OUTLINE));
    if (colors == std::pair(background, outline)) return;
    std::tie(background, outline) = colors;
    ShowColors();
}

void Card::loadProfilePic(const std::string& url) {
    if (lastIcon == url) return;
    lastIcon = url;
    std::string model = ProfileIconManager::ModelOf(url);
    avatar->SetSprite(ProfileIconManager::GetIcon(url));
    avatar->object().SetActive(model.empty());
    if (!model.empty()) premIcon->ConfigureModel(FindModel(model, avatar->GetSprite()));
    premIcon->object().SetActive(!model.empty());
}

void Card::ShowColors() {
    ImageStyle style = plainGlass;
    if (tab == Tab::Profile && background >= 0) {
        style.top = ProfileColor(*background);
        style.bottom = style.top.Times(0.55f);
    }
    if (tab == Tab::Profile && outline >= 0) {
        style.border = ProfileColor(*outline);
        style.borderWidth = 3;
    }
    basepanel->panel->Get<Image>()->SetStyle(style);
}

// Side by side, or one above the other.
void Card::OnOrientationChanged(GameOrientation orientation) {
    bool isWide = orientation == GameOrientation::Landscape;
    RectOf(*basepanel->panel).SetWidth(isWide ? 780 : 460);
    SceneObject &portrait = contentHolder->Child(0), &landscape = contentHolder->Child(1);
    for (SceneObject* box : {topBox, botBox}) box->SetParent(isWide ? &landscape : &portrait, Place::Drop);
    portrait.SetActive(!isWide);
    landscape.SetActive(isWide);
}

void Card::ToggleStatus() {
    if (!eventcard) return;
    minorStats->SetActive(eventcard->IsActive());
    eventcard->SetActive(!eventcard->IsActive());
}

// -- Tabs

void Card::ShowTab(Tab newTab) {
    bool isNew = std::exchange(tab, newTab) != newTab;
    textStatus->object().SetActive(tab == Tab::Profile && !bLOAD_FINISHED);
    contentHolder->SetActive(tab == Tab::Profile && bLOAD_FINISHED);
    ShowColors();
    basepanel->footerText->object().SetActive(tab == Tab::Leaderboard);
    if (!isPlayer) return;
    for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->SetActiveMenuItem(Tab(i) == tab);
    friendsBox->SetActive(tab != Tab::Profile);
    if (isNew && tab == Tab::Friends) leaderBoardManager->DisplayLeaderboardFollowing();
    if (isNew && tab == Tab::Leaderboard) leaderBoardManager->DisplayLeaderboardAroundPlayer();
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
    Look::SetTerm(*basepanel->footerText, "leaderboard_reset_msg");
}

// -- Following

void Card::ShowFollowing(std::optional<bool> isFollowed) {
    follow->SetActive(!isPlayer && isFollowed == false);
    unfollow->SetActive(!isPlayer && isFollowed == true);
}

void Card::FollowPlayer() {
    using enum Friends::FriendIdType;
    ShowFollowing({});
    Friends::AddFriend(displayName.empty() ? PlayerId : DisplayName, displayName.empty() ? playerId : displayName, true,
                       true);
}

}   // namespace game

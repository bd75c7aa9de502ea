#include "social/profile/ProfilePanels.h"

#include "online/rules/backend/BackendGateway.h"
#include "social/community/UIShowFeedbackForm.h"
#include "social/profile/BackendErrorPanel.h"
#include "social/profile/NamePanels.h"
#include "social/profile/PlayerProfileCardDetailUI.h"
#include "social/profile/ProfilePickers.h"
#include "social/rules/profile/Friends.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/OwnProfile.h"
#include "social/rules/profile/PlayerNames.h"
#include "social/rules/profile/ProfileIconManager.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game::ProfilePanels {

using namespace engine;

namespace {

constexpr int PICTURE_HEIGHT = 120;

Lasting<bool> waitsForName = false, waitsForPicture = false;

std::string Yellow(std::string_view name) { return "<color=yellow>" + PlayerNames::Shown(name) + "</color>"; }

void Explain(std::string header, std::string text, std::string picture) {
    ui().ShowDecisionPanel({.headerText = header,
                            .bodyText = text,
                            .spriteURL = picture,
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

// -- The introduction, its last step first

void ShowStep(std::string header, std::string text, std::string picture, std::string button, void (*next)()) {
    // The next panel opens only after this one has closed, since closing lets the game go on.
    auto goOn = [next] { engine::CallLater(ui(), engine::Duration(), next).InRealTime(); };
    ui().ShowDecisionPanel(
        {.headerText = header,
         .bodyText = text,
         .spriteURL = picture,
         .spriteHeight = PICTURE_HEIGHT,
         .buttonParams = {
             {.color = Look::DISMISS, .text = button, .onButtonDown = goOn, .closePanelOnButtonDown = true}}});
}

void ShowTutorialCompete() {
    if (!std::exchange(*waitsForPicture, false)) return;
    const PlayerProfile& profile = HighScore::playerInfo().Profile;
    ui().ShowDecisionPanel(
        {.headerText = Yellow(profile.DisplayName),
         .subheaderText = "w_new_researcher",
         .bodyText = "w_tut_neural_msg6",
         .sprite = profile.AvatarUrl.empty() ? nullptr : ProfileIconManager::GetIcon(profile.AvatarUrl),
         .spriteHeight = PICTURE_HEIGHT,
         .buttonParams = {{.color = Look::DISMISS, .text = "w_ok"}}});
}

void ShowProfilePanel() {
    waitsForPicture = true;
    PlayerProfilePickPicture::Show(true);
}

void OnPickProfilePic() {
    if (std::exchange(*waitsForName, false))
        ShowStep("w_tut_neural_msg4", "w_tut_neural_msg5", "sprites/uiNobake/image_gallery", "w_ok", ShowProfilePanel);
}

void OnPickAName() {
    waitsForName = true;
    InputName::Show(true);
}

void ShowNameMsg() {
    ShowStep("w_tut_neural_msg3", "w_tut_neural_msg2", "sprites/uiNobake/badge", "w_ok", OnPickAName);
}

}   // namespace

void Listen(const Mortal& owner) {
    OwnProfile::OnNameChanged.Connect(&owner, OnPickProfilePic);
    PlayerProfilePickPicture::OnPictureChanged.Connect(&owner, ShowTutorialCompete);
    OwnProfile::OnError.Connect(&owner, ShowBackendErrorToPlayer);
    Friends::OnError.Connect(&owner, ShowBackendErrorToPlayer);
    OwnProfile::OnNameRefused.Connect(
        &owner, [](const std::string& message) { ShowErrorToPlayer(Utility::Verbatim(message)); });
    Friends::OnNowFollowing.Connect(&owner, [](const std::string& name) {
        ui().ShowDecisionPanel({.headerText = "a_now_following",
                                .bodyText = LocalizedUiText::Format("a_you_are_friends_with", Yellow(name)),
                                .spriteURL = "ui/boards/friends",
                                .buttonParams = {DismissButton("w_ok")},
                                .pause = false,
                                .dismissOnBackgroundTouch = true});
    });
}

void ShowPlayerProfile(const std::string& playerId) {
    if (!BackendGateway::IsClientLoggedIn()) return;
    BackendGateway::UpdateLastActiveTime();
    UIDecisionPanel* panel = ui().ShowDecisionPanel({.footerText = "",
                                                     .OKOptionIndex = -1,
                                                     .pause = false,
                                                     .showCloseButton = true,
                                                     .dismissOnBackgroundTouch = true});
    SceneObject& card = Look::AddColumn(*panel->content, "PlayerProfileCardDetailUI", 12);
    card.MoveToBack();
    card.Add<PlayerProfileCardDetailUI>().Init(playerId, *panel);
}

void ShowPlayerProfileAtTheSide(const std::string& playerId) {
    if (!BackendGateway::IsClientLoggedIn()) return;
    UIBasePanel& side = AddPanel<UIBasePanel>(ui().GetPanelContainer(), "side panel");
    side.startPoint = side.endPoint = ScreenEdge::Right;
    RectOf(*side.panel).SetAnchors(RIGHT, RIGHT).SetPivot(RIGHT);
    SceneObject& card = Look::AddColumn(*side.panel, "PlayerProfileCardDetailUI", 12);
    card.Add<PlayerProfileCardDetailUI>().Init(playerId, side, true);
    Look::AddCloseButton(*side.panel, [&side] { side.ClosePanel(); });
}

void ShowNewPlayerMessage() {
    ShowStep("a_network", "w_tut_neural_msg", "sprites/ui/network", "w_letsgo", ShowNameMsg);
}

void ShowPlayerMessage() {
    ui().ShowDecisionPanel({.headerText = "w_beta",
                            .bodyText = "a_beta_msg",
                            .buttonParams = {{.color = Look::MAIN,
                                              .text = "w_feedback",
                                              .onButtonDown = UIShowFeedbackForm::ShowFeedbackFrom,
                                              .closePanelOnButtonDown = true}},
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

void ShowAboutProgressionMessage() { Explain("w_rp", "w_rp_about", "ui/boards/podium"); }
void ShowResearchRaceAboutMessage() { Explain("l_research_race", "l_research_race_about", "ui/boards/race"); }

}   // namespace game::ProfilePanels

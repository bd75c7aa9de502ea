#include "social/community/FeedbackManager.h"

#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "items/ItemLiterals.h"
#include "social/community/UIShowLinkPopup.h"
#include "social/rules/Feedback.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/panels/VisitPage.h"

using namespace engine;

namespace game {

namespace {

bool HasMammals() { return "item_mammal"_item->OwnsAnyAmountOf(); }
bool WasShown() { return PlayerPrefsUtil::GetInt(FeedbackManager::MODAL_SHOWN) == 1; }

void DisplayFeedbackModal(const std::string& notes) {
    auto addNotes = [notes](SceneObject& parent) -> SceneObject& {
        Label& text = Look::AddText(parent, "");
        text.SetText(notes);
        return text.object();
    };
    UIDecisionPanelParams panel{.headerText = "tut_feedback_popup_title",
                                .objParams = {{.made = {"ui/FeedbackPatchNotesPrefab", addNotes}}},
                                .OKOptionIndex = -1,
                                .showCloseButton = true,
                                .dismissOnBackgroundTouch = true};
    auto offer = [&](const char* term, const Color& color, bool isInRow, std::string url) {
        if (!url.empty())
            panel.buttonParams.push_back(
                {.color = color, .text = term, .onButtonDown = [url] { VisitPage(url); }, .placeInRow = isInRow});
    };
    offer("w_community_chat", Look::DISMISS, true, Setting("community_chat_feedback"));
    offer("w_email", Look::DISMISS, true, Feedback::TesterMailUrl());
    offer("w_share_feedback", Look::MAIN, false, Feedback::SurveyUrl());
    ui().ShowDecisionPanel(panel);
}

}   // namespace

FeedbackManager& FeedbackManager::AddTo(SceneObject& hudRow) {
    return hudRow.Add<FeedbackManager>([&](FeedbackManager& manager) {
        auto show = [&manager] { manager.ShowFeedbackModal(); };
        manager.feedbackButton =
            Look::AddIconButton(hudRow, "Feedback", FindSprite("ui/community/mail"), show).object();
        manager.feedbackButton->SetActive(false);
        AddHoverName(*manager.feedbackButton, "w_feedback");
    });
}

void FeedbackManager::OnStart() {
    if (HasMammals()) PlayerPrefsUtil::SetInt(MODAL_SHOWN, 1);
    if (WasShown()) feedbackButton->SetActive(true);
    else StartRoutine(CheckForMammals());
}

Routine FeedbackManager::CheckForMammals() {
    do co_await 5_s;
    while (!HasMammals());
    co_await 8_s;
    co_await TakeTurn(Weight::Offered);   // the player may still be reading the mammal's card
    feedbackButton->SetActive(true);
    PlayerPrefsUtil::SetInt(MODAL_SHOWN, 1);
    ShowFeedbackModal();
}

void FeedbackManager::ShowFeedbackModal() {
    if (std::exchange(isFetching, true)) return;
    Feedback::FetchLatestNotes(this, [this](const std::string& notes) {
        isFetching = false;
        DisplayFeedbackModal(notes);
    });
}

}   // namespace game

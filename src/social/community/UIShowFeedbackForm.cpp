/*
 * Asks the player for an opinion, by a store page or by mail. ShowFeedbackFrom offers a button for
 * each address that is set, AskForReview invites to a review, and the registered mail form passes
 * a typed message on to the mail program. The addresses come from Feedback.
 */
#include "social/community/UIShowFeedbackForm.h"

#include "core/GameController.h"
#include "social/community/UIShowLinkPopup.h"
#include "social/rules/Feedback.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"
#include "ui/panels/VisitPage.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

// A high field of many lines, whose text begins at the top.
TextField& AddMessageField(SceneObject& form) {
    TextField& message = Look::AddTextField(form, "message", "w_feedback_placeholder");
    message.hasLines = true;
    message.maxLength = 1500;
    message.object().GetOrAdd<LayoutElement>().SetPreferredHeight(180);
    RectOf(*message.label->object().Parent()).Fill({.left = 14, .right = 14, .top = 10, .bottom = 10});
    // The placeholder gets the same layout as the typed text, so the hint stands where the first
    // words will appear.
    for (Label* label : {message.label.Get(), message.placeholder.Get()}) {
        // Changes a copy of the style, which keeps whatever else the label already had.
        TextStyle style = label->Style();
        style.anchor = TextAnchor::Top;
        style.wraps = true;
        label->SetStyle(style);
    }
    return message;
}

// The player writes a message here, and their mail program sends it.
const RegisterTemplate mailForm("ui/UIFeedback", [](SceneObject& layer) -> SceneObject& {
    auto& panel = AddPanel<UIBasePanel>(layer, "Feedback form", 520);
    SceneObject& body = *panel.panel;
    Look::AddTitle(body, "w_write_to_us");
    Look::AddCloseButton(body, [&panel] { panel.ClosePanel(); });
    SceneObject& form = Look::AddColumn(body, "form", 14);
    TextField& message = AddMessageField(form);
    Label& outcome = Look::AddNote(body, "w_feedback_by_mail");
    Look::Align(outcome, TextAlign::Center);
    // The captured references hold because the form, the field and the note belong to the same
    // panel as this button.
    Look::AddButton(form, "w_send_mail", Look::MAIN, [&form, &message, &outcome] {
        bool hasOpened = OpenUrl(Feedback::MailUrl(message.Text()));
        // If no mail program opens, the form stays with the player's text, and the note names the
        // address to write to.
        form.SetActive(!hasOpened);
        Look::SetTerm(outcome, hasOpened ? "w_feedback_thanks"
                                         : Format("w_feedback_no_mail", Utility::Verbatim(Feedback::SupportAddress())));
    });
    return panel.object();
});

}   // namespace

// One address is enough. With neither, ShowFeedbackFrom would have nothing to offer but "later".
bool UIShowFeedbackForm::HasAnyWay() { return !Feedback::SupportAddress().empty() || !Feedback::StorePage().empty(); }

void UIShowFeedbackForm::ShowFeedbackFrom() {
    // The body is looked up here, not passed as a term like the header, because the mail address
    // may be appended to it below.
    UIDecisionPanelParams panel{
        .headerText = "w_feedback_question", .bodyText = Get("w_feedback_msg"), .spriteURL = "ui/community/mail"};
    // The address only decides whether the button exists; the handler reads it again when pressed.
    // As `open` is a plain function pointer, a lambda given here can't capture anything.
    auto offer = [&](const char* term, const std::string& address, void (*open)()) {
        if (!address.empty())
            panel.buttonParams.push_back({.color = Look::MAIN, .text = term, .onButtonDown = open, .placeInRow = true});
    };
    offer("w_review", Feedback::StorePage(), [] { VisitPage(Feedback::StorePage()); });
    offer("w_send_mail", Feedback::SupportAddress(), SendFeedbackMail);
    panel.buttonParams.push_back({.color = Look::DISMISS, .text = "w_later"});
    if (!Feedback::SupportAddress().empty())
        *panel.bodyText += "\n\n" + Utility::Highlighted(Utility::Verbatim(Feedback::SupportAddress()));
    ui().ShowDecisionPanel(panel);
}

void UIShowFeedbackForm::SendFeedbackMail() { VisitPage(Feedback::MailUrl()); }

void UIShowFeedbackForm::AskForReview() {
    if (!Feedback::CountReviewRequest() || !GameController::UI) return;
    auto review = [] {
        // Only accepting ends the requests for good. After "later" the count in Feedback decides
        // whether to ask again.
        Feedback::NeverAskForReview();
        VisitPage(Feedback::StorePage());
    };
    ui().ShowDecisionPanel(Invitation({.headerText = Format("review_prompt_title", Get("w_game_title")),
                                       .bodyText = "w_leave_review",
                                       .spriteURL = "ui/community/review",
                                       .pause = false},
                                      "w_later", "w_review", review));
}

}   // namespace game

/*
 * Watches for a reason to call the player to the matrix and shows a reminder button while there is
 * one. OnFrame asks the reminder about four times a second, or on the next frame after a research
 * change, and the button follows when the reason changes. A click checks the reason again, opens a
 * popup with the words for it and then acknowledges the reminder. The popup's second answer opens
 * the matrix panel, and leadsToPrediction tells that panel what to scroll to.
 */
#include "research/panel/PredictionMatrixNotification.h"

#include "presentation/audio/AudioController.h"
#include "research/card/MatrixLook.h"
#include "research/card/PredictionMatrixCardPresentation.h"
#include "research/panel/PredictionMatrixPanel.h"
#include "research/rules/PredictionMatrix.h"
#include "research/rules/PredictionMatrixPalette.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

using enum PredictionMatrixReminder::ReminderReason;
using Definitions = PredictionMatrixResearchDefinitions;
using Notice = PredictionMatrixNotification;

namespace {

struct Words {
    const char *header, *body, *no, *yes;
};

Words WordsFor(Notice::ReminderReason reason) {
    if (reason == PredictionReady)
        return {"n_prediction_matrix_max_title", "n_prediction_matrix_max_desc", "w_later", "w_view"};
    if (reason == ClaimMatrix)
        return {"w_claim_matrix", "w_prediction_matrix_claim_body", "w_dismiss", "w_reboot_suggestion_button"};
    // None ends here as well. RefreshAvailability sets this header right after it has hidden the
    // button, so the words are not seen.
    return {"w_start_prediction", "w_prediction_matrix_idle_body", "w_dismiss", "w_reboot_suggestion_button"};
}

// The full rings of the unit that has reached its maximum.
const RegisterTemplate preview("ui/PredictionMatrixPopupPreview", [](SceneObject& parent) -> SceneObject& {
    constexpr float SIZE = 112;
    SceneObject& object = AddRect(parent, "prediction preview").object();
    object.Add<LayoutElement>().SetPreferredHeight(SIZE);
    // Without a completed research the rings fall back to Entropy, so that the template has a unit
    // to draw whenever it is built.
    auto unit = research().CompletedResearch().value_or(PredictionMatrixUnitType::Entropy);
    int levels = PredictionMatrixResearchManager::GetMaximumLevel(unit);
    object.Add<PredictionMatrixCardPresentation>([&](PredictionMatrixCardPresentation& rings) {
        rings.scaleRingsWithOrientation = false;
        rings.AddRings(object, SIZE);
        rings.SetIcon(Definitions::TryGet(unit)->GetTooltipIcon());
        rings.SetState(true, false, true);
        rings.SetProgress(1, levels, levels);
    });
    return object;
});

}   // namespace

void Notice::AddTo(SceneObject& column) {
    column.Add<Notice>([&](Notice& added) {
        SceneObject& button = Look::AddRowButton(column, "prediction reminder", [&added] { added.OnClick(); }).object();
        Look::AddIcon(button.Child(0), Definitions::MatrixIcon(), 26, Look::IDEAS);
        added.text = Look::AddName(button.Child(0), "");
        added.button = button;
        button.SetActive(false);
    });
}

void Notice::OnCreate() {
    // A time of 0 has always passed, so the next OnFrame refreshes. The event itself does no work,
    // and several changes within one frame cost one refresh.
    PredictionMatrixResearchManager::ResearchStateChanged.Connect(this, [this] { nextRefreshTime = 0; });
}

void Notice::OnFrame() {
    if (clocks().RealTime() >= nextRefreshTime) RefreshAvailability();
}

void Notice::RefreshAvailability() {
    constexpr double RefreshIntervalSeconds = 0.25;
    nextRefreshTime = clocks().RealTime() + RefreshIntervalSeconds;
    ReminderReason before = std::exchange(reminderReason, reminder.GetReminderReason(clocks().RealTime()));
    if (before == reminderReason) return;
    button->SetActive(reminderReason != None);
    Look::SetTerm(*text, WordsFor(reminderReason).header);
    // The sound marks the button's appearance. A change from one reason to another swaps the
    // header silently.
    if (before == None) AudioController::getSingleton().PlaySfx("notificationLoad"_sound);
}

void Notice::OnClick() {
    // The shown reason can be up to a quarter of a second old, so it is read again before the
    // popup is chosen from it.
    RefreshAvailability();
    if (reminderReason == None || !ui().ShowDecisionPanel(CreatePopupParams(reminderReason))) return;
    // Reached only if the popup was really shown; otherwise the reminder stays unacknowledged. The
    // refresh after it lets the button follow at once instead of at the next interval.
    PredictionMatrixReminder::AcknowledgeCurrentReminders();
    RefreshAvailability();
}

UIDecisionPanelParams Notice::CreatePopupParams(ReminderReason reason) {
    constexpr int PopupIconHeight = 96;
    Words words = WordsFor(reason);
    UIDecisionPanelParams panel{
        .headerText = words.header,
        .bodyText = words.body,
        .spriteHeight = PopupIconHeight,
        .buttonParams = {{.color = matrixPalette().dismissAction, .text = words.no, .placeInRow = true},
                         AnswerButton(matrixPalette().primaryAction, words.yes,
                                      [reason] {
                                          // Set before the panel opens, because the panel reads it
                                          // while it scrolls after OnEnable and clears it in
                                          // OnDisable.
                                          PredictionMatrixPanel::leadsToPrediction = reason == PredictionReady;
                                          PredictionMatrixPanel::OpenPredictionMatrix();
                                      })},
        .OKOptionIndex = 1,
        .pause = false,
        .showCloseButton = true,
        .dismissOnBackgroundTouch = true};
    if (reason == PredictionReady) {
        panel.objParams = {{.made = Template::Find("ui/PredictionMatrixPopupPreview"), .siblingOrder = 0}};
        return panel;
    }
    panel.sprite = Definitions::MatrixIcon();
    // The lambda copies the words, since it can run after this method has returned. The pointers
    // in them lead to string literals, which last as long as the program.
    MatrixLook::BindPanel(panel, [words](UIDecisionPanelParams& shown) {
        shown.headerText = LocalizedCase::ToUpperLocalized(LocalizedUiText::Get(words.header));
    });
    return panel;
}

}   // namespace game

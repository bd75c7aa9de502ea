#include "story/semblance/SemblanceDialogues.h"

#include "presentation/audio/AudioController.h"
#include "presentation/effects/FrameTime.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/TextEffects.h"

using namespace engine;

namespace game {

void SemblenceTreeDialogueManager::OnPointerClick(PointerEvent&) {
    hasSpoken = true;
    if (!i2Override.empty()) term = i2Override;
    if (dialogueType == DialogueType::popupPanel) showPopupPanel();
    if (dialogueType == DialogueType::treeText) showTreeText();
}

void SemblenceTreeDialogueManager::showPopupPanel() const {
    ui().ShowDecisionPanel(
        {.headerText = "w_ruzizuded", .bodyText = term, .dismissOnBackgroundTouch = true, .showRuzizudedPopup = true});
}

void SemblenceTreeDialogueManager::showTreeText() {
    if (treeText && !speaking.IsRunning()) speaking = StartRoutine(TypeAndWait());
}

Routine SemblenceTreeDialogueManager::TypeAndWait() {
    treeText->object().SetActive(true);
    if (typeWriter) co_await typeWriter->Show(LocalizedUiText::Get(term));
    else treeText->SetText(LocalizedUiText::Get(term));
    co_await 7_s;
    if (treeText) treeText->object().SetActive(false);
}

void SemblenceTreeDialogueManager::OnDisable() {
    speaking.Stop();
    if (typeWriter) typeWriter->Hide();
}

void DialogSemblenceMapRoom::OnStart() {
    if (highlight) highlightScl = highlight->Scale();
}

void DialogSemblenceMapRoom::OnFrame() {
    if (highlight && highlight->IsActive()) highlight->SetScale(highlightScl * (1 + 0.08f * FrameTime::Wave(12)));
}

void DialogSemblenceMapRoom::OnPointerClick(PointerEvent& event) {
    if (!event.IsPrimary()) return;
    Partone();
    AudioController::getSingleton().PlaySfx("selectAscensionTile");
}

static void Tell(std::string text, const char* picture, std::function<void()> next) {
    ui().ShowDecisionPanel({.bodyText = std::move(text),
                            .spriteURL = picture,
                            .spriteHeight = 110,
                            .buttonParams = {AnswerButton(Look::DISMISS, "w_ok", std::move(next))}});
}

void DialogSemblenceMapRoom::Partone() { Tell("sty_maproom_1", "ui/icons/tree", PartTwo); }

void DialogSemblenceMapRoom::PartTwo() {
    Tell(LocalizedUiText::Format("sty_maproom_2", "<sprite=3>"), "ui/icons/engine", {});
}

}   // namespace game

/*
 * Lets an object of the scene speak one localized line when it is clicked or triggered as a
 * navigation node. Both ways lead to Speak, which chooses a panel or text in the scene by
 * dialogueType; `none` shows nothing. Scene text is run by a single routine, whose handle also
 * tells whether the line is still there.
 */
#include "chamber/semblance/SemblanceDialogues.h"

#include "core/GameController.h"
#include "presentation/audio/AudioController.h"
#include "text/LocalizedUiText.h"
#include "tree/cinema/BallTalk.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/TreeView.h"
#include "ui/UIManager.h"
#include "ui/kit/TextEffects.h"

using namespace engine;

namespace game {

void SemblenceTreeDialogueManager::OnPointerClick(PointerEvent&) {
    if (!PhotoManager::IsLoaded()) Speak();
}

bool SemblenceTreeDialogueManager::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb)) return false;
    Speak();
    return true;
}

void SemblenceTreeDialogueManager::Speak() {
    if (!i2Override.empty()) term = i2Override;
    if (dialogueType == DialogueType::popupPanel) showPopupPanel();
    if (dialogueType == DialogueType::treeText) showTreeText();
}

void SemblenceTreeDialogueManager::showPopupPanel() const {
    ui().ShowDecisionPanel({.headerText = "w_ruzizuded",
                            .bodyText = term,
                            .spriteURL = "sprites/uiNobake/ruzizuded",
                            .spriteHeight = 140,
                            .dismissOnBackgroundTouch = true});
}

void SemblenceTreeDialogueManager::showTreeText() {
    // A second routine on the same text would be cut short when the first one hides it.
    if (!treeText || speaking.IsRunning()) return;
    speaking = StartRoutine(TypeAndWait());
    if (auto* tree = dynamic_cast<TreeView*>(GameController::CurrentView())) {
        Rect words = treeText->Layout().Box();
        // The view gets a centre and half extents: a box of 8 by 2 is passed on as (4, 1).
        tree->BringIntoSight(Vector2(treeText->object().WorldPosition()) + words.Center(), words.Size() / 2.f);
    }
    if (auto* ball = Get<BallTalk>()) ball->Talk();
    AudioController::getSingleton().PlaySfx("selectAscensionTile"_sound);
}

Routine SemblenceTreeDialogueManager::TypeAndWait() {
    treeText->object().SetActive(true);
    if (typeWriter) co_await typeWriter->Show(LocalizedUiText::Get(term));
    else treeText->SetText(LocalizedUiText::Get(term));
    co_await 7_s;
    if (treeText) treeText->object().SetActive(false);
}

void SemblenceTreeDialogueManager::OnDisable() {
    // Stopping skips the routine's own hiding step, so the typewriter is hidden here. It also
    // frees the handle for the next click.
    speaking.Stop();
    if (typeWriter) typeWriter->Hide();
}

}   // namespace game

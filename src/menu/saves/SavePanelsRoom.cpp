// The panels about the player's save, which open when the save asks for them or can't be written.

#include "core/Room.h"
#include "engine/system/Application.h"
#include "menu/saves/DeleteSaveQuestions.h"
#include "menu/saves/UISavePopupPanel.h"
#include "save/DeleteSave.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game {

namespace {

// A player who quits although the game can't be saved is told what that costs.
bool MayLeave() {
    static engine::Ref<UIDecisionPanel> question;
    if ((question && !question->IsClosing()) || SaveSystem::SaveBeforeLeaving()) return true;
    question = ui().ShowDecisionPanel({.headerText = "w_save_error_header",
                                       .bodyText = "save_leave_question",
                                       .spriteURL = "sprites/ui/warning",
                                       .buttonParams = {{.color = Look::BAD,
                                                         .text = "w_exit",
                                                         .onButtonDown = [] { engine::application().Quit(); },
                                                         .placeInRow = true},
                                                        DismissButton()},
                                       .OKOptionIndex = 1});
    return false;
}

void AnswerSaves(UIManager& screen) {
    SaveRestore::OnBackupsWanted.Connect(&screen, UISavePopupPanel::OpenBackups);
    DeleteSave::OnWanted.Connect(&screen, AskToDeleteSave);
}

const RegisterRoom room("save panels",
                        {.open = [](const engine::Mortal&) { engine::application().mayLeave = MayLeave; },
                         .addToScreen = AnswerSaves});

}   // namespace

}   // namespace game

#include "menu/saves/DeleteSaveQuestions.h"

#include "engine/motion/Tween.h"
#include "online/accounts/PanelPages.h"
#include "save/DeleteSave.h"
#include "save/SaveNotices.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

constexpr const char* WARNING = "sprites/ui/warning";

struct Question {
    const char *header, *body, *picture, *yes;
    std::function<void()> onYes;
    bool placeInRow = true;   // the answers stand side by side
};

// Shows a question that only its buttons close.
void Ask(Question question) {
    std::vector answers{AnswerButton(Look::BAD, question.yes, std::move(question.onYes)), DismissButton()};
    for (UIDecisionPanelButtonParams& answer : answers) answer.placeInRow = question.placeInRow;
    ui().ShowDecisionPanel({.headerText = question.header,
                            .bodyText = question.body,
                            .spriteURL = question.picture,
                            .buttonParams = answers,
                            .OKOptionIndex = 1});
}

void Delete() {
    if (DeleteSave::DeleteWithCubes()) return;
    SaveNotice::Add({.header = "w_delete_msg_1_p1", .body = "w_delete_failed", .picture = WARNING});
}

void AskForTheLastTime() {
    Ask({"w_delete_msg_1_p1", "w_delete_msg_2_p2", WARNING, "w_delete_save_cubes", Delete, false});
}

void AskAgain() {
    Ask({"w_delete_msg_2_p1", "w_delete_msg_2_p2", WARNING, "w_delete_save",
         [] { CallLater(ui(), 1_s, AskForTheLastTime).InRealTime(); }});
}

}   // namespace

void AskToDeleteSave() { Ask({"w_delete_msg_1_p1", "w_delete_msg_1_p2", "sprites/altsheet/trash", "w_yes", AskAgain}); }

}   // namespace game

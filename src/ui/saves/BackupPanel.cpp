// The list of backups that the player can go back to.

#include "engine/base/Clocks.h"
#include "engine/scene/Template.h"
#include "save/DeleteSave.h"
#include "save/SaveRestore.h"
#include "text/DateDisplay.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

namespace {

std::string WhenSaved(const std::filesystem::path& file) {
    Duration timeZone = clocks().Local() - clocks().Utc();
    return DateDisplay::DateAndTime(SaveRestore::TimeWritten(file) + timeZone);
}

void AskWhetherToGoBack(const std::filesystem::path& file) {
    ui().ShowDecisionPanel({.bodyText = Format("save_go_back_question", WhenSaved(file)),
                            .sprite = FindSprite("ui/icons/time"),
                            .buttonParams = {{.color = Look::BAD,
                                              .text = "save_go_back",
                                              .onButtonDown = [file] { SaveRestore::RestoreSave(file); },
                                              .closePanelOnButtonDown = true,
                                              .placeInRow = true},
                                             {.color = Look::DISMISS, .text = "w_no", .placeInRow = true}},
                            .OKOptionIndex = 1});
}

void AddBackup(SceneObject& list, const std::filesystem::path& file) {
    std::optional<Duration> played = SaveRestore::PlayTimeIn(file);
    std::string note = played ? Format("save_played", LocalizedTime::Format(played->Seconds(), 2)) : "save_unreadable";
    if (file == SaveRestore::GetReplacedSavePath()) note += ". " + LocalizedUiText::Get("save_replaced");
    Look::StoreRow row = Look::AddStoreRow(list, WhenSaved(file), note, FindSprite("ui/icons/time"));
    if (played) Look::AddButton(row.object, "save_go_back", Look::DISMISS, [file] { AskWhetherToGoBack(file); });
}

std::vector<std::filesystem::path> Backups() {
    std::vector<std::filesystem::path> files = SaveRestore::AutomaticBackups();
    std::error_code ignored;
    if (std::filesystem::exists(SaveRestore::GetReplacedSavePath(), ignored))
        files.insert(files.begin(), SaveRestore::GetReplacedSavePath());
    return files;
}

const RegisterTemplate backups("ui/UISaveRestore", [](SceneObject& panel) -> SceneObject& {
    SceneObject& list = Look::AddPanelList(panel, "backups");
    for (const std::filesystem::path& file : Backups()) AddBackup(list, file);
    return list;
});

}   // namespace

void SaveRestore::OpenBackupUI() {
    UIDecisionPanelParams panel{
        .headerText = "w_saves",
        .buttonParams = {{.color = Look::BAD, .text = "w_delete_save", .onButtonDown = DeleteSave::ShowInitialPanel}},
        .OKOptionIndex = -1,   // nobody deletes anything with a key pressed in passing
        .showCloseButton = true,
        .dismissOnBackgroundTouch = true};
    if (Backups().empty()) {
        panel.bodyText = "save_no_backups";
    } else {
        panel.objParams = {{.made = Template::Find("ui/UISaveRestore")}};
    }
    ui().ShowDecisionPanel(panel);
}

}   // namespace game

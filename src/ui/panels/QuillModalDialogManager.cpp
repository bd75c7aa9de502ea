/*
 * Keeps one list of dialogs for the whole program, in the order of registration. A null, a second
 * registration or an unknown dialog is logged and changes nothing.
 */
#include "ui/panels/QuillModalDialogManager.h"

using namespace engine;

namespace game {

static Lasting<std::vector<Ref<IQuillModalDialog>>> dialogs;

// This is the list itself, so don't register or unregister while walking through it.
const std::vector<Ref<IQuillModalDialog>>& QuillModalDialogManager::GetDialogs() { return *dialogs; }

void QuillModalDialogManager::RegisterDialog(IQuillModalDialog* addDialog) {
    if (!addDialog) return LogError("registerdialog: arg is null!");
    if (std::ranges::count(*dialogs, Ref(addDialog)) > 0)
        return LogError("dialog already registered: {}", typeid(*addDialog).name());
    dialogs->emplace_back(addDialog);
}

void QuillModalDialogManager::UnregisterDialog(IQuillModalDialog* dialog) {
    if (!dialog) return LogError("unregisterDialog: null!");
    if (std::erase(*dialogs, Ref(dialog)) == 0)
        LogError("UnregisterDialog: dialog not registered!:{}", typeid(*dialog).name());
}

}   // namespace game

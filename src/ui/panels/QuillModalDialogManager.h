#pragma once

#include "engine/base/Ref.h"

namespace game {

class UIButtonBase;

// A dialog that is no decision panel, as a controller sees it.
class IQuillModalDialog {
public:
    virtual ~IQuillModalDialog() = default;
    virtual bool IsActiveAndModal() const = 0;
    virtual bool IsSimpleDialog() const = 0;   // whether its two buttons are all that a controller needs
    virtual UIButtonBase* GetOKButton() const = 0;
    virtual UIButtonBase* GetCancelButton() const = 0;
};

// The dialogs that are open, the oldest first.
class QuillModalDialogManager {
public:
    static const std::vector<engine::Ref<IQuillModalDialog>>& GetDialogs();
    static void RegisterDialog(IQuillModalDialog* addDialog);
    static void UnregisterDialog(IQuillModalDialog* dialog);
};

}   // namespace game

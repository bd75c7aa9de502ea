#include "input/DialogAnswers.h"

#include "achievements/tab/UIGridItem.h"
#include "items/ItemInfo.h"
#include "stores/cards/UIBuyable.h"
#include "stores/lists/ListStore.h"
#include "ui/kit/Look.h"
#include "ui/navigation/GamepadNavExperiment.h"
#include "ui/panels/QuillModalDialogManager.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;
using namespace game;

namespace Tarn::Quill::Gamepad {

static Control* ControlOf(const UIButtonBase* button) {
    return button && button->IsActive() ? button->Button() : nullptr;
}

static Control* DecliningControl(const UIDecisionPanel& panel) {
    // Among more than two buttons, a grey one is a choice like the others. It declines only if there is no other way
    // out.
    bool canBeLeft = panel.dismissOnBackgroundTouch || panel.closeButton->IsActive();
    if (panel.decliningButton && (panel.buttons.size() == 2 || !canBeLeft))
        return ControlOf(panel.decliningButton.Get());
    return ControlOf(panel.closeButton.Get());
}

DialogAnswers DialogAnswers::Of(UIBasePanel& panel) {
    for (const auto& dialog : QuillModalDialogManager::GetDialogs()) {
        Control* ok = dialog && dialog->IsActiveAndModal() && dialog->IsSimpleDialog()
                          ? ControlOf(dialog->GetOKButton())
                          : nullptr;
        if (ok && ok->object().IsChildOf(panel.object())) return {ok, ControlOf(dialog->GetCancelButton()), &panel};
    }
    auto* question = dynamic_cast<UIDecisionPanel*>(&panel);
    Control* main = panel.MainControl();
    return {main && main->IsActive() ? main : nullptr, question ? DecliningControl(*question) : nullptr, &panel};
}

SceneObject* DialogAnswers::CancelObject() const {
    if (cancel) return cancel == ok ? nullptr : &cancel->object();
    return panel->dismissOnBackgroundTouch && !panel->goesOnAnywhere ? panel->panel.Get() : nullptr;
}

bool IsIsUIItemAvailable(const UIItem* item, bool bToBuy) {
    return item && item->IsActive() && (!bToBuy || item->canAfford);
}

bool TryTriggerIUINode(IUINode& node, int verb) {
    // Tiles that are claimed already still show what they stand for.
    if (auto* tile = dynamic_cast<UIGridItem*>(&node); tile && verb == Trigger::PRIMARY)
        return tile->ButtonClick(), true;
    auto* entry = dynamic_cast<ListStore::Entry*>(&node);
    auto* row = entry ? entry->Show() : dynamic_cast<UIItem*>(&node);
    ItemInfo* item = IsIsUIItemAvailable(row) && !dynamic_cast<UIBuyable*>(row) ? row->itemInfo.Get() : nullptr;
    if (verb == Trigger::SELECT && item && item->triggerable_tree) return GamepadNavExperiment::TrySelectPan(*item);
    return Trigger::IsAllowed(verb, node.GetTriggerMask()) && node.TryTriggerItem(verb, true);
}

}   // namespace Tarn::Quill::Gamepad

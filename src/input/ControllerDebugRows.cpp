// Debug rows for playing with a controller.

#include "core/DebugRows.h"
#include "input/TreeNavModule.h"
#include "ui/navigation/rules/GamepadNavUtil.h"

namespace Tarn::Quill::Gamepad {

static const game::DebugGroup rows(game::DebugPage::Play, "Controller", []() -> game::DebugGroup::Rows {
    using Row = game::DebugRow;
    return {Row::Switch("As if a controller were in use", GamepadNavUtil::IsGamepadAlwaysActive),
            Row::Switch("Log what the stick weighs", TreeNavModule::debug_treeNavSearch),
            Row::Switch("Log the selection", TreeNavModule::debug_treeNavGeneral)};
});

}   // namespace Tarn::Quill::Gamepad

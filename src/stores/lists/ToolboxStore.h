#pragma once

#include "stores/lists/BaseStore.h"
#include "ui/kit/ShowGate.h"

namespace game {

// Something that the toolbox opens. A room adds its own beside the code that it leads to:
//
//     const RegisterTool jukebox({.order = 30, .name = "w_jukebox", .note = "w_jukebox_note",
//                                 .icon = "ui/icons/music", .open = JukeboxUI::ShowPopup});
struct Tool {
    int order = 0;            // the lowest stands at the top
    std::string name, note;   // terms; its row is pressed by the name
    std::string icon;
    std::function<void()> open;
    Gate isShown{};                                             // without this gate the tool always shows
    std::function<void(engine::SceneObject& row)> decorate{};   // puts more onto the tool's row
    // The tool has a button on the HUD as well, so there is no toolbox for this tool alone.
    bool hasButton = false;
};

struct RegisterTool {
    explicit RegisterTool(Tool tool);
};

// The row of a tool.
class UIToolboxItem final : public UIItem {
public:
    const Tool* tool = nullptr;

    void UpdateView() override;
    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
};

// The tools that the player has met. Its template is "ui/dashboard/Toolbox".
class ToolboxStore final : public BaseStore {
public:
    int GetCount() override { return 0; }
    bool IsTabShown() const override;
    void UpdateCanAfford() override;
};

}   // namespace game

#include "debug/tools/TimerList.h"

#include "debug/menu/DebugMenu.h"
#include "debug/menu/DebugWidgets.h"
#include "save/TimerManager.h"
#include "save/tools/SaveKeys.h"
#include "ui/kit/WindowCanvas.h"

using namespace engine;

namespace game {

void TimerList::Toggle() {
    if (shown) return shown->Destroy();
    shown = DebugMenu::instance->object().AddChild("timers");
    AddWindowCanvas(*shown, DebugMenu::CANVAS_ORDER + 10).takesPointers = false;
    CanvasRect& backdrop = AddRect(*shown, "backdrop").PlaceAt(BOTTOM_RIGHT, {-6, 96}, {300, 220});
    backdrop.object().Add<Image>().SetStyle({.top = BLACK.WithAlpha(0.7f), .bottom = BLACK.WithAlpha(0.7f)});
    Label& lines = DebugLook::AddVerbatimLine(backdrop.object());
    lines.rect().Fill(Margins::All(8));
    lines.object().Add<TimerList>();
}

void TimerList::OnFrame() {
    std::string text;
    for (const auto& [name, timer] : TimerManager::timers()) {
        Duration left = Duration::Seconds(std::trunc(timer.GetRemainingTime().Seconds()));
        text += fmt::format("{}: {}\n", name, SaveFileParserUtil::DurationText(left));
    }
    Get<Label>()->SetText(text);
}

}   // namespace game

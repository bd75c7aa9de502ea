#pragma once

#include "input/TreeNavModule.h"
#include "input/WorldModules.h"
#include "ui/navigation/GamepadNavExperiment.h"

namespace engine {
class Control;
}

namespace game {
class NavigableContainerModule;
}

namespace Tarn::Quill::Gamepad {

enum class GamepadWidgetId;

// Lets the player do everything with a controller, in every scene. It lives as long as the program, and acts only while
// a controller was used last. Each press has one taker: what lies on top, else the side panel if it has a use for that
// button, else the tree or the garden.
class GamepadDriver final : public GamepadNavExperiment {
public:
    static constexpr int ORDER = -10;   // runs before the focus of the UI, which it lends out

    void OnFrame() override;

private:
    enum class Taker { Nobody, Panel, NewLife, Listener, Cover, Photo, HudButtons, World };

    void SetActiveInfo(game::ItemInfo& item) override;

    Taker FindTaker();
    bool IsWorldCovered();
    void ServeCover();
    void PointAtOnlyButton(GamepadWidgetId sign);
    void ServePhoto();
    void ServeHudButtons();
    void ServeWorld();
    bool ServeHud(game::GameView& view);   // true while the side panel is open
    static game::NavigableContainerModule& Focus();

    TreeNavModule treeNav;
    WorldModules modules;

    Taker taker = Taker::Nobody;
    engine::Ref<const engine::Mortal> takingPanel;
    bool wantsHudButtons = false;
    bool isCovered = false, coverHasButtons = false, isPressingCover = false;
    engine::Ref<engine::Control> onlyButton;
    double nextLook = 0, nextButtonLook = 0;   // real time
};

}   // namespace Tarn::Quill::Gamepad

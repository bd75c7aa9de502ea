#pragma once

#include "core/DebugRows.h"
#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace game {

class UIToggleButton;

// The debug menu of a scene: the button "debug" at the upper edge, and below it the rows of DebugRows.h, a page at a
// time. It lies over everything else, and the game goes on behind it. For whoever may not use it, nothing is made.
class DebugMenu final : public engine::Component {
public:
    static constexpr int CANVAS_ORDER = 950;   // below the screens between two scenes

    inline static engine::Ref<DebugMenu> instance;

    bool IsOpen() const { return view && view->IsActive(); }
    void ShowHideView();   // opens only for whoever is allowed at this moment
    static void Close();
    static void SetVisible(bool visible);   // shows or hides the menu with its button
    void ShowPage(DebugPage page);

    void OnCreate() override { instance = this; }
    void OnStart() override;
    void OnFixedStep() override;
    void OnFrame() override;

private:
    void AddButton();
    void AddView();
    void FitView();
    void ShowAnswer();

    inline static engine::Lasting<DebugPage> lastPage = DebugPage::Money;

    engine::Ref<engine::SceneObject> screen, view, list;
    engine::Ref<engine::Label> answer;
    std::map<DebugPage, engine::Ref<UIToggleButton>> tabs;
    // A page is made when it is first shown, and stays.
    std::map<DebugPage, engine::Ref<engine::SceneObject>> pages;
};

}   // namespace game

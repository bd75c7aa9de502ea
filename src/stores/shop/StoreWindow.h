#pragma once

#include "ui/kit/ScrollViews.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

// A store that opens over the game: a title, what the player has to spend, and pages below them. The window is as high
// as the screen has room for.
class StoreWindow final : public UIBasePanel {
public:
    static StoreWindow& Add(engine::SceneObject& layer, std::string name, const char* titleTerm, float width);

    engine::Ref<engine::SceneObject> header;   // a row; the balance stands at its end
    engine::Ref<engine::Label> balance;
    engine::Ref<ParentHScrollRect> pager;
    engine::Ref<engine::SceneObject> footer;   // a column below the pages, empty at first
    std::function<std::string()> balanceText;

    // Places the window at the right edge, where it slides in and can be pushed away.
    void DockRight();

    void ClosePanel() override;
    void OnStart() override;
    void OnFrame() override;

private:
    float width = 0;
    engine::Ref<SliderRect> slider;
};

}   // namespace game

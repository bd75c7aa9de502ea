#pragma once

#include "engine/canvas/Label.h"

namespace game {

class Collapsible;

// A section of the engine's dashboard that opens and closes, can be locked, and scrolls into sight when it is opened.
class UIRealitySectionExpander final : public engine::Component {
public:
    static UIRealitySectionExpander& AddTo(engine::SceneObject& list, const std::string& term);

    engine::Event<bool> OnExpandOrShrink;

    engine::SceneObject& Body() const;
    engine::Label& Title() const;
    engine::Label& Value() const;

    bool IsLocked() const { return isLocked; }
    void SetLocked(bool locked);   // a locked section is closed
    bool IsExpanded() const;
    void SetExpanded(bool expanded, bool atOnce = false);

private:
    void OnButton_ExpandPanel();
    void ScrollToVisible();
    void UnfoldRows();

    engine::Ref<Collapsible> section;
    bool isLocked = false;
    engine::Tween scrolling;
    std::vector<engine::Tween> unfolding;
};

}   // namespace game

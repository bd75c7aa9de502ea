#pragma once

#include "boosts/rules/FlyingPrize.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Template.h"

namespace game {

class UIDecisionPanel;

// A flying prize as the player sees and taps it. It is moved by whoever makes it, and removes itself once it is paid.
// Its template and the name that it is pressed by are those of its kind: "boosts/ADSuperCell", "boosts/AD_FlyingDino"
// and so on.
class FlyingPrizeView final : public engine::Component, public engine::PointerClickHandler {
public:
    // The prize is about one unit large. A prize that crosses a tree keeps its size on the screen instead.
    static FlyingPrizeView& Add(engine::SceneObject& parent, FlyingPrize::Kind kind);
    static engine::Template OfTheTree();   // the template of the prize that crosses the tree of the running simulation
    // The figure of the quantum charge in an event; the plain one if the event has none of its own.
    static std::string FigureOfEvent(std::string_view eventName);

    std::shared_ptr<FlyingPrize> prize;   // shared, because an interlude may outlast this object
    bool isEventGarden = false;

    void OnClicked();
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnAfterFrame() override;

private:
    void ShowPanel(const Cry& worth);
    std::function<void()> Paying(const Cry& amount);
    void Leave(const Cry& paid);

    engine::Ref<engine::SceneObject> figure;
    engine::Ref<UIDecisionPanel> view;
    engine::Vector3 lastPlace{0};
};

}   // namespace game

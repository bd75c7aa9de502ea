#pragma once

#include "ads/rules/FlyingPrize.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Template.h"

namespace game {

class UIDecisionPanel;

// A flying prize as the player sees and taps it. Whoever makes one moves it; it goes by itself once it is paid. Its
// template, and the name that it is pressed by, is that of its kind: "ads/ADSuperCell", "ads/AD_FlyingDino" and so on.
class FlyingPrizeView final : public engine::Component, public engine::PointerClickHandler {
public:
    // About one unit large. What crosses a tree keeps its size on the screen instead.
    static FlyingPrizeView& Add(engine::SceneObject& parent, FlyingPrize::Kind kind);
    static engine::Template OfTheTree();   // of the running simulation
    // Of the quantum charge in an event; the plain one for an event without a look of its own.
    static std::string FigureOfEvent(std::string_view eventName);

    std::shared_ptr<FlyingPrize> prize;   // an interlude may outlast the object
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

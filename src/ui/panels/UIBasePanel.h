#pragma once

#include "core/SoundId.h"
#include "engine/base/Lock.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/scene/Scene.h"
#include "ui/kit/SharedAnimations.h"

namespace game {

// The base of every panel that asks for the player's attention: a dark backdrop, a body that comes in from an edge and
// leaves again, buttons that react only after a moment, and, if wanted, a game that stands still meanwhile.
//
//     class RankPanel : public UIBasePanel { ... };
//     RankPanel& panel = AddPanel<RankPanel>(ui().GetPanelContainer(), "Rank", 480);
//     Look::AddTitle(*panel.panel, "w_rank");
class UIBasePanel : public engine::Component {
public:
    engine::Ref<engine::SceneObject> panel;   // the body of the panel
    engine::Ref<engine::Image> backdrop;
    ScreenEdge startPoint = ScreenEdge::Top, endPoint = ScreenEdge::Top;
    float slideDistance = SharedAnimations::DefaultDistance;   // how far the body comes and goes
    engine::Easing loadEase = engine::OutQuad, unloadEase = engine::OutQuad;
    bool pause = false;                     // the game stands still while the player deals with the panel
    bool dismissOnBackgroundTouch = true;   // a tap beside the panel, or the back key, closes it
    bool goesOnAnywhere = false;            // a tap on the panel closes it, too
    bool onlyGives = false;                 // Enter also takes what it gives when the player presses again and again
    bool extraDarkBG = false;
    SoundId openSfx = "swipeIn"_sound, closeSfx = "swipeOut"_sound;
    // How long the panel reacts to nothing, in real seconds.
    float enableButtonDelay = 0.3f;
    // The delay where the press may have been meant for something else. What begins by itself has it without a word;
    // what follows from a press for another thing asks for it, and so do questions that wipe a run.
    static constexpr float UNASKED_DELAY = 1;

    engine::Event<> onDismiss;   // raised when the panel begins to close, by any way

    // The panel fades, then is gone. A second call does nothing.
    virtual void ClosePanel();
    bool IsClosing() const { return isClosing; }
    // Goes one step back: out of an open list, or else out of the panel, if the player may leave it and it reacts.
    virtual void GoBack();
    // The control that Enter presses before the player has chosen anything with the keys; null if there is none.
    virtual engine::Control* MainControl() const { return nullptr; }
    // Holds the panel's buttons back for two seconds, since what the player asked for takes a moment.
    void ButtonTimeOut();
    void DisableButtons();
    bool ButtonsReact() const { return shield && !shield->IsActive(); }

    // --- All open panels

    // The newest panel that isn't closing: the one that the player deals with. Null when there is none.
    static UIBasePanel* ActivePanel();
    // The newest panel that can still be seen.
    static UIBasePanel* GetActiveBasePanel();
    static bool HasActivePanels() { return GetActiveBasePanel() != nullptr; }
    static void CloseAllPanels();

    // Derived types that override these functions call them.
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

    // --- For tests and tools

    static void HideAllPanels() { ShowPanels(false); }   // the panels stay open
    static void ShowAllPanels() { ShowPanels(true); }

protected:
    virtual void Leave();   // closes the panel if the player may leave it without an answer
    void HoldTime();        // stops the time or lets it go on, as `pause` says

private:
    void HoldBackFor(engine::Duration delay);
    void SetCovered(bool covered);
    void Darken(bool isDark);   // darkens the game behind the panel
    // Keeps a field below this panel from taking what is typed now. The field can go on when the panel closes.
    void TakeKeys();
    void ReturnKeys();
    static void ShowPanels(bool visible);
    // Only the newest panel is shown, and darkens the game. The panels below it come back when it is gone.
    static void ShowOnlyTheNewest();

    // All open panels, in the order in which they were shown.
    inline static std::vector<engine::Ref<UIBasePanel>> activeBasePanels;
    bool isClosing = false, isCovered = false;
    double reactsAt = 0;                        // in real time
    engine::Ref<engine::SceneObject> shield;    // lies over everything while the player may press nothing
    engine::Ref<engine::SceneObject> hadKeys;   // the field that had the keys before this panel came
    engine::Lock::Hold life, stillness;         // life goes on behind the panel, though time stands still
    engine::Tween enabling, covering, darkening;
};

// Adds the backdrop and the body of a panel, both empty. The body is as high as its contents.
void BuildPanel(engine::SceneObject& object, UIBasePanel& panel, float width);

template <class T>
T& AddPanel(engine::SceneObject& layer, std::string name, float width = 440) {
    engine::BuildScope building;
    engine::SceneObject& object = engine::AddRect(layer, std::move(name)).object();
    return object.Add<T>([&](T& panel) { BuildPanel(object, panel, width); });
}

}   // namespace game

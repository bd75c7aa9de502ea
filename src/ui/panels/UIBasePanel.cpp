#include "ui/panels/UIBasePanel.h"

#include "economy/LifeTime.h"
#include "engine/base/Clocks.h"
#include "engine/canvas/DropDown.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Pointers.h"
#include "presentation/audio/AudioController.h"
#include "ui/Turns.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr Duration BACKDROP_FADE = 0.4_s, CLOSING = 0.6_s;
constexpr Duration LEAVING = 0.2_s;   // until the body is out of sight
// The second click of a double click on the panel above must not hit what comes back below it.
constexpr Duration COMING_BACK = 0.4_s;
constexpr float EDGE = 16;   // how far a panel keeps from the edges of the window

// In a wordy language a panel may be higher than the window. Then this component draws the whole panel smaller.
class ShrinkToWindow final : public Component {
public:
    Ref<CanvasRect> body;

    void OnFrame() override {
        float room = RectOf(object()).Height() + EDGE;
        float scale = body && room > EDGE && body->Height() > room ? room / body->Height() : 1;
        if (scale != object().Scale().y) object().SetScale(scale);
    }
};

}   // namespace

void UIBasePanel::OnCreate() {
    if (panel) panel->GetOrAdd<CanvasGroup>().SetAlpha(0);   // OnStart may come a frame later, and lets it appear
    DisableButtons();   // until OnStart, too: a second click may come in the frame in which the panel opens
    if (!backdrop) return;
    backdrop->SetAlpha(0);
    backdrop->object().GetOrAdd<Button>().OnClick.Connect(this, [this, opened = clocks().RealTime()] {
        // The second half of a slow double click would close what nobody has seen yet.
        if (dismissOnBackgroundTouch && !Pointers::IsDoubleClick(opened)) ClosePanel();
    });
}

void UIBasePanel::OnEnable() {
    activeBasePanels.push_back(this);
    life = LifeTime::goesOn.Take();
    if (BeginsByItself()) enableButtonDelay = std::max(enableButtonDelay, UNASKED_DELAY);
    HoldTime();
    ShowOnlyTheNewest();
    TakeKeys();
}

void UIBasePanel::OnDisable() {
    life.reset();
    stillness.reset();
    std::erase_if(activeBasePanels, [this](auto& open) { return !open || open == this; });
    if (isClosing || scene().IsUnloading()) return;
    ShowOnlyTheNewest();
    ReturnKeys();
}

void UIBasePanel::OnStart() {
    if (isClosing) return;
    Darken(!isCovered);   // not before, since whoever made the panel may want it extra dark
    if (panel)
        SharedAnimations::AnimateFrom(startPoint, *panel, SharedAnimations::DefaultAnimDuration, slideDistance,
                                      loadEase);
    if (openSfx) AudioController::getSingleton().PlaySfx(openSfx);
    // A press that the player meant for something below must not hit the new panel.
    HoldBackFor(Duration::Seconds(enableButtonDelay));
}

void UIBasePanel::ClosePanel() {
    if (std::exchange(isClosing, true)) return;
    onDismiss.Raise();
    HoldTime();
    ShowOnlyTheNewest();
    ReturnKeys();
    Darken(false);
    if (panel)
        SharedAnimations::AnimateTo(endPoint, *panel, SharedAnimations::DefaultAnimDuration, slideDistance, unloadEase);
    if (closeSfx) AudioController::getSingleton().PlayOneOfMany(closeSfx);   // several may close at once
    enabling.Cancel();
    DisableButtons();
    // A double click on the panel must not hit what lies below, but the next click may.
    CallLater(*this, LEAVING, [this] { object().GetOrAdd<CanvasGroup>().SetBlocksPointer(false); }).InRealTime();
    CallLater(*this, CLOSING, [this] { object().Destroy(); }).InRealTime();
}

void UIBasePanel::GoBack() {
    if (!ButtonsReact()) return;
    for (DropDown* choice : object().GetAllInChildren<DropDown>()) {
        if (choice->IsOpen()) return choice->Close();
    }
    Leave();
}

void UIBasePanel::Leave() {
    if (dismissOnBackgroundTouch) ClosePanel();
}

void UIBasePanel::ButtonTimeOut() {
    if (!isClosing) HoldBackFor(2_s);
}

void UIBasePanel::DisableButtons() {
    if (!shield) {
        shield = AddRect(object(), "shield").object();
        shield->Add<TouchArea>();
    }
    shield->MoveToFront();
    shield->SetActive(true);
}

void UIBasePanel::HoldBackFor(Duration delay) {
    DisableButtons();
    double now = clocks().RealTime();
    reactsAt = std::max(reactsAt, now + delay.Seconds());   // a short delay doesn't cut a long one
    enabling = CallLater(*this, Duration::Seconds(reactsAt - now), [this] { shield->SetActive(false); }).InRealTime();
}

UIBasePanel* UIBasePanel::ActivePanel() {
    for (size_t i = activeBasePanels.size(); i-- > 0;) {
        if (activeBasePanels[i] && !activeBasePanels[i]->isClosing) return activeBasePanels[i].Get();
    }
    return nullptr;
}

UIBasePanel* UIBasePanel::GetActiveBasePanel() {
    for (size_t i = activeBasePanels.size(); i-- > 0;) {
        if (activeBasePanels[i]) return activeBasePanels[i].Get();
    }
    return nullptr;
}

void UIBasePanel::CloseAllPanels() {
    for (auto& open : std::vector(activeBasePanels)) {
        if (open) open->ClosePanel();
    }
}

void UIBasePanel::Darken(bool isDark) {
    if (!backdrop) return;
    float alpha = !isDark ? 0 : extraDarkBG ? 0.8f : 0.5f;
    darkening = FadeTo(*backdrop, alpha, BACKDROP_FADE).Ease(isDark ? OutQuad : InQuad).InRealTime();
}

// A panel that lies below another doesn't stop the game: the newest panel decides.
void UIBasePanel::HoldTime() {
    bool stops = pause && !isCovered && !isClosing;
    stillness = stops ? clocks().StandStill() : nullptr;
}

void UIBasePanel::SetCovered(bool covered) {
    if (std::exchange(isCovered, covered) == covered) return;
    HoldTime();
    if (!covered) HoldBackFor(COMING_BACK);
    if (!panel) return;
    Darken(!covered);   // only the newest panel darkens the game
    // The body fades by itself when it comes and goes. This fades the object on which the body stands.
    if (auto* group = panel->Parent()->Get<CanvasGroup>())
        covering = FadeTo(*group, covered ? 0 : 1, 0.2_s).InRealTime();
}

void UIBasePanel::TakeKeys() {
    SceneObject* field = pointers().Selected();
    if (!field || field->IsChildOf(object())) return;
    hadKeys = field;
    pointers().Select(nullptr);
}

void UIBasePanel::ReturnKeys() {
    if (pointers().Selected() && pointers().Selected()->IsChildOf(object())) pointers().Select(nullptr);
    Ref<SceneObject> field = std::exchange(hadKeys, nullptr);
    UIBasePanel* newest = ActivePanel();
    if (!field) return;
    if (!isCovered) pointers().Select(field.Get());
    else if (newest && !newest->hadKeys) newest->hadKeys = field;   // the newest panel lies above the field, too
}

void UIBasePanel::ShowOnlyTheNewest() {
    UIBasePanel* newest = ActivePanel();
    for (auto& open : activeBasePanels) {
        if (open && !open->isClosing) open->SetCovered(newest != open.Get());
    }
}

void UIBasePanel::ShowPanels(bool visible) {
    for (auto& open : activeBasePanels) {
        if (!open) continue;
        CanvasGroup& group = open->object().GetOrAdd<CanvasGroup>();
        group.SetInteractable(visible);
        group.SetBlocksPointer(visible);
        group.SetAlpha(visible ? 1 : 0);
    }
}

void BuildPanel(SceneObject& object, UIBasePanel& panel, float width) {
    panel.backdrop = AddRect(object, "backdrop").object().Add<Image>();
    panel.backdrop->SetColor(Look::NIGHT);
    // The window may be narrower than the panel's usual width.
    SceneObject& room = AddRect(object, "room").Fill(Margins::All(EDGE)).object();
    room.Add<CanvasGroup>();
    panel.panel = Panel(room, "body", width).object();
    room.Add<ShrinkToWindow>().body = RectOf(*panel.panel);
}

}   // namespace game

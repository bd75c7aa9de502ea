#include "ui/kit/UIButtonBase.h"

#include "engine/base/Clocks.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "presentation/audio/AudioController.h"
#include "ui/kit/SharedAnimations.h"

using namespace engine;

namespace game {

// -- Animations

static void Tint(const Ref<CanvasRect>& part, const Color& color) {
    if (!part) return;
    if (Image* image = part->object().Get<Image>()) image->SetColor(color);
}

void PushDownButtonAnimation::AnimateDown() {
    AudioController::getSingleton().PlaySfx("buttonTap"_sound);
    if (top) moving = MoveAnchoredYTo(*top, -pushDepth, 0.07_s).Ease(OutQuad).InRealTime();
}

void PushDownButtonAnimation::AnimateUp() {
    if (top) moving = MoveAnchoredYTo(*top, 0, 0.15_s).Ease(OutQuad).InRealTime();
}

void PushDownButtonAnimation::SetTint(const Color& color) {
    Tint(top, color);
    Tint(side, Mix(color, BLACK, 0.5f));
}

void PushInButtonAnimation::AnimateDown() {
    AudioController::getSingleton().PlaySfx(sound);
    Animate(-pushDepth);
}

void PushInButtonAnimation::Animate(float depth) {
    if (!top) return;
    moving = (mode == Mode::Move ? MoveAnchoredYTo(*top, depth, 0.07_s) : SizeDeltaTo(*top, {0, depth}, 0.07_s))
                 .InRealTime();
}

void PushInButtonAnimation::SetTint(const Color& color) { Tint(top, color); }

// -- Buttons

Button* UIButtonBase::Button() const { return Get<engine::Button>(); }

void UIButtonBase::SetText(const std::string& text) {
    Label* label = object().GetInChildren<Label>(Inactive::Include);
    if (!label) return;
    label->SetText(text);
    label->object().SetActive(true);
}

void UIButtonBase::SetHeight(float height) {
    if (auto* layout = Get<LayoutElement>()) layout->SetPreferredHeight(height);
}

void UIButtonBase::SetTint(const Color& color) {
    if (auto* animation = Animation()) animation->SetTint(color);
}

CanvasGroup* UIButtonBase::GetCanvasGroup() const {
    auto* animation = Animation();
    return animation ? animation->GetCanvasGroup() : nullptr;
}

void UIButtonBase::Show() {
    if (auto* layout = Get<LayoutElement>()) layout->SetIgnored(false);
    object().SetScale(1);
}

void UIButtonBase::Hide() {
    if (auto* layout = Get<LayoutElement>()) layout->SetIgnored(true);
    object().SetScale(0);
}

void UIButtonBase::OnPointerDown(PointerEvent& event) {
    if (IsBlocked() || !event.IsPrimary() || isDragging || (Button() && !Button()->IsInteractable())) return;
    buttonState = ButtonState::DOWN;
    hasActed = actsAtPress && actsAtPress() && TryPressButton();
    if (auto* animation = Animation()) animation->AnimateDown();
}

void UIButtonBase::OnStrayPress(PointerEvent& event) {
    constexpr double BETWEEN_SHAKES = 0.8;   // seconds, from the beginning of one to that of the next
    bool canAct = !IsBlocked() && Button() && Button()->IsInteractable();
    if (!event.IsPrimary() || !canAct || clocks().RealTime() < quietUntil) return;
    quietUntil = clocks().RealTime() + BETWEEN_SHAKES;
    AudioController::getSingleton().PlaySfx("locked"_sound);
    SharedAnimations::Refuse(object());
}

void UIButtonBase::OnPointerUp(PointerEvent& event) {
    if (!event.IsPrimary()) return;
    // The button also comes up when a list takes the press away to scroll.
    if (buttonState == ButtonState::DOWN && Animation()) Animation()->AnimateUp();
    buttonState = ButtonState::UP;
}

void UIButtonBase::OnPointerExit(PointerEvent&) {
    if (IsBlocked()) return;
    if (auto* animation = Animation()) animation->AnimateUp();
    buttonState = ButtonState::UP;
}

void UIButtonBase::OnDeselect() {
    if (IsBlocked()) return;
    if (auto* animation = Animation()) animation->AnimateUp();
}

void UIButtonBase::OnBeginDrag(PointerEvent&) {
    if (!IsBlocked()) isDragging = true;
}

void UIButtonBase::OnEndDrag(PointerEvent&) {
    if (!IsBlocked()) isDragging = false;
}

void UIButtonBase::OnDisable() {
    // A hidden button isn't told when the finger lets go.
    if (std::exchange(buttonState, ButtonState::UP) == ButtonState::DOWN && Animation()) Animation()->AnimateUp();
    isDragging = false;
}

// Presses that slip away don't count here, and those of controllers do. Whoever goes on clicking means it.
bool UIButtonBase::IsSecondInARow() {
    clicks = Pointers::IsDoubleClick(std::exchange(lastClick, clocks().RealTime())) ? clicks + 1 : 1;
    return clicks == 2;
}

void UIButtonBase::OnPointerClick(PointerEvent& event) {
    if (IsBlocked() || !event.IsPrimary() || isDragging) return;
    buttonState = ButtonState::UP;
    if (takesDoubleClickAsOne && IsSecondInARow()) return;
    if (!std::exchange(hasActed, false)) TryPressButton();
}

bool UIButtonBase::TryPressButton() {
    engine::Button* button = Button();
    if (button && !button->IsInteractable()) return false;
    if (auto* animation = Animation()) animation->AnimateUp();
    if (!onButtonDown) return false;

    if (delay) {
        CallLater(*this, 0.25_s, [this] {
            if (onButtonDown) onButtonDown();
        }).InRealTime();
    } else {
        std::function<void()> action = onButtonDown;   // copied, since the action may replace itself
        action();
    }
    if (!button || !(timeBetweenClicks > 0 || timeBetweenClicks == -1)) return true;
    // If the action has switched the button off, the end of the wait must not switch it on again.
    if (timeBetweenClicks > 0 && !button->IsInteractable()) return true;
    button->SetInteractable(false);
    if (timeBetweenClicks > 0) {
        CallLater(*button, Duration::Seconds(timeBetweenClicks), [button] {
            button->SetInteractable(true);
        }).InRealTime();
    }
    return true;
}

}   // namespace game

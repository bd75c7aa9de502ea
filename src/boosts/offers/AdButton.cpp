#include "boosts/offers/AdButton.h"

#include "boosts/offers/AdOffer.h"
#include "boosts/rules/ADController.h"
#include "ui/kit/UIButtonBase.h"

using namespace engine;

namespace game {

void UIZezAdButton::OnEnable() { StartRoutine(KeepUpToDate()); }

Routine UIZezAdButton::KeepUpToDate() {
    while (true) {
        UpdateView();
        co_await RealTime{0.5_s};
    }
}

void UIZezAdButton::UpdateView() {
    UIButtonBase& button = *Get<UIButtonBase>();
    bool isAvailable = CanWatchAd() && !resting.IsRunning();
    button.isDisabled = !isAvailable;
    if (button.Button()) button.Button()->SetInteractable(isAvailable);
    button.SetTint(isAvailable ? AD_COLOR : Mix(AD_COLOR, BLACK, 0.5f));
    if (CanvasGroup* group = button.GetCanvasGroup()) group->SetAlpha(isAvailable ? 1 : 0.2f);
}

void UIZezAdButton::OnPointerClick(PointerEvent&) {
    if (Get<UIButtonBase>()->isDisabled) return;
    resting = CallLater(*this, 2_s, [] {}).InRealTime();
    UpdateView();
}

}   // namespace game

/*
 * Buttons here answer a click with motion, sound or a new look, and some step through a setting.
 * An animated button goes down first, then returns and runs its action on the way back. The
 * buttons for settings store the next value and then call UpdateView(), which reads the setting
 * again, so that order matters.
 */
#include "gallery/widgets/SmallButtons.h"
#include "ui/kit/PointerCallback.h"

#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/system/Application.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "text/ReadableNumbers.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/AutoRotationMaintainer.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void UIButtonBounce::SettleAt(float share) { scaling = ScaleTo(object(), share * srtScale, 0.1_s).InRealTime(); }

void UIButtonBounce::ButtonClicked() {
    // Back to the resting scale first, so that quick clicks don't start from a size that is
    // already swollen.
    object().SetScale(srtScale);
    scaling = ScaleTo(object(), swollen * srtScale, swelling).PingPong(2).InRealTime();
}

void UIAnimatedButton::OnStart() {
    if (Button* button = Get<Button>()) button->OnClick.Connect(this, [this] { ButtonDown(); });
}

// A share of 0 is the button at rest and 1 is fully pressed. At 0.5 the top is 5 down, and the
// lower part is 3 down and 5 less high.
void UIAnimatedButton::ShowDepth(float share) const {
    top->SetAnchoredPosition({top->AnchoredPosition().x, -10 * share});
    bot->SetAnchoredPosition({bot->AnchoredPosition().x, -6 * share}).SetSizeDelta({0, -10 * share});
}

void UIAnimatedButton::ButtonDown() {
    const Button* button = Get<Button>();
    if (!button || !button->IsInteractable()) return;
    // The way down takes 0.07 seconds and the action follows 0.1 seconds into the return, so it
    // runs about 0.17 seconds after the click, before the button is at rest again.
    moving = Drive(*this, 0.07_s, [this](float t) { ShowDepth(t); }).InRealTime().Then([this] { ButtonAnimateBack(); });
}

void UIAnimatedButton::ButtonAnimateBack() {
    if (onButtonDown) CallLater(*this, 0.1_s, onButtonDown).InRealTime();
    moving = Drive(*this, 0.15_s, [this](float t) { ShowDepth(1 - t); }).Ease(OutQuad).InRealTime();
}

void BaseSimpleButton::ButtonPress() {
    SetGraphic();
    if (sfx) AudioController::getSingleton().PlaySfx("buttonTap"_sound);
}

void ZoomInOutButton::ButtonPress() {
    // Flipped before SetGraphic(), which picks the sprite by it. Without a current view the flag
    // still flips, but there is no sound and the icon stays.
    booleanVar = !booleanVar;
    if (GameController::CurrentView()) AudioController::getSingleton().PlaySfx("zoom"_sound);
    SetGraphic();
}

void ZoomInOutButton::SetGraphic() {
    if (icon && GameController::CurrentView()) icon->SetSprite(booleanVar ? txtOn : txtOff);
}

void UIExitGameButton::OnCreate() {
    // The flag is read when the action runs, so it may still be set after creation.
    onButtonDown = [this] { bShowPopup ? GameController::ShowExitGame() : application().Leave(); };
}

void ChangeAutoRotation::OnStart() {
    UpdateView();
    if (PhoneGamesOnDesktop::IsRunning()) object().SetActive(false);
}

void ChangeAutoRotation::NextRotation() {
    using Maintainer = AutoRotationMaintainer;
    // Goes from 0 to 1 to 2 and back to 0. The 3 must equal the number of looks in UpdateView().
    Maintainer::SetPlayerRotationSetting(Maintainer::Index((Maintainer::GetPlayerRotationSetting() + 1) % 3));
    UpdateView();
}

void ChangeAutoRotation::UpdateView() {
    // The setting is the index into this table, so the order of the rows must follow its values.
    const std::pair<const Sprite*, const char*> looks[] = {
        {spriteLandscape, "w_landscape"}, {spritePortrait, "w_portrait"}, {spriteAuto, "w_auto"}};
    auto [sprite, term] = looks[AutoRotationMaintainer::GetPlayerRotationSetting()];
    icon->SetSprite(sprite);
    Look::SetTerm(*title, term);
}

void BrainSelectToolTip::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary()) GameViewTechTree::SetCurrentInfo(&*"item_click_ideas"_item);
}

void UIZezButton::OnFrame() {
    // Touches the mask only when its state differs, not at every frame.
    if (disabledMask && disabledMask->IsActive() != isDisabled) disabledMask->SetActive(isDisabled);
}

void UINumTypeDisplay::NextDisplayType() {
    int next = PlayerPrefsUtil::GetInt("UI_Display") + 1;
    // Custom is the last notation, and the step after it leads back to Normal.
    SetNotation(next > int(NumberNotation::Custom) ? NumberNotation::Normal : NumberNotation(next));
    UpdateView();
}

void UINumTypeDisplay::UpdateView() {
    // The notation's number is the index into the examples, the titles and the sprites, so a new
    // notation needs an entry at the same place in all three.
    constexpr std::array EXAMPLES{"1Dc", "1E33", "1GG"}, TITLES{"w_normal", "w_scientific", "w_custom"};
    size_t notation = size_t(CurrentNotation());
    if (icon) icon->SetSprite(std::array{spriteNormal, spriteScience, spriteCustom}[notation]);
    if (text) text->SetText(EXAMPLES[notation]);
    if (title) Look::SetTerm(*title, TITLES[notation]);
}

}   // namespace game

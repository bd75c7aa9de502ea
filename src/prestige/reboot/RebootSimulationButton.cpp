#include "prestige/reboot/RebootSimulationButton.h"

#include "economy/Calculator.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/light/Pulses.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/engine/BitStore.h"
#include "prestige/engine/UIAscensionCanister.h"
#include "prestige/reboot/RebootSequence.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/HudMeter.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

using namespace EngineLook;
using LocalizedUiText::Format;
using Advice = RebootAdvice::Look;

void RebootSimulationButton::AddTo(SceneObject& column) {
    SceneObject& object = Look::AddButton(column, "w_reboot_sim", Look::DISMISS, {}).object();
    object.Add<RebootSimulationButton>([](RebootSimulationButton& added) { added.Build(); });
    ShowWhile(object, [] {
        return Calculator::HasPrestigedMainSim() && !Calculator::isAscending && AscensionUI::allowEndButton;
    });
}

void RebootSimulationButton::Build() {
    button = Get<UIButtonBase>();
    button->onButtonDown = [this] { OnPressed(); };
    button->Button()->ignoresStrayClicks = true;   // the way into the engine lies in the same place
    FitBelowBanks(object());
    SceneObject& face = *object().FindChild("Top");
    face.Get<LayoutElement>()->SetPreferredHeight(62);
    btnTitle = face.Child(0).Get<Label>();
    SceneObject& words = Look::AddColumn(face, "words", 2);
    words.Add<LayoutElement>().SetFlexible({1, -1});
    btnTitle->object().SetParent(&words, Place::Drop);
    note = Centered(Restyle(Look::AddNote(words, ""), 13, Look::TEXT));
    for (Label* line : {btnTitle.Get(), note.Get()}) Look::KeepToOneLine(*line);
    fillBar = Look::AddBar(words, Look::METABITS, 4);
    semblenceSuggestion = AddSuggestionSign(face, {-7, 7});   // beside the words
    upgradeArrow = Look::AddIcon(face, FindSprite("ui/icons/raise"), 15);
    upgradeArrow->Get<LayoutElement>()->SetIgnored(true);
    upgradeArrow->rect().PlaceAt(RIGHT, {-8, 11}, {15, 15});   // beside the title: the note needs the width
    RefreshEvery(object(), 0.2_s, [this] { Refresh(); });
}

void RebootSimulationButton::Refresh() {
    Advice look = RebootAdvice::CurrentLook();
    if (std::exchange(shownLook, look) != look) SetButtonAppearance(look);
    btnTitle->SetText(LocalizedUiText::Get(look == Advice::Locked ? "w_reboot_sim" : "d_upgrade"));
    std::string text;
    if (look == Advice::Locked) {
        double fills = AscensionCanisters::GetCombinedFillCount(), needed = AscensionCanisters::GetFillsToReboot();
        fillBar->SetFillAmount(float(fills / needed));
        text = Format("w_compiler_fills", fills, needed);
    } else if (look == Advice::Recommended && RebootAdvice::IsBeginner()) {
        text = Format("w_recommended");
    } else if (int upgrades = RebootAdvice::GetAvailableUpgrades()) {
        text = Format("w_available2", upgrades);
    }
    note->SetText(text);
    note->object().SetActive(!text.empty());
}

void RebootSimulationButton::SetButtonAppearance(Advice look) {
    constexpr Color LOCKED = Color::Hex(0x232b38), EARLY = Color::Hex(0x3c6a86), UNRECOMMENDED = Color::Hex(0x33556c);
    bool isRecommended = look == Advice::Recommended;
    button->SetTint(isRecommended            ? Look::REBOOT
                    : look == Advice::Early  ? EARLY
                    : look == Advice::Locked ? LOCKED
                                             : UNRECOMMENDED);
    btnTitle->SetColor(look == Advice::Locked ? Mix(Look::NOTE, WHITE, 0.4f) : WHITE);
    fillBar->object().Parent()->SetActive(look == Advice::Locked);
    semblenceSuggestion->object().SetActive(isRecommended);
    upgradeArrow->object().SetActive(look != Advice::Locked);
    upgradeArrow->SetAlpha(1);
}

void RebootSimulationButton::OnFrame() {
    if (shownLook != Advice::Recommended) return;
    button->SetTint(Mix(Look::REBOOT.Times(0.7f), Look::REBOOT, AlphaInOut::lerpValue()));
    upgradeArrow->SetAlpha(AlphaInOut::alphaValue());
}

// With too few fills the button points at the canister.
void RebootSimulationButton::OnPressed() {
    if (AscensionCanisters::HaveEnoughToReboot()) {
        AudioController::getSingleton().PlaySfx("lte_startround"_sound, 1, 0.9f);
        return RebootSequence::PressRebootButton();
    }
    fillBar->SetColor(WHITE);
    flashing = ColorTo(*fillBar, Look::METABITS, 0.2_s);
    bool isOpen = ui().hud->GetState() >= HudState::Split;
    constexpr auto METABITS = AbstractDashboard::PanelState::ZezMetabit;
    AscensionUI::instance->OpenTab(METABITS, false);
    AscensionUI::instance->Dashboard->PanelOf(METABITS)->Get<BitStore>()->canister->ShakeFillText(isOpen);
}

}   // namespace game

/*
 * Builds the card of the map room and fills in its texts. AddTo leaves the card hidden, and Load
 * writes the notice and shows it. The bank is written again at each fixed step, so it follows the
 * balance, while the notice stays as Load left it.
 */
#include "gallery/widgets/ChamberPanel.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/reboot/RebootSimulationButton.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

UIMaproom& UIMaproom::AddTo(SceneObject& parent) {
    SceneObject& card = EngineLook::AddCard(parent, "map room");
    card.SetActive(false);
    return card.Add<UIMaproom>([&](UIMaproom& panel) {
        Look::AddName(card, "w_term_chamber");
        panel.txtBank = Look::AddPlain(card);
        panel.txtNotice = Look::AddPlain(card, Look::NOTE_SIZE, Look::NOTE);
        Breathe(panel.txtNotice->object().Add<CanvasGroup>());
        RebootSimulationButton::AddTo(card);
        Look::AddCloseButton(card, OnCloseClicked);
    });
}

void UIMaproom::Load() {
    // The tech tree's current info is cleared before the card appears.
    GameViewTechTree::SetCurrentInfo(nullptr);
    txtNotice->SetText(LocalizedUiText::Format("w_research_status", LocalizedUiText::Get("w_ok")));
    object().SetActive(true);
}

void UIMaproom::OnFixedStep() {
    txtBank->SetText(fmt::format("{} <sprite=3>{}", LocalizedUiText::Get("w_metabit"),
                                 MakeReadableNumber(Calculator::bank().d, {.compact = true})));
}

// Static, so that it can serve as the close button's plain callback. It doesn't hide the card
// itself, but asks the game to restore the last view.
void UIMaproom::OnCloseClicked() {
    if (GameController::instance()) GameController::instance()->RestoreLastView();
    AudioController& audio = AudioController::getSingleton();
    // The track is looked up only after the request for the last view.
    audio.PlayBgm(audio.GetIDForBgm());
}

}   // namespace game

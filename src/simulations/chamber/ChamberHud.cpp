/*
 * Builds what the HUD shows for the terminus chamber: a column below the banks with the way out, a
 * button that leads in, and a card that names the room. ChamberHud::AddTo hangs the whole column
 * into the main contents once, and conditions given to ShowWhile then decide when it is seen. The
 * button in and the usual way out go through ChamberEntry, while the card's own close button asks
 * the GameController for the last view instead.
 */
#include "simulations/chamber/ChamberHud.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "game/GameControllerBase.h"
#include "missions/terminus/TerminusHud.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/reboot/RebootSimulationButton.h"
#include "simulations/chamber/ChamberEntry.h"
#include "simulations/chamber/GameViewMapRoom.h"
#include "story/crash/ChamberRepair.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/hud/HudMeter.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

void ChamberHud::AddTo(Hud& hud) {
    SceneObject& column = AddColumnBelowBanks(hud.mainContents->object(), "chamber left");
    SceneObject& row = Look::AddRowButton(column, "leave chamber", OnCloseTerminusPressed).object();
    FitBelowBanks(row);
    Look::AddName(row.Child(0), "w_term_chamber").object().Add<LayoutElement>().SetFlexible({1, -1});
    Look::AddIcon(row.Child(0), FindSprite("ui/icons/close"), 16, Look::LIFE);
    Terminus_TopBarUI::AddTo(column);
    UIMaproom::AddTo(column);
    // The condition covers the whole column, so the name row, the top bar and the map room's card
    // vanish together outside the garden simulacrum and during a glitch cutscene.
    ShowWhile(column, [] {
        return GameController::currentViewID == GameViewID::GARDEN_SIMULACRUM && !TerminusGlitches::cutsceneInProgress;
    });
}

// The first crash's chamber is asked first. When that call returns true the remembered state is
// left alone, so only one of the two ways out runs.
void ChamberHud::OnCloseTerminusPressed() {
    if (!ChamberRepair::TryLeaveFirstCrashChamber()) ChamberEntry::TryRestoreState();
}

SceneObject& TerminusPanel::AddTo(SceneObject& parent, std::string name) {
    SceneObject& row =
        Look::AddRowButton(parent, std::move(name), [] { ChamberEntry::GoToTerminusChamber(); }).object();
    Look::AddIcon(row.Child(0), FindSprite("ui/icons/chamber"), 22, Look::METABITS);
    Look::AddName(row.Child(0), "w_term_chamber").object().Add<LayoutElement>().SetFlexible({1, -1});
    ShowWhile(row, TerminusGlitches::IsChamberOpen);
    return row;
}

// -- The room's own panel

UIMaproom& UIMaproom::AddTo(SceneObject& parent) {
    SceneObject& card = EngineLook::AddCard(parent, "map room");
    // IsLoaded reads this same flag, so the card counts as unloaded until Load switches it on.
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
    GameViewTechTree::SetCurrentInfo(nullptr);
    txtNotice->SetText(LocalizedUiText::Format("w_research_status", LocalizedUiText::Get("w_ok")));
    object().SetActive(true);
}

void UIMaproom::OnFixedStep() {
    // The bank is read anew at each fixed step, so nothing has to announce a change in metabits.
    txtBank->SetText(fmt::format("{} <sprite=3>{}", LocalizedUiText::Get("w_metabit"),
                                 MakeReadableNumber(Calculator::bank().d, {.compact = true})));
}

void UIMaproom::OnCloseClicked() {
    // Without a controller there is no view to go back to, but the music is still set.
    if (GameController::instance()) GameController::instance()->RestoreLastView();
    AudioController& audio = AudioController::getSingleton();
    audio.PlayBgm(audio.GetIDForBgm());
}

}   // namespace game

/*
 * Builds the matrix tab, keeps its holders current and plays its sounds. Build runs once from
 * OnCreate; after that, events about research, holders, palette and language lead to
 * RefreshHolders, which asks the rules again instead of keeping an availability of its own. A
 * hidden panel skips that refresh, so OnEnable catches up and then scrolls to what waits. A
 * separate component on the list moves the suggestion sign from card to card. OpenPredictionMatrix
 * is the way in from elsewhere: it brings up the view, the tab, the HUD state and the camera, in
 * that order.
 */
#include "research/panel/PredictionMatrixPanel.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/canvas/ScrollView.h"
#include "game/TransitionUI.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/engine/EngineLook.h"
#include "research/card/MatrixLook.h"
#include "research/card/PredictionMatrixUnit.h"
#include "research/panel/PredictionMatrixActivityBar.h"
#include "research/panel/PredictionMatrixHolder.h"
#include "research/rules/PredictionMatrixLocalization.h"
#include "research/rules/PredictionMatrixPalette.h"
#include "research/rules/PredictionMatrixRecommendation.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "research/world/PredictionMatrixWorldObject.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

using Manager = PredictionMatrixResearchManager;
using MatrixPanel = PredictionMatrixPanel;
namespace Texts = PredictionMatrixLocalization;

namespace {

// The semblance's sign, on the card of the unit that it suggests.
class PredictionMatrixRuzizudedSuggestion final : public Component {
public:
    void OnCreate() override {
        Image& sign = Look::AddIcon(object(), EngineLook::SuggestionSign(), 20, Look::HIGHLIGHT);
        // The sign starts as a child of the list and later hangs on a card. Ignored by the layout,
        // it takes no room in either and pushes nothing aside.
        sign.Get<LayoutElement>()->SetIgnored(true);
        badge = sign.object();
        badge->name = "suggested prediction";
        badge->SetActive(false);
        for (Event<>* change : {&Manager::ResearchStateChanged, &PredictionMatrix::HolderStateChanged})
            change->Connect(this, [this] { refreshRequested = true; });
        // Purchases in other categories don't ask for an early refresh; the regular interval picks
        // up what they change.
        Calculator::OnItemBought.Connect(
            this, [this](ItemInfo& item) { refreshRequested |= item.category == CategoryType::ASCENSION; });
    }

    void OnEnable() override { refreshRequested = true; }

    void OnFrame() override {
        constexpr double RefreshInterval = 0.25;
        // The exchange comes first, so a request is used up by the refresh that it causes. Without
        // a request the advice is still renewed every 0.25 s, which covers changes that raise none
        // of the connected events.
        if (!std::exchange(refreshRequested, false) && clocks().RealTime() < nextRefreshTime) return;
        nextRefreshTime = clocks().RealTime() + RefreshInterval;
        PredictionMatrixRecommendationSnapshot snapshot;
        snapshot.Capture();
        SceneObject* anchor = AnchorFor(PredictionMatrixRecommendation::EvaluateSuggestion(snapshot));
        badge->SetActive(anchor);
        // Moves the sign only when the advice names another card. Without an anchor it stays where
        // it was, switched off.
        if (anchor && badge->Parent() != anchor) badge->SetParent(anchor, Place::Drop);
        RectOf(*badge).SetAnchoredPosition({0, 0});
    }

private:
    SceneObject* AnchorFor(const PredictionMatrixRecommendation& advice) const {
        // This relies on the order of the enumerators: ClaimHolders and whatever stands before it
        // mark no card. A new action that names a unit must come after it.
        if (advice.Action <= PredictionMatrixRecommendationAction::ClaimHolders) return nullptr;
        for (auto* card : object().GetAllInChildren<PredictionMatrixUnit>())
            if (card->UnitType() == advice.Unit) return &card->SuggestionAnchor();
        return nullptr;
    }

    Ref<SceneObject> badge;
    bool refreshRequested = true;
    double nextRefreshTime = 0;
};

// The tab is built when it is first shown: most players are far from it.
const RegisterTemplate tab("ui/engine/Matrix", [](SceneObject& parent) -> SceneObject& {
    return AddRect(parent, "prediction matrix").object().Add<MatrixPanel>().object();
});

}   // namespace

// -- Opening the panel

void MatrixPanel::OpenPredictionMatrix(HudState state, Duration duration, bool centerCamera) {
    if (!AscensionUI::instance) return;
    // The view comes first, because CenterCameraOnWorldObject does nothing unless ASCENSION is the
    // current view.
    if (GameController::currentViewID != GameViewID::ASCENSION) GameController::LoadView(GameViewID::ASCENSION);
    AscensionUI::instance->OpenTab(AbstractDashboard::PanelState::PredictionMatrix, false);
    AudioController::getSingleton().PlaySfx("changeTab"_sound);
    ui().hud->SetState(state, duration);
    if (centerCamera) CenterCameraOnWorldObject();
}

void MatrixPanel::CenterCameraOnWorldObject() {
    const auto* matrix = PredictionMatrixWorldObject::Find();
    if (matrix && GameController::currentViewID == GameViewID::ASCENSION && !GameView::disableCamMovement)
        GameController::camHandler->PlaceAt(matrix->object().WorldPosition());
}

void MatrixPanel::ShowPredictionMatrixInfo() {
    UIDecisionPanelParams panel{.headerText = "t_prediction_matrix",
                                .sprite = PredictionMatrixResearchDefinitions::MatrixIcon(),
                                .spriteHeight = 96,
                                .pause = false,
                                .showCloseButton = true,
                                .dismissOnBackgroundTouch = true};
    auto translate = [](UIDecisionPanelParams& words) {
        std::string speed = Texts::FormatSpeedMultiplier(research().PredictionSpeed());
        words.bodyText = LocalizedUiText::Format(
            "w_prediction_matrix_info_body",
            "<b>" + Texts::Colored(speed, matrixPalette().predictionSpeedHighlightColor) + "</b>");
    };
    // Tells the panel when its text is out of date. It keeps the speed of the last check, so a
    // change is reported once: from 2 to 3 the first call compares 2 with 3 and returns true, the
    // next compares 3 with 3 and returns false.
    MatrixLook::BindPanel(panel, translate, [shown = research().PredictionSpeed()]() mutable {
        return std::exchange(shown, research().PredictionSpeed()) != research().PredictionSpeed();
    });
    ui().ShowDecisionPanel(panel);
}

bool MatrixPanel::IsTabShown() const { return PredictionMatrix::IsTabUnlocked(); }
int MatrixPanel::GetCount() { return PredictionMatrix::GetCount(); }

// -- The panel's contents

void MatrixPanel::Build() {
    BuildScope building;
    SceneObject& column = Look::AddColumn(object(), "matrix", 8);
    SceneObject& head = Look::AddRow(column, "head");
    EngineLook::Stretched(Look::AddName(head, "t_prediction_matrix"));
    predictionSpeedText = Look::AddPlain(head, 13, Look::NOTE, true);
    EngineLook::AddInfoButton(head, "matrix info", ShowPredictionMatrixInfo);
    Look::RunAsRead(head);
    PredictionMatrixActivityBar::AddTo(column);
    SceneObject& list = Look::AddList(column, "holders", 14);
    list.Parent()->Add<LayoutElement>().SetFlexible({1, 1});
    // The holders are added in the order of the table. RefreshHolders uses the position in this
    // vector as the holder index, so nothing may be inserted or sorted here.
    for (const auto& holder : PredictionMatrix::HolderDefinitions())
        Holders.push_back(PredictionMatrixHolder::AddTo(list, holder));
    // It stands on the list because it looks for the suggested unit's card among the children of
    // its own object.
    list.Add<PredictionMatrixRuzizudedSuggestion>();
}

void MatrixPanel::OnCreate() {
    // The contents must exist before the events are connected, since RefreshHolders writes to the
    // speed label and the holders.
    Build();
    for (Event<>* change : {&Manager::ResearchStateChanged, &PredictionMatrix::HolderStateChanged,
                            &PredictionMatrixPalette::OnChanged, &localization().OnLanguageChanged})
        change->Connect(this, [this] { RefreshHolders(); });
    Manager::ActiveResearchLeveledUp.Connect(this, [this] { PlayCompletionSound(); });
    HudBase::OnStateChanged.Connect(this, [this](HudState) { RefreshProcessingAudio(); });
    GameController::OnViewChange.Connect(this, [this](GameViewID) { RefreshProcessingAudio(); });
}

void MatrixPanel::OnEnable() {
    DashboardPanel::OnEnable();
    // Catches up with the changes that RefreshHolders ignored while the panel was hidden, before
    // the scrolling below reads the availabilities.
    RefreshHolders();
    // In a tall window, the list grows while the panel rises. But whoever moves it has it.
    showing = Drive(*this, 0.5_s, [this](float) {
        if (Holders[0]->object().GetInParents<ScrollView>()->IsMovedByPlayer()) showing.Cancel();
        else ShowWhatWaits();
    });
    showing.InRealTime();
}

// Scrolls to the future that can be claimed or the prediction that is ready, since most lie below the end of the view.
void MatrixPanel::ShowWhatWaits() {
    auto show = [](SceneObject& part) { part.GetInParents<ScrollView>()->Show(RectOf(part)); };
    for (auto& holder : Holders) {
        bool canBeClaimed = holder->Availability() == PredictionMatrixHolderAvailability::ReadyToUnlock;
        // The first claimable holder in table order wins over a finished prediction, unless the
        // reminder's popup asked for the prediction.
        if (canBeClaimed && !leadsToPrediction) return show(holder->object());
    }
    // With no completed research the optional is empty and equals no card's unit, so the list
    // stays where it is.
    for (auto& holder : Holders)
        for (auto& card : holder->Units)
            if (card->UnitType() == research().CompletedResearch()) return show(card->object());
}

void MatrixPanel::OnDisable() {
    DashboardPanel::OnDisable();
    showing.Cancel();
    // The wish holds for one showing. Left set, it would make the next ordinary opening pass over
    // a claimable holder.
    leadsToPrediction = false;
    // Both sounds stop with the panel itself and don't wait for the next HUD, view or research
    // event.
    processingLoop.Cancel();
    completionSound.Cancel();
}

void MatrixPanel::RefreshHolders() {
    // Events still arrive while the tab is hidden. Returning here loses nothing, because OnEnable
    // calls this method again.
    if (!object().IsActiveInScene()) return;
    const PredictionMatrixPalette& palette = matrixPalette();
    bool isRunning = research().ActiveResearch().has_value();
    predictionSpeedText->SetColor(isRunning ? palette.predictionSpeedLabelColor : palette.predictionOfflineColor);
    predictionSpeedText->SetText(
        isRunning ? Texts::FormatSpeed(research().PredictionSpeed(), palette.predictionSpeedHighlightColor)
                  : LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("d_offline")));
    for (size_t index = 0; index < Holders.size(); ++index)
        Holders[index]->SetAvailability(PredictionMatrix::GetHolderAvailability(int(index)));
    // Called from here because research that starts or stops also decides whether the loop runs.
    RefreshProcessingAudio();
}

// -- Sounds

bool MatrixPanel::IsOpen() const {
    // The comparison relies on the order of HudState: Split and the states after it count as open.
    return object().IsActiveInScene() && GameController::currentViewID == GameViewID::ASCENSION &&
           ui().hud->GetState() >= HudState::Split;
}

bool MatrixPanel::IsPredictionTabVisible() const {
    // A HUD without a CanvasGroup has nothing that fades it and counts as visible.
    const auto* fading = ui().hudCanvasGroup->Get<CanvasGroup>();
    return IsOpen() && (!fading || fading->Alpha() > 0);
}

// Brings the sounds in line with the present state and may be called at any time. A loop that
// already plays only gets its new volume, so repeated events don't lay a second loop over the
// first.
void MatrixPanel::RefreshProcessingAudio() {
    const PredictionMatrixPalette& palette = matrixPalette();
    // The palette's volume is held between 0 and 1; a value of 1.4 plays at 1.
    float volume = std::clamp(palette.processingLoopVolume, 0.f, 1.f);
    if (!IsPredictionTabVisible()) completionSound.Cancel();
    // The loop doesn't ask whether the HUD has faded out: nothing would start it again when the HUD comes back.
    if (!IsOpen() || !research().ActiveResearch() || palette.processingLoopSfxId.empty()) processingLoop.Cancel();
    else if (processingLoop.IsActive()) processingLoop.SetVolume(volume);
    else processingLoop = AudioController::getSingleton().PlaySfx(palette.processingLoopSfxId, volume, 1, 0, true);
}

void MatrixPanel::PlayCompletionSound() {
    // Level-ups that are raised while a save is restored or a scene changes pass without a sound,
    // as do those that happen while the tab can't be seen.
    if (research().IsRestoringSave() || TransitionUI::IsSceneTransitionInProgress || !IsPredictionTabVisible()) return;
    // Ends the sound of the previous level-up, so that two in quick succession don't overlap.
    completionSound.Cancel();
    if (!matrixPalette().completionSfxId.empty())
        completionSound = AudioController::getSingleton().PlaySfx(matrixPalette().completionSfxId);
}

}   // namespace game

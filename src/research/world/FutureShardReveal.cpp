/*
 * Plays the unveiling of a new shard as one routine. It waits for its turn, flies the camera into
 * the tile in the tree, changes to the matrix behind a white screen and draws back out of the
 * growing shard. RevealScope holds input, HUD and camera for that time and gives them back however
 * the routine ends. Leave and Arrive must run in this order, as the first ends with a white screen
 * and a new view and the second starts from them. Afterwards the panel opens and may ask to
 * activate the space.
 */
#include "research/world/FutureShardReveal.h"

#include "core/ConstantColors.h"
#include "core/GameController.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "research/panel/PredictionMatrixPanel.h"
#include "research/world/FutureShardTile.h"
#include "research/world/FutureShardWorldObject.h"
#include "research/world/PredictionMatrixWorldObject.h"
#include "research/world/PredictionPicture.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/CinemaController.h"
#include "tree/gardens/buttons/MapMode.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameView.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

using Shard = FutureShardWorldObject;

constexpr float CHARGE_FOV = 6, INSIDE_FOV = 0.05f;
constexpr double TRANSFER_SECONDS = 0.5, PULL_BACK_SECONDS = 1, HUD_FADE_SECONDS = 1;

CameraHandler& camera() { return *GameController::camHandler; }

// All that the reveal borrows: input, HUD, camera, the cover of the screen, and the effects at both ends of the way.
class RevealScope {
public:
    Ref<Node_FX_Ref> source;
    Ref<Shard> destination;

    RevealScope() : fade(ui().black), hudGroup(ui().hudCanvasGroup) {
        FinishTweens(fade->object());   // the world may still be coming out of the dark
        // Read only after the tweens are finished; a colour caught halfway through a fade would be
        // put back at the end.
        fadeColor = fade->GetColor();
        UIBasePanel::CloseAllPanels();
        UIBtnMapMode::Deactivate();
        Keep();
    }
    RevealScope(const RevealScope&) = delete;

    // Also cleans up after a reveal broken off midway, so each end of the way is asked for
    // separately. During teardown nothing is touched.
    ~RevealScope() {
        if (world().IsTearingDown() || !fade) return;
        if (source) source->EndTransfer();
        if (destination) destination->CancelMaterialization();
        fade->SetColor(fadeColor);
        // The zoom comes from whichever view is current by now, which is why Leave and Arrive
        // write the fov into their views.
        if (GameView* view = GameController::CurrentView()) camera().SetZoom(view->fov);
        hudGroup->Show();
    }

    // Takes input and HUD away again: other sequences give them back when they end, and so does every change of the
    // view.
    void Keep() {
        if (UIManager::IsInputEnabled) input = ui().HoldInput();
        // Once the HUD is on its way back, only input is still withheld.
        if (isHudWanted) return;
        hudGroup->Hide();
        if (ui().hud->GetState() != HudState::Unloaded) ui().hud->SetState(HudState::Unloaded, {});
    }

    void SetWhite(float alpha) const { fade->SetColor(WHITE.WithAlpha(alpha)); }

    void BringHudBack(Duration duration) {
        // Without this, Keep would hide the HUD again in the next frame of During.
        isHudWanted = true;
        ui().hud->SetState(HudState::Minimized, duration);
        hudGroup->FadeIn(duration);
    }

    // Calls `step` in each frame of so much real time, with the way from 0 to exactly 1.
    Routine During(double seconds, std::function<void(float)> step) {
        // The first step, with 0, comes at once. Frames rarely land on the end, and the loop may
        // stop at 0.97, so the closing call makes the last state exact. A duration of zero gives
        // that call alone.
        for (double elapsed = 0; elapsed < seconds; elapsed += clocks().RealDeltaTime()) {
            Keep();
            step(float(elapsed / seconds));
            co_await NextFrame{};
        }
        step(1);
    }

private:
    // These holds last as long as the scope and are let go after the destructor's body has run;
    // Keep may put a new one in place of the input hold.
    InputHold input = ui().HoldInput();
    Lock::Hold view = GameView::disableCamMovement.Take();
    HudHold hud = ui().HideHud();
    Ref<Image> fade;
    Color fadeColor;
    Ref<HudCanvasGroupController> hudGroup;
    bool isHudWanted = false;
};

// The camera flies to the tile while that charges, and dives into it.
Routine Leave(RevealScope* scope, Ref<const ItemInfo> gate) {
    if (GameController::currentViewID != GameViewID::TREE) GameController::LoadView(GameViewID::TREE);
    // Movement still under way is finished first, so that the start and the zoom measured below
    // are those of a camera at rest.
    camera().CompleteSmoothMovement();
    Ref<Node_FX_Ref> source = scope->source;
    float fov = camera().Fov();
    // Without a tile the camera stays where it is and only zooms.
    Vector3 start = camera().GetRootPosition(), end = gate->lifeTile ? gate->lifeTile->object().WorldPosition() : start;
    if (source) source->PlayCharge();
    std::function charge = [=](float t) {
        // The camera eases in and out while the charge grows evenly: after a quarter of the time
        // the camera has gone about 0.16 of the way.
        float way = glm::smoothstep(0.f, 1.f, t);
        camera().PlaceAt(glm::mix(start, end, way));
        camera().SetZoom(std::lerp(fov, CHARGE_FOV, way));
        if (source) source->SetChargeProgress(t);
    };
    co_await scope->During(source ? source->chargeDuration : 1, charge);

    AudioController::getSingleton().PlaySfx("zoom"_sound);
    std::function dive = [=](float t) {
        camera().SetZoom(std::lerp(CHARGE_FOV, INSIDE_FOV, InExpo(t)));
        scope->SetWhite(InExpo(t));
    };
    // The dive lasts half a second, or longer if the tile's effect needs it: with 0.8 seconds of
    // transfer remaining it takes 0.8.
    co_await scope->During(std::max<double>(TRANSFER_SECONDS, source ? source->TransferRemaining() : 0), dive);

    // Fetched before the panel opens, because CurrentView is the matrix's afterwards. The white
    // screen hides the change, and the tree gets back the fov from before the flight.
    GameView& tree = *GameController::CurrentView();
    PredictionMatrixPanel::OpenPredictionMatrix(HudState::Unloaded, {}, false);
    tree.fov = fov;
    if (source) source->EndTransfer();
}

// The camera comes out of the shard, which grows meanwhile.
Routine Arrive(RevealScope* scope, Ref<Shard> shard) {
    GameView& engineView = *GameController::CurrentView();
    // In a tall window, the open panel leaves only half the height for the matrix.
    float room = UIManager::Orientation() == GameOrientation::Portrait ? 1.8f : 1;
    float fov = engineView.fov = engineView.minFov * room;
    scope->destination = shard;
    // The camera is put inside the shard, with no movement left over, before the shard begins to
    // grow.
    camera().PlaceAt(shard->FocusPosition());
    camera().CompleteSmoothMovement();
    shard->BeginMaterialization(true);

    double seconds = Shard::materializeDuration.Seconds();
    std::function grow = [=](float t) {
        // The pull-back waits until enterRuzizudedDur has passed and then takes one second. If
        // that is 1 second and the whole lasts 3, the screen stays white for the first second,
        // half the time is gone at 1.5, and the camera rests from 2 on while the shard grows to
        // the end.
        double pulled = (t * seconds - CinemaController::enterRuzizudedDur.Seconds()) / PULL_BACK_SECONDS;
        float way = pulled <= 0 ? 0 : pulled >= 1 ? 1 : OutExpo(float(pulled));
        camera().SetZoom(std::lerp(INSIDE_FOV, fov, way));
        scope->SetWhite(1 - way);
        shard->SetMaterializationProgress(t);
    };
    co_await scope->During(seconds, grow);
    shard->CompleteMaterialization(true);
    scope->destination = nullptr;   // the last sparks fade by themselves
}

UIDecisionPanel* ShowShardDecodedPopup() {
    return ui().ShowDecisionPanel({.bodyText = "w_future_shard_decoded",
                                   .sprite = PredictionMatrixResearchDefinitions::MatrixIcon(),
                                   .spriteHeight = 96,
                                   .buttonParams = {{.color = Constants::COLOR_BTN_GOOD,
                                                     .textColor = WHITE,
                                                     .text = "w_activate",
                                                     .onButtonDown = PredictionMatrix::ActivateSpaceShard,
                                                     .closePanelOnButtonDown = true}},
                                   .pause = false});
}

}   // namespace

void FutureShardReveal::OnCreate() {
    PredictionMatrix::OnRevealWanted.Connect(this, [this](int index) {
        // Without a matrix in the world there is no shard to arrive at, so the wish is dropped.
        if (PredictionMatrixWorldObject::Find()) running = StartRoutine(RevealNewHolder(index));
    });
}

Routine FutureShardReveal::RevealNewHolder(int index) {
    PredictionMatrix::Reveal reveal(index);
    co_await TakeTurn(WeightOfPurchase());
    // Asked again after the wait, since the holder may have been unlocked or have changed while
    // other sequences had their turn.
    if (PredictionMatrix::GetHolderAvailability(index) != PredictionMatrixHolderAvailability::ReadyToUnlock) co_return;
    {
        // The block ends the scope before the panel opens, so that input and camera are free again
        // when the player is asked.
        Ref<const ItemInfo> gate =
            ItemInfo::FindItem(PredictionMatrix::HolderDefinitions()[size_t(index)].SectionItemId);
        RevealScope scope;
        scope.source = FutureShardTile::GetTransferSource(*gate);
        // The tile's effect gets the shard's duration and peak, so that both ends of the transfer
        // follow the same times.
        if (scope.source) scope.source->BeginTransfer(float(Shard::materializeDuration.Seconds()), Shard::peakTime);
        co_await Leave(&scope, gate);
        co_await Arrive(&scope, PredictionMatrixWorldObject::Find()->GetShard(index));
        // Marked only once the shard has fully arrived; a reveal broken off earlier leaves it
        // unmarked.
        PredictionMatrix::SetShardMaterialized(index);
        scope.BringHudBack(Duration::Seconds(HUD_FADE_SECONDS));
        // The step does nothing, but During keeps the scope alive and input withheld while the HUD
        // fades in.
        co_await scope.During(HUD_FADE_SECONDS, [](float) {});
    }
    PredictionMatrixPanel::OpenPredictionMatrix(HudState::Split, HudLayout::DEFAULT_SLIDE, false);
    if (!PredictionMatrix::IsSpaceAwaitingActivation()) co_return;
    // The routine, and with it the Reveal, lasts until this panel is closing or gone.
    Ref<UIDecisionPanel> question = ShowShardDecodedPopup();
    while (question && !question->IsClosing()) co_await NextFrame{};
}

}   // namespace game

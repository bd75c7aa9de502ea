/*
 * Plays the reveal of one dinosaur and then takes its garden apart until the ending can begin.
 * Start hands a coroutine to the game controller, which clears the HUD, loads the garden's view,
 * shows the card and waits until that card is gone. Then DrawBack sends the camera away while
 * TakeApart hides pieces or shows their edges on timers; both return at once, and the coroutine
 * waits out their time. All these times are shares of trexZoomDuration, so a share changed in one
 * function has to fit those in the others.
 */
#include "tree/gardens/reveal/TRexSequence.h"

#include "core/GameController.h"
#include "engine/canvas/Image.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "items/Achievement.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/materials/Wireframes.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/CinemaController.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/views/GameView.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"

using namespace engine;

namespace game {

namespace {

// Gives a share of the sequence as a Duration for timers; SecondsOf gives the same as a float for
// the camera. A share of 0.25 is 5 of the 20 seconds.
Duration PartOfIt(double part) { return Duration::Seconds(TRexSequence::trexZoomDuration * part); }
float SecondsOf(double part) { return float(TRexSequence::trexZoomDuration * part); }

void Show(bool isShown, std::initializer_list<Ref<SceneObject>> pieces) {
    for (const Ref<SceneObject>& piece : pieces) {
        if (piece) piece->SetActive(isShown);
    }
}

// A change of view and the end of a card both bring the HUD back.
void KeepHudAway() {
    if (ui().hudCanvasGroup) ui().hudCanvasGroup->Hide();
    if (ui().hud) ui().hud->SetState(HudState::Unloaded);
}

void ShowEdgesOf(const Ref<SceneObject>& piece) {
    if (!piece) return;
    for (MeshRenderer* mesh : piece->GetAllInChildren<MeshRenderer>()) Wireframer::Wireframeize(*mesh);
}

}   // namespace

void TRexSequence::Start(ItemInfo& item, SpawnLifeFunction spawnLife) {
    Achievement::Mark("ach_trex");
    PlaySoundEffectForUnlock(item.type);
    GameController::instance()->StartRoutine(TRexUnlockedSequenceCR(this, item, std::move(spawnLife)));
}

// Static, with a Ref to the component, because the garden may go during a wait. That is why self
// is tested again after a wait before it is used.
Routine TRexSequence::TRexUnlockedSequenceCR(Ref<TRexSequence> self, Ref<ItemInfo> item, SpawnLifeFunction spawnLife) {
    co_await TakeTurn(Weight::Pressed);
    Lock::Hold show = showRuns.Take();
    ui().DisableUIInput();
    ui().Popups->ClearAllPopups();
    if (ui().hudCanvasGroup) ui().hudCanvasGroup->FadeOut(0.5_s);
    if (ui().hud) ui().hud->SetState(HudState::Unloaded, 1_s);
    co_await RealTime{1_s};

    if (!self || !item) co_return;
    GameController::LoadView(self->Get<GameView>()->viewID);
    KeepHudAway();
    // The view is loaded before this, so that the life appears in the garden on show. If there is
    // no life, the card still comes.
    if (GardenObject* life = spawnLife()) PresentNewLife(*life);
    Ref<UINewLifeController> card = UINewLifeController::Show(*item);
    co_await RealTime{3_s};
    ui().EnableUIInput();
    // The button appears only now. Exit destroys the card after its fade, which empties the Ref
    // and ends the loop below.
    if (card) card->EnableInput();
    while (card) co_await NextFrame();
    KeepHudAway();

    if (!self) co_return;
    AudioController::getSingleton().StopBgm();
    cinema().MinorEffect();
    ShowEdgesOf(self->waterMesh);
    ui().DisableUIInput();
    co_await 1_s;

    if (!self) co_return;
    self->DrawBack();
    self->TakeApart();
    // This is 12 seconds, when at normal speed the shrinking in TakeApart has also ended: it
    // starts at 10 and takes 2. The ending is made under the controller's object, as this one is
    // tiny by then.
    co_await RealTime{PartOfIt(0.6)};
    if (self && self->dinoEndingPrefab) self->dinoEndingPrefab.Make(GameController::instance()->object());
}

void TRexSequence::DrawBack() {
    CameraHandler& camera = *GameController::camHandler;
    // Stops the orbit and lets go of the followed object before the pan gives the camera another
    // goal.
    camera.orbitSpeed = 0;
    camera.goFollowing = camera.focusTransform = nullptr;
    camera.RotateX(60, SecondsOf(0.4));
    camera.RotateY(60, SecondsOf(0.4));
    camera.PanTo(object().WorldPosition(), SecondsOf(0.5));
    camera.MoveCamDistance(farDistance, SecondsOf(0.55));
}

void TRexSequence::TakeApart() {
    // At 2 seconds the wires of terrainMesh2 take the place of the mesh; the step at 5 seconds
    // removes them again.
    CallLater(*this, PartOfIt(0.1), [this] {
        cinema().MinorEffect();
        GameController::camHandler->ZoomTo(farZoom, SecondsOf(0.25));
        Show(false,
             {propsContainer, godRayContainer, treesContainer, brownDirtContainer, underwaterContainer, terrainMesh2});
        Show(true, {terrainMesh2Wires});
    });
    CallLater(*this, PartOfIt(0.25), [this] {
        cinema().MinorEffect();
        Show(false, {terrainMesh2Wires});
        ShowEdgesOf(terrainMesh1);
        GameController::camHandler->lensShiftOffset = {0, 0};
    });
    CallLater(*this, PartOfIt(0.4), [this] {
        cinema().MinorEffect2();
        Show(false, {dinoContainer, terrainMesh1});
        ShowEdgesOf(invertedSphere);
        GameController::camHandler->cam().effects.vignette.strength = 0;
    });
    // Shrinks slowly at first: halfway the scale is still 1 - 0.125 = 0.875. TINY keeps it from
    // reaching zero at the end.
    Drive(*this, PartOfIt(0.1), [this](float t) {
        constexpr float TINY = 0.001f;
        Camera& eye = GameController::camHandler->cam();
        eye.background = Camera::Background::Color;
        eye.backgroundColor = Mix(BLACK, Color::Hex(0xb2251e), t);
        object().SetScale(std::max(1 - InCubic(t), TINY));
    }).Delay(PartOfIt(0.5));
}

}   // namespace game

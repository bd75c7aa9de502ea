/*
 * Plays two cutscenes as routines: a welcome on a stage with its own camera, and a meeting above
 * the reality engine inside the game's view. Both hold the input and hide the HUD, let the avatar
 * talk through its lines, wait for a button and then lead over to normal play. The holds and props
 * are locals of the routines, so the end of a routine also ends what it took or added.
 */
#include "chamber/semblance/SemblanceCutscenes.h"

#include "chamber/semblance/SemblanceAvatar.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "engine/figures/Lamplight.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/scene/Scene.h"
#include "game/TransitionUI.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/materials/GlitchEffects.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/BallTalk.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

std::vector<std::string> Lines(std::initializer_list<std::string_view> terms) {
    std::vector<std::string> lines;
    for (std::string_view term : terms) lines.push_back(LocalizedUiText::Get(term));
    return lines;
}

// Takes an object away when the sequence ends, however it ends.
class Prop {
public:
    explicit Prop(SceneObject& object) : object(object) {}
    ~Prop() {
        if (object) object->Destroy();
    }
    // A copy would destroy the same object a second time.
    Prop(const Prop&) = delete;

private:
    Ref<SceneObject> object;
};

}   // namespace

// -- Welcome back

RuzizudedCutscene& RuzizudedCutscene::Show(Scene& scene) {
    auto& cutscene = scene.Add("welcome back").Add<RuzizudedCutscene>();
    SceneObject& contents = *(cutscene.contents = cutscene.object().AddChild("contents"));
    cutscene.ruzizuded = RuzizudedAvatar::AddTo(contents);
    cutscene.ps = contents.AddChild("motes").Add<ParticleSystem>([](ParticleSystem& motes) {
        static_cast<ParticleStyle&>(motes) = {.rate = 30,
                                              .source = ParticleStyle::Source::Shell,
                                              .speed = {0.2f, 0.7f},
                                              .lifetime = {3, 6},
                                              .size = {0.03f, 0.08f},
                                              .color = {{0, Color::Hex(0x9fe6ff)}, {1, CLEAR}},
                                              .playsAtOnce = false};
    });
    AddKeyLight(contents, 0);
    SceneObject& eye = contents.AddChild("eye");
    eye.SetPosition({0, -0.5f, -8});
    cutscene.cam = eye.Add<Camera>([&](Camera& camera) {
        camera.order = 1;
        camera.fieldOfView = 42;
        camera.stage = contents;
        camera.ownSurroundings = LamplightAir();
        camera.effects.bloom.strength = 0.5f;
    });
    contents.SetLayer(Camera::STAGE_LAYER, true);
    // Started last, because the routine reads contents, ruzizuded, cam and ps, which must all be
    // set by then.
    cutscene.StartRoutine(cutscene.Cutscene1());
    return cutscene;
}

Routine RuzizudedCutscene::Cutscene1() {
    // Declared first and therefore destroyed last: the mask and the two holds go before the
    // cutscene's own object does.
    Prop all(object());
    InputHold input = ui().HoldInput();
    HudHold hud = ui().HideHud();
    co_await ComeThrough();
    co_await ruzizuded->TalkThrough(
        Lines({"rr_welcome_back1", "rr_welcome_back2", "rr_welcome_back3", "rr_welcome_back4"}));
    co_await ruzizuded->WaitForOK();

    ruzizuded->Disappear();
    // The mask hangs on the UI and not on the contents, so it still covers the screen when the
    // contents are switched off below.
    Image& mask = AddRect(ui().object(), "mask").object().Add<Image>();
    Prop masking(mask.object());
    // Input comes back while the mask is still on the screen, so the mask must not catch the
    // player's taps.
    mask.takesPointer = false;
    mask.SetColor(CLEAR);
    co_await ColorTo(mask, BLACK, 1_s).InRealTime();
    // Only the contents go, and only once the screen is black. The cutscene's own object stays
    // active, as it runs the rest of this routine.
    contents->SetActive(false);
    input.End();
    hud.End();
    GameController::LoadView(GameViewID::EARTH);
    AudioController::getSingleton().PlayBgmInterlude("bgmWelcome"_sound);
    // This fade is not awaited. It takes 3 s while the routine waits 4 s, so it is over before
    // masking destroys the mask; a shorter wait would cut it off.
    ColorTo(mask, CLEAR, 3_s).InRealTime();
    co_await RealTime{4_s};
}

// At first there is only the semblance's cage, on the blue of a screen without a signal. A tap brings the semblance
// through.
Routine RuzizudedCutscene::ComeThrough() {
    constexpr Color NO_SIGNAL{0, 0, 1}, DEFAULT_BG = Color::Hex(0x0c1230);
    auto& glitch = cam->object().Add<GlitchCameraShader>();
    cam->backgroundColor = NO_SIGNAL;
    ruzizuded->ball->ball->SetActive(false);
    ruzizuded->Appear();
    co_await RealTime{1_s};
    co_await ruzizuded->WaitForTap();

    ruzizuded->ball->ball->SetActive(true);
    glitch.HorizontalResolution = glitch.VerticalResolution = 20;
    co_await RealTime{0.2_s};
    glitch.SetEnabled(false);
    // Background and vignette move together: at t = 0.5 the background is halfway from blue to the
    // dark tone and the vignette stands at 0.3.
    co_await Drive(*this, 1.3_s, [=, this](float t) {
        cam->backgroundColor = Mix(NO_SIGNAL, DEFAULT_BG, t);
        cam->effects.vignette.strength = 0.6f * t;
    }).InRealTime();
    ps->Play();
}

// -- The first visit to the reality engine

void RealityEngineRuzizudedCutscene::PlayOnFirstVisit(std::function<void()> then) {
    // Owning either item counts as an earlier visit. On this path `then` runs at once, inside the
    // call; otherwise it runs after the cutscene.
    bool hasBeenThere = "achievement_reality_machine"_item->OwnsAnyAmountOf() || "a_ascension"_item->OwnsAnyAmountOf();
    if (hasBeenThere || !opensUnaskedPanels || Constants::SkipCutscenes) return then();
    // The callback is passed as a parameter, not captured: a coroutine keeps its parameters in its
    // own frame, while captures would die with this temporary lambda at the first wait.
    GameController::instance()->StartRoutine([](std::function<void()> next) -> Routine {
        co_await Cutscene1();
        // By now Cutscene1 has run to its end, so its holds are released and its avatar is gone
        // before the next step begins.
        next();
    }(std::move(then)));
}

void RuzizudedCutscene::TestCutscene1() { Show(GameController::instance()->scene()); }
void RealityEngineRuzizudedCutscene::TestCutscene1() { GameController::instance()->StartRoutine(Cutscene1()); }

Routine RealityEngineRuzizudedCutscene::Cutscene1() {
    constexpr Vector3 PATH[] = {{-7, 14, -2}, {0, 0, 0}};
    co_await Until{[] { return bool(GameController::isTreeBuilt); }};
    GameController::LoadView(GameViewID::ASCENSION);
    InputHold input = ui().HoldInput();
    HudHold hud = ui().HideHud();

    // The avatar becomes a child of the view that is current now, so the view must be loaded
    // first. PATH is in that view's space and ends at its origin.
    RuzizudedAvatar& ruzizuded = RuzizudedAvatar::AddTo(GameController::CurrentView()->object());
    SceneObject& traveller = ruzizuded.object();
    Prop leaving(traveller);
    traveller.SetPosition(PATH[0]);
    traveller.SetScale(3);
    CameraHandler& camera = *GameController::camHandler;
    camera.PlaceAt(traveller.WorldPosition());
    camera.SetZoom(50);
    camera.SetCamDistance(50);
    camera.goFollowing = traveller;
    co_await RealTime{5_s};
    // The five seconds alone may not outlast a transition, so the avatar waits until nothing
    // covers the view.
    co_await Until{[] { return !TransitionUI::IsUnderWay(); }};

    ruzizuded.Appear();
    co_await RealTime{1_s};
    co_await ruzizuded.TalkThrough(
        Lines({"tut_ruzizuded_rebootscene_1", "tut_ruzizuded_rebootscene_2", "tut_ruzizuded_rebootscene_3"}));
    co_await ruzizuded.WaitForOK("w_yes");
    // The avatar vanishes from sight, but its object lives on as the target that the camera
    // follows down; `leaving` destroys it at the end.
    ruzizuded.Disappear();
    GameView& engine = *GameController::CurrentView();
    // Neither camera call is awaited. Both get the same 5 as the journey below, so distance, zoom
    // and descent run side by side.
    camera.MoveCamDistance(engine.camDistance, 5);
    camera.ZoomTo(engine.fov, 5);
    co_await MoveTo(traveller, PATH[1], 5_s).Ease(InOutSine).InRealTime();
}

}   // namespace game

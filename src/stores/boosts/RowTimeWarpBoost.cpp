#include "stores/boosts/RowTimeWarpBoost.h"

#include "core/GameController.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/materials/GlitchEffects.h"
#include "text/DurationTexts.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/CinemaController.h"
#include "tree/hud/BankGroupUI.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/AutoRotationMaintainer.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace Texts = LocalizedUiText;

static constexpr Duration ZOOM = 2_s;   // the time to zoom in, and again to zoom out

// -- The lines

FluxCapacitorLine& FluxCapacitorLine::Add(SceneObject& parent, float phase) {
    SceneObject& object = AddRect(parent, "flux line").object();
    object.Add<LayoutElement>().SetPreferred({0, 3}).SetFlexible({1, -1});
    return object.Add<FluxCapacitorLine>([&](FluxCapacitorLine& line) {
        line.place = phase;
        line.chamber = &object.Add<Image>();
        line.chamber->SetStyle({.radius = 2});
        line.glow = &AddRect(object, "glow").object().Add<Image>();
        line.glow->SetStyle({.radius = 2});
    });
}

void FluxCapacitorLine::Blend(float target) {
    fluxing = target > 0;
    blending = DriveValue(*this, flux, target, ZOOM, [this](float now) { flux = now; }).InRealTime();
}

void FluxCapacitorLine::OnFrame() {
    // CALM and FAST are runs a second; LENGTH is the light's part of the line.
    constexpr float CALM = 1 / 1.8f, FAST = 1 / 0.24f, LENGTH = 0.4f;
    place = std::fmod(place + std::lerp(CALM, FAST, flux) * float(clocks().RealDeltaTime()), 1.0f);
    float end = place * (1 + LENGTH);
    glow->rect().SetAnchors({std::max(end - LENGTH, 0.0f), 0}, {std::min(end, 1.0f), 1});
    glow->SetColor(Mix(Look::HIGHLIGHT.WithAlpha(0.6f), WHITE, flux));
    chamber->SetColor(Mix(Look::GLASS, Look::ENTROPY.Times(0.6f), flux));
}

// -- The row

RowTimeWarpBoost& RowTimeWarpBoost::Add(SceneObject& parent) {
    return Look::AddRow(parent, "warp", 10).Add<RowTimeWarpBoost>([](RowTimeWarpBoost& row) {
        row.price = TimeWarp::PRICE;
        row.actionTerm = "w_engage";
        row.Build("time warp", "w_boost_time", FindSprite("ui/icons/time"), Look::HIGHLIGHT);
        SceneObject& words = *row.txtDscr->object().Parent();
        row.txtUses = &Look::AddPlain(words, 12, Look::HIGHLIGHT);
        SceneObject& lines = Look::AddRow(words, "flux lines", 4);
        lines.Get<HorizontalLayout>()->SetPadding({.top = 3});
        for (float phase : {0.66f, 0.33f, 0.0f}) row.fluxLines.push_back(&FluxCapacitorLine::Add(lines, phase));
    });
}

void RowTimeWarpBoost::OnCreate() {
    TimeWarp::OnWarped.Connect(this, [this](const TimeWarp::Result& result) {
        for (FluxCapacitorLine* line : fluxLines) line->StartFlux();
        // The countdown shows a second for each minute that the warp skips.
        countdown = Drive(*this, ZOOM * 2, [this, hours = result.hours](float t) { clockLeft = hours * 60 * (1 - t); });
        countdown.InRealTime().Then([this] {
            for (FluxCapacitorLine* line : fluxLines) line->StopFlux();
        });
    });
}

std::string RowTimeWarpBoost::StateText() const {
    if (countdown.IsRunning()) return Texts::Get("w_active") + " · " + Utility::FormatTimeSeconds(clockLeft);
    if (TimeWarp::UntilNextCharge() == Duration())
        return Texts::Get(TimeWarp::BringsSomething() ? "time_flux_ready" : "time_flux_idle");
    return Texts::Get("w_term_rechargecooldown") + " · " + Utility::FormatTimeSpan(TimeWarp::UntilNextCharge());
}

void RowTimeWarpBoost::UpdateView() {
    txtTime->SetText("+" + FormatNumber(TimeWarp::Hours(), "0.#") + LocalizedTime::Compact().Hours);
    txtDscr->SetText(StateText());
    bool isAvailable = TimeWarp::IsAvailable();
    for (FluxCapacitorLine* line : fluxLines) isAvailable ? line->FluxBackon() : line->FluxCooldown();

    txtUses->object().SetActive(TimeWarp::AreLimited());
    if (!TimeWarp::AreLimited()) return;
    std::string dots;
    for (int i = 0; i < TimeWarp::CHARGES; ++i) dots += i < TimeWarp::ChargesLeft() ? "● " : "○ ";
    txtUses->SetText(dots);
}

// -- The show

namespace {

// Twists the picture around a point of the screen and narrows the view, from 0 to 1. Its destructor restores both.
class Vortex {
public:
    explicit Vortex(Vector2 middle) : middle(middle / Vector2(screen().width, screen().height)) {}
    ~Vortex() { Show(0); }

    void Show(float strength) const {
        constexpr float ANGLE = 1080, NARROWEST = 0.6f;
        if (!camera) return;
        ScreenEffects& effects = camera->cam().effects;
        effects.vortex.center = middle;
        effects.vortex.angle = ANGLE * strength;
        if (glitch) {
            glitch->strength = strength > 0 ? 0.5f * strength : 1;
            glitch->SetEnabled(strength > 0);
        }
        camera->SetZoom(startFov * std::lerp(1.0f, NARROWEST, strength));
    }

    Routine Go(float from, float to) const {
        for (double passed = 0; passed < ZOOM.Seconds(); passed += clocks().RealDeltaTime()) {
            Show(std::lerp(from, to, float(passed / ZOOM.Seconds())));
            co_await NextFrame();
        }
        Show(to);
    }

private:
    Ref<CameraHandler> camera = GameController::camHandler;
    Ref<GlitchCameraShader> glitch = cinema().glitch();
    float startFov = camera ? camera->Fov() : 0;
    Vector2 middle;
};

UIDecisionPanel* ShowEarnings(const TimeWarp::Result& result) {
    using enum LocalizedTime::Unit;
    // The sentence speaks of several, so one hour is told in minutes, too.
    std::string time = result.hours <= 1
                           ? LocalizedTime::InWords({{std::nearbyint(result.hours * 60), Minute}}, "w_you_earned")
                           : LocalizedTime::InWords({{result.hours, Hour}}, "w_you_earned");
    Template amounts("earned", [&](SceneObject& panel) -> auto& { return AddAmounts(panel, result.earned); });
    UIDecisionPanelParams request{.headerText = "w_timewarp_complete",
                                  .bodyText = Texts::Format("w_you_earned", Utility::Highlighted(time)),
                                  .objParams = {{.made = amounts}},
                                  .pause = false};
    request.buttonParams = {{.color = Look::MAIN, .text = "w_ok"}};
    if (result.predictions > 0)
        request.footerText = "<sprite=108> " + Texts::Format("w_timeflux_predictions", result.predictions);
    return ui().ShowDecisionPanel(request);
}

Routine PayoutCR(TimeWarp::Result result) {
    Lock::Hold show = showRuns.Take(), warp = TimeWarp::timeWarpInProgress.Take(), hud = HudBase::standsStill.Take();
    {
        RotationHold rotation;
        InputHold input = ui().HoldInput();
        GameViewTechTree::SetCurrentInfo(nullptr);
        AudioController::getSingleton().PlaySfx("timeflux"_sound);
        Rect world = ui().hud ? ui().hud->WorldArea() : Rect();
        Vector2 middle = world.IsEmpty() ? screen().Center() : world.Center();
        Vortex vortex(middle);
        co_await vortex.Go(0, 1);
        ui().Popups->CryExplosion(result.earned, middle, 40, false,
                                  {.spawnDuration = 1.3_s, .arcDuration = 0.7_s, .arcStrength = 200});
        co_await vortex.Go(1, 0);
        AudioController::getSingleton().PlaySfx("TimeWarpComplete"_sound);
        co_await RealTime{0.5_s};
    }
    co_await Until{[panel = Ref(ShowEarnings(result))] { return !panel || panel->IsClosing(); }};
}

// A gift may come while a warp is shown: it has its turn afterwards.
Routine AfterOthers(TimeWarp::Result result) {
    while (TimeWarp::timeWarpInProgress) co_await NextFrame();
    co_await PayoutCR(result);
}

}   // namespace

void ShowTimeWarp(const TimeWarp::Result& result) { ui().StartRoutine(AfterOthers(result)); }

}   // namespace game

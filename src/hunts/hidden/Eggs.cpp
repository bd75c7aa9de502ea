#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Particles.h"
#include "engine/render/Texture.h"
#include "hunts/hidden/HiddenThing.h"
#include "hunts/hud/HuntLook.h"
#include "items/ItemInfo.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/materials/Dissolve.h"
#include "presentation/effects/motion/Billboards.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/pieces/SecretParts.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

using Egg = EasterEggHuntObjectController;

constexpr Duration IDLE_TILT = 0.3_s, RISE = 1_s, DISSOLVE = 1.2_s;
constexpr Duration BEFORE_DISSOLVE = RISE * (1.0 / 3);

// A light behind the egg, which grows as the egg rises and fades as it dissolves.
SceneObject& AddGlow(SceneObject& egg, const Shape& shape, float size, Duration fade) {
    SceneObject& glow = egg.AddChild("glow");
    glow.SetPosition({0, 0.5f, 0});
    glow.SetScale(0.2f);
    glow.Add<BillboardSpinner>();
    auto setAlpha = [&renderer = glow.Add<ShapeRenderer>(), shape](float alpha) {
        Shape faded = shape;
        faded.color = Look::LIFE.WithAlpha(0.4f * alpha);
        if (shape.glowWidth > 0) faded.glow = Look::HIGHLIGHT.WithAlpha(0.8f * alpha);
        renderer.SetShapes({faded});
    };
    ScaleTo(glow, size, 0.5_s).Ease(OutCubic);
    DriveValue(glow, 0, 1, 0.5_s, setAlpha).Ease(OutCubic);
    // The light begins to fade before it has come up whole. From then on, only the fade counts.
    DriveValue(glow, 1, 0, fade, setAlpha).Ease(InCubic).Delay(BEFORE_DISSOLVE);
    return glow;
}

void ShowBillboards(SceneObject& egg) {
    constexpr float SIZE = 1.8f;
    AddGlow(egg, {.rect = Rect::Around({0, 0}, Vector2(0.05f)), .radius = 99, .glowWidth = 0.4f}, 2 * SIZE,
            DISSOLVE * 0.6);
    const Sprite& rays = *FindSprite("seasons/signs/rays");
    SceneObject& star = AddGlow(egg,
                                {.rect = Rect::Around({0, 0}, Vector2(1.3f)),
                                 .uv = rays.uv,
                                 .texture = rays.texture ? rays.texture->Id() : 0,
                                 .layer = uint8_t(rays.page)},
                                SIZE, DISSOLVE * 0.4);
    DriveValue(star, 0, 360, 4_s, [&star](float angle) { star.Get<BillboardSpinner>()->localZRotation = angle; });
}

}   // namespace

Tween Egg::Tilt(float degrees, Duration time) const {
    return RotateTo(*body, Euler({degrees, 0, 0}), time).Ease(InOutSine);
}

// The egg is fast at the ground and slow at the top, like anything that is thrown.
Tween Egg::Hop(float height, Duration timeUp) const {
    return Drive(*body, timeUp * 2,
                 [&egg = *body, height](float t) { egg.SetPosition({0, height * 4 * t * (1 - t), 0}); });
}

void Egg::DoIdleWiggle() const {
    constexpr float ANGLE = 8;
    Tilt(ANGLE, IDLE_TILT);
    Tilt(-ANGLE, IDLE_TILT * 2).Delay(IDLE_TILT);
    Tilt(0, IDLE_TILT).Delay(IDLE_TILT * 3);
}

Routine Egg::Idle() {
    while (true) {
        co_await Duration::Seconds(engine::random().Range(1.0, 3.0));
        double chance = engine::random().Value();
        if (chance < 0.4 || chance >= 0.7) DoIdleWiggle();
        // An egg that also hops rests from its landing on, though it still wiggles a little.
        if (chance < 0.4) co_await (IDLE_TILT * 4);
        else co_await Hop(0.3f, 0.25_s);
    }
}

Routine Egg::DoCollectWiggle() const {
    constexpr int WIGGLES = 4, HOPS = 3;
    constexpr Duration EACH = 0.15_s;
    AudioController::getSingleton().PlaySfx("eggShakeNoise"_sound);
    for (int count = 0; count < WIGGLES; ++count) {
        if (count < HOPS) Hop(0.2f, EACH * 0.5);
        co_await Tilt(count % 2 == 0 ? 15 : -15, EACH);
    }
    co_await Tilt(0, EACH);
}

void Egg::DoCollectGlowAndRise() const {
    DriveValue(*figure, 1, 3, 0.6_s, [&egg = *figure->Get<Figure>()](float glow) {
        egg.SetTint(WHITE.Times(glow));
    }).Ease(InCubic);
    ParticleSystem& sparks = AddSparks(*body, "sparks", Look::HIGHLIGHT, 40, 3);
    sparks.object().SetPosition({0, 0.5f, 0});
    sparks.Play();
    ShowBillboards(*body);
    MoveTo(*body, {0, 1.25f, 0}, RISE).Ease(OutSine);
}

Routine Egg::Collect(Hunt::Find find) {
    Analytics::LogHuntObjFound(hunt->YearEventKey(), find.progress, hunt->row.count);
    {
        InputHold input = ui().HoldInput();
        HudHold hud = ui().HideHud();
        LookClosely();
        co_await DoCollectWiggle();
        AudioController::getSingleton().PlaySfx("eggSparkleNoise"_sound);
        co_await 0.3_s;
        DoCollectGlowAndRise();
        co_await BEFORE_DISSOLVE;
        auto& burning = figure->Add<DissolveController>();
        burning.animated = false;
        co_await DriveValue(burning, DissolveController::MaxVal, DissolveController::MinVal, DISSOLVE,
                            std::bind_front(&DissolveController::SetValue, &burning))
            .Ease(InCubic);
        figure->SetActive(false);
        co_await 0.5_s;
        DoCancelSelectionHelper();
    }
    HuntLook::Eggs().ShowFind();
    if (find.earnsAchievement) UIManager::ShowNote(ItemInfo::FindItem(hunt->row.achievement));
}

}   // namespace game

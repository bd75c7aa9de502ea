#include "boosts/prizes/PrizeEffects.h"

#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/render/Screen.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

static ParticleSystem& AddSparks(SceneObject& object, const std::function<void(ParticleSystem&)>& setUp) {
    return object.Add<ParticleSystem>([&](ParticleSystem& sparks) {
        sparks.isInWorld = false;
        sparks.source = ParticleStyle::Source::Shell;
        sparks.color = {{0, WHITE.WithAlpha(0)}, {0.15f, Look::HIGHLIGHT}, {1, Look::HIGHLIGHT.WithAlpha(0)}};
        sparks.light = 1.6f;
        setUp(sparks);
    });
}

ParticleSystem& AddGlitter(SceneObject& parent) {
    SceneObject& glitter = parent.AddChild("glitter");
    glitter.Add<ShapeRenderer>([](ShapeRenderer& halo) {
        halo.facesCamera = true;
        halo.SetShapes({{.rect = Rect::Around({0, 0}, Vector2(0.05f)),
                         .color = CLEAR,
                         .glow = Look::HIGHLIGHT.WithAlpha(0.5f),
                         .radius = 1,
                         .glowWidth = 0.8f,
                         .additive = 1}});
    });
    return AddSparks(glitter, [](ParticleSystem& sparks) {
        sparks.extent = Vector3(0.45f);
        sparks.rate = 14;
        sparks.speed = {0.15f, 0.4f};
        sparks.lifetime = {0.8f, 1.4f};
        sparks.size = {0.06f, 0.14f};
    });
}

void Explode(const SceneObject& thing) {
    if (!thing.Parent()) return;
    SceneObject& burst = thing.Parent()->AddChild("explosion");
    burst.SetPosition(thing.Position());
    burst.SetScale(thing.Scale());
    AddSparks(burst, [](ParticleSystem& sparks) {
        sparks.extent = Vector3(0.2f);
        sparks.rate = 0;
        sparks.bursts = {{0, 70}};
        sparks.loops = false;
        sparks.usesRealTime = true;
        sparks.speed = {1.5f, 4.5f};
        sparks.drag = 0.9f;
        sparks.lifetime = {0.5f, 1.1f};
        sparks.size = {0.08f, 0.24f};
    });
    burst.Destroy(2_s);
}

Vector2 OnScreen(const Vector3& place) {
    return Camera::Main() ? Vector2(Camera::Main()->WorldToScreen(place)) : screen().Center();
}

std::string EffectPostBoost::Text(const Cry& moneyCouldWin, int boostMulti, bool linebreaks) {
    std::string claimed = LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("w_reward_claimed"));
    return (boostMulti > 1 ? "<color=#de2fdb>" + claimed + "</color>\n" : "") +
           MakeReadableCry(moneyCouldWin, {.linebreaks = linebreaks, .spaces = true});
}

void EffectPostBoost::Init(const Cry& moneyCouldWin, Vector3 spawnPosition, int boostMulti) {
    // The place on the screen is worked out now: in a second the camera may look at something else.
    CallLater(*ui().Popups, 1_s, [=, from = OnScreen(spawnPosition)] {
        ui().Popups->CryExplosion(moneyCouldWin, from, 40, false, {.arcStrength = 200});
        ui().Popups->ShowFloatingPopup(Text(moneyCouldWin, boostMulti), from, {.duration = 4_s});
    });
}

}   // namespace game

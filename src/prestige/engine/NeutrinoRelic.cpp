/*
 * Lets a lens switch a growing circle on and off, and gives the life tiles that it passes an icy
 * glass. A tap on the selected relic flips the static state and sets a starting radius. OnFrame
 * then moves the radius, redraws the rim and has SwapTiles bring the tiles in line with it. State
 * and radius are static, while shownDist belongs to the instance, so a new relic applies a radius
 * that is already there on its first frame.
 */
#include "prestige/engine/NeutrinoRelic.h"

#include "engine/motion/Turns.h"
#include "engine/render/Particles.h"
#include "items/ItemLiterals.h"
#include "presentation/effects/light/RimSparks.h"
#include "tree/nodes/LifeTile.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

namespace {

constexpr Color ICE = Color::Hex(0x1f7f9c), RIM = Color::Hex(0xa5efff);
constexpr float RADIUS = 0.6f, EFFECT_SPEED = 60, SHRINKS_FROM = 10, BEYOND_ALL_TILES = 120;

}   // namespace

void NeutrinoRelic::AddTo(SceneObject& view) {
    SceneObject& relic = view.AddChild("Neutrino relic");
    relic.SetActive(false);
    relic.SetPosition({-0.4f, 3.1f, 0});
    relic.Add<NeutrinoRelic>();
    // The relic starts inactive, and this condition shows it only while the player owns the item.
    ShowWhile(relic, [] { return "a_neutrino_relic"_item->OwnsAnyAmountOf(); });
}

void NeutrinoRelic::OnCreate() {
    // The last value keeps the ring's pulse running on through taps, rather than starting it anew.
    Show(*"a_neutrino_relic"_item, RADIUS, ICE, {0.06f, 8, false});
    circle = object().AddChild("circle").Add<ShapeRenderer>();
    sparks = object().AddChild("sparks").Add<ParticleSystem>([](ParticleSystem& added) {
        static_cast<ParticleStyle&>(added) = RimSparks(RIM, RADIUS);
        added.order = 1;
    });
    halo = object().AddChild("halo");
    halo->SetPosition({0, 0, 0.1f});   // behind the lens and its rings
    halo->Add<ShapeRenderer>().SetShapes(
        {{.rect = Rect::Around({0, 0}, Vector2(1.2f)), .color = RIM, .glow = RIM, .radius = 99, .glowWidth = 1}});
}

void NeutrinoRelic::OnTap(bool wasSelected) {
    // The first tap only selects the relic; the switch takes a tap on a relic that is already
    // selected.
    if (!wasSelected) return;
    selected = !selected;
    // Switching off starts from a radius of 10, whatever the circle had reached, so tiles farther
    // away thaw at once.
    effectDist = selected ? 0 : SHRINKS_FROM;
    if (selected) {
        sparks->Emit(60);
    } else {
        object().SetRotation(Euler({10, -60, 0}));
        RotateTo(object(), Euler({0, 0, 0}), 0.7_s).Ease(OutQuad);
    }
    OnNeutrinoToggled.Raise();
}

bool NeutrinoRelic::WithinEffectDist(Vector2 position) const {
    return glm::distance(position, Vector2(object().Position())) <= *effectDist;
}

void NeutrinoRelic::OnFrame() {
    ItemLens::OnFrame();
    halo->SetActive(selected);
    // Growing at 60 per second, the circle takes 2 seconds to reach 120. It shrinks at 300 per
    // second, so the last 10 are gone in about a thirtieth of a second.
    float step = float(clocks().DeltaTime()) * EFFECT_SPEED * (selected ? 1 : -5);
    float radius = std::clamp(*effectDist + step, 0.0f, BEYOND_ALL_TILES);
    effectDist = radius;
    // Once the radius rests at either end, neither the rim nor the tiles are touched again.
    if (std::exchange(shownDist, radius) == radius) return;
    // The rim fades as it grows, from 0.7 at the start through 0.35 at a radius of 60 to nothing
    // at 120. While the circle shrinks it is unseen.
    Color rim = RIM.WithAlpha(selected ? 0.7f * (1 - radius / BEYOND_ALL_TILES) : 0);
    circle->SetShapes({{.rect = Rect::Around({0, 0}, Vector2(2 * radius)),
                        .color = CLEAR,
                        .border = rim,
                        .radius = 999,
                        .borderWidth = 0.2f}});
    SwapTiles();
}

// A tile freezes only while the relic is on, and thaws only once it is off.
void NeutrinoRelic::SwapTiles() const {
    for (auto& [id, item] : ItemInfo::items()) {
        // One comparison serves both directions: switched on, it lets through the tiles inside the
        // circle, and switched off, those outside.
        if (item->category != CategoryType::ASCENSION || WithinEffectDist(item->position) != selected) continue;
        auto* tile = dynamic_cast<LifeTile*>(item->lifeTile.Get());
        // Skips tiles that already have the wanted glass, so each is refreshed once per change and
        // not on every frame of the growth.
        if (!tile || tile->otherGlass.has_value() == selected) continue;
        tile->otherGlass = selected ? std::optional(ICE) : std::nullopt;
        tile->Refresh();
    }
}

}   // namespace game

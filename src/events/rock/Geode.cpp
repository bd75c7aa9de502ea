#include "events/rock/Geode.h"

#include "engine/base/Random.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Particles.h"
#include "events/rock/GeodeSpawner.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/motion/Billboards.h"
#include "presentation/effects/motion/Movers.h"
#include "presentation/effects/motion/Rotators.h"
#include "rewards/boxes/BreakingShell.h"
#include "rewards/boxes/PrizeCutsceneBase.h"
#include "tree/gardens/pieces/SecretParts.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

void RockEventGeodeFragment::Init() {
    MeshCollider& form = *Get<MeshCollider>();
    form.takesPointer = true;
    form.SetEnabled(true);
    rb = object().Add<RigidBody>([](RigidBody& body) {
        body.mass = 2;
        body.isKinematic = true;
        body.usesGravity = false;
    });
}

void GeodeOpenEffect::OnStart() {
    permanentContainer->SetScale(0);
    ScaleTo(*permanentContainer, 1, permanentScaleDuration).Ease(curve);
}

// -- How it is made

// Hidden until the geode opens.
static SceneObject& AddRays(SceneObject& parent, const Color& color) {
    SceneObject& effect = parent.AddChild("opening");
    effect.SetActive(false);
    SceneObject& light = effect.AddChild("light");
    light.Add<BillboardBetter>();
    AddHalo(light, color.Times(0.6f), 3);
    AddHalo(light, color.Times(0.7f), 5, "rays");
    effect.Add<GeodeOpenEffect>().permanentContainer = light;
    return effect;
}

RockEventGeode& RockEventGeode::Add(SceneObject& parent, std::string id, const ShellLook& look) {
    SceneObject& object = parent.AddChild("geode");
    // The heart takes the taps that go through a hole in the crust.
    object.Add<SphereCollider>([](SphereCollider& heart) { heart.radius = 0.6f, heart.isTrigger = true; });
    RockEventGeode& geode = object.Add<RockEventGeode>();
    geode.id = std::move(id);
    geode.dislodgeRandos = true;
    geode.force = 2.6f;
    geode.shell = &BreakingShell::Add(object, look);
    geode.floater = &geode.shell->object().Add<FloatObject>();
    geode.floater->amplitude = 0.07f, geode.floater->frequency = 0.25f;
    geode.spinner = &geode.shell->object().Add<SpinObject>();
    geode.innerLight = object.Add<PointLight>([&](PointLight& light) { light.color = look.crystal, light.range = 8; });
    geode.idleParticles = &AddSparks(object, "burst", look.crystal, 0, 3);
    geode.onClickEffect = &AddSparks(object, "chips", Mix(look.crystal, WHITE, 0.4f), 0, 1.6f);
    geode.onClickEffect->isInWorld = true;   // chips stay at their tap when the next one hits elsewhere
    geode.onOpenedEffect = &AddRays(object, look.crystal);
    return geode;
}

void RockEventGeode::Init(LteSpawnController_Rock& itsSpawner) {
    spawner = itsSpawner;
    for (size_t i = 0; i < BreakingShell::OUTER_PIECES; ++i) {
        frags.emplace_back(shell->PieceObject(i).Add<RockEventGeodeFragment>());
        frags.back()->Init();
    }
    clicksPerFragment = maxClicks / int(frags.size());
    startIntensity = std::exchange(innerLight->intensity, 0);
    spinner->rotateSpeed = {0, 8, 0};
}

// -- Taps

void RockEventGeode::OnPointerClick(PointerEvent& event) {
    HandleClick(event.over ? event.over->Get<RockEventGeodeFragment>() : nullptr, event.worldPosition);
}

void RockEventGeode::OnBGClick() {
    RockEventGeodeFragment& fragment = *frags[size_t(engine::random().Range(0, int(frags.size()) - 1))];
    HandleClick(&fragment, fragment.object().WorldPosition());
}

void RockEventGeode::HandleClick(RockEventGeodeFragment* clickedRB, const Vector3& clickedPos) {
    if (!allowClick) return;
    if (++clickCount >= maxClicks) return Open();
    if (clickedRB) Hit(*clickedRB, clickedPos);
    PlayHitSfx();
    if (dislodged >= int(frags.size())) Open();
}

void RockEventGeode::Hit(RockEventGeodeFragment& fragment, const Vector3& place) {
    constexpr int CHIPS = 20;
    onClickEffect->object().SetWorldPosition(place);
    onClickEffect->Emit(CHIPS);
    GameViewTechTree::SetCurrentInfo(ItemInfo::FindItemOrNull(id));
    if (++fragment.clicks <= clicksPerFragment) return;

    if (fragment.rb->isKinematic) BreakOff(size_t(std::ranges::find(frags, Ref(fragment)) - frags.begin()));
    auto shareOf = [this](int clicks) { return size_t(clicks) * frags.size() / size_t(maxClicks); };
    if (dislodgeRandos) {
        for (size_t i = shareOf(clickCount - 1); i < shareOf(clickCount); ++i) BreakOff(i);
    }
    float glow = float(clickCount) / float(maxClicks);
    innerLight->intensity = startIntensity * glow;
    shell->SetGlow(glow);
}

void RockEventGeode::BreakOff(size_t piece) {
    shell->Release(piece, force);
    ++dislodged;
}

void RockEventGeode::Open() {
    if (std::exchange(bWasGeodeOpened, true)) return LogInfo("Tried to multiply open geode!");
    spinner->SetEnabled(false);
    floater->SetEnabled(false);
    shell->SetGlow(1);
    shell->ReleaseAll(2 * force);
    idleParticles->Emit(emitOnClick);
    onOpenedEffect->SetActive(true);
    PlayHitSfx();
    AudioController::getSingleton().PlaySfx("GeodeBurst"_sound);
    if (spawner) spawner->OnGeodeOpened();
}

void RockEventGeode::PlayHitSfx() { AudioController::getSingleton().PlaySfx("GeodeHit"_sound); }

}   // namespace game

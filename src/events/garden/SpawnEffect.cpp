/*
 * Brings the children of an object into view: they are displaced, turned, shrunk or dissolved
 * first and then tweened back to rest. Play starts the chosen effects in the same call, so their
 * tweens overlap. The resting pose is stored nowhere but read from each part as its effect starts,
 * so poses must be final before Play. The reader at the end fills the component from an "effect"
 * line of a garden's file.
 */
#include "events/garden/SpawnEffect.h"

#include "engine/animation/Animator.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Random.h"
#include "engine/motion/Turns.h"
#include "engine/motion/Tween.h"
#include "engine/system/DataFile.h"
#include "events/garden/EventGarden.h"
#include "presentation/effects/materials/Dissolve.h"

using namespace engine;

namespace game {

using SpawnEffect = LteSpawnEffect::SpawnEffect;

Duration LteSpawnEffect::SomeTime() const { return Duration::Seconds(engine::random().Range(minTime, maxTime)); }

void LteSpawnEffect::Play() {
    // Move takes the present pose as the goal, so tweens still under way must end first. Otherwise
    // a part caught halfway by a second Play would settle halfway.
    for (const auto& part : object().Children()) FinishTweens(*part);
    for (SpawnEffect effect : effects) Play(effect);
}

void LteSpawnEffect::Play(SpawnEffect effect) {
    switch (effect) {
        case SpawnEffect::Wireframe: return LogError("{} not implemented", NameOf(effect));
        case SpawnEffect::Dissolve: return Dissolve();
        case SpawnEffect::Animation:
            if (clip.empty()) return LogWarning("No clip for Animation effect, aborting");
            return (Get<Animator>() ? *Get<Animator>() : AddAnimator(object(), clips)).Play(clip, 0);
        default:
            for (const auto& part : object().Children()) Move(*part, effect);
    }
}

void LteSpawnEffect::Move(SceneObject& part, SpawnEffect effect) const {
    Tween way;
    if (effect == SpawnEffect::GoToLocal) {
        // The goal is taken before the part is moved away. With startPos y = -3, a part resting at
        // y = 2 jumps to -1 and travels back to 2.
        way = MoveTo(part, part.Position(), SomeTime());
        part.SetPosition(part.Position() + startPos);
    } else if (effect == SpawnEffect::RotateLocal) {
        way = RotateTo(part, part.Rotation(), SomeTime());
        // Multiplied on the right, so the turn is about the part's own axes.
        part.SetRotation(part.Rotation() * Euler(startEuler));
    } else {
        way = ScaleTo(part, part.Scale(), SomeTime());
        part.SetScale(effect == SpawnEffect::Grow ? Vector3(0.5f, 0, 0.5f) : Vector3(0));
    }
    way.Ease(OutCubic).Delay(Duration::Seconds(engine::random().Range(minDelay, maxDelay)));
}

void LteSpawnEffect::Dissolve() const {
    // Unlike Move, this reaches renderers at any depth and starts without a delay; the time is
    // drawn anew for each renderer.
    for (MeshRenderer* renderer : object().GetAllInChildren<MeshRenderer>(Inactive::Include)) {
        auto& burning = renderer->object().GetOrAdd<DissolveController>();
        burning.animated = false;
        burning.SetValue(DissolveController::MinVal);
        DriveValue(burning, DissolveController::MinVal, DissolveController::MaxVal, SomeTime(),
                   [&burning](float value) { burning.SetValue(value); })
            .Ease(OutCubic);
    }
}

static const RegisterGardenPart part("effect", [](const GardenSite& site, const DataNode& line) {
    auto& effect = site.object.GetOrAdd<LteSpawnEffect>();
    // The defaults go first: "effect Grow Dissolve" must give these two, not GrowZero as well.
    effect.effects.clear();
    for (size_t i = 1; i < line.Size(); ++i) {
        if (auto kind = MemberNamed<SpawnEffect>(line.Word(i))) effect.effects.push_back(*kind);
        else line.Report(fmt::format("there is no effect \"{}\"", line.Word(i)));
    }
    for (const DataNode& detail : line.Children()) {
        auto vector = [&] { return Vector3(detail.Number(1), detail.Number(2), detail.Number(3)); };
        if (detail.Key() == "time") effect.minTime = detail.Number(1), effect.maxTime = detail.Number(2);
        else if (detail.Key() == "delay") effect.minDelay = detail.Number(1), effect.maxDelay = detail.Number(2);
        else if (detail.Key() == "from") effect.startPos = vector();
        else if (detail.Key() == "turned") effect.startEuler = vector();
        else if (detail.Key() == "clip") effect.clips = detail.Word(1), effect.clip = detail.Word(2);
        else if (detail.Key() == "at_once") effect.bPlayOnAwake = true;
        else detail.Report(fmt::format("an effect has no \"{}\"", detail.Key()));
    }
});

}   // namespace game

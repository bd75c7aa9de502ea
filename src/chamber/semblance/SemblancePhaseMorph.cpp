#include "chamber/semblance/SemblancePhaseMorph.h"

#include "chamber/semblance/SemblanceCore.h"
#include "engine/base/Clocks.h"
#include "engine/render/Mesh.h"

using namespace engine;

namespace game {

using enum RuzizudedPhaseMorph::Playback;

namespace {

float Within01(float value) { return std::clamp(value, 0.f, 1.f); }
float CycleOf(const RuzizudedPhaseSettings::Phase& tuning) { return std::max(tuning.idleCycleSeconds, 0.1f); }

MeshRenderer* OnlyMeshWithShape(const SceneObject& root, const MeshRenderer* except = nullptr) {
    std::vector<MeshRenderer*> found = root.GetAllInChildren<MeshRenderer>(Inactive::Include);
    std::erase_if(found, [&](const MeshRenderer* renderer) {
        return renderer == except ||
               RuzizudedPhaseMorph::FindShape(renderer->mesh.get(), RuzizudedPhaseMorph::SHAPE) < 0;
    });
    return found.size() == 1 ? found.front() : nullptr;
}

void Weigh(MeshRenderer& renderer, float progress) {
    renderer.SetBlendShapeWeight(RuzizudedPhaseMorph::FindShape(renderer.mesh.get(), RuzizudedPhaseMorph::SHAPE),
                                 progress * 100);
}

}   // namespace

// -- Finding the head

int RuzizudedPhaseMorph::FindShape(const Mesh* mesh, std::string_view name) {
    if (!mesh || mesh->blendShapes.empty()) return -1;
    if (name.empty()) return 0;
    const std::vector<BlendShape>& shapes = mesh->blendShapes;
    auto found = std::ranges::find(shapes, name, &BlendShape::name);
    if (found == shapes.end()) {
        found = std::ranges::find_if(shapes, [&](const BlendShape& shape) {
            return shape.name.ends_with(name) && shape.name[shape.name.size() - name.size() - 1] == '.';
        });
    }
    return found == shapes.end() ? -1 : int(found - shapes.begin());
}

RuzizudedPhaseMorph* RuzizudedPhaseMorph::FindOrCreate(SceneObject& root, std::optional<SingularityPhase> savedPhase) {
    if (savedPhase)
        for (RuzizudedCore* core : root.GetAllInChildren<RuzizudedCore>(Inactive::Include))
            core->BindSettings(savedPhase);
    auto* morph = root.GetInChildren<RuzizudedPhaseMorph>(Inactive::Include);
    if (!morph && OnlyMeshWithShape(root)) morph = &root.Add<RuzizudedPhaseMorph>();
    if (morph && savedPhase) morph->BindSettings(*savedPhase);
    return morph && morph->ResolveTarget() ? morph : nullptr;
}

bool RuzizudedPhaseMorph::ResolveTarget() {
    if (!targetRenderer) targetRenderer = OnlyMeshWithShape(object(), altRenderer.Get());
    return targetRenderer && FindShape(targetRenderer->mesh.get(), SHAPE) >= 0;
}

void RuzizudedPhaseMorph::OnCreate() {
    RuzizudedPhaseSettings::OnChanged.Connect(this, [this] { RefreshAppearance(); });
    Apply();
}

void RuzizudedPhaseMorph::OnDestroy() {
    if (head) head->Restore();
    if (outline) outline->Restore();
}

// -- Colours

void RuzizudedPhaseMorph::BindSettings(SingularityPhase savedPhase) {
    phase = savedPhase;
    Apply();
    RefreshAppearance();
}

void RuzizudedPhaseMorph::SetTapColor(const Color& color, float strength) {
    tapColor = color;
    tapColorStrength = Within01(strength);
    RefreshAppearance();
}

void RuzizudedPhaseMorph::RefreshAppearance() {
    static const PropertyId COLOR("_Color"), COLOR_B("_ColorB"), EMISSIVE("_Emissive"), SINE_SPEED("_SineSpeed"),
        PULSATING_SPEED("_PulsatingSpeed"), INNER("_OpacityInner"), OUTER("_OpacityOuter"), OUTLINE("_OutlineColor");
    if (!phase || !ResolveTarget()) return;
    const RuzizudedPhaseSettings::MainMeshAppearance& look = Tuning().mainMesh;
    if (!head) head.emplace(targetRenderer.Get());
    head->Set(COLOR, Mix(look.color, tapColor, tapColorStrength));
    head->Set(COLOR_B, Mix(look.colorB, tapColor, tapColorStrength));
    head->Set(EMISSIVE, std::max(look.emissive, 0.f));
    head->Set(SINE_SPEED, look.sineSpeed);
    head->Set(PULSATING_SPEED, look.pulsatingSpeed);
    head->Set(INNER, Within01(look.opacityInner));
    head->Set(OUTER, Within01(look.opacityOuter));
    if (altRenderer == targetRenderer) return;
    if (!outline) outline.emplace(altRenderer.Get());
    outline->Set(OUTLINE, Mix(Tuning().altOutlineColor, tapColor, tapColorStrength));
}

// -- One mesh

void RuzizudedPhaseMorph::Motion::Obey(const Command& command) {
    playback = command.playback;
    elapsed = 0;
    start = progress;
    target = command.value;
    duration = command.duration;
    if (IsBlending() && duration <= 0) playback = Held;
    if (!IsBlending()) progress = target;
}

void RuzizudedPhaseMorph::Motion::Advance(float seconds, const RuzizudedPhaseSettings::Phase& tuning) {
    elapsed += seconds;
    if (IsBlending()) {
        progress = std::lerp(start, target, glm::smoothstep(0.f, duration, elapsed));
        if (elapsed < duration) return;
        playback = playback == Transition ? Held : Idle;
        elapsed -= duration;
    }
    if (playback != Idle) return;
    elapsed = glm::mod(elapsed, CycleOf(tuning));
    float depth = (1 - std::cos(glm::radians(360 * elapsed / CycleOf(tuning)))) / 2;
    progress = std::lerp(Within01(tuning.idleMaximum), Within01(tuning.idleMinimum), depth);
}

// -- Both meshes

float RuzizudedPhaseMorph::AltOffset() const {
    bool hasAlternate = altRenderer && altRenderer != targetRenderer;
    return hasAlternate ? altOffsetMultiplier * std::max(Tuning().altBlendOffsetSeconds, 0.f) : 0;
}

void RuzizudedPhaseMorph::SetAltBlendOffsetMultiplier(float value) {
    altOffsetMultiplier = Within01(value);
    Advance(0);
}

bool RuzizudedPhaseMorph::IsAtEnd() const {
    return normal.IsAtEnd() && (AltOffset() <= 0 || (pendingAlt.empty() && alternate.IsAtEnd()));
}

void RuzizudedPhaseMorph::AlignClocks() {
    lastOffset = AltOffset();
    alternateClock = clock - lastOffset;
}

void RuzizudedPhaseMorph::JoinAlternate() {
    pendingAlt.clear();
    alternate = normal;
    AlignClocks();
}

void RuzizudedPhaseMorph::Dispatch(Playback playback, float value, float duration) {
    if (!alternateClock) AlignClocks();
    Command command{clock, playback, Within01(value), duration};
    normal.Obey(command);
    if (AltOffset() > 0) pendingAlt.push_back(command);
    else JoinAlternate();
    Apply();
}

void RuzizudedPhaseMorph::ResetProgress(float value) {
    altOffsetMultiplier = 1;
    normal = {.playback = Held, .progress = Within01(value)};
    JoinAlternate();
    Apply();
}

// Each tap kicks the shape above its new level, and the shape sinks back to that level. The last tap completes it.
void RuzizudedPhaseMorph::PulseTap(float tapProgress) {
    if (tapProgress >= 1) return SetProgress(1);
    float level = Within01(tapProgress) * Within01(Tuning().tapBuildupMaximum);
    if (Tuning().tapBlendOvershoot > 0) SetProgress(level + Tuning().tapBlendOvershoot);
    BlendTo(level, Tuning().tapBlendSeconds);
}

void RuzizudedPhaseMorph::PlayIdle(bool blendFromCurrent) {
    float most = Within01(Tuning().idleMaximum);
    if (!blendFromCurrent) ResetProgress(most);
    bool settles = Tuning().settleSeconds > 0 && std::abs(normal.progress - most) > 1e-6f;
    Dispatch(settles ? EnteringIdle : Idle, most, Tuning().settleSeconds);
}

void RuzizudedPhaseMorph::ContinueIdleFrom(const RuzizudedPhaseMorph* source) {
    if (source == this) return;
    if (!source || source->normal.playback != Idle) return PlayIdle(false);
    normal = source->normal;
    alternate = source->alternate;
    pendingAlt = source->pendingAlt;
    clock = source->clock;
    alternateClock = source->alternateClock;
    lastOffset = source->lastOffset;
    altOffsetMultiplier = source->altOffsetMultiplier;

    float ratio = CycleOf(Tuning()) / CycleOf(source->Tuning());
    normal.elapsed *= ratio;
    if (alternate.playback == Idle) alternate.elapsed *= ratio;
    Apply();
}

void RuzizudedPhaseMorph::OnAfterFrame() { Advance(float(clocks().RealDeltaTime())); }

void RuzizudedPhaseMorph::Advance(float seconds) {
    if (!alternateClock) AlignClocks();
    seconds = std::max(seconds, 0.f);
    normal.Advance(seconds, Tuning());
    clock += seconds;
    if (float offset = AltOffset(); offset > 0) AdvanceAlternate(offset);
    else JoinAlternate();
    Apply();
}

// The second mesh replays what the first did, each command a little later.
void RuzizudedPhaseMorph::AdvanceAlternate(float offset) {
    auto advanceTo = [this](double time) {
        time = std::max(time, *alternateClock);
        alternate.Advance(float(time - *alternateClock), Tuning());
        alternateClock = time;
    };
    double goal = std::max(*alternateClock, clock - offset);
    for (; !pendingAlt.empty() && pendingAlt.front().time <= goal; pendingAlt.pop_front()) {
        advanceTo(pendingAlt.front().time);
        alternate.Obey(pendingAlt.front());
    }
    advanceTo(goal);

    // While both meshes only breathe, a new delay just moves the second to another place in the cycle.
    bool isBreathing = pendingAlt.empty() && normal.playback == Idle && alternate.playback == Idle;
    if (std::exchange(lastOffset, offset) == offset || !isBreathing) return;
    alternate.elapsed = normal.elapsed - offset;
    alternate.Advance(0, Tuning());
    AlignClocks();
}

void RuzizudedPhaseMorph::Apply() {
    if (!ResolveTarget()) return;
    if (altRenderer) Weigh(*altRenderer, AltOffset() > 0 ? alternate.progress : normal.progress);
    Weigh(*targetRenderer, normal.progress);
}

}   // namespace game

/*
 * Lets a figure grow through phases, where the materials of one phase dissolve into those of the
 * next. LteModelSubController holds the phase and share that are shown and dresses the renderers
 * to match. It is driven either by LteModelSubControllerIntegration, which follows a logic and
 * saves the state, or by TriggeredFadeInOut, which follows whether other objects are switched on.
 * The order is fixed: the phases are read from the file, then DoWake prepares the materials, then
 * LoadFromState sets the start, and after that ForcePhaseV2 moves on frame by frame.
 */
#include "events/garden/PhaseModel.h"

#include "engine/base/Clocks.h"
#include "engine/system/DataFile.h"
#include "events/garden/EventGarden.h"
#include "presentation/effects/materials/Dissolve.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game {

// -- The model

bool LteModelSubController::MaterialSetup::CheckMat_Renderer(const MeshRenderer& renderer) const {
    // A setup without a renderer fits them all. With one, "only" gives true for that renderer, and
    // "but" turns the answer round for the whole figure.
    return !forRenderer || (forRenderer.Get() == &renderer) != forRendererExclude;
}

// To be called once, after the phases are filled in. The original materials have to be copied
// before Dress, which replaces what the renderers wear. Each copy is tied to the renderer it came
// from, so that no other part of the figure puts it on.
void LteModelSubController::DoWake() {
    auto& modifier = object().GetOrAdd<DissolveMaterialModifier>();
    for (MeshRenderer* renderer : object().GetAllInChildren<MeshRenderer>(Inactive::Include)) {
        renderers.push_back({renderer});
        for (PhaseConfig& phase : phases) {
            if (phase.applyOriginalMat) phase.mats.push_back({renderer->SharedMaterial()->Copy(), renderer});
        }
    }
    std::vector<DissolveMaterialModifier::AutoEntry> entries;
    for (const PhaseConfig& phase : phases)
        for (const MaterialSetup& setup : phase.mats) entries.push_back({.caption = phase.caption, .mat = setup.mat});
    modifier.ConfigureAuto(entries);
    // Needed even if a state is loaded next, because Show returns early when that state equals the
    // one already held, and the figure would keep its old materials.
    Dress();
}

void LteModelSubController::ForcePhaseV2(GardenPhase target, float dt, bool bForce) {
    if (target.shownPhaseU == 0) target = GardenPhase::At(target.shownPhase);
    // Noted even while the countdown runs, so that CompleteAnimation knows where to jump.
    wanted = target;
    if (countdown > 0 && !bForce) {
        countdown -= dt;
        if (countdown >= 0) return;
        // What is left of the frame after the countdown goes into the first step: with 0.1 s to
        // wait and a frame of 0.25 s, the model moves on by 0.15 s.
        dt = -countdown;
    }
    GardenPhase next = shown;
    next.StepTowards(target, dt * lerpRate);
    if (next.shownPhase != shown.shownPhase) LogInfo("GOING {}", next.shownPhase > shown.shownPhase ? "UP" : "DOWN");
    Show(next);
}

void LteModelSubController::CompleteAnimation() {
    LogInfo("FORCED COMPLETE: {}, u={:.3f}", wanted.shownPhase, shown.shownPhaseU);
    Show(wanted);
}

void LteModelSubController::LoadFromState(GardenPhase state) {
    // The state may come from a save that doesn't fit the phases in the file, so it is brought
    // into their range before it is shown.
    GardenPhase sane = state.Sanitized(int(phases.size()));
    if (sane != state)
        LogWarning("WARN: loadfromstate sanitization modified state! lfp: {}->{}, U: {}->{}", state.shownPhase,
                   sane.shownPhase, state.shownPhaseU, sane.shownPhaseU);
    Show(sane);
}

void LteModelSubController::Show(GardenPhase state) {
    if (state == shown) return;
    // exchange returns the old state, so the renderers are dressed anew just when the phase number
    // changes. A change of the share alone needs no more than the new values below.
    if (std::exchange(shown, state).shownPhase != state.shownPhase) Dress();
    auto& dissolve = *Get<DissolveMaterialModifier>();
    dissolve.autoFraction = shown.shownPhaseU;
    for (bool isBelow : {false, true}) {
        // The bool counts as 0 or 1: at phase 2 the loop handles phase 2 and then phase 1. Both
        // get the same share, and `isBelow` tells the modifier which of the two it is dealing
        // with.
        PhaseConfig* phase = Phase(shown.shownPhase - isBelow);
        for (size_t i = 0; phase && i < phase->mats.size(); ++i) {
            const MaterialSetup& setup = phase->mats[i];
            dissolve.Apply(setup.mat.get(), dissolve.autoEnabledDissolve, isBelow, dissolve.autoFraction);
            if (!setup.progressVar.empty())
                setup.mat->properties.Set(PropertyId(setup.progressVar),
                                          isBelow ? setup.minProgress : setup.maxProgress);
        }
    }
}

// Each material needs a renderer of its own, so a part that wears two phases at once gets a second
// renderer with the same mesh. The first of the layers is the figure's own and serves as the
// pattern for the rest. Layers are added when they run short, and kept for later phases.
void LteModelSubController::Dress() {
    for (Layers& layers : renderers) {
        MeshRenderer& first = *layers.front();
        size_t worn = 0;
        for (const PhaseConfig* phase : {Phase(shown.shownPhase), Phase(shown.shownPhase - 1)}) {
            // Without a current phase nothing is worn, and the loop at the end switches the
            // renderer off. At phase 0 there is no phase below, so just one set of materials is
            // worn.
            if (!phase) break;
            for (const MaterialSetup& setup : phase->mats) {
                if (!setup.CheckMat_Renderer(first)) continue;
                if (worn == layers.size()) layers.push_back(first.object().Add<MeshRenderer>());
                MeshRenderer& layer = *layers[worn++];
                layer.mesh = first.mesh;
                layer.life = first.life;
                layer.materials = {setup.mat};
            }
        }
        for (size_t i = 0; i < layers.size(); ++i) layers[i]->SetEnabled(i < worn);
    }
}

// The lower phase comes first. With the phases "seed" and "tree", phase 1 gives "seed, tree" and
// phase 0 gives "(blank), seed".
std::string LteModelSubController::GetVisPhaseNames() const {
    auto nameOf = [this](int number) {
        bool exists = number >= 0 && number < std::ssize(phases);
        return exists ? phases[size_t(number)].caption : "(blank)";
    };
    return fmt::format("{}, {}", nameOf(shown.shownPhase - 1), nameOf(shown.shownPhase));
}

// -- What drives it

void LteModelSubControllerIntegration::WakeNotify() {
    LteModelSubController& model = *Get<LteModelSubController>();
    LoadLogic(std::make_shared<LTEM_TreeProgress>(int(model.phases.size()), includeCats));
    model.DoWake();
    activeLogic->OnLogicLoadState();
    std::optional<GardenPhase> saved = LteModelSerialization::LoadStateV2();
    if (!saved) LogError("failed to load state!");
    model.LoadFromState(saved.value_or(GardenPhase()));
}

void LteModelSubControllerIntegration::LoadLogic(std::shared_ptr<ILTEMLogic> logic) {
    // Setting the same logic again must not switch it off and on. Otherwise the old one is told
    // before the new one starts; null leaves the model without a logic.
    if (logic == activeLogic) return;
    if (activeLogic) activeLogic->OnLogicDisabled();
    activeLogic = std::move(logic);
    if (activeLogic) activeLogic->OnLogicEnabled();
}

void LteModelSubControllerIntegration::UnloadLogic(const ILTEMLogic* logic) {
    // A logic that has been replaced can still call this without removing its successor.
    if (logic == activeLogic.get()) LoadLogic(nullptr);
}

void LteModelSubControllerIntegration::OnFrame() {
    if (!activeLogic) return;
    auto dt = float(clocks().RealDeltaTime());
    activeLogic->OnLogicUpdate(dt);
    if (!activeLogic->IsLogicReady()) return;
    LteModelSubController& model = *Get<LteModelSubController>();
    GardenPhase before = model.Shown();
    // Steps in real time, so a changed game speed doesn't alter the growth. A debug value takes
    // the place of the logic's progress.
    model.ForcePhaseV2(GardenPhase::At(debugProgress.value_or(activeLogic->OnLogicSyncAnimation())), dt, false);
    // Saves after each frame that moved the model, and writes nothing while it rests.
    if (model.Shown() != before && !LteModelSerialization::SaveStateV2(model.Shown()))
        LogError("FAILED TO SAVE STATE UPDATE!");
}

void LteModelSubControllerIntegration::OnFixedStep() {
    if (activeLogic) activeLogic->OnLogicFixedUpdate(float(Clocks::FIXED_STEP));
}

// The rules ask whether an object itself is switched on, because the whole garden is still hidden at the first call.
std::optional<GardenPhase> TriggeredFadeInOut::DetermineTargetState() const {
    if (debugTarget) return debugTarget;
    // The first rule that fits wins, so their order in the file matters. A rule whose object is
    // gone is passed over.
    for (const FadeTarget& rule : fadeRules) {
        if (rule.trackGO && rule.trackGO->IsActive() == rule.wantActiveState) return rule.target;
    }
    return {};
}

void TriggeredFadeInOut::WakeHandler() {
    LteModelSubController& model = *Get<LteModelSubController>();
    model.DoWake();
    // The start is set without a fade, so that a visit begins with what fits already. If no rule
    // fits, it is the default state.
    model.LoadFromState(DetermineTargetState().value_or(GardenPhase()));
}

void TriggeredFadeInOut::OnFrame() {
    // While no rule fits, the model stays where it is, even halfway through a fade.
    if (std::optional<GardenPhase> target = DetermineTargetState())
        Get<LteModelSubController>()->ForcePhaseV2(*target, float(clocks().DeltaTime()), false);
}

// -- Lines of the garden's file

// "wears MATERIAL COLOUR [only CHILD | but CHILD]", or "wears own"
static void ReadMaterial(LteModelSubController::PhaseConfig& phase, const SceneObject& model, const DataNode& line) {
    if (line.Word(1) == "own") {
        // Just a mark; the copies are made in DoWake, once the renderers are collected.
        phase.applyOriginalMat = true;
        return;
    }
    auto& setup = phase.mats.emplace_back();
    // A copy, because the colour and later the dissolve values are written into it and would
    // otherwise show on whatever else uses this material.
    setup.mat = Material::Find(line.Word(1))->Copy();
    setup.mat->properties.Set("_Color", GardenLine::ColorAt(line, 2));
    if (!line.Has(3)) return;
    const SceneObject* child = model.FindDescendant(line.Word(4));
    // The setup stays in the list without a renderer, and so covers the whole figure.
    if (!child) return line.Report(fmt::format("the figure has no child \"{}\"", line.Word(4)));
    setup.forRenderer = child->Get<MeshRenderer>();
    setup.forRendererExclude = line.Word(3) == "but";
}

// "upwards HEIGHT": a phase begins at the ground, and is whole once it has reached this height.
static void SpreadUpwards(SceneObject& figure, float height) {
    auto& settings = figure.GetOrAdd<DissolveMaterialModifier>().settings;
    constexpr float ROOTS = 0.35f;   // what lies on the ground comes whole, not in scraps
    // The value rises by 4 over the height. For a height of 2 it is 2y - 2.7, which is -2 at y =
    // 0.35 and 2 at y = 2.35. The second axis is zero, so height alone decides.
    settings.dissolveAxisU = {0, 4 / height, 0, -2 - 4 * ROOTS / height};
    settings.dissolveAxisV = Vector4(0);
    settings.dissolveFadeRemap = {0.3f, 0.7f};
    settings.threshold = 0.1f;
    settings.burnFraction = 0.01f;
}

static void ReadPhases(SceneObject& figure, const DataNode& line, float usualSeconds) {
    auto& model = figure.Add<LteModelSubController>();
    model.SetLerpPhaseDurationTarget(GardenLine::FloatAt(line, 1, usualSeconds));
    for (const DataNode& phase : line.Children()) {
        if (phase.Key() == "upwards") SpreadUpwards(figure, GardenLine::FloatAt(phase, 1, 1));
        // Other keys are passed over without a report, because "with" and "without" stand among
        // the same lines and are read later.
        if (phase.Key() != "phase") continue;
        model.phases.push_back({phase.Word(1)});
        for (const DataNode& material : phase.Children()) ReadMaterial(model.phases.back(), figure, material);
    }
}

// "with OBJECT PHASE [SHARE]" or "without ...", of an object that stands further up in the garden's file
static void ReadFadeRule(TriggeredFadeInOut& fade, const DataNode& line) {
    const auto& phases = fade.Get<LteModelSubController>()->phases;
    auto phase = std::ranges::find(phases, line.Word(2), &LteModelSubController::PhaseConfig::caption);
    // Searched for by name from the top of the garden, and at once, so the object has to exist
    // when this line is read.
    SceneObject* tracked =
        fade.object().GetInParents<GameView>(Inactive::Include)->object().FindDescendant(line.Word(1));
    if (!tracked || phase == phases.end()) return line.Report("there is no such object, or no such phase");
    // The phase is stored by its place in the list: the third phase with no share given becomes 2
    // and 1, which is the phase in full.
    fade.fadeRules.push_back(
        {*tracked, line.Key() == "with", {int(phase - phases.begin()), GardenLine::FloatAt(line, 3, 1)}});
}

static const RegisterGardenPart phases("phases", [](const GardenSite& site, const DataNode& line) {
    ReadPhases(site.object, line, 1);
    // Woken by hand, because the phases had to be read first.
    site.object.Add<LteModelSubControllerIntegration>().WakeNotify();
});

static const RegisterGardenPart fades("fades", [](const GardenSite& site, const DataNode& line) {
    ReadPhases(site.object, line, 5);
    auto& fade = site.object.Add<TriggeredFadeInOut>();
    for (const DataNode& rule : line.Children()) {
        if (rule.Key() == "with" || rule.Key() == "without") ReadFadeRule(fade, rule);
    }
    // Comes after the rules, which choose the state in which the figure starts.
    fade.WakeHandler();
});

}   // namespace game

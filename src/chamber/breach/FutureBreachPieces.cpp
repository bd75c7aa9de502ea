/*
 * Draws and moves the breach's figure: lines with a track and a light, groups that fill or
 * withdraw lines, layers that dissolve their skin, and cells whose halves light up, spin and
 * implode. A tween reads its start from the current state when it is made, so an action taken
 * midway goes on from what is shown. Actions on different channels can overlap. The spin is apart
 * from this: OnFrame turns a half for as long as its flag is set. A cell needs Capture before
 * ResetVisuals, which restores the recorded poses and colours.
 */
#include "chamber/breach/FutureBreachPieces.h"

#include "engine/animation/Tint.h"
#include "engine/render/Particles.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/motion/Rotators.h"
#include "tree/cinema/CinemaController.h"

using namespace engine;

namespace game {

// -- Lines

void FutureBreachLine::SetFill(float amount) {
    fillAmount = std::clamp(amount, 0.f, 1.f);
    MarkChanged();
}

void FutureBreachLine::SetBackgroundAmount(float amount) {
    backgroundAmount = std::clamp(amount, 0.f, 1.f);
    MarkChanged();
}

void FutureBreachLine::SetColor(const Color& newColor) {
    color = newColor;
    MarkChanged();
}

void FutureBreachLine::SetWidth(float factor) {
    width = factor;
    MarkChanged();
}

void FutureBreachLine::ResetVisuals() {
    color.reset();
    width = backgroundAmount = 1;
    SetFill(0);
}

void FutureBreachLine::Build(std::vector<Shape>& shapes) {
    if (backgroundAmount == 0 || width == 0) return;
    Color light = color.value_or(ownColor).WithAlpha(ownColor.a);
    auto draw = [&](float start, float end, const Color& shade, const LineLook& look) {
        LinePoint points[] = {{{glm::mix(from, to, start), 0}, ownWidth * width, shade},
                              {{glm::mix(from, to, end), 0}, ownWidth * width, shade}};
        AddLine(shapes, points, look);
    };
    draw(0, backgroundAmount, light.Faded(0.14f), {});
    // A reversed light grows from the far end, yet the track is measured from the near one. With a
    // fill of 0.3 and a track of 0.8, the light runs from 0.7 to 0.8; with a track of 0.6, its end
    // falls before its start and nothing is drawn.
    float start = reverse ? 1 - fillAmount : 0, end = std::min(start + fillAmount, backgroundAmount);
    if (end > start) draw(start, end, light, {.glow = light.Faded(0.35f), .glowWidth = ownWidth * width * 4});
}

static float AmountOf(const FutureBreachLine& line, bool background) {
    return background ? line.BackgroundAmount() : line.Fill();
}

// The step of a tween that takes a line from where it is to a target.
static auto Towards(FutureBreachLine& line, float target, bool background) {
    // The start is fixed here, when the step is made: from 0.4 to a target of 1, t = 0.5 gives
    // 0.7.
    return [line = Ref(line), start = AmountOf(line, background), target, background](float t) {
        if (!line) return;
        if (background) line->SetBackgroundAmount(std::lerp(start, target, t));
        else line->SetFill(std::lerp(start, target, t));
    };
}

std::vector<FutureBreachLine*> FutureBreachLineGroup::GetLines() const {
    std::vector<FutureBreachLine*> lines = object().GetAllInChildren<FutureBreachLine>(Inactive::Include);
    std::erase_if(lines, [this](const FutureBreachLine* line) {
        return line->object().GetInParents<FutureBreachLineGroup>(Inactive::Include) != this;
    });
    return lines;
}

void FutureBreachLineGroup::AnimateTo(float target, bool background, bool immediate) {
    StopDraw();
    std::vector<std::function<void(float)>> steps;
    for (FutureBreachLine* line : GetLines()) {
        // DrawOut leaves the tracks at 0, where no light can show, so filling first brings them
        // back whole.
        if (!background && target > 0) line->SetBackgroundAmount(1);
        steps.emplace_back(Towards(*line, target, background));
    }
    if (!immediate && settings.sequenceType != FutureBreachLineGroupSettings::SequenceType::Parallel)
        return DrawFrom(0, target, background);
    auto all = [steps](float t) {
        for (const auto& step : steps) step(t);
    };
    animations.Play(*this, 0, settings.drawDuration, settings.drawEase, all, immediate);
}

// Draws one line at a time, each for the full drawDuration, and goes on to the next when it ends.
// Lines already at the target cost no time: with fills of 1, 0, 1, 0 and a target of 1, only the
// second and fourth are drawn. The list is fetched anew at each call, so the index relies on the
// set of lines staying the same.
void FutureBreachLineGroup::DrawFrom(size_t index, float target, bool background) {
    std::vector<FutureBreachLine*> lines = GetLines();
    while (index < lines.size() && std::abs(AmountOf(*lines[index], background) - target) < 1e-6f) ++index;
    if (index >= lines.size()) return;
    animations.Play(*this, 0, settings.drawDuration, settings.drawEase, Towards(*lines[index], target, background),
                    false, [=, this] { DrawFrom(index + 1, target, background); });
}

// Unlike drawing and resetting, this also reaches the lines of inner groups.
void FutureBreachLineGroup::SetColor(const Color& color) {
    for (FutureBreachLine* line : object().GetAllInChildren<FutureBreachLine>(Inactive::Include)) line->SetColor(color);
}

void FutureBreachLineGroup::ResetVisuals() {
    StopDraw();
    for (FutureBreachLine* line : GetLines()) line->ResetVisuals();
}

// -- Layers

static const PropertyId DISSOLVE("_DissolveAmount");

float FutureBreachLayer::ReadDissolve() const { return ShownProperty(*redBG, DISSOLVE).value_or(Vector4(1)).x; }
void FutureBreachLayer::SetDissolve(float amount) { redBG->overrides.Set(DISSOLVE, amount); }

void FutureBreachLayer::MendSkin() {
    // A dissolve still running would change the amount again, and at its end switch the skin off.
    animations.Cancel(0);
    redBG->SetEnabled(true);
    SetDissolve(1);
}

void FutureBreachLayer::Run(Action action, bool immediate) {
    if (action == Action::DrawIn) {
        MendSkin();
        return drawLines->DrawTo(1, immediate);
    }
    drawLines->DrawOut(immediate);
    // The amount goes on from what is shown and ends at -1: from 1, it passes 0 at t = 0.5. Once
    // the tween is over, the renderer stays off until MendSkin.
    auto dissolve = [this, start = ReadDissolve()](float t) { SetDissolve(std::lerp(start, -1.f, t)); };
    animations.Play(*this, 0, settings.dissolveDuration, settings.dissolveEase, dissolve, immediate,
                    [this] { redBG->SetEnabled(false); });
}

// Sends out a copy of the outline that grows, fades and is then destroyed. The colour comes from
// the first point of echo, so echo must not be empty.
void FutureBreachLayer::EmitDiamond(const Vector3& worldPosition) {
    if (!IsActive()) return;
    auto& outline = object().AddChild("Breach diamond").Add<LineRenderer>();
    outline.order = redBG->order + 8;
    outline.SetLook({.isLoop = true, .additive = 1});
    outline.SetPoints(echo);
    outline.object().SetWorldPosition(worldPosition);
    diamonds.emplace_back(outline.object());
    auto spread = [this, &outline](float t) {
        outline.object().SetScale(std::lerp(1.f, settings.diamondExpansion, t));
        Color color = echo.front().color.Faded(1 - t);
        outline.SetColors(color, color);
    };
    // Each running diamond has a channel of its own, from 1 up, so that quick taps play side by
    // side; channel 0 belongs to the dissolve.
    animations.Play(outline, diamondChannel++, settings.diamondDuration, settings.diamondEase, spread, false,
                    [this, &outline] {
                        std::erase(diamonds, Ref(outline.object()));
                        outline.object().Destroy();
                    });
}

void FutureBreachLayer::EmitParticles() {
    if (!IsActive()) return;
    tapParticles->Stop();
    tapParticles->Play();
}

void FutureBreachLayer::StopAnimations() {
    animations.Stop();
    if (tapParticles) tapParticles->Stop(true);
    if (drawLines) drawLines->StopDraw();
    for (const Ref<SceneObject>& diamond : std::exchange(diamonds, {}))
        if (diamond) diamond->Destroy();
    diamondChannel = 1;
}

void FutureBreachLayer::ResetVisuals() {
    StopAnimations();
    drawLines->ResetVisuals();
    MendSkin();
}

// -- Cells

void FutureBreachCell::Capture() {
    // Takes what the actions move, turn or scale, apart from the split diamond, which ResetVisuals
    // simply sets to 0. Calling this again replaces the old poses and colours.
    poses = {FutureBreachPose(*bgDiamond), FutureBreachPose(outerLines->object())};
    for (int side : {0, 1}) {
        poses.emplace_back(*halves[side].root);
        poses.emplace_back(*halves[side].model);
        colors[side] = Tint(*halves[side].model).Get();
    }
}

void FutureBreachCell::ResetVisuals() {
    StopAnimations();
    for (const FutureBreachPose& pose : poses) pose.Restore();
    for (int side : {0, 1}) Tint(*halves[side].model).Set(colors[side]);
    for (const auto& lines : {outerLines, innerLines, splitLines}) lines->ResetVisuals();
    splitDiamond->SetScale(0);
}

void FutureBreachCell::StopAnimations() {
    animations.Stop();
    for (const auto& lines : {outerLines, innerLines, splitLines})
        if (lines) lines->StopDraw();
    // The spin is no tween, so stopping the animations does not end it, nor does IsAnimating count
    // it.
    spins = {};
}

bool FutureBreachCell::IsAnimating() const {
    return animations.IsAnimating() || outerLines->IsAnimating() || innerLines->IsAnimating() ||
           splitLines->IsAnimating();
}

void FutureBreachCell::OnFrame() {
    // The halves turn by equal amounts in opposite directions: a speed of 90 and a frame of 0.02 s
    // give 1.8 and -1.8 degrees.
    float degrees = settings.rootSpinSpeed * FrameTime::Real();
    if (spins[0]) TurnInPlace(*halves[0].root, AboutAxis(settings.spinAxis, degrees));
    if (spins[1]) TurnInPlace(*halves[1].root, AboutAxis(settings.spinAxis, -degrees));
}

void FutureBreachCell::Run(Action action, bool immediate) {
    switch (action) {
        case Action::DrawOuter: return outerLines->DrawTo(1, immediate);
        case Action::DrawInner: return innerLines->DrawTo(1, immediate);
        case Action::DrawSplit:
            splitLines->DrawTo(1, immediate);
            return Scale(SPLIT, *splitDiamond, 1, settings.drawDuration, settings.drawEase, immediate);
        case Action::ShrinkBGDiamond:
            return Scale(BACKGROUND, *bgDiamond, settings.diamondScale, settings.shrinkDuration, settings.shrinkEase,
                         immediate);
        case Action::LightL: return Light(0, immediate);
        case Action::LightR: return Light(1, immediate);
        // The spin starts together with the opening, not after it, and does so for an immediate
        // run too. CanSpin can hold it back.
        case Action::OpenAndSpin: Move(&Half::offsetRef, settings.openDuration * 4, immediate); return StartSpin();
        case Action::ImplodeL: return Implode(0, settings.implodeDuration, immediate);
        case Action::ImplodeR: return Implode(1, settings.implodeDuration, immediate);
        case Action::Realign: return Realign(nullptr, immediate);
    }
}

void FutureBreachCell::ShrinkOuterLines(bool immediate) {
    Scale(OUTER, outerLines->object(), settings.outerLineShrinkScale, settings.shrinkDuration, settings.shrinkEase,
          immediate);
}

void FutureBreachCell::PrepareForL2Out(bool immediate) {
    for (const auto& lines : {outerLines, innerLines, splitLines}) lines->DrawOut(immediate);
    Move(&Half::l2OffsetRef, settings.openDuration * 2, immediate);
}

// The pose is set at once in either case; `immediate` only decides whether the cinema effect
// plays. The spins are cleared as well, or the next frame would turn the roots away from rest
// again.
void FutureBreachCell::Realign(FutureBreachLayer* diamondEmitter, bool immediate) {
    spins = {};
    for (const Half& half : halves) half.root->SetRotation({1, 0, 0, 0});
    Move(&Half::alignedRef, Duration(), true);
    if (!immediate) cinema().MinorEffect();
    if (diamondEmitter) diamondEmitter->EmitDiamond(bgDiamond->WorldPosition());
}

void FutureBreachCell::ImplodeBoth(Duration duration, std::function<void()> done) {
    Implode(0, duration, false);
    // Both halves run equally long and this one starts last, so its end stands for both.
    Implode(1, duration, false, std::move(done));
}

void FutureBreachCell::Scale(int channel, SceneObject& target, float to, Duration duration, Easing ease, bool immediate,
                             std::function<void()> done) {
    auto step = [&target, from = target.Scale().x, to](float t) { target.SetScale(std::lerp(from, to, t)); };
    animations.Play(target, channel, duration, std::move(ease), step, immediate, std::move(done));
}

void FutureBreachCell::Light(int side, bool immediate) {
    Tint tint(*halves[side].model);
    auto step = [tint, from = tint.Get()](float t) { tint.Set(Mix(from, WHITE, t)); };
    animations.Play(*this, LIGHT + side, settings.lightDuration, settings.drawEase, step, immediate);
}

// Markers have the same parent as their model.
void FutureBreachCell::Move(Ref<SceneObject> Half::* marker, Duration duration, bool immediate) {
    for (int side : {0, 1}) {
        SceneObject &model = *halves[side].model, &goal = *(halves[side].*marker);
        // The start is fixed here but the goal is read at each step, so a marker that moves
        // meanwhile is still reached. Local values can be mixed because of the shared parent.
        auto step = [&model, &goal, place = model.Position(), turn = model.Rotation(), size = model.Scale()](float t) {
            model.SetPosition(glm::mix(place, goal.Position(), t));
            model.SetRotation(glm::slerp(turn, goal.Rotation(), t));
            model.SetScale(glm::mix(size, goal.Scale(), t));
        };
        animations.Play(model, MOVE + side, duration, settings.openEase, step, immediate);
    }
}

// Scale takes the root's current size as its start, so the root must have implodeRootScale before
// that call. The light tween is cancelled before the colour is set, since its next step would tint
// the model towards white again.
void FutureBreachCell::Implode(int side, Duration duration, bool immediate, std::function<void()> done) {
    const Half& half = halves[side];
    half.root->SetScale(settings.implodeRootScale);
    half.model->SetScale(settings.implodeMdlScale);
    animations.Cancel(LIGHT + side);
    Tint(*half.model).Set(settings.implodeColor);
    Scale(IMPLODE + side, *half.root, 0, duration, settings.implodeEase, immediate,
          [this, side, done = std::move(done)] {
              // A spinning half keeps turning while it shrinks, and stops only when its root has
              // reached 0.
              spins[side] = false;
              if (done) done();
          });
}

}   // namespace game

/*
 * Turns a number of taps into the state of the figure. The goal is cut into twenty stages and each
 * stage into five actions; a constant table says which layer or cells act, and a few extras hang
 * on the stage's index. A live tap starts its stage if it is the first one there, then runs the
 * actions that have fallen due. Restoring replays the same two steps for each stage reached, so a
 * change to either step alters both paths. Taps are refused until a restore has found the figure
 * complete.
 */
#include "chamber/breach/FutureBreachSequence.h"

#include "chamber/rules/FutureBreach.h"
#include "engine/render/Particles.h"

using namespace engine;

namespace game {

namespace {

using enum FutureBreachFigure::Place;
using enum FutureBreachFigure::Depth;
using enum FutureBreachCell::Action;
using enum FutureBreachLayer::Action;

// Each stage has five actions, spread over its taps.
constexpr int ACTIONS = 5;
// A turn with this place passes without an action. It must be tested before it is used as an
// index.
constexpr int NOBODY = -1;
constexpr int CARDINAL[] = {N, E, S, W, C}, DIAGONAL[] = {NE, SE, SW, NW}, ALL[] = {N, E, S, W, C, NE, SE, SW, NW};
// The first of the five actions stays empty, so the splits begin after the inner lines that start
// with the stage.
constexpr int DIAGONAL_AFTER_A_PAUSE[] = {NOBODY, NE, SE, SW, NW};

// The spans own nothing, so their arrays must live as long as the table. A part left out does
// nothing.
struct Stage {
    struct Layer {
        int depth;
        FutureBreachLayer::Action action;
    };
    struct Cells {
        std::span<const int> places;
        FutureBreachCell::Action action;
    };
    std::optional<Layer> layer{};
    Cells atStart{}, inTurn{};   // atStart acts on all its cells at once, inTurn on one with each action
};

// A row's position is its stage index. The constants below the table name rows by it and must move
// with them.
constexpr Stage STAGES[FutureBreachSequence::StageCount] = {
    {.layer = {{L3, DrawIn}}},
    {.layer = {{L2, DrawIn}}},
    {.layer = {{L1, DrawIn}}},
    {.inTurn = {CARDINAL, DrawOuter}},
    {.atStart = {CARDINAL, DrawInner}},
    {.inTurn = {DIAGONAL, DrawOuter}},
    {.atStart = {DIAGONAL, DrawInner}, .inTurn = {DIAGONAL_AFTER_A_PAUSE, DrawSplit}},
    {.inTurn = {CARDINAL, DrawSplit}},
    {.layer = {{L3, DrawOut}}},
    {.atStart = {ALL, ShrinkBGDiamond}},
    {.atStart = {DIAGONAL, LightL}},
    {.atStart = {DIAGONAL, LightR}},
    {.inTurn = {CARDINAL, LightL}},
    {.inTurn = {CARDINAL, LightR}},
    {.layer = {{L2, DrawOut}}},
    {.atStart = {ALL, OpenAndSpin}},
    {.inTurn = {DIAGONAL, ImplodeR}},
    {.inTurn = {DIAGONAL, ImplodeL}},
    {.layer = {{L1, DrawOut}}},
    {.inTurn = {CARDINAL, Realign}},
};
// Stages in which more happens than the table says.
constexpr int L3_OUT = 8, SHRINKING = 9, L2_OUT = 14, OPENING = 15, L1_OUT = 18, LAST = 19;

}   // namespace

// With 100 taps, taps 1 to 5 give index 0 and tap 6 gives 5 * 20 / 100 = 1.
int FutureBreachSequence::GetStageIndex(int click, int maximum) {
    return click < 1 ? -1 : std::min(LAST, (click - 1) * StageCount / std::max(maximum, StageCount));
}

// Rounding up makes the first tap of a stage act at once. If a stage has ten taps, one tap gives 1
// action, two still give 1, and three give 2; if it has one tap, that tap runs all five. The goal
// is at least twenty, so the length is never zero.
int FutureBreachSequence::TapActionCount(int stage, int clicks) const {
    int length = ClicksBefore(stage + 1) - ClicksBefore(stage);
    return (ACTIONS * std::clamp(clicks - ClicksBefore(stage), 0, length) + length - 1) / length;
}

std::optional<std::string> FutureBreachSequence::GetConfigurationError() const {
    auto isThere = [this](int place) { return place == NOBODY || figure.cells[place]; };
    for (int index = 0; index < StageCount; ++index) {
        const Stage& stage = STAGES[index];
        if ((stage.layer && !figure.layers[stage.layer->depth]) ||
            !std::ranges::all_of(stage.atStart.places, isThere) || !std::ranges::all_of(stage.inTurn.places, isThere))
            return fmt::format("Stage {} has an unassigned target.", index + 1);
    }
    return figure.MissingPiece();
}

bool FutureBreachSequence::IsComplete() const {
    auto moves = [](const auto& piece) { return piece->IsAnimating(); };
    return initialized && acceptedClicks >= TotalClicks() && std::ranges::none_of(figure.cells, moves) &&
           std::ranges::none_of(figure.layers, moves);
}

void FutureBreachSequence::StopAnimations() {
    animations.Stop();
    feedback.Stop();
    finale.Stop();
    // This also runs before the figure has been checked, so the particles may be missing.
    for (const auto& sparks : {figure.spikeParticles, figure.membraneParticles, figure.membraneParticlesLine})
        if (sparks) sparks->Clear();
}

void FutureBreachSequence::Initialize(double savedProgress, bool breachCompleted) {
    StopAnimations();
    runMaxClicks = std::max(settings.maxClicks, StageCount);
    acceptedClicks = FutureBreach::GetRestoredClickCount(savedProgress, runMaxClicks);
    activeStage = GetStageIndex(acceptedClicks, runMaxClicks);
    initialized = !GetConfigurationError();
    if (!initialized) return;
    for (const auto& layer : figure.layers) layer->ResetVisuals();
    for (const auto& cell : figure.cells) cell->ResetVisuals();
    finale.Reset(breachCompleted);
    finale.SetSpikeScale(0);
    // The action count is clamped to each stage, so earlier stages run in full and the last one in
    // part. After 38 of 100 taps, stages 0 to 6 are whole and stage 7 has split N, E and S.
    for (int index = 0; index <= activeStage; ++index) {
        StartStage(index, true, false);
        RunTapActions(index, 0, true, false);
    }
    // The replay passes through the opening stage, which sets the spikes' scale again.
    if (breachCompleted) finale.SetSpikeScale(0);
}

bool FutureBreachSequence::TryAdvance(bool simulateTap) {
    if (!initialized || !IsActive() || acceptedClicks >= TotalClicks()) return false;
    int stage = GetStageIndex(++acceptedClicks, TotalClicks());
    bool isAnswered = simulateTap || stage == LAST;
    // A tap can't skip a stage, because each has at least one tap. The start comes first, as the
    // turns build on it.
    if (std::exchange(activeStage, stage) != stage) StartStage(stage, false, isAnswered);
    RunTapActions(stage, acceptedClicks - 1, false, isAnswered);
    if (isAnswered) AnswerTap(stage);
    return true;
}

bool FutureBreachSequence::TryJumpToStage(int stageNumber) {
    if (stageNumber < 1 || stageNumber > StageCount || !IsActive()) return false;
    Initialize(0, false);
    // The first call has taken up the current goal, which this percentage is reckoned from. For
    // stage 9 of 100 taps it is 40, and the tap that follows is the 41st.
    Initialize(ClicksBefore(stageNumber - 1) * 100.0 / TotalClicks(), false);
    return TryAdvance();
}

void FutureBreachSequence::StartStage(int index, bool immediate, bool simulateTap) {
    const Stage& stage = STAGES[index];
    if (stage.layer) {
        FutureBreachLayer& layer = *figure.layers[stage.layer->depth];
        if (index == L3_OUT || index == L2_OUT) layer.drawLines->SetColor({0, 1, 1, 1});
        layer.Run(stage.layer->action, immediate);
    }
    for (int place : stage.atStart.places) figure.cells[place]->Run(stage.atStart.action, immediate);

    // The table shrinks the diamonds of all the cells; only these five lose their outer lines as
    // well.
    if (index == SHRINKING)
        for (int place : CARDINAL) figure.cells[place]->ShrinkOuterLines(immediate);
    if (index == L2_OUT)
        for (const auto& cell : figure.cells) cell->PrepareForL2Out(immediate);
    if (index == OPENING) {
        figure.spikeParticles->Play();
        animations.Play(
            *this, 0, 1_s, Linear, [this](float t) { finale.SetSpikeScale(std::max(t, 1e-3f)); }, immediate);
        if (simulateTap) figure.layers[L1]->EmitParticles();
    }
}

void FutureBreachSequence::RunTapActions(int index, int previousClicks, bool immediate, bool simulateTap) {
    const Stage::Cells& inTurn = STAGES[index].inTurn;
    // The turns run from those already done to those now due, which may be none or several for one
    // tap.
    for (int turn = TapActionCount(index, previousClicks); turn < TapActionCount(index, acceptedClicks); ++turn) {
        if (index == L2_OUT && (turn == 1 || turn == 2))
            for (int place : turn == 1 ? std::span<const int>(DIAGONAL) : CARDINAL) figure.cells[place]->StartSpin();
        // Lists of four places leave the fifth action empty.
        if (turn >= std::ssize(inTurn.places) || inTurn.places[turn] == NOBODY) continue;
        FutureBreachCell& cell = *figure.cells[inTurn.places[turn]];
        // Only the last stage realigns, and a live tap there is always answered, so the quiet form
        // occurs only in a replay.
        if (inTurn.action == Realign) cell.Realign(simulateTap ? figure.layers[L1].Get() : nullptr, !simulateTap);
        else cell.Run(inTurn.action, immediate);
    }
}

void FutureBreachSequence::AnswerTap(int index) {
    if (index < L3_OUT) feedback.MinorGlitch();
    else if (index < L2_OUT) feedback.MedGlitch();
    else feedback.MajorGlitch();

    // The order must match the values of Depth, which index it.
    const std::array bands{settings.l3, settings.l2, settings.l1};
    int depth = index <= L3_OUT ? L3 : index < L2_OUT ? L2 : L1;
    if (index != LAST) figure.layers[depth]->EmitDiamond();
    figure.layers[depth]->EmitParticles();
    feedback.EmitMembraneParticles(bands[depth], index == L1_OUT);
    feedback.FlashMembranes();
    // The tap that draws out L2 already throws its particles from L1, but its pulses keep the
    // weaker band of L2.
    const FutureBreachSequenceSettings::Band& band = bands[index == L2_OUT ? L2 : depth];
    feedback.PulseBloom();
    feedback.PulseFisheye(band);
    feedback.PulseVortex(band);
    feedback.PulseVignette(band);
}

}   // namespace game

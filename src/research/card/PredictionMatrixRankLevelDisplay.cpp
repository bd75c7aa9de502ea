/*
 * Shows a rank and a level and pulses what has risen since the last values. SetValues compares the
 * new pair with the one it has kept and starts PulseRank or PulseLevel, whose tweens are held as
 * members so that OnDisable can finish them. The texts change at once, and the motion is only
 * added on top.
 */
#include "research/card/PredictionMatrixRankLevelDisplay.h"

#include "research/card/MatrixLook.h"
#include "research/rules/PredictionMatrixPalette.h"

using namespace engine;

namespace game {

using Display = PredictionMatrixRankLevelDisplay;

constexpr Color BADGE = Color::Hex(0x9fc4dc, 0.16f);
constexpr float PulseStartScale = 0.88f;

Display& Display::AddTo(SceneObject& parent) {
    SceneObject& object = AddRect(parent, "rank and level").PlaceAt(CENTER, {0, 0}, {106, 24}).object();
    return object.Add<Display>([&](Display& display) {
        display.rankBadge = MatrixLook::AddPatch(object, "badge", {44, 24}, 12);
        display.rankBadge->rect().SetAnchoredPosition({-31, 0});
        display.rankBadge->SetColor(BADGE);
        SceneObject& badge = display.rankBadge->object();
        display.rankText = MatrixLook::AddLine(badge, 13, true, CENTER, {0, 0}, {42, 22});
        display.rankUpRing = MatrixLook::AddPatch(badge, "ring", {44, 24}, 12);
        display.rankUpRing->SetStyle(
            {.top = CLEAR, .bottom = CLEAR, .radius = 12, .border = matrixPalette().pulseColor, .borderWidth = 2});
        // The ring is there from the start but can't be seen until PulseRank raises its alpha.
        display.rankUpRing->object().Add<CanvasGroup>().SetAlpha(0);

        display.levelHolder = AddRect(object, "level").PlaceAt(CENTER, {25, 0}, {56, 24}).object();
        display.levelText = MatrixLook::AddLine(*display.levelHolder, 13, false, TOP, {0, 1}, {60, 18});
        display.currentLevelProgressFill =
            Look::AddBar(*display.levelHolder, matrixPalette().normalLevelProgressColor, 3);
        // AddBar returns the fill, so it is the parent, the whole bar, that gets its place here.
        RectOf(*display.currentLevelProgressFill->object().Parent()).PlaceAt(BOTTOM, {0, 1}, {48, 3});
    });
}

void Display::SetValues(int rank, int level, int maximumLevel) {
    rank = std::max(rank, 1);
    level = std::max(level, 0);
    rankText->SetText(showRefineIcon ? fmt::format("{} {}", MatrixLook::REFINE_ICON, rank) : std::to_string(rank));
    // The maximum is never shown below the level: level 12 of 10 reads 12/12.
    levelText->SetText(fmt::format("{}/{}", level, std::max(maximumLevel, level)));
    // The pair is kept even while the display is inactive, so a rise in that time isn't pulsed
    // later. The first values have nothing to compare with and don't pulse either.
    auto before = std::exchange(displayed, {{rank, level}});
    if (!before || !IsActive()) return;
    // The rank is asked first because a new rank may bring the level down: from rank 1, level 10
    // to rank 2, level 0 is still a rise.
    if (rank > before->first) PulseRank();
    else if (level > before->second) PulseLevel();
}

void Display::PulseLevel() {
    levelSwell = MatrixLook::Play(*levelHolder, {PulseStartScale, 1.12f, PULSE_PEAK, OutBack}, PULSE);
    levelFlash = MatrixLook::Flash(*levelText, matrixPalette().pulseColor, Look::TEXT, PULSE);
}

void Display::PulseRank() {
    constexpr float RING_END_SCALE = 1.45f;
    // The level swells along with the rank, so SetValues needs to start only one of the two.
    PulseLevel();
    rankSwell = MatrixLook::Play(rankBadge->object(), {PulseStartScale, 1.2f, PULSE_PEAK, OutBack}, PULSE);
    rankFlash = MatrixLook::Flash(*rankBadge, matrixPalette().pulseColor, BADGE, PULSE);
    // A ring that already grows is left to end its way, while the badge and the level have started
    // their pulse anew.
    if (ringGrowth.IsRunning()) return;
    auto grow = [this](float t) {
        rankUpRing->object().SetScale(std::lerp(1.f, RING_END_SCALE, OutQuad(t)));
        rankUpRing->Get<CanvasGroup>()->SetAlpha(1 - t * t);
    };
    grow(0);   // the ring stands around the badge until it grows
    // The ring waits for the peak of the swell, 0.34 * 0.55 = 0.187 seconds. With its own 0.8 that
    // makes the 0.987 of RankUpAnimationDuration, which has to change along with this line.
    ringGrowth = Drive(*rankUpRing, RING, grow).Delay(PULSE * PULSE_PEAK).InRealTime();
}

// A tween that is finished leaves its part as it looks at rest.
void Display::OnDisable() {
    for (Tween* tween : {&levelSwell, &levelFlash, &rankSwell, &rankFlash, &ringGrowth}) tween->Finish();
}

}   // namespace game

/*
 * Lays out the visible parts of a research unit and repaints the plainer of its two looks. Build
 * makes what both looks share, the press surface, the words and the tier display, and then lets
 * BuildCard or BuildRow add the rest. The card lends those shared parts to a presentation
 * component, while the row keeps a ring, a slider and a header of its own, which ShowRow colours
 * from the palette and the unit's state flags. The parts of one look stay null in the other, so
 * ShowRow may run only on a row.
 */
#include "core/SoundId.h"
#include "research/card/MatrixLook.h"
#include "research/card/PredictionMatrixCardPresentation.h"
#include "research/card/PredictionMatrixHeaderParticles.h"
#include "research/card/PredictionMatrixRankLevelDisplay.h"
#include "research/card/PredictionMatrixUnit.h"
#include "research/rules/PredictionMatrixPalette.h"

using namespace engine;

// What PredictionMatrixUnit is made of: words on the left, rings on the right.
namespace game {

using namespace MatrixLook;

// Both looks depend on RING: it sizes the card's rings and the row's button text, and the
// description keeps RING + 22 = 110 free for them.
constexpr float LEFT_EDGE = 16, RING = 88;

// The definition must be set before this runs, because BuildCard asks it for the icon.
void PredictionMatrixUnit::Build(Form form) {
    object().Add<LayoutElement>().SetPreferredHeight(HEIGHT);
    background = object().Add<Image>();
    background->SetStyle(
        {.bottom = WHITE.Times(0.72f), .radius = Look::BUTTON_RADIUS, .border = Look::RowGlass().border});
    button = Look::MakePressable(object(), [this] { OnButton_SetResearch(); }, "buttonTap"_sound).Button();

    iconBackground = AddPatch(object(), "holder's mark", {}, 2);
    iconBackground->rect().PlaceAt(TOP_LEFT, {6, -13}, {3, 14});
    descriptionText = Look::AddName(object(), "");
    Look::KeepToOneLine(*descriptionText, Look::SMALLEST_SIZE);
    Look::PlaceLine(descriptionText->rect(), 10, 20, LEFT_EDGE, RING + 22);
    // The row is exactly as wide as its two parts, 88 for the multiplier and 106 for the tier
    // display, which makes 194. Change the three numbers together.
    SceneObject& standing = Look::AddRow(object(), "standing", 0);
    RectOf(standing).PlaceAt(TOP_LEFT, {LEFT_EDGE, -34}, {194, 28});
    multiplierText = MatrixLook::AddLine(standing, 22, true, TOP_LEFT, {0, 0}, {88, 28});
    multiplierText->object().Add<LayoutElement>().SetPreferred({88, 28});
    rankLevelDisplay = PredictionMatrixRankLevelDisplay::AddTo(standing);
    rankLevelDisplay->object().Add<LayoutElement>().SetPreferred({106, 24});
    Look::RunAsRead(standing);
    levelsUntilPromotionText = MatrixLook::AddLine(object(), 12, false, TOP_LEFT, {LEFT_EDGE, -66}, {190, 16});
    levelsUntilPromotionText->SetColor(Look::NOTE);

    // The shared parts have to exist by now, since BuildCard hands them on to the presentation.
    form == Form::Card ? BuildCard() : BuildRow();
    // A point without size, 14 in from the top right corner. Both looks need it, because
    // SuggestionAnchor dereferences it without a check.
    suggestionAnchor = AddRect(object(), "suggestion").PlaceAt(TOP_RIGHT, {-14, -14}, {0, 0}).object();
}

void PredictionMatrixUnit::BuildCard() {
    cardPresentation = object().Add<PredictionMatrixCardPresentation>([&](PredictionMatrixCardPresentation& card) {
        card.background = background;
        card.effectLabel = descriptionText;
        card.multiplier = multiplierText;
        card.tierLabel = rankLevelDisplay->rankText;
        card.AddRings(AddRect(object(), "ring place").PlaceAt(RIGHT, {-8, -3}, Vector2(RING)).object(), RING);
        card.SetIcon(definition->GetTooltipIcon());

        SceneObject& row = *(card.countdowns = Look::AddRow(object(), "countdowns", 6));
        RectOf(row).PlaceAt(BOTTOM_LEFT, {LEFT_EDGE, 10}, {190, 18});
        // The fixed width keeps the second ring in place while the digits of the first time
        // change.
        auto addTime = [&]() -> Label& {
            Label& time = Look::AddPlain(row, 13);
            time.object().Add<LayoutElement>().SetPreferredWidth(68);
            return time;
        };
        card.miniPredictionRing = PredictionRings::AddTo(row, 14);
        card.predictionTime = addTime();
        card.miniRefinementRing = PredictionRings::AddTo(row, 14);
        card.maximumTime = addTime();
        // Two rings of 14 and two times of 68 take 164 of the 190. The flexible gap takes up what
        // the spacing leaves, so the pairs stay together.
        AddRect(row, "gap").object().Add<LayoutElement>().SetFlexible({1, LayoutElement::UNSET});
        Look::RunAsRead(row);
        // This label lies on the same 190 by 18 spot as the countdowns, so the two must not be
        // shown together.
        card.maximumBoostLabel = MatrixLook::AddLine(object(), 13, true, BOTTOM_LEFT, {LEFT_EDGE, 10}, {190, 18});

        card.activeBorder = AddPatch(object(), "border", {}, 0);
        card.activeBorder->rect().Fill();
        card.activeBorder->SetStyle(
            {.top = CLEAR, .bottom = CLEAR, .radius = Look::BUTTON_RADIUS, .border = WHITE, .borderWidth = 1.5f});
        card.activeBorder->object().Add<CanvasGroup>();
    });
}

void PredictionMatrixUnit::BuildRow() {
    Image& header = AddPatch(object(), "header", {}, Look::BUTTON_RADIUS);
    header.rect().SetAnchors(TOP_LEFT, TOP_RIGHT).SetPivot(TOP).SetSizeDelta({0, 34});
    header.SetColor(matrixPalette().MatrixAccent().WithAlpha(0.25f));
    // The header is made after the shared words and would cover them if it stayed in front.
    header.object().MoveToBack();
    headerParticles = PredictionMatrixHeaderParticles::AddTo(header, 14);
    headerParticles->followsIcons = true;
    // With 68 the rings are above the small limit of 30 in PredictionRings::AddTo, so they have a
    // middle for the icon.
    radialProgress = PredictionRings::AddTo(object(), 68);
    RectOf(radialProgress->object()).PlaceAt(BOTTOM_RIGHT, {-12, 7}, {68, 68});
    researchButtonText = MatrixLook::AddLine(object(), 13, true, TOP_RIGHT, {-12, -10}, {RING, 18});
    slider = Look::AddBar(object(), WHITE, 6);
    // The slider is the fill inside the bar, so the whole bar is placed through the fill's parent.
    RectOf(*slider->object().Parent()).PlaceAt(BOTTOM_LEFT, {LEFT_EDGE, 16}, {190, 6});
}

void PredictionMatrixUnit::ShowRow(float progress) {
    const PredictionMatrixPalette& palette = matrixPalette();
    // Readiness wins over focus: a focused unit that can be promoted gets the maximum colour on
    // ring and slider, while its background below still follows the focus.
    Color fill = isPromotionReady ? palette.maximumRadialProgressColor
                 : isFocused      ? palette.activeFill
                                  : palette.inactiveFill;
    // The outer ring is on by default in RingState, so the row has to switch it off.
    radialProgress->Show({.showsPrediction = true,
                          .prediction = progress,
                          .predictionColor = fill,
                          .showsRefinement = false,
                          .trackColor = isFocused ? palette.inactiveFill : palette.inactiveTrackColor,
                          .centerColor = isFocused ? palette.activeCenterColor : palette.inactiveBackground,
                          .icon = definition->GetTooltipIcon()});
    slider->SetFillAmount(progress);
    Look::SetBarColor(*slider, fill);
    background->SetColor(isFocused ? palette.activeBackground : palette.inactiveBackground);
    Look::SetBarColor(*rankLevelDisplay->currentLevelProgressFill,
                      isPromotionReady ? palette.maximumLevelProgressColor : palette.normalLevelProgressColor);
    multiplierText->SetColor(isFocused ? palette.selectedMultiplierTextColor : palette.multiplierColor);
    headerParticles->SetResearching(isFocused);
}

}   // namespace game

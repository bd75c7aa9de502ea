/*
 * Shows the running research as an icon, a striped bar and two countdowns, or an idle display with
 * moving dots. OnFrame scrolls the stripes and calls Refresh every quarter of a second. Changes of
 * research state, palette or language only make the next refresh due at once, whereas a level-up
 * refreshes immediately. Refresh reads the active unit anew each time, and ShowTimes rewrites the
 * labels only when a shown second has changed.
 */
#include "research/panel/PredictionMatrixActivityBar.h"

#include "engine/base/Clocks.h"
#include "research/card/MatrixLook.h"
#include "research/card/PredictionMatrixIconAnimator.h"
#include "research/rules/PredictionMatrix.h"
#include "research/rules/PredictionMatrixLocalization.h"
#include "research/rules/PredictionMatrixPalette.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "text/Localization.h"
#include "ui/kit/Stripes.h"

using namespace engine;

namespace game {

using ActivityBar = PredictionMatrixActivityBar;
using Definitions = PredictionMatrixResearchDefinitions;
using Manager = PredictionMatrixResearchManager;
namespace Texts = PredictionMatrixLocalization;

ActivityBar& ActivityBar::AddTo(SceneObject& parent) {
    // The bar starts at 34 + 12 = 46. Of the height of 46, margins of 24 and 6 leave 16 for the
    // track, and the times get 20 above it.
    constexpr float HEIGHT = 46, ICON = 34, BAR_FROM = ICON + 12;
    SceneObject& object = AddRect(parent, "activity").object();
    object.Add<LayoutElement>().SetMin({0, HEIGHT}).SetPreferredHeight(HEIGHT);
    return object.Add<ActivityBar>([&](ActivityBar& bar) {
        bar.iconAnimator = PredictionMatrixIconAnimator::AddTo(object, Definitions::MatrixIcon(), ICON);
        RectOf(bar.iconAnimator->object()).SetAnchors(LEFT).SetAnchoredPosition({ICON / 2 + 2, 0});
        bar.track = MatrixLook::AddPatch(object, "track", {}, 8);
        bar.track->rect().Fill({.left = BAR_FROM, .top = 24, .bottom = 6});
        // The stripes sit in a clipped window of their own, so Refresh can shorten the bar by the
        // clip's margin alone.
        SceneObject& window = AddRect(bar.track->object(), "window").object();
        window.Add<Clip>().SetRadius(8);
        bar.stripedFill = &AddRect(window, "stripes").object().Add<Stripes>();
        SceneObject& times = Look::AddRow(object, "times");   // at the two ends of the bar, in every language
        RectOf(times).Fill({.left = BAR_FROM, .top = 2, .bottom = HEIGHT - 22});
        bar.currentPredictionText = Look::AddPlain(times, 14, Look::TEXT, true);
        AddRect(times, "gap").object().Add<LayoutElement>().SetFlexible({1, LayoutElement::UNSET});
        bar.timeToMaximumText = Look::AddPlain(times, 14, Look::NOTE);
    });
}

void ActivityBar::OnCreate() {
    // Forgetting the shown times forces the labels to be written again, even if the seconds are
    // the same. The work waits for the next frame, so several changes at once cost one refresh.
    auto refresh = [this] {
        shownTimes.reset();
        nextRefresh = 0;
    };
    for (Event<>* change :
         {&Manager::ResearchStateChanged, &PredictionMatrixPalette::OnChanged, &localization().OnLanguageChanged})
        change->Connect(this, refresh);
    Manager::ActiveResearchLeveledUp.Connect(this, [this] {
        Refresh();   // the last level of a tier ends the scanning, and with it a turn that has begun
        iconAnimator->PlayResearchLevelUp();
    });
}

void ActivityBar::OnFrame() {
    constexpr float STRIPES_A_SECOND = 1.75f;
    if (clocks().RealTime() >= nextRefresh) Refresh();
    if (isResearchActive) stripedFill->Scroll(STRIPES_A_SECOND * float(clocks().RealDeltaTime()));
}

void ActivityBar::Refresh() {
    constexpr double INTERVAL = 0.25, DOT_SECONDS = 0.5;
    constexpr std::array DOTS = {"\u00a0", ".", "..", "..."};
    nextRefresh = clocks().RealTime() + INTERVAL;
    const PredictionMatrixPalette& palette = matrixPalette();
    auto unit = research().ActiveResearch();
    isResearchActive = unit.has_value();

    Color stripes = unit ? PredictionMatrix::GetHolderDefinition(*unit).SectionColor() : palette.activityInactiveStripe;
    stripedFill->SetColor(stripes);
    track->SetColor(unit ? Mix(stripes, BLACK, 0.55f) : palette.activityInactiveTrack);
    // With a progress of 0.25 on a track 200 wide, the clip below cuts 150 from the right. Without
    // a unit it cuts the full width, and no stripes are seen.
    float fill = unit ? research().GetProgressToMaximum(*unit) : 0;
    // The stripes keep their size, however full the bar is.
    stripedFill->object().Parent()->Get<Clip>()->SetMargins({.right = (1 - fill) * track->rect().Width()});
    iconAnimator->SetScanning(isResearchActive);
    iconAnimator->sourceImage->SetSprite(unit ? Definitions::TryGet(*unit)->GetTooltipIcon()
                                              : Definitions::MatrixIcon());
    // White leaves the unit's icon in its own colours; the idle icon takes the inactive stripe
    // colour.
    iconAnimator->sourceImage->SetColor(unit ? WHITE : stripes);

    if (unit) return ShowTimes(research().GetRemainingTime(*unit), research().GetEstimatedTimeToMaximum(*unit, {}));
    // Otherwise, research that starts with the same times as the last would leave the dots
    // standing.
    shownTimes.reset();
    // At 3.2 seconds the step is 6, and 6 % 4 = 2 picks two dots. A refresh comes twice in each
    // step of half a second.
    for (auto& label : {currentPredictionText, timeToMaximumText})
        label->SetText(DOTS[size_t(clocks().RealTime() / DOT_SECONDS) % DOTS.size()]);
}

// Each time is rounded by itself, so that both tick at the same moment.
void ActivityBar::ShowTimes(Duration remaining, Duration laterLevels) {
    // If the later levels take 10.4 seconds, rounding the plain sum would make the second label
    // tick 0.4 seconds apart from the first.
    std::pair times{Texts::WholeSeconds(remaining), Texts::WholeSeconds(remaining) + Texts::WholeSeconds(laterLevels)};
    // Stores the new pair and compares the old one. An empty optional equals no pair, so the texts
    // are written after every reset.
    if (std::exchange(shownTimes, times) == times) return;
    currentPredictionText->SetText(Texts::FormatExactly(times.first));
    timeToMaximumText->SetText(Texts::FormatExactly(times.second));
}

}   // namespace game

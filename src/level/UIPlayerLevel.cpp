/*
 * Builds the card that shows the level, the way to the next one and the time it will take, and
 * opens the popups that explain them. Three timers share secondsLeft and hasRate: every 30 s they
 * are estimated anew, every second the time is counted down, and every 0.1 s the texts and the bar
 * are brought up to date. A level-up or an update of the Calculator also calls for a new estimate.
 */
#include "level/UIPlayerLevel.h"

#include "core/ConstantColors.h"
#include "economy/Calculator.h"
#include "level/rules/PlayerLevel.h"
#include "prestige/engine/EngineLook.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "text/TextCache.h"
#include "ui/UIManager.h"
#include "ui/kit/Refresher.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using namespace EngineLook;
using LocalizedUiText::Format;

constexpr double DAY = 86'400;

static void ExplainEstimate() {
    ui().ShowDecisionPanel({.bodyText = "rr_est_time_info",
                            .buttonParams = {{.color = Look::MAIN, .text = "w_ok"}},
                            .pause = false,
                            .dismissOnBackgroundTouch = true,
                            .showRuzizudedPopup = true});
}

void UIPlayerLevel::AddTo(SceneObject& column) {
    // Build has to come before OnEnable, which uses the bar and the button that it makes.
    AddCard(column, "player level").Add<UIPlayerLevel>([](UIPlayerLevel& panel) { panel.Build(); });
}

void UIPlayerLevel::Build() {
    SceneObject& head = Look::AddRow(object(), "head");
    levelText = Stretched(Restyle(Look::AddName(head, ""), 22, Look::TEXT));
    AddInfoButton(head, "level info", ShowComplexityPopup);
    entropyProgressFill = Look::AddBar(object(), Look::BEYOND, 10);
    SceneObject& amounts = Look::AddRow(object(), "amounts");
    progressText = Stretched(Look::AddNote(amounts, ""));
    earnText = Look::AddNote(amounts, "");
    Look::RunAsRead(amounts);
    SceneObject& estimate = Look::AddRow(object(), "estimate");
    etaText = Stretched(Look::AddNote(estimate, ""));
    etaInfoButton = AddInfoButton(estimate, "estimate info", ExplainEstimate).object();

    RefreshEvery(object(), 30_s, [this] { UpdateInternalTimespan(); });
    RefreshEvery(object(), 1_s, [this] { DecrementTimespan(); });
    RefreshEvery(object(), 0.1_s, [this] { Refresh(); });
    PlayerLevel::OnLevelUp.Connect(this, [this] { UpdateInternalTimespan(); });
    Calculator::OnUpdate.Connect(this, [this] { UpdateInternalTimespan(); });   // a chip that is spent changes the rate
}

void UIPlayerLevel::OnEnable() {
    // Set at once, so that the bar doesn't glide up from an old amount when the panel opens.
    entropyProgressFill->SetFillAmount(PlayerLevel::GetNormalizedProgress());
    // Only now: while the player looks, the button neither comes nor goes.
    etaInfoButton->SetActive(PlayerLevel::SecondsToNextLevel() >= 4 * DAY);
}

void UIPlayerLevel::UpdateInternalTimespan() {
    // Without a gain this is the missing experience and not a time, so secondsLeft may be shown
    // only while hasRate is true.
    secondsLeft = PlayerLevel::SecondsToNextLevel();
    hasRate = PlayerLevel::xpGainedPerSec() > 0;
}

void UIPlayerLevel::DecrementTimespan() {
    // May end just below zero: 0.4 becomes -0.6 and stays there, which EtaText shows as less than
    // one second.
    if (secondsLeft > 0) secondsLeft -= 1;
    // Without a rate it looks again every second, so that new income shows soon. Near the goal it
    // does so too, where a wrong estimate would stand out. The bar is logarithmic: at level 1 it
    // runs from 1e6 to 1e7, so 0.95 is reached at about 8.9e6.
    if (!hasRate || PlayerLevel::GetNormalizedProgress() > 0.95f) UpdateInternalTimespan();
}

void UIPlayerLevel::Refresh() {
    levelText->SetText(Format("level_reached", PlayerLevel::GetCurrentLevelString()));
    // The separator closes one unbroken part and opens the next, so the line can break around the
    // slash but not inside an amount.
    FractionOf unbroken{PlayerLevel::GetExpProgress(), PlayerLevel::GetExpGoal(), "</nobr> / <nobr>"};
    progressText->SetText("<nobr><sprite=101>" + unbroken.Text() + "</nobr>");
    // Starts from where the bar stands, since the next refresh comes before these 0.25 s are over.
    filling =
        DriveValue(*entropyProgressFill, entropyProgressFill->GetFill().amount, PlayerLevel::GetNormalizedProgress(),
                   0.25_s, [&bar = *entropyProgressFill](float now) { bar.SetFillAmount(now); });
    earnText->SetText(Readable(PlayerLevel::xpGainedPerSec()) + LocalizedTime::PerSecond());
    etaText->SetColor(hasRate ? Look::NOTE : Color(1, 0, 0));
    etaText->SetText(hasRate ? Format("simpanel_eta", EtaText(secondsLeft))
                             : LocalizedCase::ToUpperLocalized(Format("simpanel_notactive")));
}

std::string UIPlayerLevel::EtaText(BigNumber seconds) {
    if (seconds < 0) return "<1" + LocalizedTime::OfCountdowns().Seconds;
    if (seconds >= 36'501 * DAY) return Format("simpanel_longtime");
    // The longer the time, the smaller this number: 40 days give 1, 25 hours give 2 and one hour
    // gives 3. The largest limit has to be tested first.
    return LocalizedTime::Format(BigTimeSpan::FromSeconds(seconds),
                                 seconds >= 31 * DAY ? 1
                                 : seconds >= DAY    ? 2
                                                     : 3,
                                 " ", LocalizedTime::OfCountdowns());
}

void UIPlayerLevel::ShowComplexityPopup() {
    FractionOf way{PlayerLevel::GetExpProgress(), PlayerLevel::GetExpGoal()};
    ui().ShowDecisionPanel({.headerText = "level_header",
                            .bodyText = Format("a_simulation_level_info", PlayerLevel::currentLevel() + 1, way.Text()),
                            .spriteURL = "sprites/ui/simScore",
                            .spriteColor = Constants::COLOR_COMPLEXITY_BRIGHT,
                            .spriteHeight = 128,
                            .buttonParams = {{.color = Look::MAIN, .text = "w_gotit"}}});
}

// Doesn't check whether it was shown before; ExplainLevelsOnce does that for its own calls.
void UIPlayerLevel::ShowTutorialPopup() {
    "achievement_tut_simlevel_trigger"_item->SetOwned(1);
    ui().ShowDecisionPanel({.headerText = "sim_popup_7",
                            .bodyText = Format("sim_popup_7_desc", PlayerLevel::currentLevel()),
                            .spriteURL = "ui/welcomeBackSheet/page_3",
                            .spriteHeight = 128,
                            .buttonParams = {{.color = Look::DISMISS, .text = "w_ok"}},
                            .pause = false});
}

}   // namespace game

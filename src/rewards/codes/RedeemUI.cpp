/*
 * Shows the form in which a code is typed and the panels that report what came of it. The form
 * passes the text to RedeemCodes::CheckCode and then just watches IsRequesting to lock its button
 * and count the wait. The outcome comes in separately through ShowOutcome: a grant closes the form
 * and shows the reward, a promotion saves and loads anew, and the other results put a failure
 * panel up while the form stays.
 */
#include "rewards/codes/RedeemUI.h"

#include "rewards/boxes/RewardTiles.h"
#include "save/SaveSystem.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "text/TextCache.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using enum RedeemCodes::Result;
using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

// Set by OpenRedeemUI and tested before use, as the player may have closed the form in the
// meantime.
Lasting<Ref<UIDecisionPanel>> view;

class RedeemUI final : public Component {
public:
    Ref<TextField> codeInput;
    Ref<UIButtonBase> confirmationButton;
    Ref<Label> statusText;

    // The normalized code serves just to test for emptiness, so text of which nothing remains
    // sends no request. CheckCode gets the text as typed.
    void CheckCode() {
        if (!RedeemCodes::NormalizeCode(codeInput->Text()).empty()) RedeemCodes::CheckCode(codeInput->Text());
    }

    void OnStart() override {
        codeInput->OnSubmit.Connect(this, [this](const std::string&) { CheckCode(); });
        pointers().Select(&codeInput->object());
    }

    // A dot for each second of waiting.
    void OnFrame() override {
        bool isRequesting = RedeemCodes::IsRequesting();
        // True in the first frame after a request has ended, so the field is cleared once. It has
        // to stand before the next line, which sets `waited` back to 0.
        if (!isRequesting && waited > 0) codeInput->SetText("");
        waited = isRequesting ? waited + clocks().RealDeltaTime() : 0;
        confirmationButton->Button()->SetInteractable(!isRequesting);
        // Rounding up gives the first dot as soon as waiting begins: 0.2 seconds show one dot, 3.1
        // show four. The timeout caps the row of dots.
        status.UpdateText(*statusText, int(std::min(std::ceil(waited), RedeemCodes::REQUEST_TIMEOUT_SECONDS)));
    }

private:
    double waited = 0;
    TextCache<int> status{[](int dots) {
        return dots == 0 ? LocalizedUiText::Get("w_code_confirm")
                         : LocalizedUiText::Get("w_code_process") + std::string(size_t(dots), '.');
    }};
};

// Registers the form under its name when the program's static objects are made. OpenRedeemUI finds
// it by the same name, so the two strings must match.
const RegisterTemplate redeem("ui/RedeemUI", [](SceneObject& parent) -> SceneObject& {
    SceneObject& object = Look::AddColumn(parent, "RedeemUI", 14);
    object.Add<RedeemUI>([&](RedeemUI& form) {
        form.codeInput = Look::AddTextField(object, "code", "w_code_placeholder");
        form.confirmationButton = Look::AddButton(object, "w_code_confirm", Look::MAIN, [&form] { form.CheckCode(); });
        // This is the button's own label, so the caption itself turns into the progress text.
        // Inactive labels are included in the search in case the button isn't active yet.
        form.statusText = form.confirmationButton->object().GetInChildren<Label>(Inactive::Include);
    });
    return object;
});

// Gives either a text key or, for WrongSim, a finished sentence; the panel's body takes both.
std::string FailureText(const RedeemCodes::Outcome& outcome) {
    switch (outcome.result) {
        case Clue: return "w_code_clue";
        case CodeUsed: return "w_code_used";
        case Timeout:
        case RateLimited: return "w_code_timeout";
        case Invalid: return "w_code_invalid";
        case WrongSim: {
            std::string_view home = RedeemCodes::HomeOf(outcome.rewardType);
            // An empty home stands for the main simulation, which has a key of its own.
            return Format("w_code_failed_desc",
                          "<color=yellow>" + Get(home.empty() ? "w_code_main" : home) + "</color>");
        }
        default: return "w_code_internal";
    }
}

void ShowReward(const RedeemCodes::Outcome& outcome) {
    // RewardOf is dereferenced untested, so the outcome must carry a type that it knows, as a
    // granted one should.
    const Reward& reward = *RedeemCodes::RewardOf(outcome.rewardType);
    if (reward.isSingle) return;   // a box or an item is opened before the player's eyes
    auto card = [&](SceneObject& parent) -> SceneObject& {
        SceneObject& row = AddCenteredRow(parent, "reward");
        CurrencyCardUI::Add(row, reward.sign, MakeReadableNumber(outcome.reward, {.compact = true, .omitsZeros = true}),
                            {120, 130});
        return row;
    };
    UIDecisionPanelParams params{.headerText = "w_code_success",
                                 .buttonParams = {{.color = Look::MAIN, .text = "w_ok"}},
                                 .dismissOnBackgroundTouch = true,
                                 .enableButtonDelay = 0.1f,
                                 .startPoint = ScreenEdge::Right,
                                 .endPoint = ScreenEdge::Left};
    // Tests the first character of the sign: a reward with a sign gets a card with the amount, one
    // with an empty sign its icon alone.
    if (*reward.sign) params.objParams = {Contents(card)};
    else params.sprite = reward.Icon();   // a shark, for example, is no amount
    ui().ShowDecisionPanel(params);
}

void ShowPromotion() {
    Ref panel = ui().ShowDecisionPanel(
        {.headerText = "w_code_success", .spriteURL = "sprites/altsheet/goodbye", .pause = false});
    // Leaves the message on screen for 1.5 seconds before the scene is left. Real time is used so
    // that the delay doesn't depend on the game's speed.
    CallLater(ui(), 1.5_s, [panel] {
        bool leaves = SaveSystem::SaveAndLoad("Loader");
        if (!leaves && panel) panel->ClosePanel();   // it has no button, and the game goes on
    }).InRealTime();
}

}   // namespace

void RedeemCode::OpenRedeemUI() {
    *view = ui().ShowDecisionPanel({.headerText = "w_redeem_code",
                                    .objParams = {{.made = Template::Find("ui/RedeemUI")}},
                                    .pause = false,
                                    .showCloseButton = true,
                                    .dismissOnBackgroundTouch = true});
}

void RedeemCode::CloseRedeemUI() {
    if (*view) (*view)->ClosePanel();
}

void RedeemCode::ShowOutcome(const RedeemCodes::Outcome& outcome) {
    if (outcome.result == Promotion) return ShowPromotion();
    if (outcome.result == Granted) {
        // The form goes first, so the reward's panel doesn't open on top of it.
        CloseRedeemUI();
        ShowReward(outcome);
        return;
    }
    ui().ShowDecisionPanel({.headerText = "w_code_failed",
                            .bodyText = FailureText(outcome),
                            .spriteURL = "sprites/ui/warning",
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

}   // namespace game

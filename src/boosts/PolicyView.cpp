/*
 * Builds the privacy panels and carries out what the player chooses in them. The main view puts
 * together its rows from what applies at the moment: analytics only with a telemetry sink, and for
 * ads either the consent service's own options or a simple toggle. Each toggle writes straight to
 * its policy option. Deleting the remote data goes through a question, a wait behind a modal
 * screen and a message about the result. Both panels are also registered as templates under their
 * canvas names.
 */
#include "boosts/PolicyView.h"

#include "boosts/rules/ADController.h"
#include "boosts/rules/ConsentCoordinator.h"
#include "core/Telemetry.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Toggle.h"
#include "engine/pictures/Sprite.h"
#include "engine/scene/Template.h"
#include "online/rules/accounts/RemoteData.h"
#include "online/rules/telemetry/PolicyOption.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveSystem.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

void Inform(const std::string& header, const std::string& body, std::function<void()> onOk = {}) {
    ui().ShowDecisionPanel(
        {.headerText = header,
         .bodyText = body,
         .buttonParams =
             {{.color = Look::DISMISS, .text = "w_ok", .onButtonDown = onOk, .closePanelOnButtonDown = true}},
         .dismissOnBackgroundTouch = true});
}

void CompleteDelete() {
    ui().SetModal(true, "", true);
    // The answer comes later, when the UI may have been replaced, so the callback holds a checked
    // reference. The modal state is lifted before either message, which the player must be able to
    // answer.
    RemoteData::DeleteAll([root = Ref(ui())](std::optional<std::string> error) {
        if (root) root->SetModal(false);
        if (error)
            return Inform("item_error", LocalizedUiText::Format("w_policy_delete_failed", Utility::Verbatim(*error)));
        Inform(Utility::CapitalizeFirstLetter(LocalizedUiText::Get("w_success")), "w_policy_delete_success",
               [] { SaveSystem::SaveAndLoad("Loader"); });
    });
}

void AddChoice(SceneObject& panel, const char* term, bool isOn, void (*set)(bool), const char* info = nullptr) {
    SceneObject& row = Look::AddRow(panel, "choice", 10);
    // The lambda copies only the pointers, so `term` and `info` must be literals or live as long
    // as the button. A row without an info text gets a bell in the place of that button.
    if (info) Look::AddIconButton(row, info, FindSprite("ui/privacy/info"), [=] { Inform(term, info); });
    else
        Look::AddIcon(row, FindSprite("ui/privacy/bell"), 22, Look::NOTE)
            .object()
            .Get<LayoutElement>()
            ->SetPreferredWidth(50);
    Toggle& toggle = Look::AddToggle(row, term);
    // Set silently and before the listener is connected, so that opening the panel neither writes
    // the option again nor plays the sound.
    toggle.SetOnSilently(isOn);
    toggle.OnChanged.Connect(&toggle, [set](bool allowed) {
        set(allowed);
        AudioController::getSingleton().PlaySfx("unmute"_sound);
    });
}

SceneObject& MakePolicyView(SceneObject& layer) {
    PolicyView& view = AddPanel<PolicyView>(layer, "Privacy", 480);
    SceneObject& body = *view.panel;
    Look::AddTitle(body, "w_privacy");
    if (Telemetry::Sink())   // without a sink nobody gets the data
        AddChoice(body, "w_policy_b3", PolicyOption::IsDevAnalytics(), PolicyOption::SetDevAnalytics,
                  "w_policy_analytics_info");
    const AdProvider* ads = ADController::instance().Provider();
    // Options that the consent service requires take the place of the game's own toggle, so the
    // player never sees both. Without a provider, or with one that doesn't target its ads, neither
    // row is needed unless the service asks for it.
    if (ConsentCoordinator::Shared().service->ArePrivacyOptionsRequired()) {
        Look::AddButton(body, "w_policy_options", Look::DISMISS, PolicyView::OpenPolicyOptions);
    } else if (ads && ads->HasTargetedAds()) {
        AddChoice(body, "w_policy_b2", PolicyOption::IsTargetAdvertisements(), PolicyOption::SetTargetAdvertisements,
                  "w_policy_ad_info");
    }
    AddChoice(body, "settings_notifications", PolicyOption::IsNotifications(), PolicyOption::SetNotifications);
    Look::AddLine(body);
    Look::AddButton(body, "w_policy_read", Look::DISMISS, PolicyView::ClickPrivacyPolicy);
    Look::AddButton(body, "w_policy_delete_data", Look::BAD, PolicyView::DeleteAllRemoteData);
    Look::AddCloseButton(body, [&view] { view.ClosePanel(); });
    return view.object();
}

const RegisterTemplate policy("ui/CanvasPublicPolicy",
                              [](SceneObject& layer) -> SceneObject& { return AddPolicyPanel(layer).object(); });
const RegisterTemplate options("ui/CanvasPublicPolicyOptions", MakePolicyView);

// Enter presses the panel's button.
struct PolicyPanel final : UIBasePanel {
    // Filled in by AddPolicyPanel() after the panel is made. Until then MainControl() returns
    // null.
    Ref<Control> button;
    Control* MainControl() const override { return button.Get(); }
};

}   // namespace

UIBasePanel& AddPolicyPanel(SceneObject& layer) {
    PolicyPanel& panel = AddPanel<PolicyPanel>(layer, "Policy", 540);
    // By default the panel closes only through its button. ClickPrivacyPolicy() loosens this,
    // because there the player has asked for the text.
    panel.dismissOnBackgroundTouch = false;
    SceneObject& body = *panel.panel;
    Look::AddTitle(body, "w_policy_title");
    // Each topic names both its picture and its text: "here" gives "ui/privacy/here" and
    // "w_policy_here".
    for (std::string topic : {"here", "away", "yours"}) {
        SceneObject& row = Look::AddRow(body, topic, 16);
        Look::AddIcon(row, FindSprite("ui/privacy/" + topic), 36);
        Label& text = Look::AddText(row, fmt::format("w_policy_{}", topic));
        // With no preferred width but a flexible one, the text takes the room that the icon
        // leaves, instead of widening the row by its length.
        text.object().GetOrAdd<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, LayoutElement::UNSET});
    }
    panel.button = Look::AddButton(body, "w_gotit", Look::MAIN, [&panel] { panel.ClosePanel(); }).Button();
    return panel;
}

void PolicyView::ShowAdTerms() { ui().ShowAdTerms(); }

void PolicyView::ClickPrivacyPolicy() {
    // The panel in the game is the fallback for when the policy couldn't be opened by
    // ViewPrivacyPolicy().
    if (!PolicyOption::ViewPrivacyPolicy()) AddPolicyPanel(ui().GetPanelContainer()).dismissOnBackgroundTouch = true;
}

void PolicyView::OpenPolicyOptions() {
    auto goOn = [](const ConsentCoordinator::Result&) {
        // The result itself isn't looked at. What counts is whether ads may be requested after the
        // player's choice, so the coordinator is asked again.
        if (ConsentCoordinator::Shared().CanRequestAds()) ADController::instance().RequestAds();
    };
    ConsentCoordinator::Shared().ShowPrivacyOptions(goOn, ConsentCoordinator::LeaveBreadcrumb);
}

void PolicyView::ResetConsent() { ConsentCoordinator::Shared().service->Reset(); }

void PolicyView::DeleteAllRemoteData() {
    // Nothing is deleted until "yes" is pressed. The OK option is index 1, the dismiss button, so
    // a quick confirmation doesn't delete anything.
    ui().ShowDecisionPanel({.headerText = "w_policy_delete_data",
                            .bodyText = "w_policy_delete_prompt",
                            .spriteURL = "sprites/altsheet/trash",
                            .buttonParams = {AnswerButton(Look::BAD, "w_yes", CompleteDelete), DismissButton()},
                            .OKOptionIndex = 1});
}

}   // namespace game

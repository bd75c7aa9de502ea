/*
 * Switches between the pages of a panel and leads a request to a service through them. Await shows
 * the waiting page and hands out an outcome whose failure shows the error page, and the button
 * there returns to the page the player came from. OnCreate must run before pages are added, and a
 * first page must exist before anything is shown.
 */
#include "online/accounts/PanelPages.h"

#include "engine/base/Clocks.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

void PanelPages::OnCreate() {
    loadingPanel = Look::AddColumn(object(), "loading", 14);
    loadingPanel->Get<VerticalLayout>()->SetPadding({.top = 24, .bottom = 24});
    Image& sign = Look::AddIcon(*loadingPanel, FindSprite("ui/icons/time"), 44, Look::LIFE);
    Breathe(sign.object().Add<CanvasGroup>()).InRealTime();
    loadingText = AddPageText(*loadingPanel, "w_loading");

    errorPanel = Look::AddColumn(object(), "error", 14);
    Look::AddIcon(*errorPanel, FindSprite("sprites/ui/warning"), 44, Look::HIGHLIGHT);
    errorMessageText = AddPageText(*errorPanel, "");
    Look::AddButton(*errorPanel, "w_back", Look::DISMISS, [this] { BackPanel(); });

    // These two don't go through AddPage, so neither can become the first page, and they have to
    // be hidden by hand.
    loadingPanel->SetActive(false);
    errorPanel->SetActive(false);
}

SceneObject& PanelPages::AddPage(std::string name, float spacing) {
    SceneObject& page = Look::AddColumn(object(), std::move(name), spacing);
    // The first page is also the previous one, so that there is a way back from the very first
    // request.
    if (!currentPanel) previousPanel = currentPanel = page;
    page.SetActive(currentPanel == &page);
    return page;
}

void PanelPages::ShowPanel(SceneObject& page) {
    if (currentPanel == &page) return;
    // The waiting and error pages are never remembered. From a form to waiting to error,
    // `previousPanel` is still the form, and the way back skips the waiting page.
    if (currentPanel != loadingPanel && currentPanel != errorPanel) previousPanel = currentPanel;
    currentPanel->SetActive(false);
    currentPanel = page;
    page.SetActive(true);
}

void PanelPages::ShowLoading(const std::string& term) {
    Look::SetTerm(*loadingText, term);
    ShowPanel(*loadingPanel);
}

void PanelPages::OnError(const std::string& message) {
    Look::SetTerm(*errorMessageText, Utility::Verbatim(message));
    ShowPanel(*errorPanel);
}

void PanelPages::CloseUI() const {
    // Contents that stand outside a panel have nothing to close.
    if (auto* holder = object().GetInParents<UIBasePanel>()) holder->ClosePanel();
}

AccountService::Outcome PanelPages::Await(std::function<void()> onSuccess, const std::string& term) {
    // The waiting page stays up after a success until `onSuccess` shows another page or closes the
    // panel.
    ShowLoading(term);
    return {this, std::move(onSuccess), [this](const std::string& message) { OnError(message); }};
}

UIDecisionPanel& ShowContents(UIDecisionPanelParams request, Template contents) {
    // Replaces any `objParams` that the caller has put into the request.
    request.objParams = {{.made = std::move(contents)}};
    return *ui().ShowDecisionPanel(request);
}

Label& AddPageText(SceneObject& parent, const std::string& text) {
    Label& label = Look::AddText(parent, text);
    Look::Align(label, TextAlign::Center);
    return label;
}

Label& AddPageNote(SceneObject& parent, const std::string& text) {
    Label& label = Look::AddNote(parent, text);
    Look::Align(label, TextAlign::Center);
    return label;
}

}   // namespace game

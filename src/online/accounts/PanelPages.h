#pragma once

#include "online/rules/accounts/AccountService.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game {

// The contents of a panel that talks to a service: pages of which one shows at a time, among them one for waiting and
// one for what went wrong. From those two the player comes back to the page on which the request began.
class PanelPages : public engine::Component {
public:
    // Each page is a column. The first one shows.
    engine::SceneObject& AddPage(std::string name, float spacing = 12);

    void ShowPanel(engine::SceneObject& page);
    void ShowLoading(const std::string& term = "w_loading");
    void OnError(const std::string& message);
    void BackPanel() { ShowPanel(*previousPanel); }
    void CloseUI() const;   // closes the panel that holds the pages

    // Shows the waiting page, and later the failure, if there is one.
    AccountService::Outcome Await(std::function<void()> onSuccess, const std::string& term = "w_loading");

    void OnCreate() override;   // derived types call it first

protected:
    engine::Ref<engine::SceneObject> loadingPanel;

private:
    engine::Ref<engine::SceneObject> errorPanel, currentPanel, previousPanel;
    engine::Ref<engine::Label> loadingText, errorMessageText;
};

// Opens a panel with these contents.
UIDecisionPanel& ShowContents(UIDecisionPanelParams request, engine::Template contents);

// Makes the contents of a panel: a column that the component `Contents` fills.
template <class Contents>
engine::SceneObject& MakeContents(engine::SceneObject& panel) {
    return Look::AddColumn(panel, "contents", 12).Add<Contents>().object();
}

engine::Label& AddPageText(engine::SceneObject& parent, const std::string& text);
engine::Label& AddPageNote(engine::SceneObject& parent, const std::string& text);

}   // namespace game

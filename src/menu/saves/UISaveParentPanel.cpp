#include "menu/saves/UISaveParentPanel.h"

#include "menu/saves/SaveRows.h"
#include "online/accounts/UIAccountManager.h"
#include "online/accounts/UICrossplay.h"
#include "online/rules/accounts/CrossplatformSave.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/platform/GameServiceManager.h"
#include "save/DeleteSave.h"
#include "save/SaveRestore.h"
#include "social/community/UIRewardHandler.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/MenuEntry.h"

using namespace engine;

namespace game {

using UISavePopupPanel::SaveType;

namespace {

// What all cards have: a row like that of a save, and the button to the list.
class UISaveParentPanelChild : public Component {
protected:
    void Build(SaveType type, const char* icon, const char* reportedKind) {
        title = UISavePopupPanel::TitleOf(type);
        row = UISavePopupPanelChild::AddTo(object(), icon, {title, {}});
        view = row->AddButton("sv_view_saves", Look::DISMISS,
                              [=, this] {
                                  UISavePopupPanel::Open(type);
                                  report.Send(reportedKind);
                              })
                   .object();
        view->name = fmt::format("{} saves", reportedKind);
    }
    void Show(const SaveSummary& newest) {
        row->ShowStatus(newest.IsReadable() ? DateSavedText(newest) + "\n" + PlayTimeText(newest) : "w_no_save");
    }

    const char* title = nullptr;
    Ref<UISavePopupPanelChild> row;
    Ref<SceneObject> view;

private:
    OpenReport report;
};

// Tells the latest date and the longest play time among the daily backups.
class LocalCard final : public UISaveParentPanelChild {
public:
    void OnCreate() override {
        Build(SaveType::LocalDevice, "ui/saves/local", "local");
        row->ShowStatus("w_loading");
        StartRoutine(ReadBackups());
    }

private:
    Routine ReadBackups() {
        SaveSummary all;
        for (const std::filesystem::path& file : SaveRestore::AutomaticBackups()) {
            co_await NextFrame{};
            SaveSummary one = SaveSummary::OfFile(file);
            all = {std::max(all.state, one.state), std::max(all.saved, one.saved),
                   std::max(all.playTime, one.playTime)};
        }
        if (all.state == SaveSummary::State::Missing) row->ShowStatus("save_no_backups");
        else row->Show({title, all});
    }
};

// A card whose place may be out of reach, or want a sign-in first. The card checks that twice a second.
class RemoteCard : public UISaveParentPanelChild {
public:
    void OnEnable() override { StartRoutine(Watch()); }

protected:
    enum class State { NoService, NoInternet, SignedOut, SignedIn };

    virtual State FindState() const = 0;
    virtual void Enter(State state) = 0;
    virtual void WhileSignedIn() = 0;

private:
    Routine Watch() {
        constexpr std::array TEXTS = {"sv_no_service", "sv_no_internet", "w_link_off", "w_loading"};
        for (std::optional<State> shown;; co_await RealTime{0.5_s}) {
            if (State state = FindState(); std::exchange(shown, state) != state) {
                row->ShowStatus(TEXTS[size_t(state)]);
                view->SetActive(state == State::SignedIn);
                Enter(state);
            }
            if (shown == State::SignedIn) WhileSignedIn();
        }
    }
};

class CloudCard final : public RemoteCard {
public:
    void OnCreate() override {
        Build(SaveType::Crossplatform, "ui/saves/cloud", "crossplatform");
        if (!AccountService::IsSetUp()) return;
        login = AddMenuEntry(object(), "sv_link_save", "ui/saves/account", UICrossplay::ShowExplanation).object();
        reward = UICrossplay::AddReward(*login);
        // On the account's own panel there is no need for a way to it.
        if (!UICrossplay::IsSignedInPanel(object()))
            account = AddMenuEntry(object(), "w_account", "ui/saves/account", UICrossplay::ShowSignedIn).object();
    }

private:
    State FindState() const override {
        if (!AccountService::IsSetUp()) return State::NoService;
        if (!AccountService::IsWithinReach()) return State::NoInternet;
        return UserAccount::status().signedIn ? State::SignedIn : State::SignedOut;
    }

    void Enter(State state) override {
        if (login) login->SetActive(state == State::SignedOut);
        if (account) account->SetActive(state == State::SignedIn);
        if (reward && state == State::SignedIn) reward->GiveReward();
        shownCloudSaveTime.reset();
        request.emplace();
    }

    void WhileSignedIn() override {
        if (std::exchange(shownCloudSaveTime, CrossplatformSave::lastCloudSaveUnixSeconds) ==
            *CrossplatformSave::lastCloudSaveUnixSeconds)
            return;
        auto received = [this](const CrossplatformSave::SavesMetaData& metaData) {
            shownCloudSaveTime = CrossplatformSave::lastCloudSaveUnixSeconds;
            Show(metaData.current.summary);
        };
        auto failed = [this](const std::string& message) {
            LogWarning("UpdateCrossplayText_META DATA FAIL: {}", message);
            row->ShowStatus("sv_no_answer");
        };
        row->ShowStatus("w_loading");
        CrossplatformSave::GetCurrentSavedMetaData(&request.emplace(), received, failed);
    }

    Ref<SceneObject> login, account;
    Ref<UIRewardHandler> reward;
    std::optional<double> shownCloudSaveTime;
    std::optional<Mortal> request;   // the newest one; only its answer counts
};

class PlatformCard final : public RemoteCard {
public:
    void OnCreate() override {
        Build(SaveType::PlatformCloud, "ui/saves/platform", "platform");
        link = row->AddButton("w_link", Look::MAIN, UIAccountManager::OnPressedLinkAccount).object();
    }

private:
    State FindState() const override {
        if (!GameServiceManager::IsReachable()) return State::NoInternet;
        return GameServiceManager::IsAuthenticated() ? State::SignedIn : State::SignedOut;
    }
    void Enter(State state) override {
        link->SetActive(state == State::SignedOut);
        if (state == State::SignedIn) GameServiceManager::RefreshSaveGameMetadata();
    }
    void WhileSignedIn() override { Show(GameServiceManager::LastOpenedSummary()); }

    Ref<SceneObject> link;
};

void OpenWith(const char* path, std::vector<SaveType> cards, std::vector<UIDecisionPanelButtonParams> buttons = {}) {
    auto build = [cards](SceneObject& panel) -> SceneObject& {
        SceneObject& column = Look::AddColumn(panel, "cards", 10);
        for (SaveType card : cards) UISaveParentPanel::AddCard(column, card);
        return column;
    };
    ShowSavePanel({.headerText = "w_save_manager",
                   .bodyText = PlayTimeText(SaveSummary::OfRunningGame()),
                   .buttonParams = std::move(buttons),
                   .OKOptionIndex = -1},   // nobody deletes anything with a key pressed in passing
                  {path, build});
}

}   // namespace

void UISaveParentPanel::AddCard(SceneObject& panel, SaveType type) {
    if (type == SaveType::PlatformCloud && !GameServiceManager::IsPresent()) return;
    SceneObject& card = Look::AddColumn(panel, "card", 4);
    switch (type) {
        case SaveType::LocalDevice: card.Add<LocalCard>(); break;
        case SaveType::Crossplatform: card.Add<CloudCard>(); break;
        case SaveType::PlatformCloud: card.Add<PlatformCard>(); break;
    }
}

void UISaveParentPanel::Open() {
    OpenWith("ui/UISaveParentPanel", {SaveType::LocalDevice, SaveType::Crossplatform, SaveType::PlatformCloud},
             {{.color = Look::BAD, .text = "w_delete_save", .onButtonDown = DeleteSave::ShowInitialPanel}});
}

void UISaveParentPanel::OpenAdvancedLocal() {
    OpenWith("ui/UISaveAdvancedLocal", {SaveType::LocalDevice, SaveType::PlatformCloud});
}

}   // namespace game

#include "menu/saves/UISavePopupPanel.h"

#include "engine/base/Clocks.h"
#include "menu/saves/CloudPages.h"
#include "online/accounts/UIAccountManager.h"
#include "online/accounts/UICrossplay.h"
#include "online/rules/platform/GameServiceManager.h"
#include "save/SaveRestore.h"
#include "text/LocalizedUiText.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

namespace {

using Row = UISavePopupPanelChild;
using UISavePopupPanel::SaveType;

// -- On this machine

class LocalSaves final : public PanelPages {
public:
    void OnCreate() override {
        PanelPages::OnCreate();
        page = AddPage("saves");
        std::vector<LocalSave> saves = LocalSave::Find();
        AddPageNote(*page, saves.empty() ? "save_no_backups" : "w_local_save_explainer");
        if (saves.empty()) return;
        if (SaveRestore::isManualSaveOn()) AddSwitch();
        list = Look::AddPanelList(*page, "backups");
        ShowLoading();
        StartRoutine(InitLocalSaves(std::move(saves)));
    }

private:
    void AddSwitch() {
        SceneObject& tabs = Look::AddRow(*page, "kinds");
        tabs.Get<HorizontalLayout>()->SetSizes(StackLayout::Sizes::Stretched, StackLayout::Sizes::Preferred);
        automaticTab = Look::AddTab(tabs, "w_auto_saves", nullptr, [this] { ShowManualRows(false); });
        manualTab = Look::AddTab(tabs, "w_manual_saves", nullptr, [this] { ShowManualRows(true); });
    }

    void ShowManualRows(bool manual) {
        for (auto& [row, kind] : rows) row->object().SetActive((kind == LocalSave::Kind::Manual) == manual);
        if (!manualTab) return;
        automaticTab->SetActiveMenuItem(!manual);
        manualTab->SetActiveMenuItem(manual);
    }

    // Reading takes a small part of each frame, so that a full list is soon there, also where frames are slow.
    Routine InitLocalSaves(std::vector<LocalSave> saves) {
        constexpr double BUDGET = 0.02;   // seconds
        co_await NextFrame{};
        double start = clocks().WorkTime();
        for (LocalSave& save : saves) {
            save.summary = SaveSummary::OfFile(save.file);
            if (clocks().WorkTime() - start < BUDGET) continue;
            co_await NextFrame{};
            start = clocks().WorkTime();
        }
        LocalSave::Arrange(saves);
        for (const LocalSave& save : saves) AddRow(save);
        ShowManualRows(false);
        ShowPanel(*page);
    }

    static std::string NameOf(const LocalSave& save) {
        if (save.kind == LocalSave::Kind::Special)
            return fmt::format("<color=#FFEB04FF>{}</color>", LocalizedUiText::Get(save.caption));
        return Format(save.kind == LocalSave::Kind::Manual ? "w_manual_save_#" : "w_local_save_#", save.number);
    }

    void AddRow(const LocalSave& found) {
        auto save = std::make_shared<NamedSave>(NamedSave{NameOf(found), found.summary});
        Row& row = Row::AddTo(*list, "ui/saves/local", *save);
        rows.emplace_back(row, found.kind);
        UIButtonBase& load = row.AddButton("w_load", Look::DISMISS, [this, save, file = found.file] {
            ReplaceQuestion::ToLoad(*save).Ask(*this, [file] {
                // The notice of a failure comes once no panel is open.
                if (!SaveRestore::RestoreSave(file)) UIBasePanel::CloseAllPanels();
            });
        });
        load.object().SetActive(found.summary.IsReadable());
        if (found.kind != LocalSave::Kind::Manual) return;

        auto overwrite = [this, save, file = found.file, &row, &load] {
            if (!SaveRestore::OverwriteManualBackup(file)) return OnError(LocalizedUiText::Get("sv_not_saved"));
            save->summary = SaveSummary::OfFile(file);
            row.Show(*save);
            load.object().SetActive(save->summary.IsReadable());
        };
        row.AddButton("w_save", Look::MAIN, [=, this] { ReplaceQuestion::ToOverwrite(*save).Ask(*this, overwrite); });
    }

    Ref<SceneObject> page, list;
    Ref<UIToggleButton> automaticTab, manualTab;
    std::vector<std::pair<Ref<Row>, LocalSave::Kind>> rows;
};

// -- With the account

class CloudSaves final : public CloudPages {
public:
    void OnCreate() override {
        PanelPages::OnCreate();
        page = AddPage("saves");
        AddPageNote(*page, "w_crossplay_save_explainer");
        AddRetry(*page);
        FetchMetaData();
    }

private:
    void HandleMetadataReceived(const SavesMetaData& metaData) override {
        SceneObject& list = Look::AddPanelList(*page, "copies");
        AddCurrentRows(list, metaData);
        if (!metaData.saveFiles.empty()) AddPageNote(list, "w_older_saves");
        AddOlderRows(list, metaData);
        AddNextCloudSaveCountdown(*page);
    }

    Ref<SceneObject> page;
};

class CrossplatformSaveUI final : public CloudPages {
public:
    void OnCreate() override {
        PanelPages::OnCreate();
        downloadHeader = "w_confirm_download_header";
        downloadBody = "w_confirm_download_desc";
        main = AddPage("transfer");
        rows = Look::AddColumn(*main, "current");
        AddRetry(*rows);
        Toggle& automatic = Look::AddToggle(*main, "w_auto_upload");
        automatic.SetOnSilently(CrossplatformSave::AutoSavesEnabled());
        automatic.OnChanged.Connect(this, CrossplatformSave::SetAutoSavesEnabled);
        AddNextCloudSaveCountdown(*main);
        FetchMetaData();
    }

private:
    void HandleMetadataReceived(const SavesMetaData& metaData) override {
        AddCurrentRows(*rows, metaData);
        if (metaData.saveFiles.empty()) return;
        SceneObject& history = AddPage("history");
        AddOlderRows(Look::AddPanelList(history, "older"), metaData);
        Look::AddButton(history, "w_back", Look::DISMISS, [this] { ShowPanel(*main); });
        Look::AddButton(*main, "w_view_cloud_save", Look::DISMISS, [this, &history] { ShowPanel(history); });
    }

    Ref<SceneObject> main, rows;
};

// -- With the platform

class PlatformSaves final : public PanelPages {
public:
    void OnCreate() override {
        PanelPages::OnCreate();
        page = AddPage("saves", 8);
        copy = Row::AddTo(*page, "ui/saves/download", Copy());
        load = copy->AddButton("w_cloud_download", Look::DISMISS, [this] {
            ReplaceQuestion::ToLoad(Copy()).Ask(*this, UIAccountManager::OnConfirmLoadCloudSave);
        });
        Row::AddTo(*page, "ui/saves/upload", {"w_upload_local_save", SaveSummary::OfRunningGame()})
            .AddButton("w_save", Look::MAIN, [this] {
                ReplaceQuestion::ToOverwrite(Copy()).Ask(*this, [this] { OverwritePlatformSave(); });
            });
        GameServiceManager::OnSaveSuccess.Connect(this, [this] { Refresh(); });
        GameServiceManager::OnSaveFail.Connect(this, [this] { OnError(LocalizedUiText::Get("sv_platform_failed")); });
        Refresh();
    }

private:
    static NamedSave Copy() { return {"w_platform_cloud_save", GameServiceManager::LastOpenedSummary()}; }

    void Refresh() {
        copy->Show(Copy());
        load->object().SetActive(Copy().summary.IsReadable());
        ShowPanel(*page);
    }

    void OverwritePlatformSave() {
        ShowLoading("w_uploading_save");
        GameServiceManager::OnConfirmSaveOverride();
    }

    Ref<SceneObject> page;
    Ref<Row> copy;
    Ref<UIButtonBase> load;
};

void OpenList(SaveType type, const char* header) {
    static constexpr struct {
        const char *picture, *name;
        SceneObject& (*make)(SceneObject& panel);
    } LISTS[] = {{"ui/saves/local", "ui/UISaveRestore", MakeContents<LocalSaves>},
                 {"ui/saves/cloud", "ui/UISavePopupPanel", MakeContents<CloudSaves>},
                 {"ui/saves/platform", "ui/UISavePopupPanel", MakeContents<PlatformSaves>}};
    auto [picture, name, make] = LISTS[size_t(type)];
    ShowSavePanel({.headerText = header, .spriteURL = picture, .spriteHeight = 44}, {name, make});
}

}   // namespace

const char* UISavePopupPanel::TitleOf(SaveType type) {
    constexpr std::array TITLES = {"w_local_backups", "w_cloud_saves", "w_platform_cloud_save"};
    return TITLES[size_t(type)];
}

void UISavePopupPanel::Open(SaveType type) { OpenList(type, TitleOf(type)); }

void UISavePopupPanel::OpenBackups() { OpenList(SaveType::LocalDevice, "w_save_restore"); }

// -- The panel that stands alone

static Ref<UIDecisionPanel> transferPanel;

void OpenCloudSaves::OpenCloudSaveMenu() {
    transferPanel =
        ShowSavePanel({.headerText = "w_transfer_save"}, {"ui/UICrossplatformSave", MakeContents<CrossplatformSaveUI>});
}

void OpenCloudSaves::DisableThisView() {
    if (transferPanel) transferPanel->ClosePanel();
}

void OpenCloudSaves::DisableView() {
    if (UICrossplay::view) UICrossplay::view->ClosePanel();
}

}   // namespace game

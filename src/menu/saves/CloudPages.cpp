#include "menu/saves/CloudPages.h"

#include <numeric>

#include "text/LocalizedUiText.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

namespace {

class UINextCloudSaveCountdown final : public Component {
public:
    void OnFrame() override {
        std::optional<int> hours;
        if (CrossplatformSave::AutoSavesEnabled()) hours = CrossplatformSave::HoursUntilNextUpload();
        if (std::exchange(lastHours, hours) == hours) return;
        Look::SetTerm(*Get<Label>(), !hours ? "" : *hours == 0 ? "w_auto_save" : Format("sv_next_cloud_save", *hours));
    }

private:
    std::optional<int> lastHours;
};

CrossplatformSave::Outcome Logged(const char* what, CrossplatformSave::Outcome outcome) {
    outcome.onFail = [what, tell = std::move(outcome.onFail)](const std::string& message) {
        LogWarning("CrossplatformSave: {} failed: {}", what, message);
        tell(message);
    };
    return outcome;
}

}   // namespace

void AddNextCloudSaveCountdown(SceneObject& parent) {
    AddPageNote(parent, "").object().Add<UINextCloudSaveCountdown>();
}

void CloudPages::FetchMetaData() {
    auto received = [this](const SavesMetaData& metaData) {
        if (retry) retry->Destroy();
        HandleMetadataReceived(metaData);
        BackPanel();
    };
    CrossplatformSave::GetCurrentSavedMetaData(this, received, Logged("GetMetadata", Await({})).onFail);
}

void CloudPages::AddRetry(SceneObject& list) {
    retry = Look::AddButton(list, "sv_try_again", Look::MAIN, [this] { FetchMetaData(); }).object();
}

void CloudPages::AddCurrentRows(SceneObject& list, const SavesMetaData& metaData) {
    NamedSave cloud{"w_current_crossplatform_save", metaData.current.summary};
    AddCopy(list, cloud.name, metaData.current);
    UISavePopupPanelChild::AddTo(list, "ui/saves/upload", {"w_upload_local_save", SaveSummary::OfRunningGame()})
        .AddButton("w_cloud_upload", Look::MAIN,
                   [this, cloud] { ReplaceQuestion::ToOverwrite(cloud).Ask(*this, [this] { DoUpload(); }); });
}

void CloudPages::AddOlderRows(SceneObject& list, const SavesMetaData& metaData) {
    constexpr size_t MOST_ROWS = 100;
    const auto& copies = metaData.saveFiles;
    std::vector<size_t> order(std::min(copies.size(), MOST_ROWS));
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order,
                             [&](size_t a, size_t b) { return copies[a].summary.ComesBefore(copies[b].summary); });
    for (size_t index : order) AddCopy(list, Format("w_crossplatform_backup", index + 1), copies[index]);
}

void CloudPages::AddCopy(SceneObject& list, const std::string& name, const CrossplatformSave::Copy& copy) {
    auto& row = UISavePopupPanelChild::AddTo(list, "ui/saves/download", {name, copy.summary});
    if (!copy.summary.IsReadable()) return;
    row.AddButton("w_cloud_download", Look::DISMISS, [=, this] {
        ReplaceQuestion question = ReplaceQuestion::ToLoad({name, copy.summary});
        question.header = downloadHeader;
        question.body = downloadBody;
        question.Ask(*this, [=, this] { DoDownload(copy.fileName); });
    });
}

void CloudPages::DoDownload(const std::string& fileName) {
    download = CrossplatformSave::DownloadBackup(
        fileName, Logged("Download", Await([this] { ShowLoading("w_loading_save"); }, "w_downloading")));
}

void CloudPages::DoUpload() {
    auto uploaded = [this] {
        ShowLoading("sv_uploaded");
        CallLater(*this, 2_s, [this] { CloseUI(); }).InRealTime();
    };
    CrossplatformSave::UploadCurrentBackup(Logged("Upload", Await(uploaded, "w_uploading_save")));
}

}   // namespace game

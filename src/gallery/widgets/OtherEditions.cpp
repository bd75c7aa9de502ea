/*
 * Holds a developer's panel that works the storage bridge, and a button that opens a notice. The
 * panel's buttons send requests, and what the bridge reports arrives through its events, which go
 * to the log and, for the account status, also to a label. Apart from the bridge, the panel reads
 * the data folder at each frame and rebuilds its rows when a name or a size has changed.
 */
#include "gallery/widgets/OtherEditions.h"

#include "core/Constants.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/system/Application.h"
#include "gallery/rules/StorageBridge.h"
#include "online/accounts/PanelPages.h"
#include "text/TextEdits.h"

using namespace engine;

namespace game {

namespace {

class StorageBridgeTest final : public Component {
public:
    void OnCreate() override {
        SceneObject& asks = Look::AddRow(object(), "asks");
        Look::AddButton(asks, "Check status", Look::DISMISS, StorageBridge::CheckAccount);
        Look::AddButton(asks, "Request metadata", Look::DISMISS, StorageBridge::RequestMetaData);
        Listen(Look::AddFact(object(), "Account status", "None"));
        AddTransfers();
        Look::AddNote(object(), Utility::Verbatim(application().dataFolder.string()));
        // Starts empty, as `listed` does; the first OnFrame that finds a file fills it.
        files = Look::AddPanelList(object(), "files", 4);
    }

    void OnFrame() override {
        Listing found;
        std::error_code ignored;
        // With an error code, a folder that can't be opened gives an empty loop instead of an
        // exception.
        for (const auto& file : std::filesystem::directory_iterator(application().dataFolder, ignored)) {
            if (file.is_regular_file(ignored)) found.emplace_back(file.path(), file.file_size(ignored));
        }
        // Without this check the rows and their buttons would be destroyed and built again at each
        // frame. A file that changes but keeps its name and size goes unnoticed.
        if (found == listed) return;
        listed = std::move(found);
        ShowFiles();
    }

private:
    using Listing = std::vector<std::pair<std::filesystem::path, uintmax_t>>;   // the files and their sizes

    void Listen(Label& status) {
        using Text = const std::string&;
        // The handler refers to the label itself, which therefore has to last as long as the
        // connection.
        StorageBridge::OnAccountStatus.Connect(this, [&status](int number, Text text) {
            LogInfo("Storage account status: {}, {}", number, text);
            Look::SetTerm(status, text);
        });
        StorageBridge::OnMetaDataReceived.Connect(this, [](StorageBridge::Result result, Text text) {
            LogInfo("OnMetaDataReceived: {}, {}", engine::NameOf(result), text);
        });
        StorageBridge::OnUploadDone.Connect(this, [] { LogInfo("Finished uploading to the storage"); });
        StorageBridge::OnDownloadDone.Connect(this,
                                              [](Text date) { LogInfo("Finished downloading, saveDate: {}", date); });
        StorageBridge::OnError.Connect(this, [](Text message) { LogWarning("Storage error: {}", message); });
    }

    void AddTransfers() {
        Look::AddNote(object(), "File name");
        TextField& name = Look::AddTextField(object(), "file name", "");
        name.SetText("savedGames.gd");
        SceneObject& row = Look::AddRow(object(), "transfers");
        // The name is read at the press, so later edits count. The date that goes along is a fixed
        // text, not the time of the upload.
        auto& upload = Look::AddButton(row, "Upload", Look::DISMISS,
                                       [&name] { StorageBridge::Upload(name.Text(), "1/15/2020 3:45pm"); });
        auto& download =
            Look::AddButton(row, "Download", Look::DISMISS, [&name] { StorageBridge::Download(name.Text()); });
        auto nameFile = [&upload, &download](const std::string& text) {
            upload.object().SetActive(!text.empty());
            upload.SetText(Utility::Verbatim(text) + "\nUpload");
            download.SetText(Utility::Verbatim(text) + "\nDownload");
        };
        name.OnChanged.Connect(this, nameFile);
        // The preset name was set before the handler was connected, so the buttons get their first
        // texts here.
        nameFile(name.Text());
    }

    void ShowFiles() {
        // Goes from the last child to the first, so that a removal can't shift those still to
        // come. With three children, i is 2, 1 and 0; with none, the body never runs.
        for (size_t i = files->Children().size(); i-- > 0;) files->Child(i).Destroy();
        for (const auto& [file, size] : listed) {
            SceneObject& row =
                Look::AddStoreRow(*files, Utility::Verbatim(file.filename().string()),
                                  FormatNumber(double(size), "N0") + " bytes", FindSprite("ui/saves/local"))
                    .object;
            // The path is copied because `listed` is replaced at the next change. The row is not
            // removed here: the next OnFrame misses the file and rebuilds the list. If the
            // deletion fails, the row stays.
            Look::AddPushInButton(row, "Delete", Look::BAD, [path = file] {
                LogInfo("Delete {}", path.string());
                std::error_code fault;
                std::filesystem::remove(path, fault);
            });
        }
    }

    Ref<SceneObject> files;
    Listing listed;
};

}   // namespace

void PolicyNoticeButton::OnPointerClick(PointerEvent&) {
    if (mainCanvas) Template::Find(NOTICE).Make(*mainCanvas);
}

bool OpenStorageBridgeTest() {
    if (Constants::IsProduction()) return false;
    ShowContents({.headerText = "Storage bridge", .showCloseButton = true},
                 {"ui/StorageBridgeTest", MakeContents<StorageBridgeTest>});
    return true;
}

}   // namespace game

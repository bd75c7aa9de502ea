#pragma once

#include "menu/saves/SaveRows.h"
#include "online/rules/accounts/CrossplatformSave.h"

namespace game {

// What the list of cloud saves and the transfer panel share: asking what the account holds, and moving a save up or
// down. A download ends with the panel.
class CloudPages : public PanelPages {
protected:
    using SavesMetaData = CrossplatformSave::SavesMetaData;

    void FetchMetaData();
    virtual void HandleMetadataReceived(const SavesMetaData& metaData) = 0;

    // The rows of the current copy and of the running game, each with its button.
    void AddCurrentRows(engine::SceneObject& list, const SavesMetaData& metaData);
    void AddOlderRows(engine::SceneObject& list, const SavesMetaData& metaData);   // sorted by play time

    // Adds the button that asks again, to a list that the service hasn't filled.
    void AddRetry(engine::SceneObject& list);

    const char *downloadHeader = "w_overwrite_save", *downloadBody = "w_overwrite_save_desc";

private:
    void AddCopy(engine::SceneObject& list, const std::string& name, const CrossplatformSave::Copy& copy);
    void DoDownload(const std::string& fileName);
    void DoUpload();

    std::shared_ptr<CrossplatformSave::Transfer> download;
    engine::Ref<engine::SceneObject> retry;
};

// Says in how many hours the game may be uploaded by itself again, once that is known.
void AddNextCloudSaveCountdown(engine::SceneObject& parent);

}   // namespace game

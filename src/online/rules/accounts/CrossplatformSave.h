#pragma once

#include "engine/scene/Routine.h"
#include "online/rules/accounts/AccountService.h"
#include "save/SaveSummary.h"

namespace game {

// The account's copies of the save: the current one and a history of older ones. The service names an address for each
// copy, and the file is sent there or fetched from there directly. One transfer runs at a time.
class CrossplatformSave {
public:
    using Outcome = AccountService::Outcome;

    static constexpr int CLOUD_AUTO_SAVE_FIRSTCHECK_SECONDS = 120, CLOUD_AUTO_SAVE_INTERVAL_MINUTES = 30;
    static constexpr int CLOUD_AUTO_SAVE_INTERVAL_SECONDS = CLOUD_AUTO_SAVE_INTERVAL_MINUTES * 60;
    static constexpr int CLOUD_SAVE_MIN_HOURS_BETWEEN_UPLOADS = 6;
    static constexpr int CLOUD_SAVE_MIN_SECONDS_BETWEEN_UPLOADS = CLOUD_SAVE_MIN_HOURS_BETWEEN_UPLOADS * 3600;

    struct Copy {
        std::string fileName;   // the copy's name at the service
        SaveSummary summary;    // missing where the account has no copy yet
    };
    struct SavesMetaData {
        Copy current;
        std::vector<Copy> saveFiles{};   // the older ones, as the service lists them

        static SavesMetaData FromJson(const engine::Json& json);
    };
    static void GetCurrentSavedMetaData(engine::Owner owner, std::function<void(const SavesMetaData&)> onGotMetadata,
                                        std::function<void(const std::string&)> onFail);

    // Saves the game, and makes that file the current copy. The upload goes on when the outcome's owner has gone.
    static void UploadCurrentBackup(Outcome outcome);

    // Fetches a copy, and starts the game anew from it if it can be read. Whoever drops the answered handle gives the
    // download up.
    class Transfer;
    [[nodiscard]] static std::shared_ptr<Transfer> DownloadBackup(const std::string& fileName, Outcome outcome);

    // --- Automatic uploads

    static bool AutoSavesEnabled();
    static void SetAutoSavesEnabled(bool enabled);

    // Calls TryAutoSaveUpload after 120 s, and then every half an hour. It never ends.
    static engine::Routine KeepSchedule();
    // Refreshes the tokens, and uploads if there is no copy, or one that is six hours old and behind this game. Answers
    // false if the service wasn't even asked.
    static bool TryAutoSaveUpload();

    // When the current copy was stored, as last heard; 0 until then.
    inline static engine::Lasting<double> lastCloudSaveUnixSeconds = 0;
    static void RefreshLastCloudSaveTime();
    static std::optional<int>
    HoursUntilNextUpload();   // rounded up; none while the time of the last upload isn't known

    // Tells the service which player of the backend this account belongs to.
    static bool TrySendGUID();
};

}   // namespace game

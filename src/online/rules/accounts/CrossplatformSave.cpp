/*
 * Moves saves between this game and the account's cloud storage. An upload saves the game, asks
 * for an address, puts the file there and then posts its metadata; a download asks for an address,
 * fetches the file, reads it and restores the game from it. Both are held by a Transfer, which
 * keeps a second one from starting and reports to the Outcome at the end. The schedule asks for
 * the metadata first, and uploads only if the cloud copy is missing, or old enough and behind in
 * play time.
 */
#include "online/rules/accounts/CrossplatformSave.h"

#include "core/Constants.h"
#include "core/CrashReporter.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/TimeManager.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/system/Application.h"
#include "online/rules/accounts/AccountTokens.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "save/SaveWriter.h"
#include "text/LocalizedUiText.h"

namespace game {

using namespace engine;
using LocalizedUiText::Get;
using Server::Endpoint;

// An upload or a download. While one runs, no other begins. Autosaves wait for the end of a download.
class CrossplatformSave::Transfer : public Mortal {
public:
    // While another transfer runs, this fails the outcome and answers null.
    static std::shared_ptr<Transfer> Begin(Outcome outcome) {
        // The refusal goes to the new caller's outcome; the running transfer isn't touched.
        if (IsAnyRunning()) {
            outcome.Fail(Get("sv_transfer_running"));
            return nullptr;
        }
        auto transfer = std::make_shared<Transfer>();
        transfer->outcome = std::move(outcome);
        *running = transfer.get();
        return transfer;
    }
    static bool IsAnyRunning() { return bool(*running); }

    void Succeed() { End().Succeed(); }
    void Fail(const std::string& message) { End().Fail(message); }
    // For errors of the storage, whose message is cut to 200 characters and set into a sentence of
    // our own.
    void FailInStorage(const std::string& message) {
        Fail(LocalizedUiText::Format("sv_transfer_failed", FirstCharacters(message, 200)));
    }

    // Begins with the transfer. A download keeps it until End, while an upload gives it up as soon
    // as the game is saved.
    AutoSavePause pause = SaveSystem::PauseAutoSave();

private:
    // Frees the slot and the autosaves before the caller calls the outcome, so that the outcome's
    // function may begin another transfer at once. The outcome is moved out, so the function may
    // also drop the last handle to this transfer while it runs.
    Outcome End() {
        *running = nullptr;
        // For an upload that got as far as asking for its address, this is the second End of the
        // same pause.
        pause.End();
        return std::exchange(outcome, {});
    }

    // Doesn't own the transfer: an upload lives through the callbacks that hold it, a download
    // through the caller's handle.
    inline static Lasting<Ref<Transfer>> running;
    Outcome outcome;
};

namespace {

using Transfer = CrossplatformSave::Transfer;
using SavesMetaData = CrossplatformSave::SavesMetaData;

constexpr const char* ENABLE_CLOUD_AUTO_SAVE_PREF_KEY = "enable_cloud_auto_save";
constexpr const char* METADATA = "saves-history-metadata";
constexpr const char* NO_METADATA = "No Metadata found.";   // the service's word for an account without a copy
constexpr const char* DOWNLOAD_FILE = "cloudDownload.tmp";

double ThisSecond() { return std::floor(clocks().Utc().UnixSeconds()); }

// Builds a copy from metadata alone. Readable means here that the service knows of a copy, not
// that its file has been looked at. Numbers out of range are pulled in: a negative date becomes 0,
// and so does a negative play time.
CrossplatformSave::Copy ReadCopy(const Json& json, double stored, std::string fileName) {
    constexpr double YEAR_9999 = 253'370'764'800;
    return {std::move(fileName),
            {SaveSummary::State::Readable, TimePoint::UnixSeconds(std::clamp(stored, 0.0, YEAR_9999)),
             Duration::Seconds(std::max(json["playTime"].Number(), 0.0)), json["gameVersion"].Text()}};
}

// --- Uploading

struct GetUploadUrl {
    std::string url;
    static GetUploadUrl FromJson(const Json& json) { return {json["url"].Text()}; }
};

// The second half of an upload, run when the address has come. The player may have played on or
// signed out since the save, so the account and the file are looked at afresh.
void StartUpload(const std::shared_ptr<Transfer>& transfer, const std::string& url) {
    // The storage would accept the file of a player who has signed out: after starting over, an empty game.
    if (!UserAccount::status().signedIn) return transfer->Fail(Get("w_link_off"));
    // Autosaves have been allowed again since the game was saved, so the writer must finish before
    // the file is measured and sent.
    saveWriter().Finish();
    std::filesystem::path file = SaveFileIO::GetSaveSlotFilename(SaveFileIO::GetCurrentSaveSlotIndex());
    // Read from the file rather than from the running game, so that the metadata describe what is
    // sent.
    SaveSummary sent = SaveSummary::OfFile(file);
    std::error_code fault;
    auto fileSize = int64_t(std::filesystem::file_size(file, fault));
    if (!sent.IsReadable() || fault) return transfer->Fail(Get("sv_not_saved"));

    // Runs after this function has returned, hence the copies. The transfer among them stays alive
    // until the metadata are posted.
    auto storeMetaData = [=] {
        auto stored = [transfer] {
            // Asks the service for the time it has noted, instead of trusting this machine's
            // clock.
            CrossplatformSave::RefreshLastCloudSaveTime();
            transfer->Succeed();
        };
        // Posted only once the storage has the file, so that the service never hears from here of
        // a copy that didn't arrive.
        AccountService::Post(
            METADATA, {{"fileSize", fileSize}, {"playTime", sent.playTime.Seconds()}, {"gameVersion", sent.version}},
            AccountService::Bearer::IdToken, {NOBODY, stored, std::bind_front(&Transfer::Fail, transfer)});
    };
    Endpoint::PutToStorage(url, file.filename(),
                           {NOBODY, storeMetaData, std::bind_front(&Transfer::FailInStorage, transfer)});
}

// --- Downloading

void HandleSuccessfulCrossplatformSaveDownload(Transfer& transfer) {
    std::filesystem::path file = application().dataFolder / DOWNLOAD_FILE;
    SaveFileIO::ReadSave read = SaveFileIO::ReadSaveFileFromFilename(file);
    std::error_code ignored;
    // Removed before the result is judged, so a damaged download doesn't stay behind either.
    std::filesystem::remove(file, ignored);
    if (read.result != SaveFileIO::LoadResult::Success) {
        LogWarning("[CloudSave] What was downloaded is no save: {}", read.error);
        return transfer.Fail(Get("sv_download_damaged"));
    }
    if (SaveRestore::RestoreSave(std::move(read.save))) transfer.Succeed();
    else transfer.Fail(Get("w_save_restore_failed"));
}

// --- Automatic uploads

void OnSkippedNotSignedIn() {
    static Lasting<bool> loggedSkipThisSession = false;
    // The exchange answers the old value: false the first time, which goes on to report, and true
    // from then on.
    if (std::exchange(*loggedSkipThisSession, true)) return;
    auto word = [](bool truth) { return truth ? "True" : "False"; };
    std::string details =
        fmt::format("hasRefreshToken={} sessionExpired={}", word(!AccountTokens::Current().refreshToken.empty()),
                    word(UserAccount::sessionExpired()));
    // The log gets commas, as in "hasRefreshToken=True, sessionExpired=False"; the two reports
    // below get the details with blanks.
    LogInfo("[CloudSave] Skip: not signed in ({}).", ReplaceAll(details, " ", ", "));
    CrashReporter::Breadcrumb("cloudsave", "skipped_not_signed_in", details);
    Analytics::LogCloudSaveEvent("skipped_not_signed_in", details);
}

// The last gate before an automatic upload. It is passed when the metadata have come, so it judges
// the state of that moment and not that of the check which asked for them.
void DoAutoUpload() {
    if (Constants::mode() == APPLICATION_MODE::ALPHA) return;
    // The player is choosing among the saves, or something is under way that must not be saved half done.
    if (!SaveSystem::IsAutoSaveActive() || Transfer::IsAnyRunning()) return;
    auto succeeded = [] {
        LogInfo("[CloudSave] Upload succeeded.");
        Analytics::LogCloudSaveEvent("upload_ok", "");
    };
    auto failed = [](const std::string& message) {
        LogWarning("[CloudSave] Upload failed: {}", message);
        Analytics::LogCloudSaveEvent("upload_failed", message);
        CrashReporter::Log("CrossplatformSave: Auto upload failed: " + message);
    };
    CrossplatformSave::UploadCurrentBackup({NOBODY, succeeded, failed});
}

// Decides by the metadata whether an upload is due. A copy five hours old (18,000 s) is below the
// limit of 21,600 s and stays; one of seven hours (25,200 s) is replaced, but only if this game
// has been played longer.
void UploadIfBehind(const SavesMetaData& metaData) {
    const SaveSummary& cloud = metaData.current.summary;
    // Asked again, as the game may have been left while the reply was on its way.
    if (!SaveSystem::HasGame()) return;
    // An account without a copy arrives here with an empty summary, and needs neither age nor play
    // time compared.
    if (!cloud.IsReadable()) return DoAutoUpload();
    // Negative if this clock is behind the service's, which counts as recent and skips the upload.
    double age = ThisSecond() - cloud.saved.UnixSeconds();
    // Equal play time skips too, as nothing would be gained, and a copy that was played further
    // elsewhere isn't overwritten.
    Duration played = TimeManager::instance().totalTimePlayed;
    if (age < CrossplatformSave::CLOUD_SAVE_MIN_SECONDS_BETWEEN_UPLOADS) {
        LogInfo("[CloudSave] Skip: cloud copy is {:.2f}h old, need {}h.", age / 3600,
                CrossplatformSave::CLOUD_SAVE_MIN_HOURS_BETWEEN_UPLOADS);
    } else if (played <= cloud.playTime) {
        LogInfo("[CloudSave] Skip: cloud playTime {:.0f}s is ahead of local {:.0f}s.", cloud.playTime.Seconds(),
                played.Seconds());
    } else {
        LogInfo("[CloudSave] Stale by {:.2f}h, uploading.", age / 3600);
        DoAutoUpload();
    }
}

// The timer runs on the wall clock, so a machine that has slept checks when it wakes.
Until After(int seconds) {
    // The due time is fixed when After is called, not when the routine begins to wait for it.
    return {[due = ThisSecond() + seconds] { return ThisSecond() >= due; }};
}

}   // namespace

SavesMetaData SavesMetaData::FromJson(const Json& json) {
    // An error that comes as a reply would pass for an ancient copy without play time, which the next check writes
    // over.
    double updated = json["dateUpdated"].Number();
    if (updated <= 0) throw JsonError("the metadata have no date");
    SavesMetaData metaData{ReadCopy(json, updated, "savedGames.gd")};
    for (const Json& older : json["saveFiles"].Elements()) {
        double created = older["dateCreated"].Number();
        // The name is built from the date as it came, not from the clamped one: 1700000000 gives
        // "savedGames-1700000000.gd". DownloadBackup sends such a name back to the service.
        metaData.saveFiles.push_back(ReadCopy(older, created, fmt::format("savedGames-{}.gd", created)));
    }
    return metaData;
}

void CrossplatformSave::GetCurrentSavedMetaData(Owner owner, std::function<void(const SavesMetaData&)> onGotMetadata,
                                                std::function<void(const std::string&)> onFail) {
    auto received = [=](const std::optional<SavesMetaData>& metaData) {
        if (!metaData) return onFail(AccountService::Unreadable());
        // Set before the callback, which can thus rely on HoursUntilNextUpload.
        lastCloudSaveUnixSeconds = metaData->current.summary.saved.UnixSeconds();
        onGotMetadata(*metaData);
    };
    auto failed = [=](RequestResult result, const std::string& message) {
        // The service reports an account without a copy as a failure. Here it becomes a success
        // with empty metadata, which lets UploadIfBehind make the first copy.
        if (message != NO_METADATA) return onFail(AccountService::Explain(result, message));
        LogInfo("No metadata found on server.");
        lastCloudSaveUnixSeconds = 0;
        onGotMetadata({});
    };
    Endpoint::StartGetRequest<SavesMetaData>({.endpoint = METADATA, .includeAuthHeader = true},
                                             {owner, received, failed});
}

void CrossplatformSave::UploadCurrentBackup(Outcome outcome) {
    std::shared_ptr<Transfer> transfer = Transfer::Begin(std::move(outcome));
    // Begin has already failed the outcome.
    if (!transfer) return;
    if (!SaveSystem::HasGame() || !SaveSystem::SaveGameAndWait()) return transfer->Fail(Get("sv_not_saved"));
    // The player needn't wait for a slow line, and may even quit: the file is read when the upload begins.
    transfer->pause.End();
    // Each step of the upload holds the transfer by shared_ptr, so it runs to its end without
    // anyone keeping a handle.
    auto received = [transfer](const std::optional<GetUploadUrl>& reply) {
        if (reply && !reply->url.empty()) StartUpload(transfer, reply->url);
        else transfer->Fail(AccountService::Unreadable());
    };
    // This inner outcome has only a failure function, which ends the transfer. Success goes
    // through `received`, for the transfer isn't done yet when the address comes.
    Endpoint::StartGetRequest(
        {.endpoint = "saves-history-url-upload", .includeAuthHeader = true},
        AccountService::ReplyFor<GetUploadUrl>({.onFail = std::bind_front(&Transfer::Fail, transfer)}, received));
}

std::shared_ptr<Transfer> CrossplatformSave::DownloadBackup(const std::string& fileName, Outcome outcome) {
    std::shared_ptr<Transfer> handle = Transfer::Begin(std::move(outcome));
    if (!handle) return nullptr;
    // A shared_ptr in the callbacks would keep the transfer alive after the caller has dropped the
    // handle, and the download could no longer be given up.
    Transfer* transfer = handle.get();   // owns the replies, which come only while the transfer lives
    auto failed = [transfer](RequestResult result, const std::string& message) {
        CrashReporter::LogException("CrossplatformSave: DownloadBackup failed: " + message);
        transfer->Fail(AccountService::Explain(result, message));
    };
    auto received = [transfer](const std::optional<std::string>& url) {
        if (!url || url->empty()) return transfer->Fail(AccountService::Unreadable());
        Endpoint::GetFromStorage(*url, DOWNLOAD_FILE,
                                 {transfer, [transfer] { HandleSuccessfulCrossplatformSaveDownload(*transfer); },
                                  std::bind_front(&Transfer::FailInStorage, transfer)});
    };
    Endpoint::StartGetRequest<std::string>(
        {.endpoint = "saves-history-url-download?fileName=" + fileName, .includeAuthHeader = true},
        {transfer, received, failed});
    return handle;
}

// --- Automatic uploads

bool CrossplatformSave::AutoSavesEnabled() {
    // On for players who have never chosen.
    return PlayerPrefsUtil::readBoolPref(ENABLE_CLOUD_AUTO_SAVE_PREF_KEY, true);
}

void CrossplatformSave::SetAutoSavesEnabled(bool enabled) {
    PlayerPrefsUtil::writeBoolPref(ENABLE_CLOUD_AUTO_SAVE_PREF_KEY, enabled);
    PlayerPrefsUtil::Save();
}

// Started once by AccountHost. After the opening steps each round makes a check, lets an upload
// that came of it end, and then waits for the interval.
Routine CrossplatformSave::KeepSchedule() {
    constexpr Duration SETTLING = 10_s, LONGEST_WAIT = 60_s;
    // Made before the first wait, so its 120 s include the 10 s below and the first check isn't
    // put off by them.
    Until firstCheck = After(CLOUD_AUTO_SAVE_FIRSTCHECK_SECONDS);
    co_await RealTime{10_s};
    // Neither this nor the next call does anything while nobody is signed in, and the schedule
    // doesn't repeat them.
    TrySendGUID();
    RefreshLastCloudSaveTime();
    co_await firstCheck;
    while (true) {
        if (TryAutoSaveUpload()) {
            // Taken before the settling time, so both waits together last about 60 s at most, even
            // if a transfer hangs.
            double limit = clocks().RealTime() + LONGEST_WAIT.Seconds();
            // The check has only asked for metadata so far. Without this pause no transfer would
            // be running yet, and the wait below would end at once.
            co_await RealTime{SETTLING};
            co_await Until{[limit] { return !Transfer::IsAnyRunning() || clocks().RealTime() >= limit; }};
        }
        // Counted from here, so checks lie 30 minutes apart plus the time spent waiting above.
        co_await After(CLOUD_AUTO_SAVE_INTERVAL_SECONDS);
    }
}

bool CrossplatformSave::TryAutoSaveUpload() {
    // The tests go from the service to the account, the player's choice and the game, and the
    // first that fails ends the check. Only the account's leaves a report beyond the log.
    if (!AccountService::IsSetUp()) return false;
    // A refresh that has given up is tried again, before the token runs out.
    if (!AccountTokens::Current().refreshToken.empty()) UserAccount::CheckTokenExpired();
    if (!UserAccount::status().signedIn) {
        OnSkippedNotSignedIn();
        return false;
    }
    if (!AutoSavesEnabled()) return false;
    // Without play time there is nothing worth comparing with the cloud copy.
    if (!SaveSystem::HasGame() || TimeManager::instance().totalTimePlayed <= Duration()) {
        LogInfo("[CloudSave] Skip: save not loaded yet.");
        return false;
    }
    LogInfo("[CloudSave] Tick: checking cloud metadata.");
    GetCurrentSavedMetaData(NOBODY, UploadIfBehind,
                            [](const std::string& message) { LogWarning("[CloudSave] {}", message); });
    // True says that the metadata were asked for; whether an upload follows is decided in
    // UploadIfBehind.
    return true;
}

void CrossplatformSave::RefreshLastCloudSaveTime() {
    if (!UserAccount::status().signedIn) return;
    // The callback has nothing to do, since GetCurrentSavedMetaData notes the time itself.
    GetCurrentSavedMetaData(
        NOBODY, [](const SavesMetaData&) {},
        [](const std::string& message) { LogWarning("[CloudSave] RefreshLastCloudSaveTime: {}", message); });
}

std::optional<int> CrossplatformSave::HoursUntilNextUpload() {
    if (lastCloudSaveUnixSeconds <= 0) return {};
    // A copy stored 90 minutes ago leaves 21,600 - 5,400 = 16,200 s, or 4.5 hours, and the answer
    // is 5. One older than six hours gives 0, not a negative number.
    double remaining = lastCloudSaveUnixSeconds + CLOUD_SAVE_MIN_SECONDS_BETWEEN_UPLOADS - ThisSecond();
    return int(std::ceil(std::max(remaining, 0.0) / 3600));
}

bool CrossplatformSave::TrySendGUID() {
    if (!UserAccount::status().signedIn) return false;
    if (!SaveSystem::HasGame()) {
        LogWarning("[CloudSave] Can't send GUID, save not loaded yet.");
        return false;
    }
    const std::string* guid = SaveSystem::save().customVars.Find("kGuid");
    if (!guid) {
        LogWarning("[CloudSave] Didn't find GUID from SaveSystem.save.customVars");
        return false;
    }
    AccountService::Post(
        "user-guid-set", {{"guid", *guid}, {"playfabId", BackendLogin::playerId()}}, AccountService::Bearer::IdToken,
        {NOBODY, [] { LogInfo("[CloudSave] Sent GUID and player id"); },
         [](const std::string& message) { LogWarning("[CloudSave] Error sending GUID. {}", message); }});
    // The request is under way; its failure is only logged.
    return true;
}

}   // namespace game

#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"

namespace game {

// The game's end of a bridge to the storage that some platforms keep for each of their users. Requests go to the
// platform's side, which answers by calling back with texts. The Linux desktop has no such storage, so no request is
// ever answered.
class StorageBridge {
public:
    class NativeSide : public engine::Mortal {
    public:
        virtual void CheckAccount() = 0;
        virtual void RequestMetaData() = 0;
        virtual void Upload(const std::string& fileName, const std::string& saveData) = 0;
        virtual void Download(const std::string& fileName) = 0;
    };
    inline static engine::Lasting<engine::Ref<NativeSide>> nativeSide;

    static void CheckAccount();
    static void RequestMetaData();
    static void Upload(const std::string& fileName, const std::string& saveData);
    static void Download(const std::string& fileName);

    enum class Result { Success, FileNotFound, Other };
    // Raised with the status's number and its meaning.
    inline static engine::Event<int, const std::string&> OnAccountStatus;
    inline static engine::Event<Result, const std::string&> OnMetaDataReceived;
    inline static engine::Event<> OnUploadDone;
    inline static engine::Event<const std::string&> OnDownloadDone, OnError;

    // --- For the platform's side. A malformed message raises OnError.

    static void OnAccountStatusCallBack(const std::string& statusNumStr);
    // The message has the digit of the result, a separator and the text.
    static void OnMetaDataReceivedCallBack(const std::string& responseMsg);
    static void OnUploadDoneCallBack() { OnUploadDone.Raise(); }
    static void OnDownloadDoneCallBack(const std::string& saveData) { OnDownloadDone.Raise(saveData); }
    static void OnErrorCallBack(const std::string& errorMsg) { OnError.Raise(errorMsg); }
};

}   // namespace game

/*
 * Passes requests on to the native side and turns its text replies into events. While no native
 * side is set, a request is dropped without an event, so callers can't count on an answer.
 */
#include "gallery/rules/StorageBridge.h"

#include "engine/system/Options.h"

namespace game {

void StorageBridge::CheckAccount() {
    if (*nativeSide) (*nativeSide)->CheckAccount();
}

void StorageBridge::RequestMetaData() {
    if (*nativeSide) (*nativeSide)->RequestMetaData();
}

void StorageBridge::Upload(const std::string& fileName, const std::string& saveData) {
    if (*nativeSide) (*nativeSide)->Upload(fileName, saveData);
}

void StorageBridge::Download(const std::string& fileName) {
    if (*nativeSide) (*nativeSide)->Download(fileName);
}

void StorageBridge::OnAccountStatusCallBack(const std::string& statusNumStr) {
    constexpr std::array TEXTS = {"Storage available", "No storage account", "Storage restricted",
                                  "Unable to determine storage status", "Unknown storage status"};
    std::optional<int> status = engine::ReadWholeNumber(statusNumStr);
    if (!status) return OnError.Raise("The account's status is no number");
    // The cast makes a negative status huge, so it fails the bounds test like one above 4; both
    // are still raised, with an empty text.
    OnAccountStatus.Raise(*status, size_t(*status) < TEXTS.size() ? TEXTS[size_t(*status)] : "");
}

void StorageBridge::OnMetaDataReceivedCallBack(const std::string& responseMsg) {
    // Two characters are the least that substr(2) needs here. "0|abc" gives Success and "abc"; the
    // separator itself isn't checked.
    if (responseMsg.size() < 2 || responseMsg[0] < '0' || responseMsg[0] > '0' + int(Result::Other))
        return OnError.Raise("The metadata begin with no result");
    OnMetaDataReceived.Raise(Result(responseMsg[0] - '0'), responseMsg.substr(2));
}

}   // namespace game

#pragma once

namespace game {

// Asks the player whether ads may be requested. Each request is answered once, on any thread; any call may throw. This
// base class serves interludes: they know nothing of the player, so there is nothing to ask.
class ConsentService {
public:
    enum class Status { Unknown, NotRequired, Required, Obtained };
    struct Request {
        std::vector<std::string> testDevices{};   // players on these devices are asked as if the law demanded it
    };
    struct Error {
        int code = 0;
        std::string message;
    };
    using Answer = std::function<void(std::optional<Error>)>;

    virtual ~ConsentService() = default;
    virtual void Update(const Request&, Answer answer) { answer({}); }
    virtual void ShowFormIfRequired(Answer answer) { answer({}); }
    virtual void ShowPrivacyOptionsForm(Answer answer) { answer({}); }
    virtual void Reset() {}

    virtual bool CanRequestAds() const { return true; }
    virtual Status ConsentStatus() const { return Status::NotRequired; }
    virtual bool ArePrivacyOptionsRequired() const { return false; }
};

}   // namespace game

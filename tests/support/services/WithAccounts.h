#pragma once

#include <mutex>

#include "core/Settings.h"
#include "engine/canvas/Pointers.h"
#include "engine/net/Json.h"
#include "engine/system/Keyring.h"
#include "online/rules/accounts/UserAccount.h"
#include "support/services/LoopbackService.h"
#include "support/services/Online.h"

namespace game {

// A keyring that outlives the runs of a test.
class MemoryKeyring final : public engine::Keyring {
public:
    std::map<std::string, Secrets> byFolder;
    int reads = 0;
    bool isLocked = false;   // and the player doesn't unlock it

    std::shared_future<std::optional<Secrets>> Read(std::string folder, std::vector<std::string>) override {
        ++reads;
        return Ready(isLocked ? std::nullopt : std::optional(byFolder[folder]));
    }
    std::shared_future<bool> Write(std::string folder, Secrets secrets) override {
        if (!isLocked) byFolder[folder] = std::move(secrets);
        return Ready(!isLocked);
    }

private:
    template <class T>
    static std::shared_future<T> Ready(T value) {
        std::promise<T> promise;
        promise.set_value(std::move(value));
        return promise.get_future();
    }
};

// The whole game, with a service of accounts and cloud saves on this machine. The service knows one password and one
// code, and keeps one save. A test may replace the answer of any route.
class WithAccounts : public Online {
protected:
    using Reply = LoopbackService::Reply;
    using Request = LoopbackService::Request;

    static constexpr const char *EMAIL = "ada@example.org", *PASSWORD = "tr\"ilo\\bite", *CODE = "4711";
    static constexpr const char* SECRET = "secret-";   // every token begins so

    struct Cloud {
        std::string bytes;
        engine::Json::Object metaData;   // empty while the cloud has no save
        double now = 0;
    };

    WithAccounts() {
        for (const char* path : {"user-register", "user-resend-code", "user-forgot-password", "user-guid-set",
                                 "user-confirm-forgot-password", "user-change-password", "user-remove"})
            Answer("POST", path, {.body = "{}"});
        Route("POST", "user-confirm-code", [](const engine::Json& body, Cloud&) {
            return body["confirmationCode"].Text() == CODE ? Reply{.body = "{}"} : Reply{400, "Wrong <b>code"};
        });
        Route("POST", "user-login", [](const engine::Json& body, Cloud& cloud) {
            return body["password"].Text() == PASSWORD ? Tokens(cloud.now, true) : Reply{400, "Wrong password"};
        });
        AnswerRefreshes();
        Answer("GET", "saves-history-url-upload", {.body = fmt::format(R"({{"url": "{}/prod/file"}})", service.Url())});
        Answer("GET", "saves-history-url-download", {.body = fmt::format(R"("{}/prod/file")", service.Url())});
        service.On("PUT", "/prod/file", [this](const Request& request) {
            Change([&](Cloud& kept) { kept.bytes = request.body; });
            return Reply();
        });
        Route("GET", "file", [](const engine::Json&, Cloud& cloud) { return Reply{.body = cloud.bytes}; });
        Route("POST", "saves-history-metadata", [](const engine::Json& body, Cloud& cloud) {
            cloud.metaData = body.Members();
            cloud.metaData.emplace_back("dateUpdated", cloud.now);
            return Reply{.body = "{}"};
        });
        Route("GET", "saves-history-metadata", [](const engine::Json&, Cloud& cloud) {
            if (cloud.metaData.empty()) return Reply{404, "No Metadata found."};
            return Reply{.body = engine::Json(cloud.metaData).ToString()};
        });
        SetUpService();
    }
    ~WithAccounts() override { Kill(); }   // before the service ends

    // Is called before each run of the program.
    void SetUpService() {
        OverrideSetting("api_host", service.Url());
        *engine::Keyring::current = keyring;
        TellTheTime();
    }

    void Answer(const char* method, const std::string& path, Reply reply) {
        service.On(method, "/prod/" + path, reply);
    }
    void AnswerRefreshes() {
        Route("POST", "user-refresh-token", [](const engine::Json&, Cloud& cloud) { return Tokens(cloud.now, false); });
    }
    void Change(const std::function<void(Cloud&)>& change) {
        std::scoped_lock lock(mutex);
        change(cloud);
    }
    Cloud Kept() {
        std::scoped_lock lock(mutex);
        return cloud;
    }
    std::vector<Request> Asked(std::string_view method, std::string_view path) const {
        std::vector<Request> requests = service.Requests();
        std::erase_if(requests, [&](const Request& one) { return one.method != method || !one.path.ends_with(path); });
        return requests;
    }

    // Waits until all requests are answered, also those that follow from others. No time passes.
    void Settle() {
        TellTheTime();
        Frame(0);
        WaitForNetwork();
    }
    void PassOnline(double seconds, double frame = 0.5) {
        for (long left = std::lround(seconds / frame); left > 0; --left) {
            TellTheTime();
            Frame(frame);
            WaitForNetwork();
        }
        TellTheTime();
    }
    // Sets the service's clock, too, because the service may be asked before the next frame.
    void PassUtc(engine::Duration passed) {
        clock.PassUtc(passed);
        TellTheTime();
    }
    // Presses a control, and waits until its requests are answered, however slow the machine is.
    bool TapOnline(std::string_view name) {
        TellTheTime();
        bool isPressed = engine::Press(name);
        PassOnline(0.8, 0.1);
        return isPressed;
    }

    void SignIn() {
        TellTheTime();
        UserAccount::SignIn(EMAIL, PASSWORD, {});
        Settle();
        ASSERT_TRUE(UserAccount::status().signedIn);
    }

    // Notes how a request ended: "ok", or the message.
    AccountService::Outcome Noted() {
        return {engine::NOBODY, [this] { outcomes.push_back("ok"); },
                [this](const std::string& message) { outcomes.push_back(message); }};
    }

    std::vector<std::string> outcomes;
    std::shared_ptr<MemoryKeyring> keyring = std::make_shared<MemoryKeyring>();

private:
    static Reply Tokens(double now, bool withRefreshToken) {
        auto token = [&](const char* kind) { return fmt::format("{}{}-{}", SECRET, kind, int(now)); };
        engine::Json::Object tokens = {
            {"IdToken", token("id")}, {"AccessToken", token("access")}, {"DateExpires", int(now) + 3600}};
        if (withRefreshToken) tokens.emplace_back("RefreshToken", token("refresh"));
        return {.body = engine::Json(tokens).ToString()};
    }

    void Route(const char* method, const std::string& path, std::function<Reply(const engine::Json&, Cloud&)> route) {
        service.On(method, "/prod/" + path, [this, route](const Request& request) {
            std::scoped_lock lock(mutex);
            return route(engine::Json::Parse(request.body).value_or(engine::Json()), cloud);
        });
    }
    void TellTheTime() {
        Change([now = std::floor(engine::clocks().Utc().UnixSeconds())](Cloud& kept) { kept.now = now; });
    }

    std::mutex mutex;
    Cloud cloud;

protected:
    LoopbackService service;   // declared last, so that its threads end before the members that they use
};

}   // namespace game

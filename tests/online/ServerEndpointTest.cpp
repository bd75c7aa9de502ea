/*
 * Sends requests through the endpoint to a small server on the same machine and checks what the
 * caller is told. The fixture points the host setting at that server, and its callbacks write each
 * answer as a line of text, so a test can compare both the content and the order. Answers arrive
 * only while the network is waited for or time passes. Several tests also search the log for the
 * word secret, which they plant in addresses and bodies.
 */
#include "online/rules/web/ServerEndpoint.h"

#include <gmock/gmock.h>

#include "core/Settings.h"
#include "engine/system/Files.h"
#include "support/Stage.h"
#include "support/files/SaveFolder.h"
#include "support/services/LoopbackService.h"

using namespace engine;
using namespace game;
using namespace testing;
using Server::Endpoint;

namespace {

struct User {
    std::string name;
    static User FromJson(const Json& json) { return {json["name"].Text()}; }
};

class WebApi : public Stage, protected SaveFolder {
protected:
    WebApi() { OverrideSetting("api_host", service.Url()); }

    // A failure reaches two callbacks, first with the kind of result and then with the HTTP
    // status, so it leaves two lines: a 404 gives "3 ..." and "404 ...". The callbacks write to
    // the fixture, which must outlive the requests.
    Server::Reply<User> Noting(Owner owner = {}) {
        return {
            owner,
            [this](const std::optional<User>& user) { told.push_back(user ? "user " + user->name : "no record"); },
            [this](RequestResult result, const std::string& text) {
                told.push_back(fmt::format("{} {}", int(result), text));
            },
            [this](int64_t status, const std::string& text) { told.push_back(fmt::format("{} {}", status, text)); }};
    }
    Endpoint::Outcome NotingOutcome() {
        return {NOBODY, [this] { told.push_back("done"); },
                [this](const std::string& message) { told.push_back(message); }};
    }

    LoopbackService service;
    std::vector<std::string> told;
    LogWatch log;
};

}   // namespace

TEST_F(WebApi, TellsEachKindOfReplyOnceAndLogsNoSecret) {
    std::string unreadable = Endpoint::UNREADABLE_REPLY;
    struct Case {
        LoopbackService::Reply reply;
        std::vector<std::string> expected;
    };
    // Names match whatever their case, and unknown fields are passed over. Exactly {} means no
    // record, while the same object with a blank inside is a user with an empty name. A body that
    // can't be read fails even with status 200, and so does a run of 100,000 open brackets, which
    // must not exhaust the stack.
    for (const auto& [reply, expected] :
         {Case{{.body = R"({"NAME": "secret", "more": 1})"}, {"user secret"}},
          {{.body = "{}"}, {"no record"}},
          {{.body = "{ }"}, {"user "}},
          {{404, "secret"}, {"3 secret", "404 secret"}},
          {{.body = "secret"}, {"1 " + unreadable, "200 " + unreadable}},
          {{.body = R"({"name": ["secret"]})"}, {"1 " + unreadable, "200 " + unreadable}},
          {{.body = std::string(100'000, '[')}, {"1 " + unreadable, "200 " + unreadable}}}) {
        service.On("GET", "/prod/user", reply);
        Endpoint::StartGetRequest({.endpoint = "user?code=secret"}, Noting());
        WaitForNetwork();
        EXPECT_EQ(std::exchange(told, {}), expected);
    }
    EXPECT_EQ(log.Count("secret"), 0);
}

TEST_F(WebApi, SendsBodyAndTokenToTheChosenStage) {
    OverrideSetting("api_host_dev", service.Url());
    *Endpoint::idToken = [] { return "abc"; };
    Endpoint::SetToDev();
    // The endpoint wins over the url and gets the stage in front. The DELETE below has only a url,
    // which is used as it is, with neither token nor content type.
    Endpoint::StartPostRequest({.endpoint = "user", .url = "ignored", .json = "{\"a\":1}", .includeAuthHeader = true},
                               Noting());
    WaitForNetwork();
    Endpoint::StartDeleteRequest({.url = service.Url() + "/own"}, Noting());
    WaitForNetwork();

    std::vector<LoopbackService::Request> requests = service.Requests();
    ASSERT_THAT(requests, SizeIs(2));
    EXPECT_EQ(requests[0].method + requests[0].path + requests[0].body, "POST/dev/user{\"a\":1}");
    EXPECT_THAT(requests[0].headers,
                IsSupersetOf({Pair("authorization", "Bearer abc"), Pair("content-type", "application/json")}));
    EXPECT_EQ(requests[1].method + requests[1].path, "DELETE/own");
    EXPECT_THAT(requests[1].headers, Not(Contains(testing::Key(AnyOf("authorization", "content-type")))));
}

TEST_F(WebApi, WithoutAHostNothingIsSent) {
    OverrideSetting("api_host", "");
    EXPECT_FALSE(Endpoint::IsSetUp());
    Endpoint::StartGetRequest({.endpoint = "user"}, Noting());
    // No exchange is begun, yet the caller still hears of the failure through both callbacks once
    // time passes.
    EXPECT_EQ(HttpExchange::UnderWay(), 0);
    Pass(0.1);
    EXPECT_THAT(told, ElementsAre("2 Connection Error", "0 Connection Error"));
}

TEST_F(WebApi, ADrippingReplyEndsAfterTenSeconds) {
    service.On("GET", "/prod/user", {.manner = LoopbackService::Reply::Manner::Drip});
    Endpoint::StartGetRequest({.endpoint = "user"}, Noting());
    // Time is counted from when the server has the request. The limit holds for the reply as a
    // whole, so bytes that keep trickling in don't extend it.
    WaitForNetwork([&] { return !service.Requests().empty(); });
    Pass(9.9);
    EXPECT_THAT(told, IsEmpty());
    Pass(0.2);
    EXPECT_THAT(told, ElementsAre("2 Connection Error", "0 Connection Error"));
}

TEST_F(WebApi, RequestsOutliveScenesAndAnswersOnlyTheirOwners) {
    service.On("GET", "/prod/user", {.body = "{}"});
    Endpoint::StartGetRequest({.endpoint = "user"}, Noting(&scene.Add("asker")));
    Endpoint::StartGetRequest({.endpoint = "user"}, Noting());
    // The owner of the first request must be gone before the answer comes, so the scene is
    // unloaded and its destruction carried out ahead of the wait. Both requests finish, but only
    // the one without an owner is told.
    world().Unload(scene);
    world().RunDestruction();
    WaitForNetwork();
    EXPECT_THAT(told, ElementsAre("no record"));
}

TEST_F(WebApi, FilesGoToStorageAndBack) {
    // The length is given because the text contains a zero byte, at which it would otherwise end.
    const std::string bytes("a\0\xff", 3);
    WriteFile(folder / "up.gd", bytes);
    service.On("PUT", "/file", LoopbackService::Reply());
    service.On("GET", "/file", {.body = bytes});
    Endpoint::PutToStorage(service.Url() + "/file?signature=secret", "up.gd", NotingOutcome());
    WaitForNetwork();
    Endpoint::GetFromStorage(service.Url() + "/file", "down.gd", NotingOutcome());
    WaitForNetwork();
    EXPECT_EQ(service.Requests()[0].body, bytes);
    EXPECT_EQ(ReadFile(folder / "down.gd"), bytes);

    Endpoint::PutToStorage(service.Url() + "/file", "missing.gd", NotingOutcome());
    // The earlier download stands under this name, so the check below shows that a failed one
    // leaves the file alone. The missing upload fails without the network and is told first.
    Endpoint::GetFromStorage(service.Url() + "/gone?signature=secret", "down.gd", NotingOutcome());
    WaitForNetwork();
    Endpoint::GetFromStorage(service.Url() + "/file", "../outside.gd", NotingOutcome());
    WaitForNetwork();
    EXPECT_THAT(told, ElementsAre("done", "done", "missing.gd can't be read", "HTTP 404: Not Found",
                                  StartsWith("Exception caught in process: ")));
    EXPECT_EQ(ReadFile(folder / "down.gd"), bytes);
    EXPECT_EQ(log.Count("secret"), 0);
}

#include <gmock/gmock.h>

#include "engine/net/Address.h"
#include "engine/net/Http.h"
#include "engine/net/Json.h"
#include "engine/net/WebSocket.h"
#include "support/Stage.h"
#include "support/services/LoopbackService.h"

using namespace engine;
using namespace game;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Optional, testing::SizeIs, testing::Test;

TEST(Json, ReadsWhatItWrites) {
    Json written =
        Json::Object{{"Name", "a \"b\"\nü"}, {"big", int64_t(1) << 60}, {"list", Json::Array{1.5, true, Json()}}};
    EXPECT_EQ(written.ToString(), R"({"Name":"a \"b\"\nü","big":1152921504606846976,"list":[1.5,true,null]})");
    Json read = *Json::Parse(written.ToString());
    EXPECT_EQ(read["name"].Text(), "a \"b\"\nü");
    EXPECT_EQ(read["big"].Int64(), int64_t(1) << 60);
    EXPECT_EQ(read["missing"]["deeper"].Int(), 0);
    EXPECT_THROW(read["big"].Int(), JsonError);
    EXPECT_THROW(read["list"].Text(), JsonError);
}

TEST(Json, RefusesWhatIsBrokenOrTooDeep) {
    auto nested = [](size_t depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    EXPECT_TRUE(Json::Parse(nested(Json::MAX_DEPTH)));
    for (const std::string& text : {nested(Json::MAX_DEPTH + 1), nested(500'000), std::string("\"\xff\""),
                                    std::string("{\"a\":"), std::string("1e999"), std::string("{} {}"), std::string()})
        EXPECT_FALSE(Json::Parse(text)) << text.substr(0, 20);
}

TEST(Addresses, WithoutTlsAreOnlyThoseOfThisMachine) {
    for (const char* url : {"https://example.org/", "http://localhost:80/", "http://127.8.0.1/", "ws://[::1]:9/"})
        EXPECT_TRUE(Address::Parse(url)->MayBeReached()) << url;
    for (const char* url :
         {"http://example.org/", "http://127.0.0.1.example.org/", "http://127.0.0.1@example.org/", "ws://10.0.0.1/"})
        EXPECT_FALSE(Address::Parse(url)->MayBeReached()) << url;
    EXPECT_EQ(WithoutSecrets("https://me:secret@example.org/a@b?token=1"), "https://example.org/a@b");
}

namespace {

class Http : public Stage {
protected:
    static HttpResponse Fetch(HttpRequest request) {
        HttpExchange exchange(std::move(request));
        WaitForNetwork([&] { return exchange.IsDone(); });
        return exchange.Response();
    }

    LoopbackService service;
};

}   // namespace

TEST_F(Http, FailsWhereTheAnswerCantBeTrustedOrIsNotWhole) {
    using enum RequestResult;
    LoopbackService stranger(LoopbackService::Security::UntrustedCertificate);
    service.On("GET", "/cut", {.body = "0123456789", .manner = LoopbackService::Reply::Manner::Cut});
    service.On("GET", "/huge", {.body = std::string(2 << 20, 'x')});
    service.On("GET", "/circle", {.status = 302, .headers = {{"Location", "/circle"}}});
    service.On("GET", "/away", {.status = 302, .headers = {{"Location", "http://example.invalid/"}}});
    struct Case {
        std::string url;
        RequestResult result;
        const char* error;
    };
    for (const auto& [url, result, error] : {Case{stranger.Url(), ConnectionError, "certificate"},
                                             {LoopbackService::RefusingUrl(), ConnectionError, "connect"},
                                             {service.Url() + "/cut", ConnectionError, ""},
                                             {service.Url() + "/huge", DataProcessingError, "too large"},
                                             {service.Url() + "/circle", ConnectionError, "redirects"},
                                             {service.Url() + "/away", ConnectionError, "without TLS"},
                                             {"file://localhost/etc/passwd", ConnectionError, "Not a web address"}}) {
        HttpResponse response = Fetch({.url = url});
        EXPECT_EQ(response.result, result) << url;
        EXPECT_THAT(response.error, HasSubstr(error)) << url;
    }
    EXPECT_THAT(stranger.Requests(), IsEmpty());
    EXPECT_THAT(Fetch({.url = service.Url(), .headers = {{"A", "b\r\nC: d"}}}).error, HasSubstr("line break"));
}

TEST_F(Http, NoCredentialFollowsARedirectToAnotherHost) {
    LoopbackService other;
    other.On("GET", "/there", {.body = "arrived"});
    service.On("GET", "/first", {.status = 302, .headers = {{"Location", "/second"}}});
    service.On("GET", "/second", {.status = 302, .headers = {{"Location", other.Url() + "/there"}}});
    service.On("POST", "/login", {.status = 307, .headers = {{"Location", other.Url() + "/there"}}});

    EXPECT_EQ(Fetch({.url = service.Url() + "/first", .headers = {{"X-Key", "secret"}}}).body, "arrived");
    EXPECT_TRUE(service.Requests()[1].headers.contains("x-key"));
    EXPECT_FALSE(other.Requests()[0].headers.contains("x-key"));

    EXPECT_EQ(Fetch({.method = "POST", .url = service.Url() + "/login", .body = "password"}).result,
              RequestResult::ConnectionError);
    EXPECT_THAT(other.Requests(), SizeIs(1));
}

TEST_F(Http, ALongTransferEndsWhenItStalls) {
    service.On("GET", "/", {.manner = LoopbackService::Reply::Manner::Silent});
    HttpExchange exchange({.url = service.Url(), .timeLimit = 1000_s});
    Pass(29);
    EXPECT_FALSE(exchange.IsDone());
    Pass(2);
    EXPECT_TRUE(exchange.IsDone());
    EXPECT_EQ(exchange.Response().result, RequestResult::ConnectionError);
}

using WebSockets = Stage;

TEST_F(WebSockets, CarryTextsBothWaysUntilTheyBreak) {
    LoopbackSocket server([](const std::string& text) { return std::vector{"re: " + text}; });
    WebSocket socket(server.Url() + "/dev/?room=1");
    std::vector<std::string> heard;
    std::optional<std::string> fault;
    socket.OnMessage.Connect([&](const std::string& text) { heard.push_back(text); });
    socket.OnClose.Connect([&](const std::string& why) { fault = why; });
    EXPECT_FALSE(socket.Send("too early"));
    WaitForNetwork([&] { return socket.IsOpen(); });

    socket.Send("one");
    socket.Send("two");
    WaitForNetwork([&] { return heard.size() == 2; });
    EXPECT_THAT(heard, ElementsAre("re: one", "re: two"));

    server.Cut();
    WaitForNetwork([&] { return fault.has_value(); });
    EXPECT_NE(fault, "");
    EXPECT_FALSE(socket.IsOpen());
}

TEST_F(WebSockets, SendWhatWaitsWhenTheyEnd) {
    LoopbackSocket server;
    auto socket = std::make_unique<WebSocket>(server.Url());
    socket->OnOpen.Connect([&] {
        socket->Send("last words");
        socket.reset();
    });
    WaitForNetwork([&] { return !server.Received().empty(); });
    EXPECT_THAT(server.Received(), ElementsAre("last words"));
}

TEST_F(WebSockets, OpenNeitherInTheClearNorToStrangers) {
    LoopbackService stranger(LoopbackService::Security::UntrustedCertificate);
    for (const auto& [url, why] : {std::pair<std::string, const char*>{"ws://example.invalid/", "TLS"},
                                   {ReplaceAll(stranger.Url(), "https", "wss"), "certificate"}}) {
        WebSocket socket(url);
        std::optional<std::string> fault;
        socket.OnClose.Connect([&](const std::string& told) { fault = told; });
        WaitForNetwork([&] { return fault.has_value(); });
        EXPECT_THAT(fault, Optional(HasSubstr(why)));
    }
}

#pragma once

namespace game {

// A web service on this machine, for the game's clients to talk to. Routes are added before they are asked for, and
// answer on the service's threads:
//
//     LoopbackService service;
//     service.On("GET", "/prod/user", {.body = R"({"name": "Ada"})"});
//     OverrideSetting("api_host", service.Url());
//     ...
//     WaitForNetwork();
class LoopbackService {
public:
    struct Request {
        std::string method, path, query, body;
        std::map<std::string, std::string> headers;   // by their names in lower case
    };
    struct Reply {
        enum class Manner {
            Whole,
            Drip,   // a blank now and then, without end
            Cut,    // the connection breaks half way
            Silent,
        };

        int status = 200;
        std::string body = {};
        std::map<std::string, std::string> headers = {};
        Manner manner = Manner::Whole;
    };
    using Route = std::function<Reply(const Request&)>;

    enum class Security { None, UntrustedCertificate };
    explicit LoopbackService(Security security = Security::None);
    ~LoopbackService();

    std::string Url() const;            // "http://127.0.0.1:40123"
    static std::string RefusingUrl();   // nobody listens there

    // A request without a route is answered with 404.
    void On(const std::string& method, const std::string& path, Route route);
    void On(const std::string& method, const std::string& path, Reply reply);
    std::vector<Request> Requests() const;

private:
    struct Server;
    std::unique_ptr<Server> server;
};

// The other end of websockets, for one client after the other.
class LoopbackSocket {
public:
    // `answer` is called on the socket's thread with each text that comes, and says which texts go back.
    explicit LoopbackSocket(std::function<std::vector<std::string>(const std::string&)> answer = {});
    ~LoopbackSocket();

    std::string Url() const;   // "ws://127.0.0.1:40123"
    std::vector<std::string> Received() const;
    void Send(std::string text);
    void Cut();   // the client loses its connection

private:
    struct Server;
    std::unique_ptr<Server> server;
};

// Runs frames in which no time passes, so that no time limit depends on the machine's speed: until this is so, or
// without a condition until no request is under way. Fails the test after a minute.
void WaitForNetwork(const std::function<bool()>& isSo = {});

}   // namespace game

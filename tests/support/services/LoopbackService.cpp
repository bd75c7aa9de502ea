/*
 * Runs a real HTTP or HTTPS server on a free loopback port, with its own listening thread. Each
 * request is noted and matched to a route under a lock, and the reply is then written outside that
 * lock, so a slow reply doesn't hold up other requests. Replies without an end watch a flag, which
 * the destructor raises before it stops the server and joins the thread. The wait for the network
 * runs on the test's side and drives the game loop.
 */
#include "support/services/LoopbackService.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <csignal>

#include "engine/base/Text.h"
#include "engine/net/Http.h"
#include "engine/system/Loop.h"
#include "support/WaitFor.h"

namespace game {

using namespace std::chrono_literals;

namespace {

// A server whose certificate is valid, but signed by itself alone.
std::unique_ptr<httplib::Server> SelfSignedServer() {
    std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key(EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256"),
                                                       EVP_PKEY_free);
    std::unique_ptr<X509, void (*)(X509*)> certificate(X509_new(), X509_free);
    // Valid from an hour ago until an hour from now.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("127.0.0.1"), -1, -1,
                               0);
    // The issuer is a copy of the subject, so the name must be complete by now. Signing comes
    // last, because the signature covers the fields set above.
    X509_set_issuer_name(certificate.get(), name);
    X509_set_pubkey(certificate.get(), key.get());
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    return std::make_unique<httplib::SSLServer>(certificate.get(), key.get());
}

}   // namespace

// The test's thread and the server's threads share this. The mutex guards the routes and the
// requests; the server and its address are set before the listening thread starts.
struct LoopbackService::Server {
    Reply Answer(const httplib::Request& asked) {
        // For "/a?b=1" the query is "b=1", without the question mark.
        size_t query = asked.target.find('?');
        Request request{
            asked.method, asked.path, query == std::string::npos ? "" : asked.target.substr(query + 1), asked.body, {}};
        for (const auto& [name, value] : asked.headers) request.headers[engine::ToLower(name)] = value;
        // Held while the route runs, so routes run one at a time. The mutex is recursive so that a
        // route can ask for the requests itself. A request is noted before its route is looked up,
        // so those answered with 404 are listed too.
        std::lock_guard lock(mutex);
        requests.push_back(request);
        auto route = routes.find({request.method, request.path});
        return route == routes.end() ? Reply{404, "Not Found"} : route->second(request);
    }

    void Write(const Reply& reply, httplib::Response& response) {
        response.status = reply.status;
        for (const auto& [name, value] : reply.headers) response.set_header(name, value);
        if (reply.manner == Reply::Manner::Whole) return response.set_content(reply.body, "application/json");
        // httplib calls this again as long as it returns true. Cut sends half the body, 5 bytes of
        // 10, and returns false, which breaks the connection before the closing chunk. Drip and
        // Silent go on until the service ends. The reply is copied, because the provider outlives
        // this call.
        response.set_chunked_content_provider("application/json", [this, reply](size_t, httplib::DataSink& sink) {
            if (reply.manner == Reply::Manner::Cut) sink.write(reply.body.data(), reply.body.size() / 2);
            if (reply.manner == Reply::Manner::Drip) sink.write(" ", 1);
            std::this_thread::sleep_for(2ms);
            return reply.manner != Reply::Manner::Cut && !isEnding;
        });
    }

    std::unique_ptr<httplib::Server> http;
    std::string url;
    std::thread thread;
    std::atomic<bool> isEnding = false;
    std::recursive_mutex mutex;
    std::map<std::pair<std::string, std::string>, Route> routes;
    std::vector<Request> requests;
};

LoopbackService::LoopbackService(Security security) : server(std::make_unique<Server>()) {
    // Else writing to a connection that the client has closed could end the whole test program.
    // This holds for the process, not just for this server.
    std::signal(SIGPIPE, SIG_IGN);
    bool isPlain = security == Security::None;
    server->http = isPlain ? std::make_unique<httplib::Server>() : SelfSignedServer();
    auto handle = [this](const httplib::Request& request, httplib::Response& response) {
        server->Write(server->Answer(request), response);
    };
    // The patterns match every path, so that Answer decides about unknown ones.
    server->http->Get(".*", handle).Post(".*", handle).Put(".*", handle).Patch(".*", handle).Delete(".*", handle);
    // Each connection serves one request.
    server->http->set_keep_alive_max_count(1).set_read_timeout(60).set_write_timeout(60).set_keep_alive_timeout(60);
    // The port is bound before the thread starts, so the address is known and doesn't change
    // afterwards.
    server->url =
        fmt::format("{}://127.0.0.1:{}", isPlain ? "http" : "https", server->http->bind_to_any_port("127.0.0.1"));
    server->thread = std::thread([this] { server->http->listen_after_bind(); });
    // Stopping acts on a running server only. Without this wait, a service destroyed at once could
    // hang in the join.
    WaitFor([this] { return server->http->is_running(); });
}

LoopbackService::~LoopbackService() {
    // The flag comes first: endless replies would otherwise keep their threads busy, and the
    // server couldn't finish.
    server->isEnding = true;
    server->http->stop();
    server->thread.join();
}

std::string LoopbackService::Url() const { return server->url; }
std::string LoopbackService::RefusingUrl() { return "http://127.0.0.1:1"; }

void LoopbackService::On(const std::string& method, const std::string& path, Route route) {
    std::lock_guard lock(server->mutex);
    // A later route for the same method and path replaces the earlier one.
    server->routes[{method, path}] = std::move(route);
}

void LoopbackService::On(const std::string& method, const std::string& path, Reply reply) {
    On(method, path, [reply](const Request&) { return reply; });
}

std::vector<LoopbackService::Request> LoopbackService::Requests() const {
    std::lock_guard lock(server->mutex);
    return server->requests;
}

void WaitForNetwork(const std::function<bool()>& isSo) {
    auto limit = std::chrono::steady_clock::now() + 1min;
    // At least one frame runs before the condition is checked, so that requests which start in it
    // are counted. The limit is in real time. A failed assertion leaves only this function, and
    // the caller goes on.
    do {
        ASSERT_LT(std::chrono::steady_clock::now(), limit) << "What the test waits for didn't come from the network";
        std::this_thread::sleep_for(1ms);
        engine::loop().RunFrame(0);
    } while (isSo ? !isSo() : engine::HttpExchange::UnderWay() > 0);
}

}   // namespace game

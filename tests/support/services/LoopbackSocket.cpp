/*
 * Serves websockets with Boost.Beast on one thread that runs one io_context. Accepting leads to
 * reading, each text read leads to the next read, and a failed read leads back to accepting. Calls
 * from the test that touch the connection are posted to that thread, so the stream needs no lock;
 * the list of received texts has one.
 */
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <mutex>
#include <thread>

#include "support/services/LoopbackService.h"

namespace game {

namespace beast = boost::beast;
using Tcp = boost::asio::ip::tcp;

// Only the server's thread uses its members, but for `received`.
struct LoopbackSocket::Server {
    void Accept() {
        acceptor.async_accept([this](beast::error_code, Tcp::socket line) {
            client.emplace(std::move(line));
            // A failed handshake isn't handled here: the read that follows fails too, and goes
            // back to accepting.
            beast::error_code fault;
            client->accept(fault);
            Read();
        });
    }
    void Read() {
        client->async_read(buffer, [this](beast::error_code fault, size_t) {
            std::string text = beast::buffers_to_string(buffer.data());
            buffer.clear();
            if (fault) {
                client.reset();
                return Accept();
            }
            // The replies are written before the text is listed, so a test that finds it in
            // Received knows that the writing is over.
            for (const std::string& reply : answer ? answer(text) : std::vector<std::string>()) Write(reply);
            std::lock_guard lock(mutex);
            received.push_back(text);
            Read();
        });
    }
    void Write(const std::string& text) {
        beast::error_code fault;
        // Without a client the text is dropped.
        if (client) client->write(boost::asio::buffer(text), fault);
    }

    std::function<std::vector<std::string>(const std::string&)> answer;
    boost::asio::io_context context;
    // Port 0 lets the system choose a free one. The context, the acceptor and the port depend on
    // each other in this order.
    Tcp::acceptor acceptor{context, {boost::asio::ip::address_v4::loopback(), 0}};
    const int port = acceptor.local_endpoint().port();
    std::optional<beast::websocket::stream<Tcp::socket, false>> client;
    beast::flat_buffer buffer;
    std::mutex mutex;
    std::vector<std::string> received;
    std::thread thread;
};

LoopbackSocket::LoopbackSocket(std::function<std::vector<std::string>(const std::string&)> answer)
    : server(std::make_unique<Server>()) {
    server->answer = std::move(answer);
    // Must come before the thread starts, since run() returns at once when it has no work.
    server->Accept();
    server->thread = std::thread([this] { server->context.run(); });
}

LoopbackSocket::~LoopbackSocket() {
    // Ends run() even with a read or an accept pending. The join keeps the members alive until the
    // thread is done with them.
    server->context.stop();
    server->thread.join();
}

std::string LoopbackSocket::Url() const { return fmt::format("ws://127.0.0.1:{}", server->port); }

std::vector<std::string> LoopbackSocket::Received() const {
    std::lock_guard lock(server->mutex);
    return server->received;
}

void LoopbackSocket::Send(std::string text) {
    boost::asio::post(server->context, [this, text] { server->Write(text); });
}

void LoopbackSocket::Cut() {
    boost::asio::post(server->context, [this] {
        // Closes the TCP socket without a websocket farewell. The pending read then fails, which
        // makes room for the next client.
        if (server->client) server->client->next_layer().close();
    });
}

}   // namespace game

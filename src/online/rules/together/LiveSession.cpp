#include "online/rules/together/LiveSession.h"

#include <charconv>

#include "engine/net/Json.h"
#include "engine/net/WebSocket.h"

namespace game {

using namespace engine;

LiveSession::LiveSession() = default;
LiveSession::~LiveSession() = default;

void LiveSession::Connect(const std::string& url, std::string greeting) {
    Disconnect();
    if (url.empty()) return;
    socket = std::make_unique<WebSocket>(url);
    socket->OnOpen.Connect([this, greeting = std::move(greeting)] { Send(greeting); });
    socket->OnMessage.Connect([this](const std::string& message) { Hear(message); });
    socket->OnClose.Connect([this](const std::string& fault) {
        if (!fault.empty()) OnError.Raise(fault);
    });
}

void LiveSession::Disconnect() { socket.reset(); }
bool LiveSession::IsAlive() const { return socket && socket->IsOpen(); }

void LiveSession::Send(std::string text) {
    if (socket) socket->Send(std::move(text));
}

void LiveSession::Hear(const std::string& message) const {
    auto found = std::ranges::find_if(handlers, [&](const auto& entry) { return message.starts_with(entry.first); });
    if (found == handlers.end()) return;
    try {
        found->second(std::string_view(message).substr(found->first.size()));
    } catch (const JsonError& fault) {
        LogWarning("[Live] A message \"{}\" can't be read and is ignored: {}", found->first, fault.what());
    }
}

std::optional<double> ReadTotal(std::string_view text) {
    text = Trim(text);
    double total = 0;
    auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), total);
    if (fault != std::errc() || end != text.data() + text.size() || !std::isfinite(total)) return {};
    return total;
}

}   // namespace game

#pragma once

#include "engine/base/Event.h"

namespace engine {
class WebSocket;
}

namespace game {

// A conversation with the service of a live event, whose messages begin with a mark that says what they are.
class LiveSession {
public:
    // Gets a message without its mark. It may throw a JsonError for one that it can't read, which is then ignored.
    using Handler = std::function<void(std::string_view)>;

    LiveSession();
    ~LiveSession();

    void On(std::string mark, Handler handler) { handlers.emplace_back(std::move(mark), std::move(handler)); }
    engine::Event<const std::string&> OnError;

    // Ends an older connection first. `greeting` goes out as soon as the new one is open. An empty address opens none.
    void Connect(const std::string& url, std::string greeting);
    void Disconnect();
    bool IsAlive() const;
    void Send(std::string text);   // the text is lost while there is no connection

private:
    void Hear(const std::string& message) const;

    std::vector<std::pair<std::string, Handler>> handlers;
    std::unique_ptr<engine::WebSocket> socket;
};

// A finite decimal number and nothing else, but for blanks around it.
std::optional<double> ReadTotal(std::string_view text);

}   // namespace game

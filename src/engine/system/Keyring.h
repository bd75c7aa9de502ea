#pragma once

#include <future>

#include "engine/base/Lasting.h"

namespace engine {

// The desktop's store of secrets. No call waits for it: it may be asking the player for a password.
class Keyring {
public:
    using Secrets = std::map<std::string, std::string>;   // by their names

    // Null until OpenKeyring has run, so that a test never touches the real keyring.
    inline static Lasting<std::shared_ptr<Keyring>> current;
    virtual ~Keyring() = default;

    // Each data folder has secrets of its own. Reading yields none, and writing false, where the desktop has no keyring
    // or the player keeps it locked. An empty secret counts as missing.
    virtual std::shared_future<std::optional<Secrets>> Read(std::string folder, std::vector<std::string> names) = 0;
    virtual std::shared_future<bool> Write(std::string folder, Secrets secrets) = 0;
};

template <class T>
bool HasCome(const std::shared_future<T>& answer) {
    return answer.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}   // namespace engine

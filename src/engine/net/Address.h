#pragma once

namespace engine {

// A web address in its parts.
struct Address {
    std::string scheme, host, port, path, query;

    static std::optional<Address> Parse(const std::string& text);

    bool IsEncrypted() const { return scheme == "https" || scheme == "wss"; }
    bool IsLoopback() const;
    // Unencrypted addresses may only be on this machine.
    bool MayBeReached() const { return IsEncrypted() || IsLoopback(); }
    std::string Origin() const { return scheme + "://" + host + ":" + port; }
};

// What a log may show of an address: neither its query nor a password, which may be secrets.
std::string WithoutSecrets(std::string_view address);

}   // namespace engine

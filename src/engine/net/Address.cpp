/*
 * Splits web addresses into their parts, tells which of them lie on this machine, and shortens
 * them for a log.
 */
#include "engine/net/Address.h"

#include <arpa/inet.h>
#include <curl/curl.h>

#include "engine/base/Text.h"

namespace engine {

// Parsed by the library that will connect, so that the checks here and the connection mean the same host.
std::optional<Address> Address::Parse(const std::string& text) {
    std::unique_ptr<CURLU, void (*)(CURLU*)> url(curl_url(), curl_url_cleanup);
    // The flag also lets through schemes that the library can't transfer, so whoever needs a
    // certain scheme has to check it.
    if (curl_url_set(url.get(), CURLUPART_URL, text.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK) return {};
    auto part = [&](CURLUPart which) {
        char* found = nullptr;
        curl_url_get(url.get(), which, &found, 0);
        std::string copy = found ? found : "";
        curl_free(found);
        return copy;
    };
    Address address{ToLower(part(CURLUPART_SCHEME)), ToLower(part(CURLUPART_HOST)), part(CURLUPART_PORT),
                    part(CURLUPART_PATH), part(CURLUPART_QUERY)};
    // Filled in so that an address with its usual port written out and one without it have the
    // same Origin.
    if (address.port.empty()) address.port = address.IsEncrypted() ? "443" : "80";
    return address;
}

bool Address::IsLoopback() const {
    in_addr number{};
    // Every number that begins with 127 is this machine.
    if (inet_pton(AF_INET, host.c_str(), &number) == 1) return ntohl(number.s_addr) >> 24 == 127;
    return host == "localhost" || host == "[::1]";
}

std::string WithoutSecrets(std::string_view address) {
    std::string shown(address.substr(0, address.find_first_of("?#")));
    size_t slashes = shown.find("://");
    if (slashes == std::string::npos) return shown;
    // The search runs back from the first slash after the host, so an @ in the path is left alone.
    size_t start = slashes + 3, at = shown.rfind('@', shown.find('/', start));
    if (at != std::string::npos && at >= start) shown.erase(start, at + 1 - start);
    return shown;
}

}   // namespace engine

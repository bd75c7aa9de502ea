/*
 * Wraps the system's random numbers and OpenSSL's digest and encoding in calls that take and
 * return strings.
 */
#include "engine/net/Crypto.h"

#include <openssl/evp.h>
#include <openssl/sha.h>
#include <sys/random.h>

namespace engine {

std::string RandomHexDigits(size_t count) {
    std::string digits(count, '0');
    // getentropy gives at most 256 bytes at once; a larger count throws.
    if (getentropy(digits.data(), count) != 0) throw std::runtime_error("the system has no random numbers");
    // Sixteen divides the 256 values of a byte, so each digit is equally likely.
    for (char& digit : digits) digit = "0123456789abcdef"[digit & 15];
    return digits;
}

std::string NewGuid() {
    std::string guid = RandomHexDigits(36);
    guid[8] = guid[13] = guid[18] = guid[23] = '-';
    // By the format of such ids, these two digits say that all others are random.
    guid[14] = '4';
    guid[19] = "89ab"[guid[19] & 3];
    return guid;
}

std::string Sha256(std::string_view bytes) {
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest.data());
    return fmt::format("{:02x}", fmt::join(digest, ""));
}

std::string Base64(std::string_view bytes) {
    // Four characters for every three bytes begun: 4 bytes make 8. The closing zero that
    // EVP_EncodeBlock writes falls on the string's own.
    std::string text((bytes.size() + 2) / 3 * 4, '=');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
                    int(bytes.size()));
    return text;
}

}   // namespace engine

#include "engine/system/Browser.h"

namespace engine {

std::string EscapeForUrl(std::string_view text, std::string_view space) {
    std::string escaped;
    for (unsigned char byte : text) {
        bool isPlain = (byte < 128 && std::isalnum(byte)) || byte == '-' || byte == '_' || byte == '.';
        if (isPlain) escaped += char(byte);
        else if (byte == ' ') escaped += space;
        else escaped += fmt::format("%{:02X}", byte);
    }
    return escaped;
}

}   // namespace engine

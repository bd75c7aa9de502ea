#pragma once

#include "engine/base/Lasting.h"

namespace engine {

// Takes the addresses that OpenUrl would hand to the desktop, and answers whether they opened. For tests.
inline Lasting<std::function<bool(const std::string& url)>> browserStandIn;

// Turns a text into a value for an address: UTF-8 bytes with percent signs, and each space written as `space`.
std::string EscapeForUrl(std::string_view text, std::string_view space = "%20");

}   // namespace engine

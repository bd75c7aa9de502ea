#pragma once

namespace engine {

// Digits that can't be guessed: they come from the system's randomness, not from the game's dice.
std::string RandomHexDigits(size_t count);
std::string NewGuid();   // "0f8fad5b-d9cb-469f-a165-70867728950e"

std::string Sha256(std::string_view bytes);   // in hexadecimal digits
std::string Base64(std::string_view bytes);

}   // namespace engine

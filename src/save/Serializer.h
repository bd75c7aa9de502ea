#pragma once

#include "save/SaveFile.h"

// A save record as bytes: what stands in a save file, and what is sent to a platform's saved games. The bytes carry a
// checksum among the record's customVars; no record in memory has it.
namespace Quillon::Serializer {

std::string ToByteArray(const game::SaveFile& save);

// Throws a std::runtime_error that says what is wrong with the bytes.
game::SaveFile FromByteArray(std::string_view bytes);

// The version of the game that wrote these bytes, as saves have it. It is found also where the rest can't be read;
// empty where it isn't.
std::string VersionIn(std::string_view bytes);

}   // namespace Quillon::Serializer

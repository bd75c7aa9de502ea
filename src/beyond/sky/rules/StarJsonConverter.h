#pragma once

#include "engine/base/Vector.h"

// Star files: x, y and z of each star as three floats, least significant byte first, and nothing else. They are made
// from catalogues of the form {"universe": [{"pos": [x, y, z]}, ...]}.
namespace game::StarJsonConverter {

using Stars = std::vector<engine::Vector3>;

// Reads a catalogue into three floats for each star. None, with a line in the log, if the file is no catalogue.
std::optional<std::vector<float>> ExtractStarsJSON(const std::filesystem::path& file);
std::optional<std::vector<float>> ExtractStarsJSONImpl(std::string_view name, std::string_view rawText);
std::optional<std::vector<float>> ExtractStarsJSONFromAsset(std::string_view text);
Stars ConvertFloatsSlow(std::span<const float> stars);
Stars ReadStarsFromJSONAsset(std::string_view text);   // empty if the text is no catalogue

bool SaveStarsFloat32x3(const std::filesystem::path& file, std::span<const float> data);
std::optional<Stars> ReadStarsData_Float32x3(const std::filesystem::path& file);   // none if the file is missing
Stars ReadStarsData_Float32x3FromAsset(std::string_view bytes);                    // a broken last star is left out

// Whether two sets of stars are the same; the log tells where they differ.
bool CheckStars(std::string_view srcA, const Stars& vecA, std::string_view srcB, const Stars& vecB);

}   // namespace game::StarJsonConverter

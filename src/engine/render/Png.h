#pragma once

namespace engine {

class Texture;

// Writes red, green, blue and opacity, from the upper row to the lowest. A file that can't be written is logged.
bool SavePng(const std::filesystem::path& path, int width, int height, std::span<const uint8_t> pixels);

// A picture that came from outside, such as a download. Null, with a line in the log that has its name, if it is
// damaged or larger than 4096 pixels to a side: the size is checked before anything is unpacked.
std::shared_ptr<Texture> ReadPng(std::string_view bytes, std::string_view name);

}   // namespace engine

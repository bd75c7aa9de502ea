#pragma once

namespace engine {

// Writes red, green, blue and opacity, from the upper row to the lowest. A file that can't be written is logged.
bool SavePng(const std::filesystem::path& path, int width, int height, std::span<const uint8_t> pixels);

}   // namespace engine

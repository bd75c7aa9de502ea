#pragma once

#include "engine/pictures/Sprite.h"

namespace engine {

// A picture that came from outside, from the player's disk or from a service. The sprite lives only as long as this
// object.
struct OutsidePicture {
    static constexpr size_t MOST_BYTES = 16 << 20;

    // Null, with the reason in the log, for a picture that is damaged or too large.
    static std::shared_ptr<const OutsidePicture> Decode(std::string png, std::string name);
    static std::shared_ptr<const OutsidePicture> Read(const std::filesystem::path& file);

    std::string png;   // the file as it arrived
    std::shared_ptr<const Texture> texture;
    Sprite sprite;
};

// A sprite that shows all of a texture, in its own colours.
Sprite SpriteFromTexture(const Texture& texture, std::string name);

}   // namespace engine

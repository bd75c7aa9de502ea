#pragma once

namespace engine {

struct Sprite;

// From now on, texts show this picture under this name. Texts that are laid out already keep their picture.
void ReplaceInlineSprite(std::string name, const Sprite& sprite);

}   // namespace engine

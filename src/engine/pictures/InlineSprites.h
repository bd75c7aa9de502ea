#pragma once

namespace engine {

struct Sprite;

// From now on, texts show this picture under this name. Those that are laid out already keep what they have.
void ReplaceInlineSprite(std::string name, const Sprite& sprite);

}   // namespace engine

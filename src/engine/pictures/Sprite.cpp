#include "engine/pictures/Sprite.h"
namespace engine {
const Sprite* FindInlineSprite(int) { return nullptr; }
const Sprite* FindInlineSprite(std::string_view) { return nullptr; }
const Sprite* MissingSprite(std::string_view) { static Sprite s; return &s; }
}

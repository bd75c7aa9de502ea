#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace engine {

class DataNode;
class Texture;

// A picture to show: a part of a texture, with the colour of its ink. Sprites live as long as the program, so a pointer
// to one is all that anybody keeps.
struct Sprite {
    std::string name;
    const Texture* texture = nullptr;
    int page = 0;
    Rect uv{{0, 0}, {1, 1}};              // from the upper left corner
    Vector2 size{96, 96};                 // in units of the canvas
    Vector4 border{0, 0, 0, 0};           // left, bottom, right, top: the parts that are never stretched
    Color color = Color::Hex(0xfff4dc);   // pictures are masks; this is their ink
};

// The sprites of one atlas in the tables of content/pictures.
class SpriteAtlas {
public:
    // Null if there is none. Paths are matched without regard to case, names exactly.
    static const SpriteAtlas* Load(std::string_view path);

    SpriteAtlas(const DataNode& row, const Texture& sheet);

    const Sprite* Find(std::string_view name) const;   // null if the atlas has no sprite of this name
    const std::vector<Sprite>& Sprites() const { return sprites; }

private:
    std::vector<Sprite> sprites;
    std::unordered_map<std::string_view, const Sprite*> byName;
};

// The sprite of a resource path that ends in its name, such as "ui/icons/arrow". Null if there is none.
const Sprite* FindSprite(std::string_view path);

// The sprite that texts name as <sprite=7> or <sprite name=EmojiTwo_33>. Null if there is none.
const Sprite* FindInlineSprite(int number);
const Sprite* FindInlineSprite(std::string_view name);

// Stands in for a missing picture, so that one sees that something is missing. The log says so once for each name.
const Sprite* MissingSprite(std::string_view name);

}   // namespace engine

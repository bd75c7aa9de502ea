#pragma once

namespace engine {

struct Sprite;

// A picture that the build has drawn from content/pictures/coloured, by its path, whatever its case. Null if there is
// none. The picture is a sprite like any other, white so that it keeps its colours. Its file is read when it is first
// drawn.
const Sprite* FindPicture(std::string_view path);

}   // namespace engine

#pragma once

#include "engine/scene/Template.h"

namespace game {

// The figure of an avatar, with its IconEffect. It fits into a ball of diameter 1 around its origin. None for an avatar
// that is only a picture.
engine::Template AvatarFigure(std::string_view url);

}   // namespace game

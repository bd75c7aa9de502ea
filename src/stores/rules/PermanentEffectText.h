#pragma once

#include "items/ItemParts.h"

namespace game {

// What one effect of a module does, in a line: a sign, an amount and a few words. Empty for an effect without a text.
struct PermanentEffectText {
    static PermanentEffectText Of(const Effect& effect);

    std::string amount, description;
    std::string emoji;        // the tag of an inline sprite; "" if there is a picture
    std::string spriteName;   // a picture for GetLoadFolderSprite; "" if there is a tag
};

}   // namespace game

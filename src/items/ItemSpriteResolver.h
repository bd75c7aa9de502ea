#pragma once

#include "items/ItemSpriteReference.h"

namespace engine {
struct Sprite;
}

namespace game {

// Finds the picture behind a reference, and remembers it until it is invalidated. Null if there is no such picture.
class ItemSpriteResolver {
public:
    // For a picture that something names; the log says once that it is missing.
    static const engine::Sprite* Resolve(const ItemSpriteReference& reference);
    // For a picture that need not be there.
    static const engine::Sprite* TryResolve(const ItemSpriteReference& reference);

    static void Invalidate();
};

}   // namespace game

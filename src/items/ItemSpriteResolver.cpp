/*
 * Looks pictures up through two caches, one of atlases and one of found pictures. Resolve wraps
 * TryResolve and logs a missing reference once. Invalidate empties both caches and the record of
 * what was logged.
 */
#include "items/ItemSpriteResolver.h"

#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/pictures/Sprite.h"

namespace game {

namespace {
engine::Lasting<std::unordered_map<std::string, const engine::SpriteAtlas*>> atlases;   // null for missing ones
engine::Lasting<std::unordered_map<ItemSpriteReference, const engine::Sprite*>> sprites;
engine::Lasting<std::unordered_set<ItemSpriteReference>> reportedMissing;
}   // namespace

const engine::Sprite* ItemSpriteResolver::TryResolve(const ItemSpriteReference& reference) {
    if (!reference.IsValid()) return nullptr;
    if (auto known = sprites->find(reference); known != sprites->end()) return known->second;
    // A new key starts with a null atlas, so a failed load is remembered too and isn't tried again
    // before Invalidate.
    auto [atlas, isNew] = atlases->try_emplace(reference.AtlasResourcePath());
    if (isNew) atlas->second = engine::SpriteAtlas::Load(reference.AtlasResourcePath());
    const engine::Sprite* sprite = atlas->second ? atlas->second->Find(reference.SpriteName()) : nullptr;
    // Only hits are kept; a missing name is searched for in the atlas again at the next request.
    if (sprite) sprites->emplace(reference, sprite);
    return sprite;
}

const engine::Sprite* ItemSpriteResolver::Resolve(const ItemSpriteReference& reference) {
    const engine::Sprite* sprite = TryResolve(reference);
    if (!sprite && reference.IsValid() && reportedMissing->insert(reference).second)
        engine::LogError("[ItemSpriteResolver] could not resolve '{}' from Resources atlas '{}'",
                         reference.SpriteName(), reference.AtlasResourcePath());
    return sprite;
}

void ItemSpriteResolver::Invalidate() {
    sprites->clear();
    atlases->clear();
    // Without this, a picture that is still missing after a reload would not be logged again.
    reportedMissing->clear();
}

}   // namespace game

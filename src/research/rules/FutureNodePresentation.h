#pragma once

namespace engine {
struct Sprite;
}

namespace game {

class ItemInfo;

// How an item presents itself on its tile, its card and its row. The gate of a future is a "future shard" until the
// player has bought it once; every other item shows its own name and picture.
class FutureNodePresentation {
public:
    explicit FutureNodePresentation(const ItemInfo& item) : item(item) {}
    static bool Supports(const ItemInfo& item);

    bool IsShard() const;
    bool IsReadyToUnlock() const;   // a shard that the player could buy now
    const std::string& Title() const;
    std::string Description() const;
    const engine::Sprite* Icon() const;

private:
    const ItemInfo& item;
};

}   // namespace game

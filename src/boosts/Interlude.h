#pragma once

#include "boosts/rules/AdProvider.h"

namespace game {

class ItemInfo;

// The game's own ads: for a quarter of a minute, each tells about one thing that the player has met. These ads never
// need to load.
class InterludeProvider final : public AdProvider {
public:
    static constexpr engine::Duration LENGTH = engine::Duration::Seconds(15);

    std::unique_ptr<Ad> Create(Kind kind) override;
    bool ShowsInsideTheGame() const override { return true; }

    // Gives the ad controller this provider, unless it has one or the setting "ads" says "none".
    static void Install();
    // The player has read about this item, so other items come first.
    static void NoteAsRead(const ItemInfo* item);
};

}   // namespace game

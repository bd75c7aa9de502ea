#pragma once

#include "ads/rules/AdProvider.h"

namespace game {

class ItemInfo;

// The game's own ads: a quarter of a minute about one thing that the player has met. They are ready from the start.
class InterludeProvider final : public AdProvider {
public:
    static constexpr engine::Duration LENGTH = engine::Duration::Seconds(15);

    std::unique_ptr<Ad> Create(Kind kind) override;
    bool ShowsInsideTheGame() const override { return true; }

    // Gives the ad controller this provider, unless it has one or the setting "ads" says "none".
    static void Install();
    // The player has read about it, and is rather shown something else.
    static void NoteAsRead(const ItemInfo* item);
};

}   // namespace game

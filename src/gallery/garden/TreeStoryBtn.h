#pragma once

#include "prestige/engine/ItemLens.h"

namespace game {

// A tile for developers, which opens the current event at its second tap. The first time, it opens the explorations
// with a gift.
class TreeStoryBtn final : public ItemLens {
public:
    static void OnPressedJoin();

    void OnCreate() override;

private:
    void OnTap(bool wasSelected) override;
};

}   // namespace game

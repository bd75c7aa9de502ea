#pragma once

#include "engine/scene/Component.h"

namespace game {

class ItemInfo;

// Gathers the items of the Beyond, for a component that will play the Beyond automatically.
class BeyondSim final : public engine::Component {
public:
    std::vector<engine::Ref<ItemInfo>> beyondItems;

    void OnStart() override;
};

}   // namespace game

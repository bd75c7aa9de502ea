#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace game {

class ItemInfo;

// The card of a mass extinction: a warning, and then a counter that climbs to the share of species that are lost. It
// stands beside an ordinary card, whose fading and button it has.
class UiNewLifeController_Extinct final : public engine::Component {
public:
    static UiNewLifeController_Extinct& Create();

    // The texts serve for an item that is none of the seven.
    void Init(const std::string& nameText, const std::string& msgText, float amt, const ItemInfo& info);

    engine::Ref<engine::SceneObject> partOne, partTwo;
    engine::Ref<engine::Label> name, msg, deathText, dangerText;

    void OnCreate() override;

private:
    void ShowPages(float warning) const;
};

}   // namespace game

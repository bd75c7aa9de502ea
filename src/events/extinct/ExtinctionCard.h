#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace game {

class ItemInfo;

// The card of a mass extinction: a warning, and then a counter that climbs to the share of species that are lost. It
// stands on the object of an ordinary card, which fades it and has the button.
class UiNewLifeController_Extinct final : public engine::Component {
public:
    static UiNewLifeController_Extinct& Create();

    // The two texts are only shown for an item that is none of the seven extinctions.
    void Init(const std::string& nameText, const std::string& msgText, float amt, const ItemInfo& info);

    engine::Ref<engine::SceneObject> partOne, partTwo;
    engine::Ref<engine::Label> name, msg, deathText, dangerText;

    void OnCreate() override;

private:
    void ShowPages(float warning) const;
};

}   // namespace game

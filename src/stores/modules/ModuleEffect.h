#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "items/ItemParts.h"

namespace game {

// One line on the card of a module. The card colours its background.
class UIRiduviPermanentUpgradeEffect final : public engine::Component {
public:
    static UIRiduviPermanentUpgradeEffect& Build(engine::SceneObject& parent, const Effect& effect);

    engine::Ref<engine::Image> effectBG;

    void RefreshLocalizedText();

private:
    Effect localizedEffect;
    engine::Ref<engine::Image> genericIcon;
    engine::Ref<engine::Label> emojiIcon, effectAmtText, effectDescText;
};

}   // namespace game

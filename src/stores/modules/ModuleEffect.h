#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "items/ItemParts.h"

namespace game {

// The sign of an effect: a picture, or one that stands in texts, too.
struct EffectSign {
    static EffectSign Add(engine::SceneObject& row, float size);
    void Show(const engine::Sprite* picture, const std::string& emoji) const;   // hides what is null or empty

    engine::Ref<engine::Image> genericIcon;
    engine::Ref<engine::Label> emojiIcon;
};

// One line on the card of a module. The card colours its background.
class UIRiduviPermanentUpgradeEffect final : public engine::Component {
public:
    static UIRiduviPermanentUpgradeEffect& Build(engine::SceneObject& parent, const Effect& effect);

    engine::Ref<engine::Image> effectBG;

    void RefreshLocalizedText();

private:
    Effect localizedEffect;
    EffectSign sign;
    engine::Ref<engine::Label> effectAmtText, effectDescText;
};

}   // namespace game

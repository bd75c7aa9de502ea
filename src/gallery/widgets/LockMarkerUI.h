#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

// The mark of a closed item: the level or rank that it asks for, on a padlock or on a picture of the item.
class LockMarkerUI final : public engine::Component {
public:
    static LockMarkerUI& Add(engine::SceneObject& parent, int level);

    engine::Ref<engine::Image> bg, icon;
    engine::Ref<engine::Label> tm;
    const engine::Sprite* defaultSprite = nullptr;

    void SetDefault() { bg->SetSprite(defaultSprite); }
    // With `fullColor`, the picture keeps its own colours from now on.
    void SetIcon(const engine::Sprite* sprite, bool fullColor, bool useDefault);
};

}   // namespace game

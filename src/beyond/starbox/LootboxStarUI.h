#pragma once

#include "beyond/rules/StarDatabase_Lootbox.h"
#include "engine/scene/Component.h"

namespace game {

// Frames the star that came out of a box, and types out what is known of it.
class LootboxStarUI final : public engine::Component {
public:
    static LootboxStarUI& Show(engine::SceneObject& parent, const LootboxStarData& data);
    void Hide();   // the panel fades out, and is then destroyed

private:
    engine::Routine Type(std::vector<std::string> lines, engine::Ref<engine::SceneObject> column);

    engine::Tween fading;
};

}   // namespace game

#pragma once

#include "prestige/engine/ItemLens.h"

namespace game {

// A lens in the valley's tree: the first tap selects it, the next one leads into the architects' lounge. The lounge has
// the same tree, where the lens leads back.
class GotoLoungeSceneBtn final : public ItemLens {
public:
    static void AddTo(engine::SceneObject& tree);

    void OnCreate() override;

private:
    void OnTap(bool wasSelected) override;
};

}   // namespace game

#pragma once

#include "prestige/engine/ItemLens.h"

namespace game {

// The way into the reality engine at the root of the tree of life, with the number of the simulation below it. The
// first tap ever tells what a reboot has brought.
class TreeSemblenceBtn final : public ItemLens {
public:
    static void AddTo(engine::SceneObject& tree);
    static void Partone() { ShowPart(1); }

    void OnCreate() override;

private:
    void OnTap(bool wasSelected) override;
    static void ShowPart(int part);
};

}   // namespace game

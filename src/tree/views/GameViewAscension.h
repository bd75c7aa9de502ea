#pragma once

#include "engine/base/Event.h"
#include "tree/views/TreeView.h"

namespace game {

// The reality engine: a tree of upgrades that outlive every reboot. Its selected item is one of its own.
class GameViewAscension final : public TreeView {
public:
    static ItemInfo* CurrentInfo() { return currentInfo.Get(); }
    static void SetCurrentInfo(ItemInfo* info);
    inline static engine::Event<ItemInfo*> OnInfoChanged;

    GameViewAscension();
    void OnCreate() override;

    // Back to the view that the player came from. Between two worlds there is none.
    static void Close();

protected:
    engine::Vector3 FirstPlace() const override { return engine::Vector3(0); }

private:
    inline static engine::Ref<ItemInfo> currentInfo;
    GameViewID viewBefore = GameViewID::TREE;
};

}   // namespace game

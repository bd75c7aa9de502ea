#pragma once

#include "engine/base/Event.h"
#include "tree/views/TreeView.h"

namespace engine {
class LineRenderer;
class ShapeRenderer;
}   // namespace engine

namespace game {

// The reality engine: a tree of upgrades that outlive every reboot. This view has a selected item of its own.
class GameViewAscension final : public TreeView {
public:
    static ItemInfo* CurrentInfo() { return currentInfo.Get(); }
    static void SetCurrentInfo(ItemInfo* info);
    inline static engine::Event<ItemInfo*> OnInfoChanged;

    GameViewAscension();
    void Load(ItemInfo* info) override;
    void Unload() override;

    // Sets the light of the engine: gold between two worlds, violet while a world runs, and dark at its end.
    void StartUniverseSequence(engine::Duration duration);
    void StopUniverseSequence(engine::Duration duration);
    void ComeOutOfTheDark();

    void BumpScroll(float lines) { scrollBump = lines; }   // so many lines a second faster, for a moment

    void OnCreate() override;
    void OnFrame() override;

    // Goes back to the view from which the player came. Between two worlds there is no such view.
    static void Close();
    static void ForgetCamera();   // the next world's engine is seen from its middle

protected:
    engine::Vector3 FirstPlace() const override { return engine::Vector3(0); }

private:
    void TintTo(const engine::Color& color, float strength, engine::Duration duration);
    void ScrollLines();

    inline static engine::Ref<ItemInfo> currentInfo;
    GameViewID viewBefore = GameViewID::TREE;

    engine::Tween tinting;
    // Sparks run along the lines to the player's upgrades, and rush for a moment after each purchase.
    engine::Ref<engine::ShapeRenderer> sparks;
    std::vector<engine::Ref<engine::LineRenderer>> lines;
    float lineScroll = 0, scrollBump = 0;
    size_t linesAmong = 0;   // how many children the tree had when `lines` were collected
};

}   // namespace game

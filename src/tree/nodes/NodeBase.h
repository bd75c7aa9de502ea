#pragma once

#include "core/SoundId.h"
#include "engine/base/Color.h"
#include "engine/base/Lock.h"
#include "engine/base/Vector.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "items/ItemInfo.h"
#include "tree/nodes/TileState.h"
#include "ui/navigation/IUINode.h"

namespace engine {
class LineRenderer;
}

namespace game {

// An item's place in a tree, with the lines to the items out of which it grew.
class NodeBase : public engine::Component, public IUINode {
public:
    engine::Ref<ItemInfo> itemInfo;
    NameRoom nameRoom;   // set by the tree, which knows the neighbours
    SideRoom sideRoom;

    // Binds the node to its item. The node stands at the item's position.
    virtual void Init(ItemInfo& item);

    // Whether the node's item is the selected one of its view.
    bool IsCurrentInfo() const;
    void SetAsActiveNode();

    // Raised when a node looks different, and those that grow out of it may, too.
    inline static engine::Event<ItemInfo&> OnStateChanged;
    bool IsKnown() const { return WayHere() != Way::Hidden; }
    // Whether the view may go to the node. The main tree also leads to places where something is yet to grow.
    virtual bool IsThere() const { return true; }
    // Draws the lines in the way that fits both ends now.
    void UpdateConnections();
    // Reads the item's state anew, at once.
    virtual void Refresh() {}
    virtual void OnBuySuccess() {}
    virtual void OnAutoBuySuccess() {}   // called when nanobots have bought the item
    virtual void OnNanoBuySuccess() {}   // called when an assistant has bought the item
    virtual void ShowIncome(double /*seconds*/) {}
    virtual void TriggerSonarParticleEffect() {}   // shows a player who was led here where the node is

    // While this lock is held, buttons of nodes are away, and progress bars answer no tap.
    inline static engine::Lock blockInput;

    // Nodes far off the screen rest: their object is hidden.
    void SetNodeVisible(bool visible) { object().SetActive(visible); }
    // Small things are left out when the camera is far away.
    virtual void SetDetail(TileDetail, const Landmark&) {}

    bool TryTriggerItem(int, bool) override { return false; }
    int GetTriggerMask() const override { return 0; }

    // How the item looks to the lines that lead to it: hidden, announced, for sale, owned, or owned and automated.
    enum class Way { Hidden, ToCome, Open, Alive, Automated };

protected:
    virtual Way WayHere() const = 0;
    void FindConnections();
    // Lets a spark run along each line that leads to this node.
    void SendLight();
    // Purchases that follow each other closely are celebrated as one: false for all but the first.
    bool IsToCelebrate();
    // Lets a part of the node drift a little about its place, as if under water, or go back there. Call it in each
    // frame.
    void Drift(engine::SceneObject& part, const engine::Vector3& place, bool isAdrift);

private:
    struct Line {
        engine::Ref<engine::LineRenderer> renderer;
        engine::Ref<ItemInfo> from;
        bool isTrunk = false;   // the line leads from one generator to the next
        Way shown = Way::Hidden;
        engine::Tween changing{};
    };
    void Draw(Line& line, Way way);
    Way WayOfLines() const;

    std::vector<Line> lines;
    double quietUntil = 0;   // in real time
    float driftPlace = 0;    // where the node's drift reads the noise
};

// Selects an item in the tree that is shown, and plays a sound if it wasn't selected: by default the one for its kind.
void SelectItem(ItemInfo& item, SoundId sound = {});

// The light of an item's age, or of its part of the reality engine.
engine::Color LightOf(const ItemInfo& item);

}   // namespace game

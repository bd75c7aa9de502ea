#pragma once

#include "core/Cry.h"
#include "engine/scene/SceneObject.h"

namespace game {

class ItemInfo;

// Shows supercharges: the glow on a charged node, its payments, and the panel that offers the stronger one.
class SuperChargeShow final : public engine::Component {
public:
    static void ShowPanel(ItemInfo& bar);
    void OnCreate() override;

private:
    void Mark(const ItemInfo& bar);
    void ShowPayment(const ItemInfo& bar, const Cry& payment);

    struct Sum {
        Cry amount;
        double since = 0;   // in real time
    };
    std::map<std::string, Sum> unseen;       // what bars have paid since the last amount that was shown
    engine::Ref<engine::SceneObject> glow;   // the glow on the one node that is charged
};

}   // namespace game

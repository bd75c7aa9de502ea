#pragma once

#include "tuning/rules/AutoPlayStage.h"

namespace game {

// Automated play in front of somebody who watches: scenes change, the engine wakes, and the camera follows.
class SceneStage final : public AutoPlayStage {
public:
    static SceneStage& Instance();

    bool IsReady() const override;
    void LeaveWorld(bool isFast) override;
    void StartUniverse() override;
    void ClosePanels() override;
    void ShowTree() override;
    void ShowNew(ItemInfo& item) override;
};

}   // namespace game

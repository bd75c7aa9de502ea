#pragma once

#include "engine/canvas/Label.h"
#include "research/rules/PredictionMatrixReminder.h"
#include "ui/panels/UIDecisionPanelParams.h"

namespace game {

// The button below the banks that calls the player to the matrix. The component stands on the column, because the
// button is hidden most of the time.
class PredictionMatrixNotification final : public engine::Component {
public:
    using ReminderReason = PredictionMatrixReminder::ReminderReason;

    static void AddTo(engine::SceneObject& column);
    static UIDecisionPanelParams CreatePopupParams(ReminderReason reason);

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override { reminder = {}; }

private:
    void RefreshAvailability();
    void OnClick();

    engine::Ref<engine::SceneObject> button;
    engine::Ref<engine::Label> text;
    PredictionMatrixReminder reminder;
    ReminderReason reminderReason = ReminderReason::None;
    double nextRefreshTime = 0;
};

}   // namespace game

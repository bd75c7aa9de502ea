/*
 * Ties a dashboard to purchases: from Init until Cleanup, each item bought calls RefreshStore,
 * which derived dashboards override. A grid that was set before Init is kept.
 */
#include "ui/hud/AbstractDashboard.h"

#include "economy/Calculator.h"
#include "ui/kit/UIToggleButton.h"

using namespace engine;

namespace game {

void AbstractDashboard::Init() {
    if (!gridLayoutGroup) gridLayoutGroup = object().GetInChildren<GridLayout>(Inactive::Include);
    initTracker.AddTrackedListener(Calculator::OnItemBought, [this](ItemInfo&) { RefreshStore(); });
}

void AbstractDashboard::Cleanup() { initTracker.CleanupAll(); }

void AbstractDashboard::ClearActiveTab() {
    for (UIToggleButton* button : GetStoreButtons()) button->SetActiveMenuItem(false);
}

}   // namespace game

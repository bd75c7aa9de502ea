#include "nanobots/levels/AutomationBuyMode.h"

#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "nanobots/levels/UIAutomationItem.h"
#include "nanobots/rules/AutomationList.h"
#include "nanobots/rules/AutomationManager.h"
#include "stores/lists/ListStore.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBar.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace {

void ShowTutorialPage(int page) {
    constexpr int LAST_OF_THE_SERIES = 3;
    bool hasNext = page < LAST_OF_THE_SERIES;
    ui().ShowDecisionPanel(
        {.headerText = fmt::format("automationtut_{}_title", page),
         .bodyText = fmt::format("automationtut_{}_desc", page),
         .buttonParams = {{.color = Look::DISMISS, .text = hasNext ? "w_next" : "w_close", .pushInButton = true}},
         .pause = false,
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true,
         .onDismiss =
             [=] {
                 if (hasNext) ShowTutorialPage(page + 1);
             },
         .showRuzizudedPopup = true});
}

void ShowHighestAutomated() {
    GameController::LoadView(GameViewID::TREE, &AutomationManager::GetHighestAutomatedGameObjectOnTree());
}

void OnPressedAutomation() {
    if (Calculator::IsBetweenWorlds() || !GameController::isTreeBuilt) return;
    GameController::CancelPendingViewLoad();
    AutomationManager::TurnAutomationBuyModeOnOff(!AutomationManager::isAutomationBuyModeOn);
    if (AutomationManager::isAutomationBuyModeOn) ShowHighestAutomated();
    else if (GameController::currentViewID != GameViewID::TREE) GameController::LoadView(GameViewID::TREE);
}

// Refreshes all tiles before any line, because a line depends on the tiles at both its ends.
void RefreshTiles() {
    for (auto step : {&NodeBase::Refresh, &NodeBase::UpdateConnections}) {
        for (const auto& [id, item] : ItemInfo::items())
            if (item->lifeTile) (*item->lifeTile.*step)();
    }
}

void AddTopBar(Hud& hud) {
    CanvasRect& place = AddRect(hud.mainContents->object(), "automation top bar").PlaceAt(TOP, {0, -88}, {250, 48});
    SceneObject& button = Look::AddRowButton(place.object(), "about automation", TriggerAutomationFTUE).object();
    Look::AddIcon(button.Child(0), FindSprite("ui/nanobots/levels"), 26, Constants::COLOR_AUTOMATION_1);
    Look::AddName(button.Child(0), "automation_mode").object().Add<LayoutElement>().SetFlexible({1, -1});
    Look::AddIcon(button.Child(0), FindSprite("ui/icons/info"), 18, Look::NOTE);
    MakeHudBar(
        place, {0, 300}, [](HudState state) { return state != HudState::Unloaded; },
        [] { return *AutomationManager::isAutomationBuyModeOn; });
}

class AutomationBuyMode final : public Component {
public:
    Ref<DashboardUI> dashboard;   // the dashboard of the tree

    void OnCreate() override {
        AutomationManager::OnAutomationBuyModeChanged.Connect(this, [this](bool isOn) { Follow(isOn); });
        AutomationManager::OnAutomationBought.Connect(this, Celebrate);
        GameController::OnViewChange.Connect(this, [](GameViewID view) {
            if (view != GameViewID::TREE) AutomationManager::TurnAutomationBuyModeOnOff(false);
        });
    }

private:
    void Follow(bool isOn) {
        if (std::exchange(wasOn, isOn) == isOn) return;
        if (isOn && GameController::currentViewID != GameViewID::TREE && GameController::isTreeBuilt)
            ShowHighestAutomated();
        RefreshTiles();

        using enum AbstractDashboard::PanelState;
        if (DashboardPanel* research = dashboard->PanelOf(Research)) ShowRows(research->object(), isOn);
        AbstractDashboard::PanelState tab = DashboardUI::lastPanelState;
        if (isOn && tab != Life && tab != Civ && tab != Research) dashboard->SetPanelState(Research);
    }

    // The rows take the place of all that the tab has otherwise.
    void ShowRows(SceneObject& tab, bool isOn) {
        if (!rows) {
            rows = AddRect(tab, "automation levels").object();
            rows->Add<LayoutElement>().SetIgnored(true);
            Look::AddColumn(Look::AddList(*rows, "levels"), "rows").Add<ListStore>([this](ListStore& store) {
                BuildListStore(store, list, Template("automation row", UIAutomationItem::Make),
                               UIAutomationItem::HEIGHT);
            });
        }
        for (const auto& part : tab.Children()) {
            if (part.get() == rows.Get()) continue;
            auto& group = part->GetOrAdd<CanvasGroup>();
            group.SetAlpha(isOn ? 0 : 1);
            group.SetBlocksPointer(!isOn);
        }
        if (isOn) list.Sort();
        rows->SetActive(isOn);
    }

    static void Celebrate(ItemInfo& item) {
        RefreshTiles();
        if (item.lifeTile) item.lifeTile->OnBuySuccess();
        if (item.automationLevel != 1) return;
        if (item.type == "item_amino_acid"_id) ShowTutorialPage(4);
        if (item.type == "item_earth"_id) ShowTutorialPage(5);
    }

    AutomationList list;
    Ref<SceneObject> rows;
    bool wasOn = false;
};

}   // namespace

void TriggerAutomationFTUE() { ShowTutorialPage(1); }

void AddAutomationBuyMode(Hud& hud) {
    hud.object().Add<AutomationBuyMode>().dashboard = dynamic_cast<DashboardUI*>(hud.Dashboard.Get());
    AddTopBar(hud);
    if (Constants::mode() != APPLICATION_MODE::DEBUG || AutomationManager::IsAutomationDisabledThisVersion()) return;
    SceneObject& button =
        Look::AddIconButton(*hud.views, "Automation", FindSprite("ui/nanobots/levels"), OnPressedAutomation).object();
    AddHoverName(button, "automation_mode");
    ShowWhile(button, AutomationManager::CanNanobotsBuyNodes);
}

}   // namespace game

// Does a controller bring everything that a tab tells into view?

#include "core/GameController.h"
#include "core/GameScene.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ScrollView.h"
#include "engine/render/Screen.h"
#include "items/ItemInfo.h"
#include "research/rules/PredictionMatrix.h"
#include "stores/lists/ListStore.h"
#include "support/Goods.h"
#include "support/players/WithController.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

using namespace engine;

namespace {

class Reading : public WithController, public testing::WithParamInterface<SimulationOrigin> {
protected:
    using Words = std::vector<Ref<const Label>>;   // a tab may make some anew

    // Rows come and go with their items, and a controller reaches each.
    static Words WordsIn(const SceneObject& tab) {
        Words words;
        for (const Label* label : tab.GetAllInChildren<Label>()) {
            const SceneObject& part = label->object();
            if (!label->Text().empty() && part.GetInParents<ScrollView>() && !part.GetInParents<ListStore>())
                words.emplace_back(*label);
        }
        return words;
    }
    static bool IsReadOrGone(const Ref<const Label>& label) {
        if (!label || !label->IsActive()) return true;
        Rect view = label->object().GetInParents<ScrollView>()->View().AreaOnScreen().Grown(2);
        Rect area = RectOf(label->object()).AreaOnScreen();
        return area.min.y >= view.min.y && area.max.y <= view.max.y;
    }
    void ExpectToReadAllOf(const SceneObject& tab) {
        constexpr int PATIENCE = 15;   // pushes that show nothing new
        Words unread = WordsIn(tab);
        for (ControllerButton way : {Down, Up}) {
            for (int pushes = 0; pushes < PATIENCE && !unread.empty(); ++pushes) {
                if (std::erase_if(unread, IsReadOrGone) > 0) pushes = 0;
                Set(way, true);
                Set(way, false);
                Pass(0.3, 0.05);
            }
        }
        for (const auto& label : unread) ADD_FAILURE() << "Nobody reads \"" << label->Text() << '"';
    }
    void ExpectToReadAllTabs() {
        if (ui().hud->GetState() == HudState::Minimized) Push(North);
        for (auto [button, tab] : ui().hud->Dashboard->GetStoreMap()) {
            if (!button || !button->IsActive() || !tab) continue;
            SCOPED_TRACE(button->object().name);
            button->TryPressButton();
            Pass(0.5, 0.05);
            UIBasePanel::CloseAllPanels();
            Pass(0.5, 0.05);
            ExpectToReadAllOf(tab->object());
        }
    }
};
INSTANTIATE_TEST_SUITE_P(, Reading, testing::ValuesIn(SIMULATIONS),
                         [](const auto& test) { return std::string(NameOf(test.param)); });

}   // namespace

TEST_P(Reading, IsPossibleWithAController) {
    screen().Resize(540, 960);
    Open(GetParam());
    PassTitle();
    OwnProfile::UpdatePlayerName("Ada");
    OwnOneOfEach();
    Pass(2, 0.05);
    Push(Guide);
    ExpectToReadAllTabs();
    if (!GameScene::IsMainSim()) return;
    screen().Resize(1280, 720);
    for (const auto& future : PredictionMatrix::HolderDefinitions().subspan(1))
        ItemInfo::FindItem(future.SectionItemId).SetOwned(0);   // it can't be marked, and says what is missing
    GameController::LoadView(GameViewID::ASCENSION);
    Pass(2, 0.05);
    ExpectToReadAllTabs();
}

}   // namespace game

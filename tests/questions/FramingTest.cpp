// Does the tree stand still for its photo? Whatever is tapped while the player frames one may be selected, but nothing
// is bought, opened or begun.

#include "core/GameController.h"
#include "engine/canvas/Pointers.h"
#include "support/AllWorlds.h"
#include "support/worlds/Chapters.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameView.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {
namespace {

using Framing = AllWorlds;

std::map<std::string, BigNumber> CountAll() {
    std::map<std::string, BigNumber> amounts;
    for (const auto& [id, item] : ItemInfo::items())
        if (item->category != CategoryType::STAT) amounts[id] = item->BigOwned();
    return amounts;
}

TEST_F(Framing, LeavesEverythingOnTheTreeAsItIs) {
    Arrive(SimulationOrigin::MainSimulation);
    GameController::LoadView(GameViewID::TREE);
    int asked = 0;
    for (bool isPastTheBreach : {false, true}) {
        if (isPastTheBreach) PassTheBreach();
        Pass(1);
        ClearStage();
        PhotoManager::instance->Load();
        auto before = CountAll();
        std::vector<Component*> all = GameController::CurrentView()->object().GetAllInChildren<Component>();
        for (const Ref<Component>& thing : std::vector<Ref<Component>>(all.begin(), all.end())) {
            auto* taker = dynamic_cast<PointerClickHandler*>(thing.Get());
            if (!taker) continue;
            SCOPED_TRACE(thing->object().name);
            for (int taps = 0; taps < 2; ++taps) {
                PointerEvent tap;
                taker->OnPointerClick(tap);
                Frame(0.6);
            }
            ASSERT_TRUE(PhotoManager::IsLoaded());
            ASSERT_FALSE(UIBasePanel::HasActivePanels());
            ASSERT_EQ(CountAll(), before);
            ++asked;
        }
    }
    EXPECT_GT(asked, 50);
}

}   // namespace
}   // namespace game

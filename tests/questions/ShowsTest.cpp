// Does each show give back what it took? After every interlude, panel and cutscene the game sounds, runs and reacts as
// before, whether the player has watched it, skipped it or closed it.

#include "beyond/story/UniverseRankUp.h"
#include "boosts/rules/ADController.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "dinosaurs/Extinction.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Screen.h"
#include "rewards/rules/PrizeQueue.h"
#include "support/AllWorlds.h"
#include "support/Goods.h"
#include "support/looks/DrawnSurfaces.h"
#include "support/looks/Surroundings.h"
#include "support/looks/WellDrawn.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/panels/UIBasePanel.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {

namespace {

class Shows : public AllWorlds {
protected:
    using Act = std::function<void()>;

    // Begins a show, and calls `goOn` twice a second until it is over.
    void ExpectAllBackAfter(std::string_view show, const Act& begin, std::string_view ending, const Act& goOn);
    void TryAllEndings(std::string_view panel, const Act& begin, const Act& watch);
};

// Whether one colour covers the screen, and nothing is written on it.
bool IsBlank() {
    const engine::Image& cover = *ui().black;
    if (cover.GetColor().a < 0.95f) return false;
    for (const auto& scene : engine::world().Scenes())
        for (const auto& object : scene->Objects())
            for (const engine::Label* label : object->GetAllInChildren<engine::Label>())
                if (!label->Text().empty() && label->rect().canvas()->Order() > cover.rect().canvas()->Order() &&
                    AlphaOf(label->object()) > 0.2f)
                    return false;
    return true;
}

void Shows::ExpectAllBackAfter(std::string_view show, const Act& begin, std::string_view ending, const Act& goOn) {
    std::map<std::string, double> before = Surroundings();
    begin();
    Pass(0.5, 0.05);
    EXPECT_FALSE(IsPlayerFree()) << show << " doesn't begin";
    constexpr int LONG = 13;
    int blank = 0;   // so many times in a row
    for (int i = 0; i < 400 && !IsPlayerFree(); ++i) {
        ExpectToBeWellDrawn();
        blank = IsBlank() ? blank + 1 : 0;
        EXPECT_NE(blank, LONG) << show << " leaves the player before an empty screen";
        ExpectWholeSurfaces();
        goOn();
        Pass(0.5, 0.05);
    }
    Pass(2, 0.05);
    ExpectToBeWellDrawn();
    for (const auto& [what, value] : Surroundings())
        EXPECT_EQ(value, before[what]) << what << " after " << show << ", which was " << ending;
}

void Shows::TryAllEndings(std::string_view panel, const Act& begin, const Act& watch) {
    ExpectAllBackAfter(panel, begin, "watched", watch);
    ExpectAllBackAfter(panel, begin, "left", [this] {
        if (UIBasePanel::ActivePanel()) Hit(engine::Key::Escape);
    });
    ExpectAllBackAfter(panel, begin, "cut short", UIBasePanel::CloseAllPanels);
}

// Buys an amino acid as if it were the first ever, while somebody watches.
void FindLife() {
    ItemInfo& item = ItemInfo::FindItem("item_amino_acid");
    item.SetOwned(0);
    item.didShowCutscene = false;
    MeetNeeds(item);
    Calculator::GivePayment(item.cost());
    opensUnaskedPanels = true;
    Calculator::BuyItem(item);
    opensUnaskedPanels = false;
}

}   // namespace

TEST_F(Shows, GiveBackAllThatTheyTook) {
    Open();
    Pass(3, 0.05);   // the music of the title begins
    OpenTree();
    TryAllEndings("an interlude", [] { WatchAd([] {}, [] {}); }, [] {});
    DrawnSurfaces surfaces;
    auto readAndClose = [&] {
        surfaces.ExpectToShowAll();
        UIBasePanel::CloseAllPanels();
    };
    for (const char* panel :
         {"CanvasBuyGems", "DurireStore", "CanvasPublicPolicyOptions", "UIFeedback", "PatchNotes", "CanvasCredits",
          "CanvasCreditsFuture", "CanvasCreditsOld", "CanvasPause", "UIAchievement"})
        TryAllEndings(panel, [=] { ui().ShowPanel(fmt::format("ui/{}", panel)); }, readAndClose);
}

TEST_F(Shows, CutscenesDoSoToo) {
    auto callAsteroid = [] { engine::FindLoaded<ExtinctionEvent>()->onPlayerReadyToReset(); };
    auto fly = [] { GameController::instance()->Get<UniverseRankUp>()->TriggerBeyondUniverseRankUp(); };
    for (const auto& [scene, show, begin] : std::vector<std::tuple<const char*, const char*, Act>>{
             {"main", "new life", FindLife},
             {"lte_template", "a geode", [] { PrizeQueue::GrantBox("stone"); }},
             {"lte_template", "the asteroid", callAsteroid},
             {"lte_beyond", "a star", [] { PrizeQueue::GrantBox("red_dwarf"); }},
             {"lte_beyond", "a flight", fly}})
        for (bool isSkipped : {true, false}) {
            isSkipped ? engine::screen().Resize(540, 960) : engine::screen().Resize(1280, 720);
            Open(scene);
            Pass(3, 0.05);
            if (!GameScene::IsMainSim()) ReachAll();   // who has seen much may skip prizes
            PassTitle();
            Pass(2, 0.05);
            ExpectAllBackAfter(show, begin, isSkipped ? "skipped" : "watched", [=] { GoOn(isSkipped); });
            Kill();
        }
}

}   // namespace game

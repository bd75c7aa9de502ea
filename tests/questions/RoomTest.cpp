// Does each name have room, in each language?

#include "boosts/rules/Boost.h"
#include "engine/canvas/Label.h"
#include "engine/scene/Scene.h"
#include "simulations/rows/UIProgbarItem.h"
#include "stores/lists/ListStore.h"
#include "stores/rows/UIItem.h"
#include "support/AllWorlds.h"
#include "support/looks/Speaking.h"
#include "support/looks/WellDrawn.h"
#include "support/looks/Words.h"
#include "text/Localization.h"

using namespace engine;

namespace game {

namespace {

class Room : public AllWorlds {
protected:
    static void ExpectFor(const SceneObject& part) {
        std::vector<Label*> labels = part.GetAllInChildren<Label>();
        EXPECT_FALSE(labels.empty()) << PathOf(part) << " shows nothing";
        for (Label* label : labels) EXPECT_FALSE(IsCut(*label)) << label->Text() << " on " << PathOf(part);
    }
};

}   // namespace

TEST_F(Room, IsThereForWhatTheRowsOfListsSay) {
    using enum SimulationOrigin;
    for (auto [simulation, tab] : {std::pair(MainSimulation, "Life"), {Dinosaurs, "Dinosaurs"}, {Beyond, "Bodies"}}) {
        Arrive(simulation);
        ASSERT_TRUE(Press(tab));
        Pass(1, 0.1);
        UIItem& row = simulation == MainSimulation ? *FindLoaded<UIItem>() : *FindLoaded<UIProgbarItem>();
        for (const Localization::Language& language : Localization::TranslatedLanguages()) {
            Speaking speaking(language.code);
            for (ItemInfo* item : Earners()) {
                if (item->locked()) continue;
                row.Init(row.store.Get(), *item);
                ExpectFor(row.object());
            }
        }
        Kill();
    }
}

TEST_F(Room, IsThereForAPayoutAndItsTimeWhileABoostRuns) {
    Arrive(SimulationOrigin::Dinosaurs);
    ADBoostButton::Grant(60);
    Item("d_trex").SetOwned(137);
    ASSERT_TRUE(Press("Dinosaurs"));
    for (int taps = 0; taps < 2; ++taps) {   // the first takes the award
        Pass(1, 0.1);
        ASSERT_TRUE(Press("map d_trex"));
    }
    Pass(1, 0.1);
    ASSERT_TRUE(Item("d_trex").running);
    ExpectFor(*FindLoadedObject("row d_trex"));
}

TEST_F(Room, IsThereForAPayoutBesideItsTimeAlsoInArabic) {
    Arrive(SimulationOrigin::Dinosaurs);
    ASSERT_TRUE(Press("Dinosaurs"));
    UIItem& row = *FindLoaded<UIItem>();
    row.Init(row.store.Get(), Item("d_brachiosaur"));
    for (int taps = 0; taps < 2; ++taps) {   // the first takes the award
        Pass(1, 0.1);
        ASSERT_TRUE(Press("map d_brachiosaur"));
    }
    for (const char* code : {"en", "ar"}) {
        Speaking speaking(code);
        Pass(0.5, 0.1);
        ASSERT_TRUE(Item("d_brachiosaur").running);
        ExpectToBeWellDrawn();
    }
}

TEST_F(Room, IsThereForTheNumberOfBoxesThatWait) {
    Arrive(SimulationOrigin::Beyond);
    Item("stat_event_leaderboard_blue_giant").SetOwned(33);
    ASSERT_TRUE(Press("Boosts"));
    for (const Localization::Language& language : Localization::TranslatedLanguages()) {
        Speaking speaking(language.code);
        Pass(0.5, 0.1);
        ExpectFor(*FindLoadedObject("box blue_giant"));
    }
}

}   // namespace game

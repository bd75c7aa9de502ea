// Does each name have room, in each language?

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

}   // namespace game

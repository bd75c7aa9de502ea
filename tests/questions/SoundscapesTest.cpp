// Does each place have a sound of its own, and the same on each visit? And does music always play?

#include "core/GameController.h"
#include "engine/base/EnumNames.h"
#include "support/WholeGame.h"
#include "support/looks/WellHeard.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "tree/gardens/rules/GardenTable.h"

using namespace engine;

namespace game {

namespace {

class Soundscapes : public WholeGame, public testing::WithParamInterface<SimulationOrigin> {
protected:
    static std::vector<GameViewID> Places() {
        std::vector<GameViewID> places;
        for (int id = 0; NameOf(GameViewID(id)) != ""; ++id)
            if (GameViewID(id) != GameViewID::INTRO && GameController::GetView(GameViewID(id)))
                places.push_back(GameViewID(id));
        return places;
    }
};

}   // namespace

TEST_P(Soundscapes, AreThereOnEachVisit) {
    Open(GetParam());
    Pass(3, 0.05);   // the music of the title begins
    if (auto* loader = GameController::instance()->Get<GardenLoader>())
        for (const GardenInfo& garden : GardenTable())
            if (garden.turn > 0) loader->LoadGardenNow(garden.view);
    std::vector<GameViewID> places = Places();
    std::map<GameViewID, std::multiset<std::string>> before;
    std::map<std::multiset<std::string>, GameViewID> homes;
    for (int visit = 0; visit < 2; ++visit) {
        for (GameViewID place : places) {
            GameController::LoadView(place);
            Pass(0.5, 0.05);
            std::multiset<std::string> heard = LastingSounds();
            EXPECT_TRUE(IsMusicHeard()) << "there is no music in " << NameOf(place);
            EXPECT_EQ(heard, before.try_emplace(place, heard).first->second)
                << NameOf(place) << " sounds different on the way back";
            GameViewID home = heard.empty() ? place : homes.try_emplace(heard, place).first->second;
            EXPECT_EQ(home, place) << NameOf(place) << " sounds just like " << NameOf(home);
        }
        std::ranges::reverse(places);
    }
}

INSTANTIATE_TEST_SUITE_P(Of, Soundscapes, testing::ValuesIn(SIMULATIONS),
                         [](const auto& test) { return std::string(NameOf(test.param)); });

}   // namespace game

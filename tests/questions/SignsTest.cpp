// Do signs stand for what they stand beside?

#include "boosts/rules/Boost.h"
#include "core/GameController.h"
#include "core/SimulationTraits.h"
#include "economy/BoostTime.h"
#include "economy/Calculator.h"
#include "engine/canvas/Label.h"
#include "items/NanobotMarks.h"
#include "simulations/rules/Bars.h"
#include "stores/rows/UIItem.h"
#include "support/WholeGame.h"
#include "support/looks/Words.h"
#include "text/LocalizedTime.h"
#include "tree/hud/BankGroupUI.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/NodeLabels.h"
#include "ui/UIManager.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/UIToggleButton.h"

using namespace engine;
using namespace std::string_literals;

namespace game {

namespace {

// All that is written on each row and bank.
std::map<const SceneObject*, std::string> Places() {
    std::map<const SceneObject*, std::string> places;
    for (const Label* label : ui().hud->object().GetAllInChildren<Label>()) {
        const Component* place = label->object().GetInParents<UIItem>();
        if (!place) place = label->object().GetInParents<UIBankView>();
        if (place) places[&place->object()] += label->Text() + "\n";
    }
    return places;
}

class Signs : public WholeGame {
protected:
    static void OwnAllButCards() {   // these would start all bars
        for (const auto& [id, item] : ItemInfo::items())
            if (!item->OwnsAnyAmountOf() && !item->IsErrorItem() && item->nodeType != NodeType::MANAGER)
                item->SetOwned(1);
    }
    void StartEveryOtherBar() {
        const std::vector<ItemInfo*>& bars = Bars::All();
        for (size_t i = 0; i < bars.size(); i += 2) Bars::Start(*bars[i]);
        Frame(0.01);
    }
    void Boost(double minutes) {
        BoostTime::Current().Restart(minutes);
        ADBoostButton::CalculateBoost();
        Pass(1.2, 0.05);
    }
};

bool IsBoosted(const SceneObject& place, const std::string& text) {
    const UIItem* row = place.Get<UIItem>();
    bool isBar = row && std::ranges::count(Bars::All(), row->itemInfo);
    return isBar ? BarView::Of(*row->itemInfo).IsRunning() : text.find(LocalizedTime::PerSecond()) != text.npos;
}

}   // namespace

// Rows and banks wear the sign of the boost that runs if it acts on what they tell.
TEST_F(Signs, OfABoostStandWhereItWorks) {
    std::set<std::string> boosted;
    for (SimulationOrigin world : SIMULATIONS) {
        SCOPED_TRACE(engine::NameOf(world));
        Open(world);
        PassTitle();
        OwnAllButCards();
        std::string boost = RunningTraits().boost.sign, overdrive = RunningTraits().boost.overdriveSign;
        for (auto [minutes, sign] : {std::pair(0., ""s), {60, boost}, {BoostTime::OVERDRIVE_MINUTES + 60, overdrive}}) {
            Boost(minutes);
            for (auto [button, tab] : ui().hud->Dashboard->GetStoreMap()) {
                if (!button || !button->IsActive() || !tab) continue;
                button->TryPressButton();
                Pass(0.3, 0.05);
                StartEveryOtherBar();
                for (const auto& [place, text] : Places()) {
                    std::string shown;
                    for (const std::string& each : {boost, overdrive})
                        if (text.find(each) != text.npos) shown += each;
                    EXPECT_EQ(shown, IsBoosted(*place, text) ? sign : "") << "on " << place->name << ":\n" << text;
                    if (!shown.empty()) boosted.insert(place->name);
                }
            }
            const std::string& other = sign == boost ? overdrive : boost;
            EXPECT_TRUE(sign.empty() || WordsOn(ui().hud->object()).find(other) == std::string::npos)
                << other << " stands on the HUD beside " << sign;
        }
        Kill();
    }
    EXPECT_GT(boosted.size(), 20u);
}

// The ring around what nanobots buy fills from nothing.
TEST_F(Signs, OfNanobotsFillWhereTheyBuy) {
    int asked = 0;
    for (SimulationOrigin world : {SimulationOrigin::Dinosaurs, SimulationOrigin::Beyond, SimulationOrigin::Event}) {
        SCOPED_TRACE(engine::NameOf(world));
        Open(world);
        GameController::LoadView(GameViewID::TREE);
        OwnAllButCards();
        Pass(1);
        for (const ItemInfo* bar : Bars::All()) {
            if (!bar->lifeTile || !bar->lifeTile->IsKnown()) continue;
            auto fill = [&] {
                Frame();
                float sum = 0;
                for (const NodeRing* ring : bar->lifeTile->object().GetAllInChildren<NodeRing>())
                    sum += ring->GetLook().fill;
                return sum;
            };
            float before = fill();
            for (float part : {0.2f, 0.7f}) {
                NanobotMarks::SetFill(*bar, part);
                EXPECT_NEAR(fill(), before + part, 0.1) << "the ring around " << bar->type;
            }
            NanobotMarks::EndNanobotBuy(bar->type);
            ++asked;
        }
        Kill();
    }
    EXPECT_GT(asked, 1);
}

}   // namespace game

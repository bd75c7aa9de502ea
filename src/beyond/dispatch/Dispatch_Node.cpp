// A historic mission on the map: grey until it has come back once, with a ring that fills while it is under way.

#include "beyond/dispatch/DispatchPanels.h"
#include "beyond/dispatch/DispatchParts.h"
#include "beyond/rules/DispatchManager.h"
#include "engine/scene/Template.h"
#include "items/ItemInfo.h"
#include "simulations/nodes/SideNode.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/TileFace.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

class Dispatch_Node final : public SideNode {
public:
    Dispatch_Node() : SideNode(0.7f) {}

    bool TileClick(bool, bool) override {
        if (IsCurrentInfo() && !DispatchManager::IsSpent(*itemInfo)) DispatchInProgressUI::ShowPopup(*itemInfo);
        SetAsActiveNode();
        Refresh();
        return false;
    }
    void OnBuySuccess() override { Refresh(); }

private:
    void Build() override {
        face = &body->Add<TileFace>([](TileFace& added) { added.order = 2; });
        face->TakeTapsOnWords(true);
        ring = &NodeRing::AddTo(*body);
    }

    TileState StateOfItem() const override {
        if (itemInfo->locked()) return SideNode::StateOfItem();
        return itemInfo->OwnsAnyAmountOf() ? TileState::Owned : TileState::NotYet;
    }

    bool IsAdrift() const override { return true; }   // a probe that has been there floats on

    void Show() override {
        const ItemInfo& mission = *itemInfo;
        DispatchManager::State run = DispatchManager::StateOf(mission);
        bool isAway = run != DispatchManager::State::Idle, isBack = run == DispatchManager::State::Finished;
        TileFace::Content content{
            .state = state, .isSelected = IsCurrentInfo(), .detail = detail, .radius = radius, .icon = mission.icon()};
        std::vector<NodeLabels::Pill> pills;
        if (HasWords()) {
            content.name = mission.DisplayName();
            if (mission.OwnsAnyAmountOf()) content.owned = std::to_string(mission.OwnedInt());
            if (isAway || DispatchManager::IsSpent(mission))
                pills.push_back(
                    {.place = {0, -radius - 0.55f},
                     .text = isAway ? DispatchParts::TimeLeftText(mission) : LocalizedUiText::Get("d_cardMax"),
                     .fill = isBack ? Look::MAIN : Look::NIGHT});
        }
        face->SetContent(std::move(content));
        labels->SetPills(std::move(pills));
        ring->SetLook({.radius = radius + 0.14f,
                       .fill = isAway ? DispatchManager::ShareDone(mission) : 0,
                       .color = isBack ? Look::AFFORDABLE : DispatchParts::SpeedColor(),
                       .track = isAway ? Look::GLASS : CLEAR});
    }

    TileFace* face = nullptr;
    NodeRing* ring = nullptr;
};

const RegisterTemplate node("nodes/DispatchNode", [](SceneObject& tree) -> SceneObject& {
    return tree.AddChild("mission").Add<Dispatch_Node>().object();
});

}   // namespace

}   // namespace game

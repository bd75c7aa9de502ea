#pragma once

#include "beyond/rules/Beyond.h"
#include "rewards/boxes/PrizeCutsceneBase.h"

namespace game {

// The name of a body that gains ranks, with its rank and its payout before and after.
class RankUpGeneratorUI final : public engine::Component {
public:
    static RankUpGeneratorUI& Add(engine::SceneObject& parent, const ItemInfo& body, const Beyond::BodyRankUp& rise);

    void HideCurRank(engine::Duration duration);
    void ShowNextRank(engine::Duration duration);
    void HideNextRank(engine::Duration duration);

private:
    engine::SceneObject *nameLabel = nullptr, *curRankContainer = nullptr, *nextRankContainer = nullptr;
};

// Two components of a body's model. The first gives the body another size in the cutscene; the second names the parts
// whose edges aren't shown there.
struct Rankup_Cutscene_Resize final : engine::Component {
    engine::Vector3 newSize{1};
};
struct RankUpObject final : engine::Component {
    std::vector<engine::Ref<engine::MeshRenderer>> nonWireframeMeshes;
};

// A body reaches ranks that it never had. The body stands alone, comes apart at the first tap and returns brighter. The
// second tap shows what was in the boxes of those ranks.
class RankUpCutscene final : public PrizeCutsceneBase {
public:
    inline static engine::Ref<RankUpCutscene> instance;
    inline static engine::Event<> OnCutsceneCompleted;

    // Applies the ranks that wait, and then shows the cutscene, or only the prizes if cutscenes are skipped.
    static engine::Routine Play(engine::Ref<ItemInfo> bar);
    // Applies the ranks, and shows only the prizes.
    static engine::Routine SkipRankUpCutscene(engine::Ref<ItemInfo> bar);

private:
    void Build(engine::SceneObject& contents) override;
    engine::Routine Perform() override;
    void ShowModel(bool isShown);
    void Impact();

    engine::Ref<ItemInfo> info;
    Beyond::BodyRankUp rise;
    engine::SceneObject *model = nullptr, *wireframe = nullptr;
    std::vector<std::pair<engine::SceneObject*, engine::Vector3>> glows;   // gas and light, with their scales
    engine::Light* light = nullptr;
    RankUpGeneratorUI* rankUpUI = nullptr;
};

}   // namespace game

#include "stores/details/UnlockDetailUI.h"

#include "core/ConstantColors.h"
#include "core/GameScene.h"
#include "missions/ranks/MissionGroupUI.h"
#include "missions/rules/MissionController.h"
#include "presentation/audio/AudioController.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/NumberFormat.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/navigation/GamepadNavExperiment.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

namespace Texts = LocalizedUiText;

class Requirements final : public Component {
public:
    MissionGroup* group = nullptr;   // null once its rank is over

    void OnCreate() override {
        // What must be reached comes before what must be paid.
        std::vector<Mission*> missions = group->missions;
        std::ranges::stable_partition(missions, [](Mission* it) { return it->type != Mission::MissionType::Cost; });
        for (Mission* mission : missions) rows.emplace_back(mission, ResearchReqUI::AddTo(object()));
        MissionController::OnRankReset.Connect(this, [this] {
            group = nullptr;
            for (auto& [mission, row] : rows) row->Unload();
            if (auto* panel = object().GetInParents<UIDecisionPanel>()) panel->ClosePanel();
        });
    }
    void OnStart() override { OnFixedStep(); }
    void OnFixedStep() override {
        if (!group) return;
        for (auto& [mission, row] : rows) row->Refresh(*mission, *group);
    }

private:
    std::vector<std::pair<const Mission*, Ref<ResearchReqUI>>> rows;
};

std::string TitleOf(const MissionGroup& group) {
    bool isCounted = group.prizeType == Reward::Kind::EventScore || group.prizeType == Reward::Kind::Logits;
    if (!isCounted) return Texts::Get("s_unknown");
    return LocalizedCase::CapitalizeFirstLocalized(Reward::Of(group.prizeType).Name()) + " " + TimesText(group.prizeID);
}

}   // namespace

void UnlockDetailUI::ShowPopup(MissionGroup& group, bool bGamepadTriggered) {
    bool isSecret = GameScene::IsEventScene() &&
                    (group.prizeType == Reward::Kind::Unlock || group.prizeType == Reward::Kind::Badge);
    auto shown = std::make_shared<Ref<Requirements>>();
    Template body("ui/UnlockDetailUI", [&group, shown](SceneObject& parent) -> SceneObject& {
        SceneObject& column = Look::AddColumn(parent, "requirements", 6);
        *shown = column.Add<Requirements>([&](Requirements& created) { created.group = &group; });
        return column;
    });
    bool isComplete = group.IsComplete();
    auto press = [shown, isComplete] {
        bool isClaimed = isComplete && *shown && (*shown)->group && (*shown)->group->ClaimPrize(false);
        if (!isClaimed) AudioController::getSingleton().PlaySfx("locked"_sound);
    };
    ui().ShowDecisionPanel({.headerText = TitleOf(group),
                            .sprite = group.GetIcon(),
                            .spriteColor = isSecret ? BLACK : WHITE,
                            .spriteHeight = 90,
                            .buttonParams = {{.color = isComplete ? Look::MAIN : Constants::COLOR_GREY24,
                                              .text = isComplete ? "w_unlock" : "d_locked",
                                              .onButtonDown = press,
                                              .closePanelOnButtonDown = true}},
                            .objParams = {{.made = body}},
                            .pause = false,
                            .dismissOnBackgroundTouch = true});
    ItemInfo* prize = group.GetPrizeUnlockInfo();
    bool isSelected = bGamepadTriggered && prize && Tarn::Quill::Gamepad::GamepadNavExperiment::TrySelectPan(*prize);
    if (!isSecret && !isSelected) GameViewTechTree::SetCurrentInfo(prize);
}

}   // namespace game

#pragma once

#include "missions/kit/MissionRow.h"
#include "missions/rules/Mission.h"

namespace game {

// One mission of a group, on its panel or in the popup of the item that it unlocks.
class ResearchReqUI final : public engine::Component {
public:
    static ResearchReqUI& AddTo(engine::SceneObject& parent, MissionRow::Form form = MissionRow::Form::Wide);

    void Refresh(const Mission& shown, const MissionGroup& group);
    void Unload() { object().SetActive(false); }
    void SetDifficulty(int level) { Get<MissionRow>()->SetDifficulty(level); }
    void OnPressed();
    // Goes to the item or, while it is locked, to the nearest item that the player still needs for it.
    static void ShowEventMissionTarget(ItemInfo& target);

private:
    const Mission* mission = nullptr;
};

// A group of missions with the prize that they pay together. Once all are complete, the group is the button that claims
// the prize.
class MissionGroupUI final : public engine::Component {
public:
    static MissionGroupUI& AddTo(engine::SceneObject& parent, const std::string& name = "group");

    // The group must stay while it is shown: a rank that ends hides its panels.
    void Refresh(MissionGroup& group);
    void Hide();
    void SetDifficulty(int level);
    void SetInteractable(bool isInteractable);
    void OnUnlockReqPressed();
    // Claims the group's prize, or tells what is still missing. A tile that waits for the prize does the same.
    static void Press(MissionGroup& group);

    // The player wants to know more about a group that isn't complete.
    inline static engine::Event<MissionGroup&> OnDetailsWanted;

private:
    bool OffersClaim() const;
    void LetColumnSettle();

    MissionGroup* mg = nullptr;
    engine::Ref<engine::SceneObject> content;
    engine::Ref<ClaimButton> openContainer;
    engine::Ref<engine::Image> icon, lockIcon;
    engine::Ref<engine::Label> rewardText;
    std::vector<engine::Ref<ResearchReqUI>> researchReqs;
    QuietStart quiet;
};

// Gives the row the caption and the picture of a rank's mission.
void ShowMissionOn(MissionRow& row, const Mission& mission, bool forceNewline);
// Whether a press can lead to a tile: currencies and counters have none.
bool HasPlaceOnMap(const Mission& mission);
// Shows the tab of missions to the stars, if the mission asks for one.
void OpenDispatchFor(const Mission& mission);

}   // namespace game

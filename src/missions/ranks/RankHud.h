#pragma once

#include "missions/ranks/MissionGroupUI.h"

namespace game {

class MissionController;
class UIButtonBase;

// One mission of a rank that has no groups.
class UIMission final : public engine::Component {
public:
    static UIMission& AddTo(engine::SceneObject& parent);

    void UpdateMission(const Mission* shown);   // null frees the row
    void RefreshView();
    void CollectLootBox();
    void CenterOnItem();

    // --- Called by nobody today

    bool IsMissionCompletable() const { return holderComplete->IsActive(); }

private:
    const Mission* mission = nullptr;
    engine::Ref<MissionRow> holderActiveMission;
    engine::Ref<ClaimButton> holderComplete;
    double localEarned = 0;
    engine::Tween bouncing;
    QuietStart quiet;
};

// The head of a rank: its number, how far it is, and the way on once it is done.
class UIRank final : public engine::Component {
public:
    // What is offered when the rank is done.
    enum class Face { Running, RankUp, Prestige, AtTheEnd };
    static Face FaceOf(MissionController& controller);

    static UIRank& AddTo(engine::SceneObject& parent);
    void RefreshView(MissionController& controller);
    static void ShowMaxRankBeyondMessage();
    bool TryPress();   // presses the button, if it ends the rank

    // The running simulation asks the player, and ends the rank.
    inline static engine::Event<> OnRankUpWanted, OnPrestigeWanted;
    inline static engine::Lasting<int> maxBeyondRank = std::numeric_limits<int>::max();

private:
    void OnPressed();

    Face face = Face::Running;
    engine::Ref<DividedBar> bar;
    engine::Ref<engine::Label> textRank, textPrestige, textNumProgress;
    engine::Ref<engine::Image> prestigeFoot;   // shown after the first prestige
    engine::Ref<UIButtonBase> objectives, button;
};

// All prizes of the rank at a glance, in a panel.
class ObjectiveUI {
public:
    static void ShowObjectivesPopup();

    // --- For tests and tools

    static void ShowObjectivesPopupAfterDelay();
};

// Head and missions of the running rank, in a column. The column is empty for a rank without missions.
class RankHud final : public engine::Component {
public:
    static constexpr size_t ROWS = 3;
    static RankHud& AddTo(engine::SceneObject& parent);
    bool TryOpenGeodes();   // presses the button of the finished missions, if it is shown

    void OnCreate() override;
    void OnFrame() override;

private:
    void Refresh();
    void Forget();

    engine::Ref<engine::SceneObject> column;
    engine::Ref<UIRank> uirank;
    engine::Ref<MissionGroupUI> nextMissionGroupUI;
    engine::Ref<ClaimButton> openAllGeodesButton;
    int prevGeodeCount = 0;
    QuietStart quiet;
    std::vector<engine::Ref<UIMission>> missionUIList;
    bool isStale = true;
};

}   // namespace game

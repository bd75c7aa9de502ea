#pragma once

#include "core/ChangeNotifiers.h"
#include "missions/kit/MissionRow.h"

namespace MissionsV2 {
struct Mission;
struct Objective;
}   // namespace MissionsV2

namespace game {

// One objective of a chapter mission. A press shows the way to its target.
class ObjectiveRowUI final : public engine::Component {
public:
    void Refresh(const MissionsV2::Objective& shown, bool isHard, bool partOfMissionTab);
    void OnRowPressed();
    std::string RecordText() const;   // what the grey bar means; "" while there is none to see

private:
    const MissionsV2::Objective* objective = nullptr;
    // What the caption was made for: hidden, behind a level, a golden rock, version of the texts.
    std::tuple<bool, bool, bool, int> captioned;
};

// One chapter mission, in a lane or in the tab: its objectives while it runs, its prize once it can be claimed.
class MissionUI final : public engine::Component {
public:
    static constexpr float SlideDistance = 60;
    // Its parts are pressed by the names "mission " and "claim ", followed by this name.
    static MissionUI& AddTo(engine::SceneObject& parent, const std::string& name, MissionsV2::TreeType track,
                            bool partOfMissionTab);

    void Refresh(MissionsV2::Mission& shown);
    MissionsV2::Mission* Mission() const { return mission; }
    bool ShowsClaimable() const { return mission && claim->object().IsActive(); }
    float WantedWidth() const;

    // The prize sinks away, and the next mission comes down from above. One that can be claimed already stands still.
    bool PlayClaimAnimation(std::function<void()> onDone);
    bool IsClaimAnimating() const { return leaving.IsRunning(); }
    void PlayShowAnimation();   // nothing while the mission is hidden

private:
    void OnClaimPressed();
    void RefreshRewards();
    engine::Tween Slide(float from, float to);

    std::string name;
    MissionsV2::TreeType track = MissionsV2::TreeType::NONE;
    bool partOfMissionTab = false;
    MissionsV2::Mission* mission = nullptr;
    Tarn::Util::LightweightCacheInvalidator textsChanged;
    engine::Ref<engine::SceneObject> content;
    engine::Ref<ClaimButton> claim;
    std::vector<engine::Ref<ObjectiveRowUI>> objectiveRows;
    engine::Tween leaving, arriving;
};

// Ends the chapter of a track whose missions are all collected. Its lane has one, and so has its section of the tab.
class ChapterCompleteButton final : public engine::Component {
public:
    static ChapterCompleteButton& AddTo(engine::SceneObject& parent, std::string name, MissionsV2::TreeType track);
    bool Refresh();   // answers whether the button shows
    void OnPressed();

private:
    MissionsV2::TreeType treeType = MissionsV2::TreeType::NONE;
};

}   // namespace game

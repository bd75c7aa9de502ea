#pragma once

#include "missions/lanes/MissionUI.h"

namespace MissionsV2 {
struct Chapter;
}

namespace game {

class ItemInfo;

// What the tab shows of one track: the chapter's title and progress, its missions or the glitch that keeps them shut,
// other glitches that can be opened, the button that ends the chapter, and the chapter that follows.
class ChapterSection final : public engine::Component {
public:
    static ChapterSection& AddTo(engine::SceneObject& column, MissionsV2::TreeType track);
    void Show(MissionsV2::Chapter& shown);

    // The glitches of the track that a press would open now.
    static std::vector<ItemInfo*> GlitchesToRepair(MissionsV2::TreeType track);

private:
    void InitializeChapter(MissionsV2::Chapter& shown);
    void ShowMissions();
    void ShowGlitches(ItemInfo* gate);
    void ShowNextChapter();

    MissionsV2::TreeType track = MissionsV2::TreeType::NONE;
    MissionsV2::Chapter* chapter = nullptr;
    int textVersion = -1;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Label> title, progressText;
    engine::Ref<DividedBar> progress;
    engine::Ref<engine::SceneObject> missionsContainer, glitchContainer, terminusButton;
    std::vector<engine::Ref<MissionUI>> missions;
    std::vector<engine::Ref<MissionRow>> glitchRows;
    std::vector<engine::Ref<ItemInfo>> glitches;   // the glitches of the rows, in the same order
    engine::Ref<ChapterCompleteButton> chapterComplete;
    engine::Ref<MissionRow> nextChapter;
};

}   // namespace game

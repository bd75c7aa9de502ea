#include "missions/lanes/ChapterShows.h"

#include "achievements/moments/AchievementShows.h"
#include "chamber/rules/ChamberGlitches.h"
#include "missions/kit/MissionRouting.h"
#include "missions/kit/PrizePopup.h"
#include "missions/rules/MissionData.h"
#include "missions/rules/PrimaryMissionRuntime.h"
#include "save/SaveSystem.h"
#include "save/SavedValue.h"
#include "ui/Turns.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {

// A new player has won Varadodiz, and hasn't been told yet what they are.
static SavedValue<bool> owesVaradodizExplanation("owesVaradodizExplanation");

// Shows what ends without a cutscene in the chamber: a chapter by a popup, a glitch without a chapter by a trail to its
// branch. An opening that has no cutscene isn't shown.
static void ShowInPlace(const ChapterCutscene& cutscene) {
    if (cutscene.kind == ChapterCutscene::Kind::GlitchOpens) return;
    const ItemInfo& item = ChamberGlitches::GetItemFromGlitchID(cutscene.glitch);
    if (!cutscene.startInactive) {
        return PrizePopup::Show({.header = "chapter_finished",
                                 .missionName = MissionsV2::Chapter::GetDisplayName(item.type, true),
                                 .rewardIcon = item.icon()});
    }
    ItemInfo& next = ItemInfo::FindItem(cutscene.endOn);
    if (!next.IsErrorItem() && !next.OwnsAnyAmountOf()) BreadcrumbTrailEffect::ShowTrail(next, true);
}

static void ExplainVaradodiz() {
    constexpr const char* TOPIC = "first varadodiz";
    auto explain = [] {
        ShowVaradodizExplanation();
        owesVaradodizExplanation = false;
        SaveSystem::QueueSave();
    };
    UnaskedPanels::TakeBack(TOPIC);   // it may wait since the last visit
    UnaskedPanels::Open(explain, TOPIC);
}

void ChapterShows::OnCreate() {
    ChapterCutscene::OnAsked.Connect(this, [this](const ChapterCutscene& cutscene) { waiting.push_back(cutscene); });
    MissionsV2::PrimaryMissionRuntime::OnFirstVaradodiz.Connect(this, [this] {
        owesVaradodizExplanation = opensUnaskedPanels;
        CallLater(*this, engine::Duration::Seconds(2.5), ExplainVaradodiz);
    });
}

void ChapterShows::OnStart() {
    if (owesVaradodizExplanation) ExplainVaradodiz();
}

void ChapterShows::OnFrame() {
    if (waiting.empty()) return;
    bool isReading = waiting.front().followsPrize || (card && PrizePopup::Open() == card.Get());
    if (!HasTurn(this, isReading ? Weight::Won : Weight::Pressed)) return;
    ChapterCutscene next = std::move(waiting.front());
    waiting.pop_front();
    ChapterCutscene::OnDue.Raise(next);
    if (ChamberGlitches::cutsceneInProgress) return;
    ShowInPlace(next);
    card = PrizePopup::Open();
}

}   // namespace game

#include "missions/lanes/MissionUI.h"

#include "chamber/rules/FutureBreach.h"
#include "core/Constants.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "missions/kit/MissionRouting.h"
#include "missions/kit/PrizePopup.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "missions/rules/Prize.h"
#include "presentation/audio/AudioController.h"
#include "simulations/rules/BlackHole.h"
#include "simulations/rules/Worlds.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/kit/UIButtonBase.h"

namespace game {

using namespace engine;
using MissionsV2::ClaimRequestResult;
using MissionsV2::Objective;
using MissionsV2::ObjectiveType;
using Catalog = PrimaryMissionInteractionCatalog;

namespace {

struct Figures {
    double now, record, goal;
};

// An objective may ask for the door to another world, which appears at some level and is opened by many taps. Null for
// any other objective.
const WorldGate* DoorOf(const Objective& objective) {
    return objective.complete || objective.hidden ? nullptr : WorldGate::OfRock(objective.reqItemId.Id());
}

std::optional<Figures> FiguresOfDoor(const Objective& objective) {
    auto reached = [](double count, double goal) { return Figures{count, count, goal}; };
    if (objective.reqItemId == "item_the_future")
        return reached(objective.complete ? FutureBreach::DefaultClickGoal : FutureBreach::RockTaps(),
                       FutureBreach::DefaultClickGoal);
    const WorldGate* gate = WorldGate::OfRock(objective.reqItemId.Id());
    if (!gate) return {};
    if (objective.complete) return reached(gate->clickGoal, gate->clickGoal);
    if (!objective.hidden && gate->IsBehindLevel()) return reached(PlayerLevel::currentLevel(), gate->RequiredLevel());
    if (gate->world == SimulationOrigin::Beyond && BlackHole::IsAwake())   // the taps begin anew for the black hole
        return reached(BlackHole::clickNeededStart - *BlackHole::clicksToCrack, BlackHole::clickNeededStart);
    return reached(gate->clickGoal - gate->TapsLeft(), gate->clickGoal);
}

// For a door, the caption says what the figures beside it count: levels or taps.
std::string CaptionOf(const Objective& objective, bool onTwoLines) {
    const WorldGate* door = DoorOf(objective);
    if (!door) return objective.GetCaption(onTwoLines);
    if (door->IsBehindLevel()) return LocalizedUiText::Format("w_reach_research_lvl_x", door->RequiredLevel());
    if (door->IsGoldenRock()) return LocalizedUiText::Get("hub_golden_rock");
    return LocalizedUiText::Mission("tap", objective.GetReqItem().DisplayName(), onTwoLines, true);
}

// A purchase or a reboot lowers what the player owns. The bar follows that amount, and the record shows the highest
// one.
Figures FiguresOf(const Objective& objective) {
    Figures figures{objective.currentValue, objective.currentValue, objective.reqAmount};
    if (objective.type != ObjectiveType::Collect) return figures;
    if (std::optional<Figures> door = FiguresOfDoor(objective)) return *door;
    const std::string& key = objective.reqItemId.Id();
    if (Catalog::IsLiveCountKey(key)) figures.now = PrimaryMissionGeneratorCounter::CountForMissionKey(key);
    if (!Catalog::IsInteractionKey(key)) figures.now = objective.GetReqItem().owned();
    return figures;
}

Color TintOf(const ItemInfo& item) {
    if (item.category == CategoryType::GLITCH) return Look::BEYOND;
    if (item.category == CategoryType::TROPHY) return Look::HIGHLIGHT;
    return item.IsGenerator() ? Look::LIFE.WithAlpha(0.5f) : Look::NOTE.WithAlpha(0.25f);
}

void Refuse() { AudioController::getSingleton().PlaySfx("locked"_sound); }

}   // namespace

// --- An objective

void ObjectiveRowUI::Refresh(const Objective& shown, bool isHard, bool partOfMissionTab) {
    MissionRow& row = *Get<MissionRow>();
    const WorldGate* door = DoorOf(shown);
    std::tuple wording(shown.hidden, door && door->IsBehindLevel(), door && door->IsGoldenRock(),
                       localization().Version());
    bool isOther = std::exchange(objective, &shown) != &shown;
    if (std::exchange(captioned, wording) != wording || isOther) {
        row.caption->SetText(CaptionOf(shown, !partOfMissionTab));
        row.SetIcon(shown.GetIcon(), shown.hidden, Catalog::GetIconColor(shown.reqItemId.Id()));
        row.SetTint(TintOf(shown.GetReqItem()));
        row.amount->object().SetActive(shown.type != ObjectiveType::Photo);
    }
    Figures figures = FiguresOf(shown);
    row.SetProgress(figures.now, figures.goal);
    row.record->SetFillAmount(figures.goal > 0 ? float(figures.record / figures.goal) : 0);
    row.SetDone(shown.complete);
    row.SetDifficulty(isHard ? 2 : 0);
}

std::string ObjectiveRowUI::RecordText() const {
    if (!objective) return "";
    Figures figures = FiguresOf(*objective);
    return figures.record > figures.now ? LocalizedUiText::Format("mission_record", MakeReadableNumber(figures.record))
                                        : "";
}

void ObjectiveRowUI::OnRowPressed() {
    if (!objective) return;
    const std::string& key = objective->reqItemId.Id();
    if (MissionRouting::TryRouteMissionPress(key) || Catalog::ShouldSuppressNavigation(key)) return;
    ItemInfo& target = objective->GetReqItem();
    if (target.IsErrorItem() || target.category == CategoryType::STAT) return;
    if (objective->type == ObjectiveType::Photo && MissionRouting::TryPhotograph(target)) return;
    MissionRouting::LeadTo(target);
}

// --- A mission

MissionUI& MissionUI::AddTo(SceneObject& parent, const std::string& name, MissionsV2::TreeType track,
                            bool partOfMissionTab) {
    SceneObject& object = AddRect(parent, name).object();
    object.Add<PileLayout>();
    MissionUI& view = object.Add<MissionUI>();
    view.name = name;
    view.track = track;
    view.partOfMissionTab = partOfMissionTab;
    view.content = Look::AddColumn(object, "objectives", 4);
    view.claim =
        ClaimButton::AddTo(object, "claim " + name, "w_reward_claim", Look::MAIN, [&view] { view.OnClaimPressed(); });
    return view;
}

void MissionUI::Refresh(MissionsV2::Mission& shown) {
    bool isOther = textsChanged.Update();
    isOther |= std::exchange(mission, &shown) != &shown;
    claim->object().SetActive(shown.IsClaimable());
    content->SetActive(!shown.IsClaimable());

    while (objectiveRows.size() < shown.objectives.size()) {
        auto press = [this, index = objectiveRows.size()] { objectiveRows[index]->OnRowPressed(); };
        auto form = partOfMissionTab ? MissionRow::Form::Wide : MissionRow::Form::Narrow;
        MissionRow& row = MissionRow::AddTo(*content, "mission " + name, form, ColorOf(track), press);
        ObjectiveRowUI& added = row.object().Add<ObjectiveRowUI>();
        // In the list, a name would lie on the next mission.
        if (!partOfMissionTab) AddHoverName(row.object(), [&added] { return added.RecordText(); });
        objectiveRows.push_back(added);
    }
    bool isHard = PrimaryMissionController::ShowHardMissionLabels &&
                  primaryMissions()->Runtime().GetDifficulty(shown) == MissionsV2::DifficultyLevel::Hard;
    for (size_t i = 0; i < objectiveRows.size(); ++i) {
        objectiveRows[i]->object().SetActive(i < shown.objectives.size());
        if (i < shown.objectives.size())
            objectiveRows[i]->Refresh(shown.objectives[i], isHard && i == 0, partOfMissionTab);
    }
    if (isOther) RefreshRewards();
}

float MissionUI::WantedWidth() const {
    if (ShowsClaimable()) return claim->WantedWidth();
    float width = 0;
    for (const Ref<ObjectiveRowUI>& row : objectiveRows)
        if (row->object().IsActive()) width = std::max(width, row->Get<MissionRow>()->WantedWidth());
    return width;
}

void MissionUI::RefreshRewards() {
    const MissionsV2::Prize* prize = mission->prizes.empty() ? nullptr : mission->prizes.front().get();
    const Sprite* icon = prize ? prize->GetIcon() : nullptr;
    std::string amount = prize ? prize->GetAmountText() : "";
    claim->SetPrize(icon, TimesText(amount));
    if (!partOfMissionTab) return;
    for (const Ref<ObjectiveRowUI>& row : objectiveRows) row->Get<MissionRow>()->SetPrize(icon, amount);
}

void MissionUI::OnClaimPressed() {
    PrimaryMissionController* missions = primaryMissions();
    if (!mission || !missions) return;
    MissionsV2::Mission& claimed = *mission;
    ClaimRequestResult result = missions->Claim(claimed);
    if (result == ClaimRequestResult::Blocked || result == ClaimRequestResult::Unavailable) return Refuse();
    if (result == ClaimRequestResult::ShowPopup && !Constants::SkipCutscenes) RewardPopupUI::Show(claimed);
}

Tween MissionUI::Slide(float from, float to) {
    Duration duration = Constants::AutoClaimMissions ? 0.1_s : 0.25_s;
    return DriveValue(*this, from, to, duration, [this](float y) { RectOf(object()).SetAnchoredPosition({0, y}); })
        .Ease(InOutExpo)
        .InRealTime();
}

bool MissionUI::PlayClaimAnimation(std::function<void()> onDone) {
    if (!object().IsActiveInScene() || !ShowsClaimable() || IsClaimAnimating()) return false;
    arriving.Cancel();
    leaving = Slide(0, -SlideDistance).Then([this, onDone] {
        RectOf(object()).SetAnchoredPosition({0, 0});
        claim->object().SetActive(false);
        onDone();
    });
    return true;
}

void MissionUI::PlayShowAnimation() {
    if (!object().IsActiveInScene() || ShowsClaimable()) return;
    RectOf(object()).SetAnchoredPosition({0, SlideDistance});
    arriving = Slide(SlideDistance, 0);
}

// --- The end of a chapter

ChapterCompleteButton& ChapterCompleteButton::AddTo(SceneObject& parent, std::string name, MissionsV2::TreeType track) {
    SceneObject& object = ClaimButton::AddTo(parent, std::move(name), "chapter_finish", Look::LEVEL, nullptr).object();
    ChapterCompleteButton& button = object.Add<ChapterCompleteButton>();
    button.treeType = track;
    object.Get<UIButtonBase>()->onButtonDown = [&button] { button.OnPressed(); };
    return button;
}

bool ChapterCompleteButton::Refresh() {
    const MissionsV2::Chapter* pending = primaryMissions()->GetPendingChapter(treeType);
    object().SetActive(pending);
    if (pending) Get<ClaimButton>()->SetPrize(pending->GetIcon(), "");
    return pending;
}

void ChapterCompleteButton::OnPressed() {
    if (!primaryMissions() || !primaryMissions()->EndChapter(treeType)) Refuse();
}

}   // namespace game

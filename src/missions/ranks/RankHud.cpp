#include "missions/ranks/RankHud.h"

#include "core/BySimulation.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/HSBColor.h"
#include "core/SimulationTraits.h"
#include "events/rules/EventRun.h"
#include "items/ItemLiterals.h"
#include "missions/kit/MissionRouting.h"
#include "missions/kit/PrizePopup.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "presentation/audio/AudioController.h"
#include "rewards/rules/LootboxRolls.h"
#include "rewards/rules/Reward.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/kit/UIButtonBase.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

using namespace engine;
using LocalizedUiText::Format;

namespace {

MissionController* RunningMissions() { return MissionController::GetMissionController(); }

Color ColorOfSimulation() { return EventRun::Playing() ? EventRun::Playing()->accent : RunningTraits().color; }

// In the Beyond the player doesn't know all that is lost from the beginning.
const char* QuestionOfTheBeyond() {
    bool knowsSentience = ItemInfo::GetCurrentRank() > LAST_RANK_OF_SERIES_1;
    return knowsSentience ? "u_upgrade_uni_desc_sentience" : "u_upgrade_uni_desc";
}

// The texts of the panel with the rank's prizes.
struct RankTexts {
    const char* number = "rank_number";
    const char* (*question)() = nullptr;
    const char* rankUp = "rank_up";
};
constexpr BySimulation<RankTexts> TEXTS{.beyond = {"s_uni_num", QuestionOfTheBeyond, "u_upgrade_uni"}};

// To rise in rank, the player needs most missions of the dinosaurs, but all groups of the other simulations.
int PartsNeeded(MissionController& controller) {
    return controller.HasGroups() ? controller.RequiredMissionGroups() : controller.MissionsNeededToRankUp();
}

bool IsUpright() { return UIManager::Orientation() == GameOrientation::Portrait && ui().hud; }
bool IsAboveOpenPanel() { return IsUpright() && ui().hud->GetState() == HudState::Split; }

// On an upright screen the column lies over the middle of the world. So it hides in a garden, and above an open panel
// it shows the next mission only.
size_t RowsThatFit() {
    if (!IsUpright()) return RankHud::ROWS;
    if (IsAboveOpenPanel()) return 1;
    return GameController::currentViewID == GameViewID::TREE ? RankHud::ROWS : 0;
}

void OpenGeodes() {
    if (!RunningMissions() || MissionController::waitingForLootbox() || RunningMissions()->CollectGeodes() == 0) return;
    AudioController::getSingleton().PlaySfx("openMission"_sound);
}

// In the Beyond a prize leads to its item. In events, one without a tile is claimed if it waits for the player, or
// tells what it asks for.
void PressObjective(MissionGroup& group) {
    ItemInfo* item = group.GetPrizeUnlockInfo();
    bool hasTile = GameScene::IsBeyond() || (item && item->lifeTile);
    if (!hasTile && !group.IsComplete()) return MissionGroupUI::OnDetailsWanted.Raise(group);
    UIBasePanel::CloseAllPanels();
    if (hasTile) GameController::CenterMapOnItem(item, true);
    else if (!group.IsCollected()) group.ClaimPrize(false);
}

// A prize of the rank: grey and locked, then bright while it waits for the player, and ticked off once they have it.
void AddObjectiveTile(SceneObject& grid, const MissionGroup& group) {
    bool isCollected = group.IsCollected();
    auto press = [number = size_t(group.groupIndex)] {   // the rank may have ended since
        MissionController* controller = RunningMissions();
        if (controller && number <= controller->missionGroups.size())
            PressObjective(controller->missionGroups[number - 1]);
    };
    SceneObject& face = Look::AddIconButton(grid, fmt::format("objective {}", group.groupIndex), group.GetIcon(), press)
                            .object()
                            .Child(0);
    face.Child(face.Children().size() - 1).Get<Image>()->SetColor(group.IsComplete() ? WHITE : Look::NOTE.Times(0.5f));
    if (group.IsComplete() && !isCollected) {
        ImageStyle glass = face.Get<Image>()->Style();
        glass.border = Look::HIGHLIGHT;
        glass.borderWidth = 1.5f;
        return face.Get<Image>()->SetStyle(glass);
    }
    Look::AddIcon(face, FindSprite(isCollected ? "ui/icons/check" : "ui/icons/locked"), 14,
                  isCollected ? Look::AFFORDABLE : Look::NOTE)
        .rect()
        .PlaceAt(BOTTOM_RIGHT, {-5, 5}, {14, 14});
}

}   // namespace

// --- A row

UIMission& UIMission::AddTo(SceneObject& parent) {
    SceneObject& object = AddRect(parent, "rank row").object();
    object.Add<PileLayout>();
    UIMission& row = object.Add<UIMission>();
    row.holderActiveMission = MissionRow::AddTo(object, "mission", MissionRow::Form::Wide, ColorOfSimulation(),
                                                [&row] { row.CenterOnItem(); });
    row.holderComplete =
        ClaimButton::AddTo(object, "open mission", "w_open", Look::MAIN, [&row] { row.CollectLootBox(); });
    row.UpdateMission(nullptr);
    return row;
}

void UIMission::UpdateMission(const Mission* shown) {
    if (std::exchange(mission, shown) != shown && shown) localEarned = shown->earned;
    RefreshView();
}

void UIMission::RefreshView() {
    constexpr float NEARLY = 0.9f;
    object().SetActive(mission && !mission->collected);
    if (!object().IsActive()) return;
    if (mission->complete && !holderComplete->object().IsActive()) quiet.Play("lte_reward_complete_partial"_sound);
    holderComplete->object().SetActive(mission->complete);
    holderActiveMission->object().SetActive(!mission->complete);
    if (mission->complete) return holderComplete->SetPrize(Reward::Of(Reward::Kind::Lootbox).Icon("stone"), "");

    MissionRow& row = *holderActiveMission;
    row.object().name = "mission " + mission->reqItemId.Id();
    ShowMissionOn(row, *mission, false);
    row.bar->SetColor(mission->GetProgress() >= NEARLY ? GetMoreIntenseColorOfThisColor(ColorOfSimulation())
                                                       : ColorOfSimulation());
    if (mission->earned <= localEarned) return;
    localEarned = mission->earned;
    if (mission->reqItemId == "stat_currency"_id) return;   // fossils come in all the time
    row.icon->object().SetScale(1.3f);
    bouncing = ScaleTo(row.icon->object(), 1, 0.2_s);
}

void UIMission::CollectLootBox() { OpenGeodes(); }

void UIMission::CenterOnItem() {
    if (!mission) return;
    if (PrimaryMissionInteractionCatalog::IsPrimaryInteractionMission(*mission)) {
        MissionRouting::TryRouteMissionPress(mission->reqItemId.Id());
        return;
    }
    if (mission->type == Mission::MissionType::Photo && MissionRouting::TryPhotograph(mission->reqItem())) return;
    HasPlaceOnMap(*mission) ? ResearchReqUI::ShowEventMissionTarget(mission->reqItem()) : OpenDispatchFor(*mission);
}

// --- The head

UIRank::Face UIRank::FaceOf(MissionController& controller) {
    constexpr int STORY_OF_THE_BEYOND_IS_OVER = 3;
    int needed = PartsNeeded(controller), rank = ItemInfo::GetCurrentRank();
    if (needed == 0 || controller.currentRank().collected < needed) return Face::Running;
    switch (GameScene::Simulation()) {
        case SimulationOrigin::Dinosaurs:
            if (rank < Constants::DINO_RANKS) return Face::RankUp;
            return ItemInfo::GetPrestigeRank() < Constants::DINO_MAX_PRESTIGE ? Face::Prestige : Face::AtTheEnd;
        case SimulationOrigin::Beyond: {
            bool isOver = "stat_beyond_rank_1_intro"_item->owned() >= STORY_OF_THE_BEYOND_IS_OVER;
            return rank >= maxBeyondRank || isOver ? Face::AtTheEnd : Face::RankUp;
        }
        case SimulationOrigin::Event: return Face::Running;
        default: return Face::RankUp;
    }
}

UIRank& UIRank::AddTo(SceneObject& parent) {
    SceneObject& object = Look::AddColumn(parent, "rank head", 6);
    UIRank& head = object.Add<UIRank>();
    auto showObjectives = [] {
        if (RunningMissions() && RunningMissions()->RequiredMissionGroups() > 0) ObjectiveUI::ShowObjectivesPopup();
    };
    UIButtonBase& row = Look::AddRowButton(object, "rank", showObjectives);
    head.objectives = row;
    SceneObject& lines = Look::AddColumn(row.object().Child(0), "lines", 6);
    lines.Add<LayoutElement>().SetFlexible({1, -1});
    SceneObject& words = Look::AddRow(lines, "words", 10);
    head.textRank = Look::AddName(words, "");
    head.prestigeFoot = Look::AddIcon(words, FindSprite("sprites/atlases/SimulationShared/stat_simulation_rank"), 16);
    head.prestigeFoot->object().SetActive(false);
    head.textPrestige = Look::AddNote(words, "");
    head.textPrestige->object().Add<LayoutElement>().SetFlexible({1, -1});
    head.textNumProgress = Look::AddNote(words, "");
    Look::RunAsRead(words);
    head.bar = DividedBar::AddTo(lines, ColorOfSimulation());
    head.button = Look::AddButton(object, "rank_up", Look::LEVEL, [&head] { head.OnPressed(); });
    head.button->Button()->ignoresStrayClicks = true;   // it comes up below a mouse that has just claimed
    head.button->object().SetActive(false);             // an event that is over never refreshes its head
    return head;
}

void UIRank::RefreshView(MissionController& controller) {
    if (controller.isPaused) return;
    const Rank& rank = controller.currentRank();
    int needed = PartsNeeded(controller);
    textRank->SetText(GameScene::IsEventScene() ? LocalizedUiText::Get(rank.title)
                                                : Format("rank_number", int(controller.rankLevel)));
    prestigeFoot->object().SetActive(GameScene::IsDinosaurSim() && ItemInfo::GetPrestigeRank() > 0);
    textPrestige->SetText(GameScene::IsDinosaurSim() ? Format("rank_prestige_count", ItemInfo::GetPrestigeRank()) : "");
    textNumProgress->SetText(fmt::format("{}/{}", rank.completed, needed));
    bar->Show(rank.completed, rank.collected, needed);

    face = FaceOf(controller);
    // The dinosaurs' rank has no prizes to show. Once the Beyond's are collected, the button below leads on.
    objectives->isDisabled = !MissionController::HasGroups() || face != Face::Running;
    button->object().SetActive(face != Face::Running);
    button->SetText(LocalizedUiText::Get(face == Face::Prestige   ? "rank_prestige"
                                         : face == Face::AtTheEnd ? "rank_highest"
                                                                  : "rank_up"));
}

bool UIRank::TryPress() { return face != Face::AtTheEnd && button->IsActive() && button->TryPressButton(); }

void UIRank::OnPressed() {
    // In the Beyond the panel of objectives says that the next universe begins empty, and asks the player. The
    // dinosaurs have a panel of their own.
    if (face == Face::RankUp) GameScene::IsBeyond() ? ObjectiveUI::ShowObjectivesPopup() : OnRankUpWanted.Raise();
    else if (GameScene::IsBeyond()) ShowMaxRankBeyondMessage();
    else OnPrestigeWanted.Raise();
}

void UIRank::ShowMaxRankBeyondMessage() {
    if (!"s_limit_of_knowledge"_item->OwnsAnyAmountOf()) {
        ui().ShowDecisionPanel(
            {.bodyText = "s_story_endbutton_2", .spriteURL = "sprites/ach/solar", .dismissOnBackgroundTouch = true});
        return;
    }
    ui().ShowDecisionPanel({.headerText = "s_story_endbutton_1_2",
                            .bodyText = "s_story_endbutton_3",
                            .spriteURL = "sprites/ui/universe_limit",
                            .dismissOnBackgroundTouch = true});
}

// --- The prizes of the rank

void ObjectiveUI::ShowObjectivesPopup() {
    MissionController* controller = RunningMissions();
    if (!controller) return;
    Template tiles("objectives", [controller](SceneObject& parent) -> SceneObject& {
        SceneObject& grid = AddRect(parent, "objectives").object();
        GridLayout& layout = grid.Add<GridLayout>();
        layout.SetCellSize({56, 56});
        layout.SetSpacing(8);
        layout.SetAlignment(TOP);
        for (const MissionGroup& group : controller->missionGroups) AddObjectiveTile(grid, group);
        return grid;
    });
    UIDecisionPanelParams panel{.headerText = Format(TEXTS->number, int(controller->rankLevel)),
                                .objParams = {{.made = tiles}},
                                .pause = false,
                                .showCloseButton = true,
                                .dismissOnBackgroundTouch = true,
                                .hideBodyBG = true};
    if (GameScene::IsEventScene()) panel.headerText = controller->currentRank().title;
    else if (!controller->currentRank().title.empty()) panel.subheaderText = controller->currentRank().title;
    if (UIRank::FaceOf(*controller) == UIRank::Face::RankUp) {
        if (TEXTS->question) panel.bodyText = TEXTS->question();
        panel.buttonParams = {{.color = Look::LEVEL,
                               .text = TEXTS->rankUp,
                               .onButtonDown = [] { UIRank::OnRankUpWanted.Raise(); },
                               .closePanelOnButtonDown = true}};
        panel.enableButtonDelay = UIBasePanel::UNASKED_DELAY;
    }
    ui().ShowDecisionPanel(panel);
}

void ObjectiveUI::ShowObjectivesPopupAfterDelay() { CallLater(ui(), 1.5_s, ShowObjectivesPopup); }

// --- The whole column

// What can be claimed comes before what is still to be done.
static MissionGroup* GroupToShow(MissionController& controller) {
    auto waits = [](const MissionGroup& group) { return group.IsComplete() && !group.IsCollected(); };
    auto claimable = std::ranges::find_if(controller.missionGroups, waits);
    return claimable == controller.missionGroups.end() ? controller.curMissionGroup : &*claimable;
}

RankHud& RankHud::AddTo(SceneObject& parent) {
    SceneObject& holder = Look::AddColumn(parent, "rank missions");
    return holder.Add<RankHud>([&](RankHud& hud) {
        hud.column = Look::AddColumn(holder, "column", 6);
        hud.column->Add<LayoutElement>().SetMin({290, -1}).SetPreferredWidth(290);
        hud.uirank = UIRank::AddTo(*hud.column);
        hud.nextMissionGroupUI = MissionGroupUI::AddTo(*hud.column);
        hud.openAllGeodesButton = ClaimButton::AddTo(*hud.column, "open geodes", "d_geoOpen", Look::MAIN, OpenGeodes);
        for (size_t i = 0; i < ROWS; ++i) hud.missionUIList.push_back(UIMission::AddTo(*hud.column));
    });
}

bool RankHud::TryOpenGeodes() {
    return openAllGeodesButton->IsActive() && openAllGeodesButton->Get<UIButtonBase>()->TryPressButton();
}

void RankHud::OnCreate() {
    MissionController::OnUpdated.Connect(this, [this] { isStale = true; });
    MissionController::OnRankReset.Connect(this, [this] { Forget(); });
    GameController::OnViewChange.Connect(this, [this](GameViewID) { isStale = true; });
    HudBase::OnStateChanged.Connect(this, [this](HudState) { isStale = true; });
    UIManager::OnOrientationChanged.Connect(this, [this](GameOrientation) { isStale = true; });
    localization().OnLanguageChanged.Connect(this, [this] { isStale = true; });
}

void RankHud::Forget() {
    nextMissionGroupUI->Hide();
    for (const Ref<UIMission>& row : missionUIList) row->UpdateMission(nullptr);
    isStale = true;
}

void RankHud::OnFrame() {
    if (std::exchange(isStale, false)) Refresh();
}

void RankHud::Refresh() {
    MissionController* controller = RunningMissions();
    column->SetActive(controller && !controller->missions().empty());
    if (!column->IsActive()) return;
    uirank->RefreshView(*controller);

    // Constellations need the whole sky, and an open panel of objectives shows the group itself.
    bool hasRoom = GameController::currentViewID != GameViewID::GARDEN_CONSTELLATION;
    uirank->object().SetActive(hasRoom);
    MissionGroup* group = GroupToShow(*controller);
    if (group && hasRoom && !IsAboveOpenPanel()) nextMissionGroupUI->Refresh(*group);
    else nextMissionGroupUI->Hide();

    bool hasGroups = controller->RequiredMissionGroups() > 0;
    int geodes = hasGroups ? 0 : controller->CountGeodes();
    openAllGeodesButton->object().SetActive(geodes > 0);
    openAllGeodesButton->SetPrize(Reward::Of(Reward::Kind::Lootbox).Icon("stone"),
                                  geodes > 1 ? TimesText(std::to_string(geodes)) : "");
    int before = std::exchange(prevGeodeCount, geodes);
    if (geodes != before) openAllGeodesButton->SetTitle(geodes > 1 ? "d_geode" : "d_geoOpen");
    if (geodes > before) quiet.Play("missionCompleted"_sound);
    std::vector<Mission*> listed = controller->MissionsForRows(hasGroups ? 0 : RowsThatFit());
    for (size_t i = 0; i < ROWS; ++i) missionUIList[i]->UpdateMission(i < listed.size() ? listed[i] : nullptr);
    // An empty column would still take its width from its neighbours.
    column->SetActive(std::ranges::any_of(column->Children(), [](const auto& part) { return part->IsActive(); }));
}

}   // namespace game

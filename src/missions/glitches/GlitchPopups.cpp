#include "missions/glitches/GlitchPopups.h"

#include "core/ConstantColors.h"
#include "core/GameController.h"
#include "items/ItemLiterals.h"
#include "items/ItemSearches.h"
#include "missions/kit/MissionRouting.h"
#include "missions/kit/MissionRow.h"
#include "missions/rules/Glitches.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/tab/PrimaryMissionTab.h"
#include "presentation/figures/ItemModels.h"
#include "presentation/figures/UIModelPreview.h"
#include "stores/artifacts/ArtifactConfirmation.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/RequirementPopup.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

namespace game {

using namespace engine;
using LocalizedUiText::Format;
using LocalizedUiText::Get;
using MissionsV2::Chapter;
using Kind = Glitches::Requirement::Kind;

namespace {

Lasting<Ref<UIDecisionPanel>> activePopup;

bool IsPopupOpen() { return *activePopup && !(*activePopup)->IsClosing(); }

// A row of the open popup. A press closes the popup, and then leads on.
MissionRow& AddRow(SceneObject& body, std::string name, const std::string& caption, const Sprite* icon, double reached,
                   double needed, std::function<void()> lead = {}) {
    MissionRow& row = MissionRow::AddTo(body, std::move(name), MissionRow::Form::Wide, Look::METABITS, [lead] {
        if (!lead || !IsPopupOpen()) return;
        (*activePopup)->ClosePanel();
        lead();
    });
    row.caption->SetText(caption);
    row.SetIcon(icon);
    row.SetProgress(reached, needed);
    row.SetDone(reached >= needed);
    return row;
}

void ShowPopup(UIDecisionPanelParams panel, std::function<void(SceneObject&)> fill) {
    if (IsPopupOpen()) return;
    Template body("gate", [fill](SceneObject& parent) -> SceneObject& {
        SceneObject& column = Look::AddColumn(parent, "requirements", 8);
        fill(column);
        return column;
    });
    panel.objParams = {{.made = body}};
    panel.pause = false;
    panel.showCloseButton = panel.dismissOnBackgroundTouch = panel.hideBodyBG = true;
    *activePopup = ui().ShowDecisionPanel(panel);
}

// What waits behind a gate is unknown, and the only button says that the gate is locked.
UIDecisionPanelParams GatePanel() {
    return {.headerText = "s_unknown",
            .buttonParams = {{.color = Constants::COLOR_GREY24,
                              .text = LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("d_locked"))}}};
}

// --- What a gate waits for

void AddRequirement(SceneObject& body, const ItemInfo& glitch) {
    auto [kind, needed, reached, isMet] = Glitches::RequirementOf(glitch);
    if (kind == Kind::SimLevel)
        AddRow(body, "required level", Format("w_reach_research_lvl_x", needed), FindInlineSprite(101), reached,
               needed);
    if (kind == Kind::DinoRank) {
        AddRow(body, "required rank", Format("w_reach_meso_rank_x", needed), FindInlineSprite(9), reached, needed,
               [] { GameController::CenterMapOnItem(&*"item_the_rock"_item, true); });
    }
}

void ShowRequiredChapter(const std::string& chapterId) {
    MissionRouting::LeadTo(ItemInfo::FindItem(chapterId));
    PrimaryMissionTab::OpenAt(primaryMissions()->GetTreeTypeOfChapter(chapterId));
}

// The track of ideas begins with the first human, not with a chapter.
void AddFirstHuman(SceneObject& body) {
    const ItemInfo& human = *"item_humen"_item;
    bool isHidden = PrimaryMissionController::IsHidden(human);
    std::string name = isHidden ? "???" : human.DisplayName();
    AddRow(body, "required chapter", LocalizedUiText::Mission("collect", name, false, true), human.icon(),
           human.owned(), 1)
        .SetIcon(human.icon(), isHidden);
}

void AddPreviousChapter(SceneObject& body, const std::string& chapterId) {
    const PrimaryMissionController* missions = primaryMissions();
    const Chapter* previous = missions ? missions->GetPreviousChapter(chapterId) : nullptr;
    if (!previous) return chapterId == "item_brain_50" ? AddFirstHuman(body) : void();

    const std::string& id = previous->chapterId;
    bool isKnown = !PrimaryMissionController::IsHidden(ItemInfo::FindItem(id)) || missions->IsChapterActiveOrPast(id);
    std::string caption =
        id == "item_the_future"
            ? LocalizedUiText::Mission("breach", isKnown ? Get("mission_future_target") : "???", false, true)
            : Format("w_complete_previous_chapter", isKnown ? previous->GetDisplayName() : "???");
    auto [completed, collected, total] = missions->GetChapterProgress(id);
    AddRow(body, "required chapter", caption, previous->GetIcon(), collected, total, [id] {
        ShowRequiredChapter(id);
    }).SetIcon(previous->GetIcon(), !isKnown);
    // When the chapter before is over, only the breach explains why the next one is shut.
    if (PrimaryMissionController::ShouldHideMissionForFutureBreach(previous->treeType, chapterId))
        Look::Align(Look::AddNote(body, "glitch_behind_breach"), TextAlign::Center);
}

void AddPicture(SceneObject& body, const ItemInfo& shown, bool asFigure = false) {
    SceneObject& row = Look::AddRow(body, "picture");
    row.Get<HorizontalLayout>()->SetAlignment(CENTER);
    row.Get<HorizontalLayout>()->SetPadding({.top = 4, .bottom = 14});
    if (asFigure) AddModelPreview(row, {220, 170}, ItemModel(shown));
    else Look::AddLens(row, "lens", shown.icon(), Look::BEYOND, 110);
}

// --- What a tile needs of the stores

void AddPopupReq(SceneObject& body, const Req& req, Ref<const ItemInfo> node) {
    Ref<ItemInfo> item = ItemInfo::FindItem(req.id);
    bool isSold = item->category == CategoryType::STORE;
    bool isLocked = item->locked() || (item->HasSimLevelReq() && !item->IsOpenedBySimLevel() && !isSold);
    std::string caption = item->DisplayName();
    std::function<void()> lead;
    if (isSold) {
        caption = Format("needs_augment", caption, item->cost().c > 0 ? riduviText : logitCurrencyText);
        lead = [node] { CenterOnStoreItem(*node); };
    } else if (item->IsSoldInTree()) {
        caption = Format(item->IsGenerator() ? "needs_upgrade" : "needs_research_of", isLocked ? "???" : caption);
        lead = [item] { ShowOnTree(*item); };
    }
    AddRow(body, "needs " + req.id, caption, item->icon(), item->owned(), req.need + 1, lead)
        .SetIcon(item->icon(), isLocked);
}

}   // namespace

void UnlockGlitchDetail::ShowUnglitchDetailPopup(const ItemInfo& glitch) {
    ShowPopup(GatePanel(), [&](SceneObject& body) {
        AddPicture(body, Glitches::ItemBehind(glitch), true);
        AddRequirement(body, glitch);
        if (primaryMissions()) AddPreviousChapter(body, primaryMissions()->GetChapterOfGlitch(glitch.type));
    });
}

void UnlockGlitchDetail::ShowFutureGateDetailPopup(const ItemInfo& futureGate) {
    const Chapter* chapter = primaryMissions() ? primaryMissions()->GetFutureGateChapter(futureGate.type) : nullptr;
    ShowPopup(GatePanel(), [&](SceneObject& body) {
        AddPicture(body, futureGate);
        if (chapter) AddPreviousChapter(body, chapter->chapterId);
    });
}

void UnlockPreviewGlitch::Show(const ItemInfo& info) {
    UIDecisionPanelParams panel{.headerText = info.DisplayName(),
                                .subheaderText = "d_locked",
                                .buttonParams = {{.color = Look::DISMISS, .text = "w_gotit"}}};
    ShowPopup(panel, [&](SceneObject& body) {
        AddPicture(body, info);
        int met = int(std::ranges::count_if(info.required, &Req::OpensLock)), all = int(info.required.size());
        SceneObject& sum = Look::AddRow(body, "progress", 12);
        DividedBar::AddTo(sum, Look::METABITS).Show(met, met, all);
        Look::AddNote(sum, fmt::format("{}/{}", met, all));
        for (const Req& req : info.required) AddPopupReq(body, req, info);
    });
}

}   // namespace game

#include "hunts/hud/HuntLook.h"

#include "core/GameScene.h"
#include "events/rules/EventSchedule.h"
#include "game/TransitionUI.h"
#include "hunts/rules/Hunt.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "simulations/SideController.h"
#include "text/DateDisplay.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

constexpr int FINDS_A_CHAPTER = 10, LAST_CHAPTER = 5;

bool IsOutOfReach(const HuntLook& look) {
    return look.liesInTheValley && !GameScene::IsDinosaurSim() && !"achievement_dinosaur"_item->OwnsAnyAmountOf();
}

void AddLine(SceneObject& column, const std::string& text) {
    Look::Align(Look::AddText(column, text), TextAlign::Center);
}

void AddLaurels(SceneObject& column) { AddLine(column, Get("hallow_title_3") + " <sprite=37>"); }

SceneObject& AddProgress(SceneObject& panel, const HuntLook& look) {
    const Hunt& hunt = look.hunt;
    SceneObject& column = Look::AddColumn(panel, "progress");
    if (IsOutOfReach(look)) {
        AddLine(column, look.Term("locked"));
    } else {
        int found = hunt.GetEventProgress();
        Look::AddBar(column, look.color).SetFillAmount(float(found) / float(hunt.row.count));
        AddLine(column, (hunt.IsEventFinished() ? "<sprite=11> " : "") +
                            Format("hallow_collected", fmt::format("{}/{}", found, hunt.row.count)));
    }
    if (hunt.DoesPlayerHaveAch()) AddLaurels(column);
    AddLine(column, Format("hallow_body_5", "<color=yellow>" + DateDisplay::Date(hunt.Dates().endDate) + "</color>"));
    return column;
}

UIDecisionPanelParams PanelOf(const HuntLook& look) {
    return {.headerText = look.Term("title"),
            .spriteHeight = 170,
            .buttonParams = {DismissButton("w_ok")},
            .pause = false,
            .showCloseButton = true,
            .dismissOnBackgroundTouch = true};
}

UIDecisionPanelParams ProgressPanel(const HuntLook& look) {
    UIDecisionPanelParams panel = PanelOf(look);
    panel.bodyText = look.Term(look.hunt.IsEventFinished() ? "finished" : "body");
    panel.spriteURL = fmt::format("seasons/{}", look.hunt.row.name);
    if (std::optional<int> chapter = look.ChapterAt(look.hunt.GetEventProgress())) {
        panel.bodyText = look.Term(fmt::format("story_{}", *chapter));
        panel.spriteURL += look.hasOwnChapters ? fmt::format("_story_{}", *chapter) : "_story";
    }
    auto progress = [&look](SceneObject& parent) -> SceneObject& { return AddProgress(parent, look); };
    panel.objParams = {{.made = {"progress", progress}}};
    return panel;
}

void ToDino() {
    if (TransitionUI::IsUnderWay()) return;
    LteServer::openedfromDebug = false;
    UIManager::EnterLteScene();
    SideController::goStraightToGarden = TransitionUI::IsUnderWay();   // a game that can't be saved stays where it is
}

}   // namespace

const HuntLook& HuntLook::Eggs() {
    static const HuntLook look{.hunt = Hunt::Eggs(),
                               .words = "easter",
                               .color = Look::DINOSAURS,
                               .firstChapter = 1,
                               .hasOwnChapters = true,
                               .tracksByView = false,
                               .liesInTheValley = true};
    return look;
}

const HuntLook& HuntLook::Ghosts() {
    static const HuntLook look{.hunt = Hunt::Ghosts(),
                               .words = "hallow",
                               .color = Color::Hex(0xff9a42),
                               .firstChapter = 0,
                               .hasOwnChapters = false,
                               .tracksByView = true,
                               .liesInTheValley = false};
    return look;
}

std::optional<int> HuntLook::ChapterAt(int progress) const {
    int chapter = progress / FINDS_A_CHAPTER;
    bool isExact = progress == std::max(chapter * FINDS_A_CHAPTER, 1);
    return isExact && chapter >= firstChapter && chapter <= LAST_CHAPTER ? std::optional(chapter) : std::nullopt;
}

void HuntLook::ShowPopup() const {
    UIDecisionPanelParams panel = ProgressPanel(*this);
    if (hunt.IsEventFinished())
        panel.buttonParams.push_back(
            AnswerButton(Look::MAIN, "hallow_replay", [this] { ResetEventConfirmationPopup(); }));
    else if (liesInTheValley && !GameScene::IsDinosaurSim() && !IsOutOfReach(*this))
        panel.buttonParams = {AnswerButton(Look::MAIN, "w_go_to_meso", ToDino)};
    ui().ShowDecisionPanel(panel);
}

void HuntLook::ShowFind() const {
    UIDecisionPanelParams panel = ProgressPanel(*this);
    std::optional<int> chapter = ChapterAt(hunt.GetEventProgress());
    if (chapter && hasOwnChapters) panel.headerText = Term(fmt::format("story_{}_header", *chapter));
    else panel.headerText = hunt.IsEventFinished() ? "hallow_title_3" : Term("title_2");
    if (chapter && hunt.IsEventFinished()) panel.footerText = Term("finished");   // the body tells the chapter
    ui().ShowDecisionPanel(panel);
}

void HuntLook::ResetEventConfirmationPopup() const {
    UIDecisionPanelParams panel = PanelOf(*this);
    panel.subheaderText = Get("hallow_title_3") + " <sprite=37>";
    panel.bodyText = "hallow_replay_body";
    panel.buttonParams = {AnswerButton(Look::BAD, "hallow_replay", [this] { hunt.ResetEventprogress(); }),
                          DismissButton()};
    panel.OKOptionIndex = 1;
    ui().ShowDecisionPanel(panel);
}

}   // namespace game

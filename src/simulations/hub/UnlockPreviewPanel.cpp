#include "simulations/hub/UnlockPreviewPanel.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "engine/canvas/Label.h"
#include "engine/pictures/Sprite.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "missions/kit/MissionRow.h"
#include "simulations/rules/Worlds.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

void FocusOn(const std::string& id) {
    ItemInfo* target = ItemInfo::FindItemOrNull(id);
    if (!target || target->locked() || !target->lifeTile) return;
    UIBasePanel::CloseAllPanels();
    GameController::CenterMapOnItem(target, true);
}

// What comes after the next step is a secret; of what the player has by chance, only the name.
MissionRow& AddPopupRequirement(SceneObject& column, const UnlockRequirement& req, bool isHidden, const Color& color) {
    auto centerOnMap = [id = req.focusOverride.empty() ? req.reqKey : req.focusOverride] { FocusOn(id); };
    MissionRow& row = MissionRow::AddTo(column, "needs " + req.reqKey, MissionRow::Form::Wide, color, centerOnMap);
    bool isLevel = req.reqKey == "stat_total_player_level"_id, isSecret = isHidden && !req.complete;
    row.caption->SetText(req.GetCaption(isHidden));
    const Sprite* icon = isLevel ? FindSprite("sprites/ui/simScore") : req.info->icon();
    row.SetIcon(isSecret ? nullptr : icon, isSecret);   // even a shadow would give the secret away
    row.SetProgress(req.complete ? req.count : std::max(req.info->owned(), 0.0), req.count);
    row.record->SetFillAmount(float(req.GetProportionalPercent()));
    row.SetDone(req.complete);
    return row;
}

// When all other needs are met, the player still has to break a world's gate.
std::string WhatIsLeft(const PreviewInfo& info) {
    const WorldGate* gate = WorldGate::OfRock(info.unlockFocusTarget);
    return gate && info.CountComplete() == std::ssize(info.reqs) ? gate->WhatIsLeft() : "";
}

SceneObject& AddRequirements(SceneObject& parent, const PreviewInfo& info, const Color& color) {
    // The door counts its gate, and so does the way.
    PreviewInfo way = info;
    const WorldGate* gate = WorldGate::OfRock(info.unlockFocusTarget);
    if (gate) way.reqs.push_back({.reqKey = gate->taps.GetId(), .count = gate->clickGoal, .info = *gate->taps});

    SceneObject& column = Look::AddColumn(parent, "requirements", 6);
    Look::AddFact(column, "hub_progress", InPercent(fmt::to_string(way.CalculatePercentage())), color).object().name =
        "percentage";
    bool isNext = true;
    for (const UnlockRequirement& req : info.reqs) {
        AddPopupRequirement(column, req, !isNext, color);
        isNext = req.complete;
    }
    if (gate && info.CountComplete() < std::ssize(info.reqs)) {
        MissionRow& taps = AddPopupRequirement(column, way.reqs.back(), true, color);
        if (gate->IsGoldenRock()) taps.caption->SetText(LocalizedUiText::Get("hub_golden_rock"));
    }
    if (std::string left = WhatIsLeft(info); !left.empty()) Look::Align(Look::AddText(column, left), TextAlign::Center);
    return column;
}

SceneObject& AddCountdown(SceneObject& parent, const std::string& eventName) {
    Label& label = Look::AddPlain(parent, Look::NOTE_SIZE, Look::HIGHLIGHT);
    Look::Align(label, TextAlign::Center);
    RefreshEvery(label.object(), 0.5_s, [&label, eventName] {
        std::string timeLeft = LteServer::getTimeLeftString();
        bool isAnnounced = LteServer::state() == LteServer::EventServerState::PROMO;
        label.SetText(eventName + "  <sprite=52> " +
                      LocalizedUiText::Format(isAnnounced ? "lte0_countdown" : "w_endsin", timeLeft));
    });
    return label.object();
}

}   // namespace

UIDecisionPanel* UnlockPreviewPanel::Show() const {
    UIDecisionPanelParams panel{.headerText = title,
                                .spriteURL = banner,
                                .spriteHeight = 104,
                                .buttonParams = {{.color = Look::DISMISS, .text = "w_ok", .height = 50}},
                                .pause = false,
                                .showCloseButton = true,
                                .dismissOnBackgroundTouch = true,
                                .layoutSpacing = 10,
                                .hideBodyBG = true};
    if (!info.blurb.empty()) panel.bodyText = info.blurb;
    if (!eventName.empty()) {
        panel.objParams.push_back(
            {.made = {"countdown", [this](SceneObject& parent) -> auto& { return AddCountdown(parent, eventName); }}});
    }
    if (GameScene::IsMainSim()) {
        panel.objParams.push_back({.made = {"requirements", [this](SceneObject& parent) -> auto& {
                                                return AddRequirements(parent, info, color);
                                            }}});
        if (info.CountComplete() == std::ssize(info.reqs)) {
            panel.buttonParams = {{.color = Look::MAIN,
                                   .text = WhatIsLeft(info).empty() ? "needs_show" : "needs_go",
                                   .onButtonDown = [id = info.unlockFocusTarget] { FocusOn(id); },
                                   .closePanelOnButtonDown = true,
                                   .height = 50}};
        }
    }
    return ui().ShowDecisionPanel(panel);
}

}   // namespace game
